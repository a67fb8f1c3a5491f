using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Game.SystemMenu;
using static ZyrMobile.Net.KeyWalk;

namespace ZyrMobile.Stage.Game;

// Walking by stick and arrow keys, also when the stick is locked and the run goes on by itself.
public sealed partial class PlayerWalk
{
    static readonly Key leftKey = OptionWindow.KeyOf(OptionSet.WalkLeftKey), rightKey = OptionWindow.KeyOf(OptionSet.WalkRightKey),
        onKey = OptionWindow.KeyOf(OptionSet.WalkOnKey), backKey = OptionWindow.KeyOf(OptionSet.WalkBackKey);

    readonly AutoRunDirection autoRun = new();
    readonly AutoRunStops autoRunStops = new();
    double stickCancelAt = double.NegativeInfinity;

    /// <summary>Nobody types: arrow keys walk, too.</summary>
    bool keysFree;

    /// <summary>The stick or a key walks him towards the camera.</summary>
    public bool ComesBack { get; private set; }

    /// <summary>Once a frame.</summary>
    /// <param name="keysFree">Nobody types.</param>
    public void TickStick(bool keysFree)
    {
        (this.keysFree, ComesBack) = (keysFree, false);
        if (hud.Joystick is not { } joystick || !my.Figure.Lives() || !camera.Lives())
            return;
        // Against a wall it asks to walk on again and again, which would call off that he leaves.
        if (autoRunStops.Frame(gate.CooldownLeftMs, my.ActionState) || services.AutoPathBusy || ZyrSystemFeature.IsLeaving)
            joystick.Unlock();
        if (my.Figure.Dead || IsSelling || services.ScriptMode || ZyrLoadingScreen.Current != null)
        {
            joystick.Unlock();
            autoRun.End();
            if (my.Figure.Dead || ZyrLoadingScreen.Current != null)
                KeyWalk.Walk.Reset();
            else
                // The server knows of no scene: without a stop he would run on through all of it.
                KeyWalk.Frame(default, camera.Owner, Clock.Delta);
            return;
        }
        var stick = StickNow();
        if (IsPushed(stick))
        {
            ComesBack = stick.Y < 0;
            TakenOver?.Invoke("the stick");
            // Whoever sits can't walk: the stick would do nothing.
            if (my.Figure.Sitting)
                RequestStandUp();
            // What he wanted before would turn him back or begin to talk; a skill may wait while he runs.
            visit = default;
            if (gate.PendingSkill == 0)
                DropTap();
        }
        KeyWalk.Frame(stick, camera.Owner, Clock.Delta);
    }

    /// <summary>Stops a run that goes on by itself; false when there was none.</summary>
    public bool UnlockStick()
    {
        if (hud.Joystick is not { Locked: true } joystick)
            return false;
        joystick.Unlock();
        return true;
    }

    /// <summary>The stick, or what stands in for it while it rests.</summary>
    Vector2 StickNow()
    {
        var stick = hud.Joystick?.Value ?? default;
        if (!IsPushed(stick))
            stick = AutoRunStick();
        return IsPushed(stick) || !keysFree ? stick : ArrowStick();
    }

    Vector2 AutoRunStick()
    {
        if (hud.Joystick is not { Locked: true } joystick || !camera.Lives())
        {
            autoRun.End();
            return default;
        }
        var ahead = camera.Transform.Forward;
        if (!autoRun.Active && !autoRun.Begin(ahead.X, ahead.Z))
            joystick.Unlock();
        return autoRun.Stick(ZyrOptions.CameraView == OptionSet.CameraQuarterView, ahead.X, ahead.Z, out var x, out var y) ? new(x, y) : default;
    }

    /// <summary>A tap on the ground takes over from a run that goes on by itself.</summary>
    void EndAutoRun()
    {
        if (!UnlockStick())
            return;
        autoRun.End();
        KeyWalk.Frame(default, camera.Owner, 0);
    }

    static Vector2 ArrowStick()
    {
        return new(Axis(leftKey, rightKey), Axis(backKey, onKey));

        static int Axis(Key less, Key more) => (Input.Held(more) ? 1 : 0) - (Input.Held(less) ? 1 : 0);
    }

    /// <summary>Where the stick points in the world; false while it rests.</summary>
    bool StickDirection(out Vector3 direction)
    {
        direction = default;
        var stick = StickNow();
        if (!camera.Lives() || !IsPushed(stick))
            return false;
        var ahead = Way.Flat(camera.Transform.Forward);
        direction = Way.Unit(stick.Y * ahead + stick.X * new Vector3(ahead.Z, 0, -ahead.X));
        return direction != default;
    }

    /// <summary>The stick ends a fight that holds me.</summary>
    void CancelByStick()
    {
        if (line.Offline || ZyrCombatFeature.CastsTeleport(my.UniqueId) || isHeld()
            || !CombatProtocol.KeyWalkCancels(ZyrCombatFeature.InAttackState(my.UniqueId), (float)(Clock.Time - stickCancelAt), my.ActionState, refused: false))
            return;
        line.Send(CombatProtocol.CancelAction());
        stickCancelAt = Clock.Time;
    }

    bool CancelByPush()
    {
        if (line.Offline || !CombatProtocol.ClickWalkCancels(my.ActionState, refused: false) || ZyrCombatFeature.CastsTeleport(my.UniqueId) || isHeld())
            return false;
        line.Send(CombatProtocol.CancelAction());
        stickCancelAt = Clock.Time;
        return true;
    }
}
