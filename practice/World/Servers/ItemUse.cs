using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Tells somebody what became of a thing that he uses out of his bag.</summary>
static class ItemUse
{
    const byte Accepted = 1, Refused = 2;
    const ushort CannotBeUsed = 6206;

    /// <param name="left">How many still lie there.</param>
    public static void Used(this ServerClient client, byte place, uint left, TypeId type)
    {
        var answer = new Packet(InventoryProtocol.UseResponse);
        answer.WriteUInt8Array([Accepted, place]);
        answer.WriteUInt16(left);
        answer.WriteUInt16(type.Value);
        client.Send(answer);
    }

    public static void RefuseUse(this ServerClient client, ushort why = CannotBeUsed) =>
        client.Send(InventoryProtocol.UseResponse, Refused, (byte)(why & 0xFF), (byte)(why >> 8));
}
