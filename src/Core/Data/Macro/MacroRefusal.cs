namespace ZyrMobile.Data;

/// <summary>What a refused skill was refused for. Times are in seconds of the bot's clock.</summary>
public static class MacroRefusal
{
    /// <summary>How long the server may take to begin an action.</summary>
    public const float StartGrace = 1;

    const ushort WrongTargetError = 0x3006, OtherWrongTargetError = 0x3042, Busy = 0x4003, OtherBusy = 0x4004;

    public static bool WrongTarget(ushort error) => error is WrongTargetError or OtherWrongTargetError;

    /// <summary>Something else is in the way: the skill may work the next time.</summary>
    public static bool NotTheSkill(ushort error) => error is Busy or OtherBusy or MacroTargetWatch.PathInterrupted;

    /// <summary>Whether a notice about missing strength or intellect belongs to the last skill.</summary>
    public static bool Stat(float sentAt, float noticeAt, float window) => noticeAt >= sentAt && noticeAt - sentAt <= window;

    /// <summary>The server ended an action that the skill never began: it refused without a word.</summary>
    /// <param name="sentFirstAt">When the same skill was first sent in a row.</param>
    /// <param name="startAt">When the server last began an action, and ended one.</param>
    public static bool Silent(float sentFirstAt, float sentAt, float startAt, float endAt, float now, float window) =>
        endAt >= sentAt && endAt - sentAt <= window && sentFirstAt > startAt && now - endAt >= StartGrace;
}

/// <summary>A skill that two monsters in a row are wrong for is wrong itself.</summary>
public sealed class MacroWrongTarget
{
    public const float Span = 10;

    /// <summary>How long the monster is left alone.</summary>
    public const float SkipSeconds = 5;

    uint skill, target;
    float at = float.NegativeInfinity;

    public bool SkillRefused(uint skill, uint target, float now)
    {
        var again = skill != 0 && skill == this.skill && target != this.target && now - at <= Span;
        (this.skill, this.target, at) = (again ? 0 : skill, target, now);
        return again;
    }

    public void Clear() => (skill, target, at) = (0, 0, float.NegativeInfinity);
}

/// <summary>Notices a buff that was cast and never came.</summary>
public sealed class MacroUnlandedBuff
{
    public const float Wait = 1.5f;

    const float NotYet = float.NegativeInfinity;

    float endedAt = NotYet;

    /// <summary>0 for none.</summary>
    public uint Skill { get; private set; }

    public void Sent(uint skill)
    {
        if (skill != Skill)
            (Skill, endedAt) = (skill, NotYet);
    }

    /// <summary>The player's action has ended.</summary>
    public void Ended(float now)
    {
        if (Skill != 0 && endedAt == NotYet)
            endedAt = now;
    }

    /// <param name="pending">The player still lacks it.</param>
    public bool Refused(bool pending, float now)
    {
        if (Skill == 0 || pending && (endedAt == NotYet || now - endedAt < Wait))
            return false;
        Clear();
        return pending;
    }

    public void Clear() => (Skill, endedAt) = (0, NotYet);
}

/// <summary>Notices a buff that is always due and never done.</summary>
public sealed class MacroBuffWatchdog
{
    public const float StallSeconds = 3;

    float since;

    /// <summary>0 for none.</summary>
    public uint Skill { get; private set; }

    public void Observe(uint skill, bool landed, float now)
    {
        if (skill != Skill || landed)
            (Skill, since) = (skill, now);
    }

    public bool Stalled(float now) => Skill != 0 && now - since >= StallSeconds;
    public void Reset() => Skill = 0;
}
