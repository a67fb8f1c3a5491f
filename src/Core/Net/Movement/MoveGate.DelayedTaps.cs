using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>Holds a tap on the ground until the player may walk again.</summary>
public sealed class MoveGate
{
    public const float CooldownMs = 500;

    // The bit without a name is the server's; nothing here sets it.
    const MotionBits BlockingStates = MotionBits.Dead | MotionBits.Attack | MotionBits.Down | (MotionBits)0x20
        | MotionBits.Sitting | MotionBits.PickingUp | MotionBits.Emotion;

    public float CooldownLeftMs { get; private set; }
    public bool ClickPending { get; private set; }
    public Vector3 ClickPoint { get; private set; }
    /// <summary>Skill that goes to the point in place of a walk, 0 for none.</summary>
    public uint PendingSkill { get; private set; }

    public static bool StatesAllow(MotionBits states) => (states & BlockingStates) == 0;

    public bool Open(MotionBits states) => CooldownLeftMs <= 0 && StatesAllow(states);

    /// <summary>An attack or skill went out.</summary>
    public void ActionSent() => CooldownLeftMs = CooldownMs;

    public void Tick(float frameMs)
    {
        if (frameMs > 0)
            CooldownLeftMs = Math.Max(0, CooldownLeftMs - frameMs);
    }

    /// <summary>For a new stay in the world.</summary>
    public void Reset()
    {
        CooldownLeftMs = 0;
        ClickPoint = default;
        DropClick();
    }

    public void Click(Vector3 point) => (ClickPending, ClickPoint) = (true, point);

    public void SkillAt(Vector3 point, uint skillId)
    {
        PendingSkill = skillId;
        Click(point);
    }

    public bool TryTakeClick(MotionBits states, out Vector3 point)
    {
        point = ClickPoint;
        if (!ClickPending || !Open(states))
            return false;
        ClickPending = false;
        return true;
    }

    public uint TakeSkill()
    {
        var skill = PendingSkill;
        PendingSkill = 0;
        return skill;
    }

    /// <summary>Forgets the skill too: the next tap on the ground would cast it.</summary>
    public void DropClick() => (ClickPending, PendingSkill) = (false, 0);
}
