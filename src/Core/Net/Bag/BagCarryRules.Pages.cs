namespace ZyrMobile.Net;

/// <summary>The pages of the bag, and what becomes of an item that is carried over them.</summary>
public static class BagCarryRules
{
    public const int SlotsPerPage = 32, MaxPages = 3;

    public enum Under { PageTab, Other }
    public enum Outcome { StillCarried, Dropped }

    public static Outcome LetGo(Under under) => under == Under.PageTab ? Outcome.StillCarried : Outcome.Dropped;

    /// <summary>−1 for none to turn to.</summary>
    public static int PageOnHover(int tabPage, int shownPage) => tabPage != shownPage && tabPage is >= 0 and < MaxPages ? tabPage : -1;

    public static int PageOfTab(int tab, int pages) => tab >= 0 && tab < Math.Min(pages, MaxPages) ? tab : -1;

    public static int PageOfSlot(int slot, int bagSize)
    {
        var place = slot - InventoryProtocol.FirstBagSlot;
        return place >= 0 && place < Math.Min(bagSize, SlotsPerPage * MaxPages) ? place / SlotsPerPage : -1;
    }
}
