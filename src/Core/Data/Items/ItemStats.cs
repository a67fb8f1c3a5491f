namespace ZyrMobile.Data;

/// <summary>The fighting values of one piece of equipment.</summary>
public sealed class ItemStats
{
    public const int Weapon = 1, Shield = 2, Accessory = 3, Armour = 4;

    // Each stat has five bits of an item's variance, from its worst to its best value.
    const int VarianceBits = 5, VarianceMost = (1 << VarianceBits) - 1;

    readonly float[] values = new float[ItemInfoRows.StatCount];

    ItemStats(int kind) => Kind = kind;

    public int Kind { get; }
    /// <summary>Infinite when nothing wears the item out.</summary>
    public float Durability => this[ItemStat.Durability];
    public float PhyDefense => this[ItemStat.PhyDefense];
    public float MagDefense => this[ItemStat.MagDefense];
    public float PhyAbsorb => this[ItemStat.PhyAbsorb];
    public float MagAbsorb => this[ItemStat.MagAbsorb];
    public float Block => this[ItemStat.Block];
    public float Parry => this[ItemStat.Parry];
    /// <summary>Without magic options.</summary>
    public float ParryBase { get; private init; }
    public float PhyAttackMin => this[ItemStat.PhyAttackMin];
    public float PhyAttackMax => this[ItemStat.PhyAttackMax];
    public float MagAttackMin => this[ItemStat.MagAttackMin];
    public float MagAttackMax => this[ItemStat.MagAttackMax];
    public float Critical => this[ItemStat.Critical];
    public float AttackRate => this[ItemStat.AttackRate];
    /// <summary>Without magic options.</summary>
    public float AttackRateBase { get; private init; }
    public float PhyReinforceMin => this[ItemStat.PhyReinforceMin];
    public float PhyReinforceMax => this[ItemStat.PhyReinforceMax];
    public float MagReinforceMin => this[ItemStat.MagReinforceMin];
    public float MagReinforceMax => this[ItemStat.MagReinforceMax];

    public float this[ItemStat stat] => values[(int)stat];

    /// <summary>The stats of an item, or null for what has none. Percents come from magic options.</summary>
    public static ItemStats? Compute(TypeId type, ItemInfo? info, ulong variance, int plus, int durabilityPercent, int parryPercent, int attackRatePercent)
    {
        if (!type.IsEquipment || info?.Stats is not { } ranges)
            return null;
        float Value(ItemStat stat)
        {
            var range = ranges[(int)stat];
            if (range.High < 0)
                return float.PositiveInfinity;
            return range.Low + (range.High - range.Low) * Share(variance, stat) + range.PerPlus * plus;
        }

        var stats = new ItemStats(KindOf(type)) { ParryBase = Value(ItemStat.Parry), AttackRateBase = Value(ItemStat.AttackRate) };
        for (var i = 0; i < stats.values.Length; i++)
            stats.values[i] = Value((ItemStat)i) * (1 + (ItemStat)i switch
            {
                ItemStat.Durability => durabilityPercent,
                ItemStat.Parry => parryPercent,
                ItemStat.AttackRate => attackRatePercent,
                _ => 0,
            } / 100f);
        return stats;
    }

    /// <summary>How good a stat is, from 0 for the worst piece to 1. Those past the word's end share its first bits.</summary>
    public static float Share(ulong variance, ItemStat stat) =>
        (variance >> (int)stat * VarianceBits % (64 - VarianceBits + 1) & VarianceMost) / (float)VarianceMost;

    static int KindOf(TypeId type) => type.T3 switch
    {
        6 => Weapon,
        4 => Shield,
        5 or 12 => Accessory,
        _ => Armour,
    };
}
