using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The server changes parts of an item that the player has; each part counts only with its flag.</summary>
public sealed class ItemUpdate
{
    public const byte FlagRefId = 0x01, FlagPlus = 0x02, FlagVariance = 0x04, FlagStack = 0x08, FlagDurability = 0x10, FlagMagParams = 0x20, FlagState = 0x40, FlagTime = 0x80;

    public byte Slot { get; init; }
    public byte Flags { get; init; }
    public uint RefItemId { get; set; }

    /// <summary>As names show it, with advanced elixirs.</summary>
    public byte Plus { get; set; }
    public ulong Variance { get; set; }
    public ushort Stack { get; set; }
    public uint Durability { get; set; }
    public List<MagParam> MagParams { get; } = [];

    /// <summary>Of a pet's scroll.</summary>
    public byte State { get; set; }

    /// <summary>How long it can still be used.</summary>
    public uint Seconds { get; set; }

    public bool Has(byte flag) => (Flags & flag) != 0;
}
