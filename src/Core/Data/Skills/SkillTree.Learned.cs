namespace ZyrMobile.Data;

// What of the tree somebody has.
public sealed partial class SkillTree
{
    /// <summary>The highest level of a chain that is learned, 0 for none.</summary>
    public int LearnedLevel(uint chain, IReadOnlyCollection<uint> learned)
    {
        if (!chains.TryGetValue(chain, out var levels))
            return 0;
        for (var i = levels.Count - 1; i >= 0; i--)
            if (learned.Contains(levels[i].Id))
                return levels[i].Level;
        return 0;
    }

    /// <summary>The page's tabs for the masteries that somebody holds.</summary>
    public IReadOnlyList<SkillTab> Tabs(IEnumerable<uint> held) =>
    [
        .. held.Distinct().Select(Mastery).OfType<MasteryInfo>().GroupBy(static mastery => mastery.TabId).OrderBy(static tab => tab.Key)
            .Select(static tab => tab.OrderBy(static mastery => mastery.Id).ToArray()).Select(static masteries => new SkillTab(masteries[0].TabId, masteries[0].TabNameKey, masteries)),
    ];
}

/// <summary>Masteries that stand together on a page.</summary>
public sealed record SkillTab(int Id, string? NameKey, IReadOnlyList<MasteryInfo> Masteries);
