/*
 * Builds packets for the readers under test: the payload is written first and the packet locked
 * last, and Bytes takes the payload of a built request back out.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Packets as they arrive.</summary>
static class Received
{
    public static Packet Of(ushort opcode, params byte[] payload) => Of(opcode, packet => packet.WriteUInt8Array(payload));

    public static Packet Of(ushort opcode, Action<Packet> write)
    {
        var packet = new Packet(opcode);
        write(packet);
        packet.Lock();
        return packet;
    }

    public static byte[] Bytes(this Packet? packet) => packet!.GetBytes();
}
