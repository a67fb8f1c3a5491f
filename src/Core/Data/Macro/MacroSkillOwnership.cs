namespace ZyrMobile.Data;

/// <summary>Which skills the character has now.</summary>
public sealed class MacroSkillOwnership(Func<uint, SkillInfo?>? lookup)
{
    const int MaxItemSkills = 16;

    readonly HashSet<uint> learned = [];
    readonly List<uint> itemSkills = new(MaxItemSkills);

    public int LearnedCount => learned.Count;

    public void Set(IReadOnlyList<uint>? learned, IReadOnlyList<uint>? itemSkills)
    {
        this.learned.Clear();
        for (var i = 0; i < learned?.Count; i++)
            if (learned[i] != 0)
                this.learned.Add(learned[i]);
        this.itemSkills.Clear();
        for (var i = 0; i < itemSkills?.Count && this.itemSkills.Count < MaxItemSkills; i++)
            if (itemSkills[i] != 0)
                this.itemSkills.Add(itemSkills[i]);
    }

    public bool Has(uint id) => id != 0 && (learned.Contains(id) || itemSkills.Contains(id) || MacroSkills.IsAutoAttack(lookup?.Invoke(id)));

    /// <summary>The skill itself, or another level of it that the character has; 0 for none.</summary>
    public uint Resolve(uint id)
    {
        if (Has(id))
            return id;
        if (lookup?.Invoke(id) is not { GroupId: not 0 and var group })
            return 0;
        foreach (var each in learned)
            if (lookup(each)?.GroupId == group)
                return each;
        foreach (var each in itemSkills)
            if (lookup(each)?.GroupId == group)
                return each;
        return 0;
    }
}
