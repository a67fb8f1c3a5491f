using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Web pages that the server wants to be opened.</summary>
public static class WebPageProtocol
{
    public const ushort Opcode = 0xAA23;
    public const byte OpenLink = 1;
    public const int MaxLink = BrenxLinks.MaxMenuLink;

    /// <summary>Least time between two pages.</summary>
    public const double GapSeconds = 5;

    /// <summary>Names the page for whoever leaves the game.</summary>
    public const string LogoutSetting = "AUTO_OPEN_WEB_PAGE_ON_LOGOUT";

    /// <param name="link">Whatever the server sent: ask <see cref="IsWebLink"/>.</param>
    public static bool TryRead(Packet packet, out string link)
    {
        link = "";
        if (packet.RemainingRead() < 1 + sizeof(ushort) || packet.ReadUInt8() != OpenLink ||
            packet.ReadUInt16() is var length && (length is 0 or > MaxLink || length > packet.RemainingRead()))
            return false;
        link = Trim(ZyrText.Latin1.GetString(packet.ReadUInt8Array(length)));
        return true;
    }

    public static string Trim(string? text) => text?.Trim(' ', '\t', '\r', '\n') ?? "";

    public static bool IsWebLink(string? link) => BrenxLinks.IsWebLink(link, MaxLink);
}
