namespace ZyrMobile.Data;

/// <summary>The fighting values of equipment, in the order of the item tables and of variance bits.</summary>
public enum ItemStat
{
    Durability, PhyDefense, MagDefense, PhyAbsorb, MagAbsorb, Block, Parry,
    PhyAttackMin, PhyAttackMax, MagAttackMin, MagAttackMax, Critical, AttackRate,
    PhyReinforceMin, PhyReinforceMax, MagReinforceMin, MagReinforceMax,
}

/// <summary>A stat between its worst and best piece, and what each plus adds. A best below 0 has no limit.</summary>
public readonly record struct ItemStatRange(float Low, float High, float PerPlus);
