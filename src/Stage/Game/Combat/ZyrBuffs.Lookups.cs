namespace ZyrMobile.Stage.Game;

// Who has which buffs. Lists are appended to, in the order in which buffs began.
public sealed partial class ZyrBuffs
{
    /// <summary>The skill of a buff whose look lasts, 0 for none.</summary>
    public uint SkillOfToken(uint token) => token != 0 && active.TryGetValue(token, out var buff) && buff.Runs && buff.Token != 0 ? buff.Skill.Id : 0;
    public ZyrSystemDeco? DecoOfToken(uint token) => active.GetValueOrDefault(token)?.Deco;

    /// <summary>Appends the skills of somebody's buffs.</summary>
    /// <param name="max">As many as the list may hold.</param>
    public void SkillsOf(uint owner, List<SkillInfo> into, int max, bool runningOnly = false)
    {
        if (byOwner.TryGetValue(owner, out var its))
            foreach (var buff in its)
                if (into.Count < max && (!runningOnly || buff.Runs))
                    into.Add(buff.Skill);
    }

    /// <summary>Appends those that change how he looks, also those that are just ending.</summary>
    public void DecoSkillsOf(uint owner, List<SkillInfo> into, int max)
    {
        if (byOwner.TryGetValue(owner, out var its))
            foreach (var buff in its)
                if (into.Count < max && buff.MadeDeco && (buff.Runs || buff.Deco is { InOwnerList: true }))
                    into.Add(buff.Skill);
        foreach (var over in ending)
            if (into.Count < max && over.Owner == owner && over.Deco.InOwnerList)
                into.Add(over.Skill);
    }

    /// <summary>Appends those that the macro counts.</summary>
    public void MacroBuffsOf(uint owner, List<SkillInfo> into, int max)
    {
        if (byOwner.TryGetValue(owner, out var its))
            foreach (var buff in its)
                if (into.Count < max && buff is { Runs: true, IsTraced: false })
                    into.Add(buff.Skill);
    }

    /// <summary>A skill gives him another body for a while.</summary>
    public bool LendsBody(uint owner) =>
        byOwner.TryGetValue(owner, out var its) && its.Exists(static buff => ModelChange.Msch(buff.Skill.Params, out _, out _));

    /// <summary>A linked buff of the player follows somebody.</summary>
    public bool TracedOnMe(uint target)
    {
        if (target != 0 && Me is not 0 and var me && byOwner.TryGetValue(me, out var mine))
            foreach (var buff in mine)
                if (buff is { IsTraced: true, IsDecorated: true } && buff.TracedTarget == target)
                    return true;
        return false;
    }

    /// <summary>How many buffs a skill links, or may still link: see <see cref="SkillLinkCounts.SlotNumber"/>. −1 for none.</summary>
    public int LinkNumber(SkillInfo? skill, bool first) => skill == null ? -1 : Links.SlotNumber(skill.Id, SkillParams.LinkMax(skill.Params), first);

    int MyTracedCount(uint skill)
    {
        var count = 0;
        if (byOwner.TryGetValue(Me, out var mine))
            foreach (var buff in mine)
                if (buff is { IsTraced: true, IsDecorated: true } && buff.Skill.Id == skill)
                    count++;
        return count;
    }
}
