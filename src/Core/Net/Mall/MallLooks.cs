namespace ZyrMobile.Net;

/// <summary>Small rules of how the mall looks.</summary>
public static partial class MallLooks
{
    public const string RareEdgeDdj = @"icon\item\etc\icon_edge_rare.ddj";
    public const bool NewMallAnimatedBadges = false;

    /// <summary>Whether an icon has the edge of rare things.</summary>
    public static bool RareEdge(MallPackage? package) => package is { IsBundle: false, First.Item.Item.Sealed: true };

    public static bool PopupBuy(bool soldOut) => !soldOut;
}
