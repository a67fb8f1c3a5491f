using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>
/// Texts of received packets that must be whole and of bounded length. Most are names and titles: those are one line, or they
/// would cover what stands below them.
/// </summary>
static class PacketText
{
    /// <summary>
    /// Reads a counted text. False, with only the count consumed, when it is longer than allowed or cut short.
    /// </summary>
    /// <param name="lines">Whether it may have several.</param>
    public static bool TryReadText(this Packet packet, int maxBytes, out string text, bool lines = false)
    {
        var isWhole = TryReadLength(packet, maxBytes, out var length);
        text = isWhole ? packet.ReadText(length, lines) : "";
        return isWhole;
    }

    /// <summary>The same for what somebody has typed, in any language.</summary>
    public static bool TryReadPlayerText(this Packet packet, int maxBytes, out string text, bool lines = false)
    {
        var isWhole = TryReadLength(packet, maxBytes, out var length);
        text = isWhole ? ZyrText.DecodePlayerText(packet.ReadUInt8Array(length), ZyrText.PlayerTextCodePage) : "";
        text = lines ? text : OneLine(text);
        return isWhole;
    }

    public static string ReadText(this Packet packet, int bytes, bool lines = false) =>
        ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(packet.ReadUInt8Array(bytes)) is var text && lines ? text : OneLine(text);

    public static string ReadName(this Packet packet) => OneLine(packet.ReadAscii());

    /// <summary>
    /// Blanks in place of line breaks and other control characters. Those above 127 stay: they are bytes of letters in another
    /// code page, and the server knows the name only with them.
    /// </summary>
    public static string OneLine(string text) =>
        text.Any(IsControl) ? string.Concat(text.Select(static sign => IsControl(sign) ? ' ' : sign)) : text;

    static bool IsControl(char sign) => char.IsAscii(sign) && char.IsControl(sign);

    static bool TryReadLength(Packet packet, int maxBytes, out int length)
    {
        length = 0;
        if (packet.RemainingRead() < sizeof(ushort))
            return false;
        length = packet.ReadUInt16();
        return length <= maxBytes && length <= packet.RemainingRead();
    }
}
