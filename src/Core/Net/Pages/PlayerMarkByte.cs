using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The marks that a player wears over his head, as bits.</summary>
public static class PlayerMarkByte
{
    public const ushort Request = ActionProtocol.MarkRequest;
    public const byte Beginner = 1, Helper = 2, PacketBits = Beginner | Helper;

    /// <summary>Below this level one is a beginner.</summary>
    public const int ExperiencedLevel = 20;

    const byte ShownBits = FreePvpProtocol.MarkBitGuildWar | FreePvpProtocol.MarkBitCape;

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

    /// <summary>Mine as requests tell it.</summary>
    /// <param name="known">What the server said.</param>
    /// <param name="shown">The bits that follow from capes and wars.</param>
    public static byte Mine(byte known, byte shown) => (byte)(known & PacketBits | shown & ShownBits);

    /// <summary>Whether a player's marks are looked after now: a cape stays over a helper, and a team that is asked for, too.</summary>
    public static bool SweepRuns(byte bits, byte cape, bool teamAsked) =>
        !teamAsked && !PkRules.HasCape(cape) || (bits & (Helper | FreePvpProtocol.MarkBitGuildWar)) == 0;

    /// <summary>Takes over what the server says of a player.</summary>
    public static byte Apply(byte current, byte marks) => (byte)(current & ~PacketBits | marks & PacketBits);
}
