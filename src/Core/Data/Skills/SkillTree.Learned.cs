using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What somebody has learned, and what he could learn more with.</summary>
/// <param name="Learned">Ids of skills; fast when it is a set.</param>
public readonly record struct SkillLearner(
    IReadOnlyCollection<uint> Learned, IReadOnlyDictionary<uint, byte> Masteries, int Strength, int Intellect, long SkillPoints)
{
    public int LevelOf(uint mastery) => Masteries.GetValueOrDefault(mastery);
}

// What of the tree somebody has, and what he can learn next.
public sealed partial class SkillTree
{
    /// <summary>The most that one character can hold.</summary>
    public const int MaxLearned = 4096, MaxMasteries = 64;

    /// <summary>Whether the next level of a chain can be learned, or what is missing.</summary>
    public enum LearnCheck : byte { Yes, NothingLeft, Mastery, Skill, Strength, Intellect, SkillPoints }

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

    /// <param name="next">The next level, also when it can't be learned yet.</param>
    public LearnCheck CanLearn(uint chain, in SkillLearner who, out TreeSkill? next)
    {
        next = Level(chain, LearnedLevel(chain, who.Learned) + 1);
        if (next == null)
            return LearnCheck.NothingLeft;
        if (who.LevelOf(next.Mastery) < next.MasteryLevel)
            return LearnCheck.Mastery;
        for (var i = 0; i < next.RequiredChains.Count; i++)
            if (next.RequiredChains[i] is > 0 and var needed && LearnedLevel(needed, who.Learned) < Math.Max((byte)1, next.RequiredLevels[i]))
                return LearnCheck.Skill;
        return who.Strength < next.Strength ? LearnCheck.Strength
            : who.Intellect < next.Intellect ? LearnCheck.Intellect
            : who.SkillPoints < next.Sp ? LearnCheck.SkillPoints
            : LearnCheck.Yes;
    }

    /// <summary>Whether a place shows its skill, rather than that it is out of reach.</summary>
    public static bool IconShown(TreeSkill? skill, in SkillLearner who) =>
        skill != null && (who.Learned.Contains(skill.Id) || who.LevelOf(skill.Mastery) >= skill.MasteryLevel);

    /// <summary>Whether it shows as one that could be learned.</summary>
    public static bool IconDimmed(TreeSkill? skill, in SkillLearner who) =>
        skill != null && !who.Learned.Contains(skill.Id) && IconShown(skill, who);

    /// <summary>Skills above the server's highest level are not even shown.</summary>
    public bool UnlearnedChainShown(uint chain, ServerLevelLimits limits) => Level(chain, 1) is not { } first || limits.UnlearnedSkillShown(first.MasteryLevel);

    /// <summary>A mastery rises no higher than its owner, nor than the server lets it.</summary>
    /// <param name="cost">Skill points for the next level; null when nobody knows.</param>
    public static bool CanRaiseMastery(int masteryLevel, int level, long skillPoints, uint? cost, ServerLevelLimits? limits = null) =>
        masteryLevel < 1 || masteryLevel < level && masteryLevel < (limits ?? ServerLevelLimits.Current).MasteryLevelCap && skillPoints >= cost;

    public static int MasteryTotal(IReadOnlyDictionary<uint, byte> masteries) => masteries.Sum(static mastery => mastery.Value);

    /// <summary>The page's tabs for the masteries that somebody holds.</summary>
    public IReadOnlyList<SkillTab> Tabs(IEnumerable<uint> held) =>
    [
        .. held.Distinct().Select(Mastery).OfType<MasteryInfo>().GroupBy(static mastery => mastery.TabId).OrderBy(static tab => tab.Key)
            .Select(static tab => tab.OrderBy(static mastery => mastery.Id).ToArray()).Select(static masteries => new SkillTab(masteries[0].TabId, masteries[0].TabNameKey, masteries)),
    ];
}

/// <summary>Masteries that stand together on a page.</summary>
public sealed record SkillTab(int Id, string? NameKey, IReadOnlyList<MasteryInfo> Masteries);
