namespace ZyrMobile.Data;

/// <summary>Takes skills that the character has lost off the bot's lists.</summary>
public sealed class MacroSkillPruner
{
    readonly Dictionary<uint, float> lostSince = [];
    readonly List<uint> dropped = [];
    // Kept, since the lists are looked through as long as the bot runs.
    readonly Func<uint, uint> check;
    (float Now, MacroSkillOwnership? Owned) look;
    float lastStep = float.NegativeInfinity;

    public MacroSkillPruner() => check = id => Check(look.Now, id, look.Owned!);

    public void Reset()
    {
        lostSince.Clear();
        lastStep = float.NegativeInfinity;
    }

    /// <summary>Whether it is time for the next look.</summary>
    public bool Due(float now) => now - lastStep >= MacroSkills.PruneEvery;

    /// <summary>Looks through all lists; the answers tell which ones have changed.</summary>
    public void Step(
        float now, MacroSkillSettings? skills, MacroPartyBuffs? party, MacroSkillOwnership? owned, out bool skillsChanged, out bool partyChanged)
    {
        (skillsChanged, partyChanged) = (false, false);
        // Without any skill, the character's have not arrived yet.
        if (owned is not { LearnedCount: > 0 } || !Due(now))
            return;
        if (now - lastStep > MacroSkills.PruneGap)
            lostSince.Clear();
        lastStep = now;
        skillsChanged = PruneBlock(now, skills?.Attack, owned) | PruneBlock(now, skills?.Buff, owned);
        for (var i = 0; i < party?.Entries.Count; i++)
            partyChanged |= MacroSkillLists.Replace(party.Entries[i].Skills, CheckAt(now, owned));
        foreach (var id in dropped)
            lostSince.Remove(id);
        dropped.Clear();
    }

    public bool PruneBlock(float now, MacroSkillBlock? block, MacroSkillOwnership owned) => MacroSkillLists.Replace(block, CheckAt(now, owned));

    /// <summary>The skill to keep in its place; 0 for none.</summary>
    public uint Check(float now, uint id, MacroSkillOwnership owned)
    {
        if (owned.Resolve(id) is not 0 and var kept)
        {
            lostSince.Remove(id);
            return kept;
        }
        if (lostSince.TryAdd(id, now) || now - lostSince[id] < MacroSkills.PruneAfter)
            return id;
        dropped.Add(id);
        return 0;
    }

    Func<uint, uint> CheckAt(float now, MacroSkillOwnership owned)
    {
        look = (now, owned);
        return check;
    }
}

/// <summary>Puts a newly learned level in the place of the older ones.</summary>
public static class MacroSkillUpgrade
{
    public static bool Upgrades(SkillInfo? skill) => skill is { GroupId: not 0 };
    public static bool SameGroup(SkillInfo? old, SkillInfo learned) => old != null && old.GroupId == learned.GroupId;

    public static bool Apply(MacroSkillSettings settings, SkillInfo? learned, Func<uint, SkillInfo?>? lookup) =>
        Apply(settings.Attack, learned, lookup) | Apply(settings.Buff, learned, lookup);

    public static bool Apply(MacroSkillBlock? block, SkillInfo? learned, Func<uint, SkillInfo?>? lookup) =>
        Upgrades(learned) && MacroSkillLists.Replace(block, id => IsOlder(id, learned!, lookup) ? learned!.Id : id);

    public static bool Apply(MacroPartyBuffs? party, SkillInfo? learned, Func<uint, SkillInfo?>? lookup)
    {
        var changed = false;
        if (party != null && Upgrades(learned))
            foreach (var entry in party.Entries)
                changed |= MacroSkillLists.Replace(entry.Skills, id => IsOlder(id, learned!, lookup) ? learned!.Id : id);
        return changed;
    }

    static bool IsOlder(uint id, SkillInfo learned, Func<uint, SkillInfo?>? lookup) => id != learned.Id && SameGroup(lookup?.Invoke(id), learned);
}

/// <summary>Puts other skills in the places of those on a list; 0 takes one off. The answer tells whether the list has changed.</summary>
static class MacroSkillLists
{
    public static bool Replace(MacroSkillBlock? block, Func<uint, uint> by)
    {
        var changed = false;
        for (var i = (block?.Skills.Count ?? 0) - 1; i >= 0; i--)
        {
            var id = block!.Skills.GetValueAtIndex(i);
            var kept = by(id);
            if (kept == id)
                continue;
            if (kept == 0)
                block.Skills.RemoveAt(i);
            else
                block.Skills.SetValueAtIndex(i, kept);
            changed = true;
        }
        return changed;
    }

    /// <summary>No skill stands on such a list twice.</summary>
    public static bool Replace(List<uint> skills, Func<uint, uint> by)
    {
        var changed = false;
        for (var i = skills.Count - 1; i >= 0; i--)
        {
            var kept = by(skills[i]);
            if (kept == skills[i])
                continue;
            if (kept == 0 || skills.Contains(kept))
                skills.RemoveAt(i);
            else
                skills[i] = kept;
            changed = true;
        }
        return changed;
    }
}
