using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A magic cube has to be opened once before it takes anything.</summary>
public static class MagicCubeRules
{
    public const byte OpActivate = InventoryProtocol.OpMagicCubeOpen;

    /// <summary>The amount of a cube that was never opened.</summary>
    public const uint Asking = uint.MaxValue;

    // A cube holds only items with the same value here.
    const int KindParam = 10;

    public static bool IsCube(TypeId type) => type is { IsCosItem: true, T3: 3, T4: 1 };
    public static bool Asks(ZyrItem? item) => item is { Amount: Asking, Ref: { } row } && IsCube(row.Type);

    public static bool Takes(ZyrItem? cube, ZyrItem item) => InventoryProtocol.IsMagicCube(cube) &&
        InventoryProtocol.ItemParam(item.Ref, KindParam) == InventoryProtocol.ItemParam(cube!.Ref, KindParam);

    public static Packet Activate(byte slot)
    {
        if (slot < InventoryProtocol.FirstBagSlot)
            throw new ArgumentException("a cube is used from the bag", nameof(slot));
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpActivate);
        packet.WriteUInt8(slot);
        return packet;
    }
}
