namespace ZyrMobile.Net;

// What the player hears of his goods in the market while he is elsewhere.
public static partial class ConsignmentRules
{
    /// <summary>Seconds for which the market's sign shows and hides while there are news.</summary>
    public const double BlinkStep = 0.5;

    /// <summary>On these days before something is deleted, its owner hears of it.</summary>
    public static bool WarnsDeletion(int days) => days is 1 or 2 or 5 or 10;
}

/// <summary>Something that the player is told about his goods.</summary>
/// <param name="Days">Until it is deleted.</param>
public readonly record struct ConsignmentEvent(int Kind, uint RefItemId, int Days)
{
    public const int Sold = 0, TimeOver = 1, Deleted = 2, DeletionNear = 3;

    public string Key => Kind switch
    {
        Sold => "UIIT_STT_OPEN_MARKET_SELL",
        TimeOver => "UIIT_STT_OPEN_MARKET_SELL_TIME_OVER",
        Deleted => "UIIT_STT_OPEN_MARKET_ITEM_DELETE",
        _ => "UIIT_STT_OPEN_MARKET_DELETE_WARNING",
    };

    /// <summary>The market's sign draws attention to it.</summary>
    public bool Blinks => Kind != Deleted;
}
