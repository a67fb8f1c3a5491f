using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Texts of received packets that must be whole and of bounded length.</summary>
static class PacketText
{
    /// <summary>
    /// Reads a counted text. False, with only the count consumed, when it is longer than allowed or cut short.
    /// </summary>
    public static bool TryReadText(this Packet packet, int maxBytes, out string text)
    {
        var isWhole = TryReadLength(packet, maxBytes, out var length);
        text = isWhole ? packet.ReadText(length) : "";
        return isWhole;
    }

    /// <summary>The same for what somebody has typed, in any language.</summary>
    public static bool TryReadPlayerText(this Packet packet, int maxBytes, out string text)
    {
        var isWhole = TryReadLength(packet, maxBytes, out var length);
        text = isWhole ? ZyrText.DecodePlayerText(packet.ReadUInt8Array(length), ZyrText.PlayerTextCodePage) : "";
        return isWhole;
    }

    public static string ReadText(this Packet packet, int bytes) =>
        ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(packet.ReadUInt8Array(bytes));

    static bool TryReadLength(Packet packet, int maxBytes, out int length)
    {
        length = 0;
        if (packet.RemainingRead() < sizeof(ushort))
            return false;
        length = packet.ReadUInt16();
        return length <= maxBytes && length <= packet.RemainingRead();
    }
}
