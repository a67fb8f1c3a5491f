using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Dragging an item within the bag.
public static partial class InventoryProtocol
{
    /// <summary>A drag within the bag, also into a magic cube; null when it can't be.</summary>
    public static Packet? BagDrag(byte from, byte to, ZyrItem? source, ZyrItem? target, int bagEnd)
    {
        if (source?.Ref == null || from == to || !InBag(from) || !InBag(to) || source.RefItemId == target?.RefItemId && IsPetTimeItem(source))
            return null;
        var packet = Begin(MagicCubeRules.Takes(target, source) ? OpMagicCubePut : OpMove, from, to);
        packet.WriteUInt16(DragCount(source));
        return packet;

        bool InBag(byte slot) => slot >= FirstBagSlot && slot < bagEnd;
    }

    public static ushort DragCount(ZyrItem? item) => item?.Ref is not { } row ? (ushort)0 : row.Type.IsEtc ? item.Stack : (ushort)1;
}
