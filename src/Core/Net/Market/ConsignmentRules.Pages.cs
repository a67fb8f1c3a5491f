namespace ZyrMobile.Net;

// Page buttons of the lists come in groups; the last group may have fewer.
public static partial class ConsignmentRules
{
    public const int RowsPerPage = 10, PageButtons = 4;

    /// <summary>How many pages the buttons are told of.</summary>
    public static int ManagerCount(int page, int pageCount)
    {
        var (number, rest) = (page + 1, pageCount % PageButtons);
        return number >= PageButtons && rest != 0 && number % PageButtons != 0 && number / PageButtons == pageCount / PageButtons ? rest : pageCount;
    }

    /// <summary>Whether the buttons of the player's own lists move on after a tap.</summary>
    public static bool RelayAfterClick(int page, int pageCount, out int relayCount)
    {
        relayCount = ManagerCount(page, pageCount);
        return SearchRelayAfterClick(page, pageCount);
    }

    public static bool SearchRelayAfterClick(int page, int pageCount) => (page + 1) % PageButtons == 0 && pageCount != 0;
}
