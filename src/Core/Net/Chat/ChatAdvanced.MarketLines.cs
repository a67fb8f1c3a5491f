using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The market, which has the academy's tab on servers that want it.
public static partial class ChatAdvanced
{
    // Who sells, buys or trades something says so; letter case counts.
    static readonly string[] marketWords = ["WTS", "WTB", "WTT"];

    /// <summary>Whether a line to everybody offers or wants something.</summary>
    /// <param name="noAcademy">The server has no academy at all, and so no tab for the market.</param>
    public static bool IsMarketLine(ClientSettings? settings, ChatType type, string? line, bool noAcademy)
    {
        if (type != ChatType.Global || line == null || AcademyOff || noAcademy || On(settings, DisableAcademyChat, false) || !On(settings, AcademyToMarket, false))
            return false;
        var plain = WithoutMarks(line);
        return Array.Exists(marketWords, plain.Contains);
    }
}
