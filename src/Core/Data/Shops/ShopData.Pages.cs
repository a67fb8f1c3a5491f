namespace ZyrMobile.Data;

// How many tabs and pages of goods the window of a shop shows.
public sealed partial class ShopData
{
    public const int SlotsPerPage = 30, MaxPages = 8, MaxSlots = SlotsPerPage * MaxPages;

    /// <summary>Tabs that one store window shows.</summary>
    public const int TabWindows = 4;

    public static int TabsShown(int tabs) => Math.Clamp(tabs, 0, TabWindows);

    /// <summary>The goods of a tab that a window shows.</summary>
    /// <param name="listed">Refuses goods that this player doesn't see.</param>
    public static List<ShopGood> Drawn(ShopTab? tab, Func<ShopGood, bool>? listed = null) =>
        [.. (tab?.Goods ?? []).Where(good => good.Item is not null && good.Slot < MaxSlots && listed?.Invoke(good) != false).Take(MaxSlots)];

    public static int PagesOf(int mostDrawn) => Math.Min(MaxPages, Math.Max(0, mostDrawn - 1) / SlotsPerPage + 1);
}
