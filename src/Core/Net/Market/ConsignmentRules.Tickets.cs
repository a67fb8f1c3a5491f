using ZyrMobile.Data;

namespace ZyrMobile.Net;

// A ticket gives the player more pages in the market for a while.
public static partial class ConsignmentRules
{
    /// <summary>The ticket's kind of timer on the board of buffs.</summary>
    public const byte BoardKind = 13;

    const int SpanParam = 1, PlacesParam = 2;

    /// <summary>Pages of places to register; 0 for what is no ticket.</summary>
    public static byte TicketPages(RefObject? ticket) =>
        InventoryProtocol.ItemParam(ticket, PlacesParam) is var places and (20 or 30 or 50) ? (byte)(places / RowsPerPage) : (byte)0;

    public static long TicketSpanSeconds(RefObject? ticket) => Math.Max(0, InventoryProtocol.ItemParam(ticket, SpanParam));

    public static string? TicketIcon(RefObject? ticket) => IconFile.Of(ticket?.IconPath);

    public static string TicketTooltip(string? name, long msLeft, Func<string, string?>? text)
    {
        const long minute = 60_000;

        var seconds = Math.Max(0, msLeft) / 1000;
        var left = msLeft >= minute
            ? $"{seconds / DaySeconds}{T(text, "PARAM_DAY", "Day")} {seconds % DaySeconds / HourSeconds}{T(text, "PARAM_HOUR", "Hour")} " +
              $"{seconds % HourSeconds / MinuteSeconds}{T(text, "PARAM_MINUTE", "Minute")}"
            : $"{seconds}{T(text, "PARAM_SECOND", "Second")}";
        return $"{name}\n \n{T(text, "UIIT_STT_REMAIN_TIME", "Remaining time")}: {left}";
    }

    public static string T(Func<string, string?>? text, string key, string fallback) => ExchangeProtocol.Text(text, key, fallback);
}
