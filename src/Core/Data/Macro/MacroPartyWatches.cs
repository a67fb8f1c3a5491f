namespace ZyrMobile.Data;

/// <summary>Gives up on members of the party who can't be selected.</summary>
public sealed class MacroPartySelectCap
{
    public const int MaxSkipped = 32;

    /// <summary>How long selecting one may take.</summary>
    public const float Cap = 3;
    public const float SkipSeconds = 30;

    readonly MacroTimes<uint> skipped = new(MaxSkipped);
    uint selecting;
    float since;

    public bool Skipped(uint uid, float now) => skipped.Ahead(uid, now);

    /// <summary>Asked each time before he is selected.</summary>
    public bool GiveUp(uint uid, float now)
    {
        if (uid == 0 || uid != selecting)
        {
            (selecting, since) = (uid, now);
            return false;
        }
        if (now - since < Cap)
            return false;
        skipped.Set(uid, now + SkipSeconds);
        selecting = 0;
        return true;
    }

    public void Clear() => selecting = 0;
}

/// <summary>Remembers the monster that was left to revive somebody.</summary>
public sealed class MacroReviveInterrupt
{
    public const int MaxMembers = 32;

    /// <summary>Seconds until a fight is left again for the same member.</summary>
    public const float PerMember = 10;

    /// <summary>Later, the fight is forgotten.</summary>
    public const float ResumeFor = 30;

    readonly MacroTimes<uint> members = new(MaxMembers);
    readonly Func<uint, bool> recent;
    float asked, leftAt;

    public MacroReviveInterrupt() => recent = uid => members.TryGet(uid, out var at) && asked - at < PerMember;

    /// <summary>0 for none.</summary>
    public uint Monster { get; private set; }

    /// <summary>Whom to revive now, or 0.</summary>
    public uint Due(MacroPartyBuffs? party, IMacroBuffWorld? w, float now, out SkillInfo? skill)
    {
        asked = now;
        return MacroBuffSteps.Revive(party, w, recent, out skill);
    }

    public void Interrupted(uint member, uint monster, float now)
    {
        if (member == 0)
            return;
        members.Set(member, now);
        (Monster, leftAt) = (monster, now);
    }

    /// <summary>The monster to go back to, once.</summary>
    /// <param name="valid">Whether it can still be fought.</param>
    public uint Resume(float now, Func<uint, bool>? valid)
    {
        var monster = Monster;
        Monster = 0;
        return monster != 0 && now - leftAt <= ResumeFor && valid?.Invoke(monster) == true ? monster : 0;
    }

    public void Reset()
    {
        members.Clear();
        Monster = 0;
    }
}
