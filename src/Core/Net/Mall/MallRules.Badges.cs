namespace ZyrMobile.Net;

// How goods of the mall are praised, and the lists of those that are.
public static partial class MallRules
{
    /// <summary>How packages are praised. The last one is sold only for a while.</summary>
    public const ushort TagNew = 1, TagBest = 2, TagSale = 4, TagPopular = 8, TagLimited16 = 16, TagPeriod = 32;

    // The picture's name has this space.
    const string Recommended = @"interface\mall\mall_icon_recommendation .ddj";

    /// <summary>The tags with a list in the hot store, and the titles of the lists.</summary>
    public static readonly IReadOnlyList<ushort> HotBits = [TagNew, TagBest, TagSale, TagPopular, TagLimited16];

    public static readonly IReadOnlyList<string> HotKeys =
    [
        "UIIT_STT_MIRELMALL_UPDATE_ITEM", "UIIT_STT_MIRELMALL_BESTSELLER_ITEM", "UIIT_STT_MIRELMALL_SALE_ITEM",
        "UILM_STT_DIVISION_RECOMMENDATION", "UIIT_STT_MIRELMALL_POPUP_ADVERTISING",
    ];

    public static readonly IReadOnlyList<(ushort Tag, string Picture)> Badges =
    [
        (TagNew, @"interface\mall\mall_icon_new.ddj"), (TagBest, @"interface\mall\mall_icon_limited.ddj"),
        (TagSale, @"interface\mall\mall_icon_sale.ddj"), (TagPopular, @"interface\mall\mall_icon_popular.ddj"),
        (TagLimited16, Recommended), (TagPeriod, Recommended),
    ];

    public static List<string> BadgesOf(MallPackage? package) =>
        [.. Badges.Where(badge => (package?.SaleTag & badge.Tag) > 0).Select(static badge => badge.Picture)];
}

/// <summary>Small rules of how the mall looks.</summary>
public static partial class MallLooks
{
    public const string RareEdgeDdj = @"icon\item\etc\icon_edge_rare.ddj";
    public const bool NewMallAnimatedBadges = false;

    /// <summary>Whether an icon has the edge of rare things.</summary>
    public static bool RareEdge(MallPackage? package) => package is { IsBundle: false, First.Item.Item.Sealed: true };

    public static bool PopupBuy(bool soldOut) => !soldOut;
}
