using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Players sell from stalls in the street. The owner changes his goods while nobody can buy, and sells while he can't change them.</summary>
public static partial class StallProtocol
{
    public const ushort OpenRequest = 0x70B1, CloseRequest = 0x70B2, VisitRequest = 0x70B3, BuyRequest = 0x70B4, LeaveRequest = 0x70B5, UpdateRequest = 0x70BA;

    /// <summary>What of a stall changes.</summary>
    public const byte UpdatePrice = 1, UpdateAdd = 2, UpdateRemove = 3, UpdateSelling = 5, UpdateMessage = 6, UpdateTitle = 7;

    // With each change goes what it means to the stall network; 0 when the goods aren't there.
    const ushort NetworkOpens = 1, NetworkAdds = 2, NetworkCloses = 3, NetworkPrices = 4, NetworkRemoves = 5;

    public static Packet Open(string? title)
    {
        var packet = new Packet(OpenRequest);
        packet.WriteAscii(title ?? "");
        return packet;
    }

    public static Packet Close() => new(CloseRequest);

    public static Packet Visit(uint ownerUid)
    {
        var packet = new Packet(VisitRequest);
        packet.WriteUInt32(ownerUid);
        return packet;
    }

    /// <summary>All that lies in the slot.</summary>
    public static Packet Buy(byte slot)
    {
        var packet = new Packet(BuyRequest);
        packet.WriteUInt8(slot);
        return packet;
    }

    public static Packet Leave() => new(LeaveRequest);

    public static Packet ChangePrice(byte slot, ushort count, ulong price, bool network)
    {
        var packet = Update(UpdatePrice, slot);
        packet.WriteUInt16(count);
        packet.WriteUInt64(price);
        return Noted(packet, network, NetworkPrices);
    }

    /// <param name="group">Of the item's type: <see cref="GameData.StallGroup"/>.</param>
    public static Packet Add(byte slot, byte bagSlot, ushort count, ulong price, uint group, bool network)
    {
        var packet = Update(UpdateAdd, slot, bagSlot);
        packet.WriteUInt16(count);
        packet.WriteUInt64(price);
        packet.WriteUInt32(group);
        return Noted(packet, network, NetworkAdds);
    }

    public static Packet Remove(byte slot, bool network) => Noted(Update(UpdateRemove, slot), network, NetworkRemoves);

    public static Packet SetSelling(bool selling, bool network) =>
        Noted(Update(UpdateSelling, (byte)(selling ? 1 : 0)), network, selling ? NetworkOpens : NetworkCloses);

    /// <param name="title">What passers-by read; otherwise what greets visitors.</param>
    public static Packet SetText(bool title, string? text)
    {
        var packet = Update(title ? UpdateTitle : UpdateMessage);
        packet.WriteAscii(text ?? "");
        return packet;
    }

    static Packet Update(params ReadOnlySpan<byte> body)
    {
        var packet = new Packet(UpdateRequest);
        packet.WriteUInt8Array(body);
        return packet;
    }

    static Packet Noted(Packet packet, bool network, ushort note)
    {
        packet.WriteUInt16(network ? note : (ushort)0);
        return packet;
    }
}
