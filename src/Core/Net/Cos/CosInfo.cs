using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum CosKind : byte
{
    Horse, Transport, PickPet, AttackPet, Mercenary,
}

/// <summary>One of the player's pets or vehicles.</summary>
public sealed class CosInfo
{
    public uint UniqueId { get; set; }
    public RefObject? Ref { get; set; }
    public CosKind Kind { get; set; }
    public uint Hp { get; set; }

    /// <summary>Empty without one of its own.</summary>
    public string Name { get; set; } = "";

    /// <summary>Places of its bag; 0 when it has none.</summary>
    public byte InventorySize { get; set; }
    public Dictionary<byte, ZyrItem> Items { get; } = [];

    public bool HasInventory => Kind is CosKind.Transport or CosKind.PickPet;
}
