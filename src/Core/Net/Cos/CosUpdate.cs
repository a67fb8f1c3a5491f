using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum CosChange : byte { Gone = 1, Inventory, Exp, Hgp, Name, Value, Reference }

/// <summary>What has become of one of the player's pets. Which fields are filled follows from the kind of change.</summary>
public sealed class CosUpdate
{
    public uint UniqueId { get; init; }
    public CosChange Type { get; init; }

    /// <summary>False for kinds of changes that nobody knows.</summary>
    public bool Understood { get; set; }
    public byte InventorySize { get; set; }

    /// <summary>Places of its bag; those that aren't named keep what they hold.</summary>
    public Dictionary<byte, ZyrItem> Items { get; } = [];

    /// <summary>Negative for a loss.</summary>
    public long ExpChange { get; set; }

    /// <summary>Whom it got the experience from.</summary>
    public uint SourceUid { get; set; }
    public ushort Hgp { get; set; }
    public string Name { get; set; } = "";
    public uint Value { get; set; }
    public uint RefObjId { get; set; }
}
