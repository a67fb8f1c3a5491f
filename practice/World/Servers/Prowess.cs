using ZyrMobile.Data;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>How hard somebody strikes and how well he bears blows: what he has learned, what he wears, and what blesses him.</summary>
public readonly record struct Prowess((int Least, int Most) Attack, (int Least, int Most) Magic, int Defence, int MagicDefence, int Hitting, int Parrying)
{
    const int BareHand = 6, Skin = 2, BeginnersDefence = 12, BeginnersHitting = 35, BeginnersParrying = 26;

    /// <summary>What it adds to the blows of his weapon.</summary>
    static readonly (int Least, int Most) BeginnersForce = (2, 4);

    public static Prowess Of(PracticeCharacter who)
    {
        var worn = who.Belongings.Worn.Select(static each => each.Value.Stats).OfType<ItemStats>().ToArray();
        var (arms, mind) = (Force(who.FullStrength), Force(who.FullIntellect));
        var guard = who.Blessings.Keys.Where(static skill => Names.Skills.First(skill) == Names.Skills.Guard).Select(Names.Skills.LevelOf)
            .Select(static level => (Body: SkillTables.GuardDefence(level), Mind: SkillTables.GuardMagicDefence(level))).FirstOrDefault();
        // A gem in what he holds is a blessing that never ends.
        if (guard.Body == 0 && who.Belongings.Worn.Any(static each => each.Value.Sockets.Contains(Names.Objects.Gem)))
            guard = (SkillTables.GuardDefence(1), SkillTables.GuardMagicDefence(1));
        return new(
            (Sum(ItemStat.PhyAttackMin, BareHand) + arms.Least, Sum(ItemStat.PhyAttackMax, BareHand) + arms.Most),
            (Sum(ItemStat.MagAttackMin, BareHand) + mind.Least, Sum(ItemStat.MagAttackMax, BareHand) + mind.Most),
            Sum(ItemStat.PhyDefense) + Skin + guard.Body, Sum(ItemStat.MagDefense) + Skin + guard.Mind,
            More(Sum(ItemStat.AttackRate, BareHand), "MATTR_HR") + SkillTables.EyeHits * who.LevelOf(Names.Skills.Eye),
            More(Sum(ItemStat.Parry), "MATTR_ER") + SkillTables.FootingParries * who.LevelOf(Names.Skills.Footing));

        // Magic adds percents to these.
        int More(int usual, string option) => usual * (100 + who.Gains(option)) / 100;

        // Each point is felt: in turns it lifts the best blow and the worst.
        static (int Least, int Most) Force(int points) => (BeginnersForce.Least + (points - Growth.BeginnersPoints) / 2, BeginnersForce.Most + (points - Growth.BeginnersPoints + 1) / 2);

        int Sum(ItemStat stat, int least = 0) => (int)MathF.Round(Math.Max(least, worn.Sum(each => each[stat])));
    }

    /// <summary>The part of a beast's blow that he feels: all of it in a beginner's clothes.</summary>
    public float Suffers => 3f * BeginnersDefence / (2 * BeginnersDefence + Defence);

    /// <summary>How often his blows are parried, and how often he parries those of others, in parts of what a beginner does.</summary>
    public float Misses => Math.Min(2, (float)BeginnersHitting / Hitting);
    public float Parries => Math.Min(5, (float)Parrying / BeginnersParrying);
}
