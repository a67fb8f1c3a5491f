namespace ZyrMobile.Data;

public enum MacroBuffStepKind { None, NoMp, SwitchWeapon, Select, Cast }

/// <summary>What to do next to strengthen somebody.</summary>
/// <param name="Target">0 for none.</param>
/// <param name="Party">It is for a member of the party.</param>
public readonly record struct MacroBuffStep(MacroBuffStepKind Kind, SkillInfo? Skill, uint Target, bool Party);

/// <summary>What the bot's skills see of the world.</summary>
public interface IMacroBuffWorld
{
    SkillInfo? Skill(uint id);

    /// <summary>The character has it now.</summary>
    bool Owned(uint id);

    /// <summary>It can't be used yet.</summary>
    bool Cooling(SkillInfo? skill);

    /// <summary>The list is used again by the next question.</summary>
    IReadOnlyList<SkillInfo> BuffsOn(uint uid);
    uint MyUid { get; }
    uint Mp { get; }
    TypeId? Weapon { get; }

    /// <summary>What the second hand holds.</summary>
    TypeId? Shield { get; }

    /// <summary>0 for nobody.</summary>
    uint Selected { get; }
    bool InParty { get; }

    /// <summary>0 when he is not in sight, or can't be reached for now.</summary>
    uint PartyMemberInView(string name, out bool dead);
}

/// <summary>Which buff comes next, and for whom.</summary>
public static class MacroBuffSteps
{
    /// <param name="noMp">A buff was passed over because it costs more than the player has.</param>
    public static MacroBuffStep Next(MacroSkillBlock? buffs, MacroPartyBuffs? party, IMacroBuffWorld? w, out bool noMp)
    {
        noMp = false;
        if (w == null)
            return default;
        if (buffs is { Skills.Count: > 0 } && FindOwn(buffs, w, ref noMp) is { } mine)
        {
            if (!Fits(mine, w))
                return new(MacroBuffStepKind.SwitchWeapon, mine, 0, Party: false);
            var (me, targeted) = (w.MyUid, MacroSkills.TakesTarget(mine));
            return new(targeted && w.Selected != me ? MacroBuffStepKind.Select : MacroBuffStepKind.Cast, mine, targeted ? me : 0, Party: false);
        }
        if (party == null || !w.InParty)
            return default;
        foreach (var entry in party.Entries)
        {
            if (w.PartyMemberInView(entry.Name, out var dead) is not (not 0 and var member))
                continue;
            var theirs = dead ? null : w.BuffsOn(member);
            foreach (var id in entry.Skills)
                if (PartySkill(id, dead, theirs, w, out var tooDear) is { } skill)
                    return !Fits(skill, w) ? new(MacroBuffStepKind.SwitchWeapon, skill, 0, Party: true)
                        : new(w.Selected == member ? MacroBuffStepKind.Cast : MacroBuffStepKind.Select, skill, member, Party: true);
                else
                    noMp |= tooDear;
        }
        return default;
    }

    /// <summary>The skill, if it can be cast on a member of the party now.</summary>
    /// <param name="theirs">The buffs that he has.</param>
    public static SkillInfo? PartySkill(uint id, bool dead, IReadOnlyList<SkillInfo>? theirs, IMacroBuffWorld w, out bool noMp)
    {
        noMp = false;
        if (w.Skill(id) is not { } skill || MacroSkills.IsAutoAttack(skill) || !w.Owned(id) || MacroSkills.ForDead(skill) != dead || w.Cooling(skill)
            || !dead && MacroSkills.IsOn(skill, theirs))
            return null;
        noMp = !Affords(skill, w);
        return noMp ? null : skill;
    }

    /// <summary>A dead member of the party whom the player can revive, or 0.</summary>
    /// <param name="pass">Members who are left out.</param>
    public static uint Revive(MacroPartyBuffs? party, IMacroBuffWorld? w, Func<uint, bool>? pass, out SkillInfo? skill)
    {
        skill = null;
        if (party is not { Entries.Count: > 0 } || w is not { InParty: true })
            return 0;
        foreach (var entry in party.Entries)
        {
            if (w.PartyMemberInView(entry.Name, out var dead) is not (not 0 and var member) || !dead || pass?.Invoke(member) == true)
                continue;
            foreach (var id in entry.Skills)
                if ((skill = PartySkill(id, dead: true, null, w, out _)) != null)
                    return member;
        }
        return 0;
    }

    /// <summary>What the player casts on himself before he fights somebody strong.</summary>
    public static SkillInfo? StrongBuff(MacroSkillBlock? buffs, IMacroBuffWorld? w)
    {
        if (buffs is not { Skills.Count: > 0 } || w == null)
            return null;
        var mine = w.BuffsOn(w.MyUid);
        for (var i = 0; i < buffs.Skills.Count; i++)
            if (OwnBuff(buffs.Skills.GetValueAtIndex(i), mine, w) is { } skill && Affords(skill, w) && Fits(skill, w))
                return skill;
        return null;
    }

    internal static bool Affords(SkillInfo skill, IMacroBuffWorld w) => w.Mp >= (long)skill.ConsumeMp;
    internal static bool Fits(SkillInfo skill, IMacroBuffWorld w) => MacroSkills.WeaponFits(skill, w.Weapon, w.Shield);

    static SkillInfo? FindOwn(MacroSkillBlock buffs, IMacroBuffWorld w, ref bool noMp)
    {
        var mine = w.BuffsOn(w.MyUid);
        for (var i = 0; i < buffs.Skills.Count; i++)
            if (OwnBuff(buffs.Skills.GetValueAtIndex(i), mine, w) is { } skill)
            {
                if (Affords(skill, w))
                    return skill;
                noMp = true;
            }
        return null;
    }

    /// <summary>The skill, unless the player has it on him or can't cast it.</summary>
    static SkillInfo? OwnBuff(uint id, IReadOnlyList<SkillInfo> mine, IMacroBuffWorld w) =>
        w.Skill(id) is { } skill && !MacroSkills.IsAutoAttack(skill) && !MacroSkills.IsTeleport(skill) && w.Owned(id) && !MacroSkills.IsOn(skill, mine)
        && !w.Cooling(skill) ? skill : null;
}

/// <summary>Which attack comes next.</summary>
public static class MacroAttackPicker
{
    /// <param name="skipped">Skills that are left alone for now.</param>
    /// <param name="switchFor">A skill that needs another weapon; nothing is attacked before it has one.</param>
    /// <param name="noMp">A skill was passed over because it costs more than the player has.</param>
    public static SkillInfo? Next(MacroSkillBlock? attack, IMacroBuffWorld? w, Func<uint, bool>? skipped, out SkillInfo? switchFor, out bool noMp)
    {
        (switchFor, noMp) = (null, false);
        if (attack is not { Skills.Count: > 0 } || w == null)
            return null;
        for (var i = 0; i < attack.Skills.Count; i++)
            if (w.Skill(attack.Skills.GetValueAtIndex(i)) is { } imbue && MacroSkills.IsImbue(imbue) && w.Owned(imbue.Id) && MacroBuffSteps.Fits(imbue, w)
                && MacroBuffSteps.Affords(imbue, w) && !w.Cooling(imbue) && !MacroSkills.IsOn(imbue, w.BuffsOn(w.MyUid)))
                return imbue;
        for (var i = 0; i < attack.Skills.Count; i++)
        {
            if (w.Skill(attack.Skills.GetValueAtIndex(i)) is not { } skill || MacroSkills.IsImbue(skill) || !w.Owned(skill.Id))
                continue;
            if (MacroSkills.IsAutoAttack(skill))
                return skill;
            if (skipped?.Invoke(skill.Id) == true)
                continue;
            if (!MacroBuffSteps.Fits(skill, w))
            {
                switchFor = skill;
                return null;
            }
            if (!MacroBuffSteps.Affords(skill, w))
                noMp = true;
            else if (!w.Cooling(skill))
                return skill;
        }
        return null;
    }
}
