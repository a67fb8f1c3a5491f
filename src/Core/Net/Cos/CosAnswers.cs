using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <param name="ErrorCode">0 when the server names none.</param>
/// <param name="Command">What the pet was told, see <see cref="CosProtocol"/>.</param>
/// <param name="ItemUid">What it was sent to pick up.</param>
public readonly record struct CosCommandResult(bool Success, ushort ErrorCode, byte Command, uint CosUid, uint ItemUid);

/// <summary>Somebody mounted or dismounted.</summary>
public readonly record struct CosRideResult(bool Success, ushort ErrorCode, uint RiderUid, bool Mounted, uint CosUid);

public readonly record struct CosSettingsResult(bool Success, ushort ErrorCode, uint CosUid, byte Type, uint Value);

/// <summary>What the server did in a pet's bag.</summary>
public sealed class CosItemAction
{
    public byte Op { get; init; }

    /// <summary>It fetched something from the ground.</summary>
    public bool IsPickUp => Op is InventoryProtocol.OpPetPickUp or InventoryProtocol.OpPickUpFor;
    public uint CosUid { get; set; }

    /// <summary>Of a purchase the place in the shop.</summary>
    public byte From { get; set; }
    public byte To { get; set; }
    public ushort Count { get; set; }

    /// <summary>Of the shop.</summary>
    public byte Tab { get; set; }

    /// <summary>Places that took what was bought.</summary>
    public List<byte> Slots { get; } = [];
    public uint NpcUid { get; set; }
    public ZyrItem? Item { get; set; }
    public uint Gold { get; set; }
}
