namespace ZyrMobile.Data;

/// <summary>What one skill, or all skills of a group, show.</summary>
public sealed class SkillEffectSet
{
    /// <summary>The key of the file that made the set.</summary>
    public required string Key { get; init; }
    public List<SkillAniSet> AniSets { get; } = new(1);
    public List<SkillEffectRow> Rows { get; } = [];
}

/// <summary>What the index of skill effects asks of a skill.</summary>
/// <param name="Original">The skill whose effects it shows, 0 for its own.</param>
public readonly record struct SkillEffectKey(uint Id, uint GroupId, uint Original, string? Code, string? Group)
{
    internal static bool NamesGroup(string? group) => !string.IsNullOrEmpty(group) && !group.Equals("xxx", StringComparison.OrdinalIgnoreCase);
}

/// <summary>
/// Finds effect sets by skill id. The file names skills by code; the code of a group's first skill
/// stands for the whole group.
/// </summary>
sealed class SkillEffectIndex
{
    // Keys that no skill has get ids from here on.
    const uint FirstFreshId = 0xC000_0000;

    readonly Dictionary<uint, SkillEffectSet> setById = [];
    readonly Dictionary<string, uint> idByCode = new(StringComparer.OrdinalIgnoreCase), freshByKey = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<uint, uint> originalById = [];
    readonly Dictionary<string, Group> groupByFirst = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<uint, Group> groupById = [];

    sealed record Group(uint Order, string? FirstCode)
    {
        public List<uint> Ids { get; } = [];
    }

    public SkillEffectIndex(IEnumerable<SkillEffectKey> skills, bool groupsByName)
    {
        var groups = new Dictionary<string, Group>(StringComparer.OrdinalIgnoreCase);
        // Levels of one skill stand together, in one group.
        var (last, lastName) = ((Group?)null, (string?)null);
        foreach (var skill in skills)
        {
            if (!string.IsNullOrEmpty(skill.Code))
                idByCode[skill.Code] = skill.Id;
            if (skill.Original != 0)
                originalById[skill.Id] = skill.Original;
            var name = groupsByName ? skill.Group : skill.GroupId == 0 ? null : $"#{skill.GroupId}";
            if (!SkillEffectKey.NamesGroup(name))
                continue;
            if (name != lastName && !groups.TryGetValue(name!, out last))
                groups[name!] = last = new(groupsByName ? (uint)groups.Count : skill.GroupId, skill.Code);
            lastName = name;
            last!.Ids.Add(skill.Id);
            groupById[skill.Id] = last;
        }
        foreach (var group in groups.Values.OrderBy(static group => group.Order))
            if (!string.IsNullOrEmpty(group.FirstCode))
                groupByFirst[group.FirstCode] = group;
    }

    public SkillEffectSet? SetFor(uint id) => setById.GetValueOrDefault(originalById.GetValueOrDefault(id, id));

    public bool TryIdOf(string code, out uint id) => idByCode.TryGetValue(code, out id) || freshByKey.TryGetValue(code, out id);

    public void Add(SkillAniSet aniSet)
    {
        var id = IdOf(aniSet.Group, out var isGroup);
        if (!setById.TryGetValue(id, out var set))
        {
            setById[id] = set = new() { Key = aniSet.Group };
            if (isGroup && groupById.TryGetValue(id, out var group))
                foreach (var member in group.Ids)
                    setById[member] = set;
        }
        set.AniSets.Add(aniSet);
    }

    /// <summary>Adds to the set that animations made; a skill without them shows nothing.</summary>
    /// <param name="disabled">The key's animations are switched off, so that it alone makes no id.</param>
    public void Add(string key, SkillEffectRow row, bool disabled)
    {
        if (disabled && !groupByFirst.ContainsKey(key) && !TryIdOf(key, out _))
            return;
        if (setById.TryGetValue(IdOf(key, out _), out var set))
            set.Rows.Add(row);
    }

    uint IdOf(string key, out bool isGroup)
    {
        isGroup = groupByFirst.TryGetValue(key, out var group);
        if (isGroup)
            return group!.Ids[0];
        if (!TryIdOf(key, out var id))
            freshByKey[key] = id = FirstFreshId + (uint)freshByKey.Count;
        return id;
    }
}
