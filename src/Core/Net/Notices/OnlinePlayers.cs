using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Tells how many players are there.</summary>
public static class OnlinePlayers
{
    public const ushort Opcode = 0xAA49;
    public const string TextKey = "BRENX_CHAT_COMMAND_ONLINE_PLAYERS_NOTIFICATION", TextFallback = "Players Online: %d.";

    /// <summary>Kind of the system line that shows it.</summary>
    public const int LineType = SystemLineKind.Plain;

    const int MaxFormat = 199, MaxText = 255;
    const string Count = "%d";

    /// <summary>Null for a packet without a count.</summary>
    public static string? Text(Packet packet, Func<string, string?>? lookup)
    {
        if (packet.RemainingRead() < sizeof(int))
            return null;
        var format = BrenxText.Row(lookup, TextKey, TextFallback);
        return BrenxText.Printf(format.Length <= MaxFormat && IsSafeFormat(format) ? format : TextFallback, [BrenxText.Number(packet.ReadInt32())], MaxText);
    }

    /// <summary>Whether a text has one place for the count and no other percent sign.</summary>
    public static bool IsSafeFormat(string? text) =>
        text != null && text.IndexOf(Count, StringComparison.Ordinal) is >= 0 and var at && text.IndexOf('%') == at && text.LastIndexOf('%') == at;
}
