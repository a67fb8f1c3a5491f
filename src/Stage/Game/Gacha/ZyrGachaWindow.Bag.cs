using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The player's bag beside the machine, one page at a time. Desktop pixels.
sealed partial class ZyrGachaWindow
{
    const int TabX = 475, TabStep = 62, TabY = 55, TabWidth = 60, TabHeight = 24, BagX = 494, BagY = 91, BagStep = 36, SlotSide = 32, BagFirstId = 200;

    readonly List<PcTab> tabs = [];
    readonly PcSlot[] places = new PcSlot[GachaRules.BagSlotsPerPage];
    int bagPage;

    void BuildBag(PcWindow window)
    {
        for (var page = 0; page < BagCarryRules.MaxPages && (page == 0 || page * places.Length < bag.BagSize); page++)
        {
            var shown = page;
            var tab = PcTab.Create(window.Root, $"Tab {page}", TabX + page * TabStep, TabY, TabWidth, TabHeight, @"interface\ifcommon\com_tab_off.ddj", @"interface\ifcommon\com_tab_on.ddj",
                ZyrMainPopup.NameOfPage(Context, Math.Min(page, 1)), Context.Scale);
            tab.Button.Clicked += () =>
            {
                bagPage = shown;
                tooltip.Hide();
                Changed();
            };
            tabs.Add(tab);
        }
        const int columns = GachaRules.BagColumns;
        var cells = PcLayoutBuilder.Grid(window.Root, "Slot", BagX, BagY, columns, places.Length / columns, SlotSide, SlotSide, BagStep, BagStep, Context.Scale);
        for (var i = 0; i < places.Length; i++)
        {
            var at = i;
            places[i] = new(cells[i], (byte)(BagFirstId + i), null, Context.Scale, slot =>
            {
                Explain(slot);
                if (slot.Item != null && IsSecondTap(slot))
                    Register(BagIndex(at));
            }) { BadgeLock = AlchemyData.BadgeLock };
            IconDragHandle.OnSlot(places[i], static () => true, tooltip.Hide, screen =>
            {
                // What lies on a later page needn't hit the card's place.
                if (AlchemyUi.Contains(BagIndex(at) < places.Length ? cardSlot?.Rect : window.Root, screen))
                    Register(BagIndex(at));
            });
        }
    }

    int BagIndex(int place) => bagPage * places.Length + place;

    void DrawBag()
    {
        for (var page = 0; page < tabs.Count; page++)
            tabs[page].On = page == bagPage;
        for (var i = 0; i < places.Length; i++)
        {
            var index = BagIndex(i);
            places[i].Blocked = index >= bag.BagSize;
            var item = places[i].Blocked ? null : bag.Get(GachaRules.DrawSlot(index));
            places[i].ResetBadgeLock();
            places[i].Set(item, GachaRules.SlotShowsCount(bagCopy: true, item?.Ref));
        }
    }

    void PlayEffect(byte slot, ItemSlotEffect effect)
    {
        var place = slot - InventoryProtocol.FirstBagSlot - bagPage * places.Length;
        if (effect == ItemSlotEffect.Transgender && place >= 0 && place < places.Length)
            places[place].Play(effect);
    }

    /// <summary>The first card of a kind in the bag; −1 for none.</summary>
    int FindCard(uint refItemId)
    {
        for (var i = 0; i < bag.BagSize && refItemId != 0; i++)
            if (bag.Get(GachaRules.DrawSlot(i))?.RefItemId == refItemId)
                return i;
        return -1;
    }
}
