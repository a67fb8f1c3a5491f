using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>A packet that the server sent into the lobby unasked.</summary>
public sealed class LobbyPush(ushort opcode, byte[]? bytes)
{
    public ushort Opcode { get; } = opcode;
    public byte[] Bytes { get; } = bytes ?? [];

    public Packet ToPacket()
    {
        var packet = new Packet(Opcode, encrypted: false, massive: false, Bytes);
        packet.Lock();
        return packet;
    }
}
