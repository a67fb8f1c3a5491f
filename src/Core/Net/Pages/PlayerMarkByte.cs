using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The marks that a player wears over his head, as bits.</summary>
public static class PlayerMarkByte
{
    public const ushort Request = ActionProtocol.MarkRequest;
    public const byte Beginner = 1, Helper = 2, PacketBits = Beginner | Helper;

    /// <summary>Below this level one is a beginner.</summary>
    public const int ExperiencedLevel = 20;

    /// <summary>Asks the server to show or hide my beginner's mark; null when it is so already.</summary>
    /// <param name="marks">My marks now.</param>
    public static Packet? BeginnerRequest(byte marks, bool on)
    {
        if ((marks & Beginner) != 0 == on)
            return null;
        var packet = new Packet(Request);
        packet.WriteUInt8((byte)(marks ^ Beginner));
        return packet;
    }

    /// <summary>Whose marks are others now.</summary>
    public static (uint Uid, byte Marks) Read(Packet packet) => (packet.ReadUInt32(), (byte)(packet.ReadUInt8() & PacketBits));
}
