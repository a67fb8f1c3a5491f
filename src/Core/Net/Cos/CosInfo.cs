using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum CosKind : byte
{
    Horse, Transport, PickPet, AttackPet, Mercenary,
}

/// <summary>One of the player's pets or vehicles.</summary>
public sealed partial class CosInfo
{
    /// <summary>Settings of a fighting pet that joins its owner's fights. Without them it only defends itself.</summary>
    public const uint Attacker = 1;

    public uint UniqueId { get; set; }
    public uint RefObjId { get; set; }
    public RefObject? Ref { get; set; }
    public CosKind Kind { get; set; }
    public uint Hp { get; set; }
    public uint Mp { get; set; }

    /// <summary>Within its level.</summary>
    public long Exp { get; set; }
    public byte Level { get; set; }

    /// <summary>0 when the game files don't say.</summary>
    public long ExpToNext { get; set; }

    public CosStats Stats { get; set; }

    public bool HasSettings { get; set; }

    /// <summary>Of a fighting pet its mode, of one that gathers what it picks up.</summary>
    public uint Settings { get; set; }

    /// <summary>Empty without one of its own.</summary>
    public string Name { get; set; } = "";

    /// <summary>Places of its bag; 0 when it has none.</summary>
    public byte InventorySize { get; set; }
    public Dictionary<byte, ZyrItem> Items { get; } = [];

    /// <summary>Sent with the bag of those that carry one; nobody needs it.</summary>
    public uint Tail { get; set; }

    /// <summary>Where in the player's bag the scroll lies that called it.</summary>
    public byte SummonSlot { get; set; }
    public bool HasSummonSlot { get; set; }

    public bool Dead { get; set; }

    /// <summary>Whom it was last sent to attack; 0 for nobody.</summary>
    public uint RememberedTarget { get; set; }

    public bool CanRide => Kind is CosKind.Horse or CosKind.Transport;
    public bool IsPet => Kind is CosKind.PickPet or CosKind.AttackPet;
    public bool HasInventory => Kind is CosKind.Transport or CosKind.PickPet;
}
