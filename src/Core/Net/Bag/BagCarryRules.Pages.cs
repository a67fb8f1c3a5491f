namespace ZyrMobile.Net;

// How many places the bag's window can show; the server says how many the player has. −1 stands for no page.
public static partial class BagCarryRules
{
    public const int SlotsPerPage = 32, MaxPages = 3;

    public static int PageOfTab(int tab, int pages) => tab >= 0 && tab < Math.Min(pages, MaxPages) ? tab : -1;

    public static int PageOfSlot(int slot, int bagSize)
    {
        var place = slot - InventoryProtocol.FirstBagSlot;
        return place >= 0 && place < Math.Min(bagSize, SlotsPerPage * MaxPages) ? place / SlotsPerPage : -1;
    }
}
