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
        text = "";
        if (packet.RemainingRead() < sizeof(ushort))
            return false;
        var length = packet.ReadUInt16();
        if (length > maxBytes || length > packet.RemainingRead())
            return false;
        text = packet.ReadText(length);
        return true;
    }

    /// <summary>The same for what somebody has typed, in any language.</summary>
    public static bool TryReadPlayerText(this Packet packet, int maxBytes, out string text)
    {
        text = "";
        if (packet.RemainingRead() < sizeof(ushort))
            return false;
        var length = packet.ReadUInt16();
        if (length > maxBytes || length > packet.RemainingRead())
            return false;
        text = ZyrText.DecodePlayerText(packet.ReadUInt8Array(length), ZyrText.PlayerTextCodePage);
        return true;
    }

    public static string ReadText(this Packet packet, int bytes) =>
        ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(packet.ReadUInt8Array(bytes));
}
