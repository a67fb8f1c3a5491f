using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Requests about items and the answers to them.</summary>
public static partial class InventoryProtocol
{
    public const ushort MoveRequest = 0x7034, MoveResponse = 0xB034, UseRequest = 0x704C, UseResponse = 0xB04C;
    public const ushort EquipAdded = 0x3038, EquipRemoved = 0x3039, AmmoCount = 0x3201, SpiritTime = 0x3078, DurabilityChange = 0x3052;

    public const byte AmmoSlot = 7, FirstBagSlot = 13, AvatarSlotCount = 5;

    /// <summary>The last place of the bag, counted from its first: a place in the inventory is one byte.</summary>
    public const byte LastBagIndex = byte.MaxValue - FirstBagSlot;

    /// <summary>A target that means gold, not an item.</summary>
    public const byte GoldSlot = 254;
    public const ulong MaxGoldDrop = MoneyBoxRules.DropMost;

    /// <summary>The mode of a return scroll whose destination was picked on the map.</summary>
    public const byte MapPointMode = 7;

    public const byte OpAvatarTakeOff = 35, OpAvatarPutOn = 36, OpMagicCubePut = 39, OpMagicCubeTake = 40, OpMagicCubeSet = 41;
    public const byte OpMove = 0;
    internal const byte OpPickUp = 6, OpDrop = 7, OpBuy = 8, OpSell = 9, OpDropGold = 10, OpReceived = 14, OpExpired = 15;
    internal const byte OpMagicCubeOpen = 42, OpBuyWithTokens = 43;

    // What happens in pets' bags, beside what the trade in goods does there. Gold, and what fits no bag of theirs, they fetch for their owner.
    public const byte OpMoveInCos = 16, OpPetPickUp = 17, OpPetDrop = 18, OpPetGives = 26, OpPetTakes = 27, OpPickUpFor = 28;

    // Of both return scrolls that lead back, without the cash bit.
    const int ReverseReturnType = 3318;

    public static Packet Move(byte from, byte to, ushort count)
    {
        var packet = Begin(OpMove, from, to);
        packet.WriteUInt16(count);
        return packet;
    }

    public static Packet WholeMove(byte from, byte to, ZyrItem? item) => Move(from, to, WholeCount(from, to, item));

    /// <summary>Puts a part of a stack elsewhere; null when there is no such part.</summary>
    public static Packet? Split(byte from, byte to, ZyrItem? item, ushort count) =>
        from != to && from >= FirstBagSlot && to >= FirstBagSlot && item != null && CanSplit(item) && count >= 1 && count < item.Stack
            ? Move(from, to, count)
            : null;

    /// <summary>The same, also out of a magic cube.</summary>
    public static Packet? SplitInto(byte from, byte to, ZyrItem? item, ZyrItem? target, ushort count)
    {
        if (!IsMagicCube(item))
            return Split(from, to, item, count);
        if (target != null || from == to || from < FirstBagSlot || to < FirstBagSlot || count < 1 || count > SplitMost(item))
            return null;
        var packet = Begin(OpMagicCubeTake);
        packet.WriteUInt32(0);
        packet.WriteUInt8(from);
        packet.WriteUInt8(to);
        packet.WriteUInt16(count);
        return packet;
    }

    public static Packet PutOnAvatar(byte bagSlot, byte avatarSlot) => Begin(OpAvatarPutOn, bagSlot, avatarSlot);
    public static Packet TakeOffAvatar(byte avatarSlot, byte bagSlot) => Begin(OpAvatarTakeOff, avatarSlot, bagSlot);
    public static Packet Drop(byte slot) => Begin(OpDrop, slot);

    public static Packet DropGold(ulong amount)
    {
        var packet = Begin(OpDropGold);
        packet.WriteUInt64(Math.Min(amount, MaxGoldDrop));
        return packet;
    }

    /// <param name="op">43 pays with tokens.</param>
    public static Packet Buy(byte tab, byte slot, ushort count, uint npcUid, byte op = OpBuy)
    {
        var packet = Begin(op == OpBuyWithTokens ? op : OpBuy, tab, slot);
        packet.WriteUInt16(count);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    public static Packet Sell(byte slot, ushort count, uint npcUid)
    {
        var packet = Begin(OpSell, slot);
        packet.WriteUInt16(count);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    /// <summary>Callers may add what the item's use needs.</summary>
    public static Packet Use(byte slot, TypeId type)
    {
        var packet = new Packet(UseRequest, encrypted: true);
        packet.WriteUInt8(slot);
        packet.WriteUInt16(type.Value);
        return packet;
    }

    public static Packet Use(byte slot, TypeId type, byte mode)
    {
        if (mode == MapPointMode)
            throw new ArgumentException("mode 7 takes a map point", nameof(mode));
        var packet = Use(slot, type);
        packet.WriteUInt8(mode);
        return packet;
    }

    public static Packet UseAtMapPoint(byte slot, TypeId type, uint point)
    {
        var packet = Use(slot, type);
        packet.WriteUInt8(MapPointMode);
        if (type.Value >> 1 == ReverseReturnType && point != 0)
            packet.WriteUInt32(point);
        return packet;
    }

    static Packet Begin(byte op, params ReadOnlySpan<byte> slots)
    {
        var packet = new Packet(MoveRequest);
        packet.WriteUInt8(op);
        packet.WriteUInt8Array(slots);
        return packet;
    }
}
