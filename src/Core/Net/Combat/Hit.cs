namespace ZyrMobile.Net;

/// <summary>One hit of a cast on one target.</summary>
public readonly record struct Hit
{
    /// <summary>Kinds of hits. The thrown end somewhere else; mere damage shows no reaction.</summary>
    public const byte Plain = 0, Blocked = 2, Thrown = 4, ThrownBack = 5, DamageOnly = 7;

    public uint TargetUid { get; init; }
    public byte Kind { get; init; }
    public bool Killed { get; init; }
    public byte DamageFlags { get; init; }
    public uint Damage { get; init; }
    public uint Extra { get; init; }

    /// <summary>The target ends there, thrown by the hit.</summary>
    public bool HasPosition { get; init; }
    public ushort Region { get; init; }
    public float X { get; init; }
    public float Y { get; init; }
    public float Z { get; init; }

    public bool HasDamage => Kind is Plain or Thrown or ThrownBack or DamageOnly;
    public bool IsCritical => (DamageFlags & 2) != 0;
    public bool IsBlocked => Kind == Blocked;
}
