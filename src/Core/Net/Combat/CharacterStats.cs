namespace ZyrMobile.Net;

/// <summary>What the server reckoned for the player's character from points, items and buffs.</summary>
public sealed record CharacterStats
{
    public uint PhyAtkMin { get; init; }
    public uint PhyAtkMax { get; init; }
    public uint MagAtkMin { get; init; }
    public uint MagAtkMax { get; init; }
    public ushort PhyDef { get; init; }
    public ushort MagDef { get; init; }
    public ushort HitRate { get; init; }
    public ushort ParryRate { get; init; }
    public uint MaxHp { get; init; }
    public uint MaxMp { get; init; }
    public ushort Strength { get; init; }
    public ushort Intellect { get; init; }
}
