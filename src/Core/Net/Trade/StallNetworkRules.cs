using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>When the stall network opens and searches, and how much it shows.</summary>
public static class StallNetworkRules
{
    public const int RowsPerPage = 15, PageButtons = ConsignmentRules.PageButtons;

    /// <summary>Seconds for which the search button stays off.</summary>
    public const double ScanCooldown = 10;

    public enum Opening { Open = 0, Silent = 1, NotInTown = 2 }

    /// <param name="myStallWindow">The player's own stall is open: he can't be behind it and shop too.</param>
    public static Opening CanOpen(bool actionRefused, bool inTown, bool myStallWindow) =>
        actionRefused ? Opening.Silent : !inTown ? Opening.NotInTown : myStallWindow ? Opening.Silent : Opening.Open;

    /// <summary>Whether enough is chosen for a search. Indexes count from 1, 0 is no choice.</summary>
    /// <param name="typeDegrees">Degrees that the type can be narrowed to; 0 for none.</param>
    public static bool CanScan(int typeIndex, int typeCount, int typeDegrees, int degreeIndex) =>
        typeIndex >= 1 && typeIndex <= typeCount && (typeDegrees == 0 || degreeIndex > 0);

    public static bool RelayAfterClick(int page, int total) => ConsignmentRules.SearchRelayAfterClick(page, total);

    /// <summary>The server tells these by other means.</summary>
    public static bool BuyRefusalSilent(ushort code) => code is >= 1 and <= 5;
}

/// <summary>How the player hears of the stall network's refusals.</summary>
public static class StallNetworkMessages
{
    public const uint Color = SystemMessageRules.ColorSystem;
    public const ushort OnlyInTown = 0x3C49;

    public static MessageDisplay Display(ushort code) =>
        code is 0x3C16 or 0x3C39 or 0x3C46 or OnlyInTown or 0x3C55 ? MessageDisplay.SystemLine | MessageDisplay.Warning
        : TradeMessages.Key(TradeMessages.Stall, code) != null ? MessageDisplay.SystemLine : MessageDisplay.None;

    public static string? Text(ushort code, Func<string, string?> text) =>
        Display(code) == MessageDisplay.None ? null : TradeMessages.Message(TradeMessages.Stall, code, text);
}
