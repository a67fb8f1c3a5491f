using ZyrMobile.Formats;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.World;

/// <summary>Its motions. Types are those of <see cref="Rendering.ZyrAnimationType"/>.</summary>
public sealed partial class ZyrEntity
{
    /// <summary>The server told a new pose or gait.</summary>
    public static event Action<ZyrEntity, byte>? MotionStateChanged;

    /// <summary>The server's last one: 0 stand, 2 walk, 3 run, 4 sit, 12 ask for help.</summary>
    public byte MotionState { get; private set; }
    public MotionBits MotionStates => MotionBits.None;
    public bool Sitting { get; private set; }
    public bool Picking => PickClip != null;
    public BanAnimation? PickClip { get; private set; }

    /// <summary>An action runs, and its motion.</summary>
    public bool IsActing => false;
    public uint ActionType { get; private set; }
    /// <summary>2 while a skill colours it.</summary>
    public byte ActionMark { get; set; }
    /// <summary>The wait of a cast holds it.</summary>
    public bool CastHold { get; private set; }
    public bool InBattleStance => false;

    /// <summary>A scene forbids idle actions and changes of stance.</summary>
    public bool ScriptNoIdle { get; set; }

    /// <summary>Speed of its motions.</summary>
    public float TimeScale { get; private set; } = 1;
    /// <summary>They stand still.</summary>
    public bool Frozen { get; private set; }

    /// <summary>Gait and pose of one who has just appeared.</summary>
    public void SpawnMotion(bool walking, byte motionState)
    {
        Walking = walking;
        TakeMotionState(motionState);
    }

    public void SetMotionState(byte state)
    {
        TakeMotionState(state);
        MotionStateChanged?.Invoke(this, state);
    }

    /// <summary>The same for a scene: nobody is told.</summary>
    public void ScriptMotionState(byte state) => TakeMotionState(state);

    /// <summary>Shows an emotion if its state allows.</summary>
    public bool Emote(byte emotion, bool casting) => false;

    public bool PlayIdleAction() => false;

    /// <summary>Faces the drop and picks up.</summary>
    public bool PickUp(byte angle) => false;

    /// <summary>Plays a motion once.</summary>
    /// <param name="group">With one, at the speed of its casts.</param>
    public BanAnimation? PlayAction(uint type, string? group = null) => null;

    /// <summary>Plays a motion until <see cref="EndAction"/>.</summary>
    public BanAnimation? PlayLoop(uint type, string? group = null) => null;

    /// <summary>The wait of a cast, in which it stands still.</summary>
    public BanAnimation? BeginCastLoop(uint type, string? group = null) => null;

    /// <summary>Makes that loop the current action.</summary>
    public bool HoldCastLoop(uint type) => false;

    public void EndCastLoop() => CastHold = false;
    public void EndAction() => ActionType = 0;

    /// <param name="repick">Chooses the standing motion again even when it is ready already.</param>
    public void EnterBattleStance(bool repick) { }

    /// <summary>Turns the upper body to its target.</summary>
    public void AimWaist(byte mode, float angle) { }
    public void LetGoWaist() { }

    /// <summary>A motion that comes from its mount or from a scene.</summary>
    public BanAnimation? PlayLinked(uint type, float blendInMs, float blendOutMs, string? group, float speed) => null;
    public void StopLinked(BanAnimation? clip, float blendOutMs) { }
    public void StopAllLinked() { }

    /// <summary>Chooses the standing motion again.</summary>
    public void RestartLoops() { }

    /// <summary>An abnormal state slows, freezes or tints it.</summary>
    public void StateChanged(uint bit, bool on) { }

    void TakeMotionState(byte state)
    {
        const byte walk = 2, run = 3, sit = 4;
        MotionState = state;
        if (state is walk or run)
            Walking = state == walk;
        else
            Sitting = state == sit;
    }
}
