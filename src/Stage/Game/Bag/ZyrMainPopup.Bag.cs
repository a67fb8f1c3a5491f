using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using static ZyrMobile.Net.BagCarryRules;

namespace ZyrMobile.Stage.Game;

// The bag: one page of its places at a time, the gold, and the item that the player selected.
public sealed partial class ZyrMainPopup
{
    const int FirstBag = InventoryProtocol.FirstBagSlot;

    // Desktop pixels.
    const int Columns = 4, Pitch = 36, FirstX = 18, FirstY = 13, Side = 32, TabY = -23, TabHeight = 24;

    static readonly (int X, int Width, string Picture, string Key)[] tabPlaces =
    [
        (4, 60, "com_tab", "UIIT_CTL_BELOINGING"),
        (64, 56, "com_short_tab", "UIIT_STT_INVENTORY_EXTENSION_TEB"),
        (118, 57, "com_short_tab", "UIIT_STT_INVENTORY_EXTENSION_TEB2"),
    ];

    readonly PcWindow bag;
    readonly PcTab[] tabs;
    readonly PcSlot[] places = new PcSlot[SlotsPerPage];
    readonly ItemMenuView menu;
    readonly ItemWearer wearer = new();
    int bagPage;
    PcSlot? selected;

    /// <summary>What lay there when it was selected.</summary>
    ZyrItem? selectedItem;

    bool isStale = true;
    int seenChanges = -1;

    /// <summary>−1 for none.</summary>
    public int SelectedBagSlot =>
        ShowsBag && selected is { } slot && KindOf(slot) == PickSlotKind.Bag && inventory.Get(slot.Slot) != null ? slot.Slot : -1;

    int ShownBagSize => Math.Min(inventory.BagSize, SlotsPerPage * MaxPages);
    int BagPages => Math.Max(0, ShownBagSize - 1) / SlotsPerPage + 1;

    /// <summary>What the tab of one of the bag's pages says.</summary>
    internal static string NameOfPage(WindowContext context, int page) => context.Say(tabPlaces[page].Key, $"Page {page + 1}");

    /// <summary>Colours an amount of gold by its size.</summary>
    public static void GoldColor(Label? label, ulong gold)
    {
        if (label.Lives())
            label.Color = HudKit.Argb(GoldText.Color(gold)) with { W = label.Color.W };
    }

    /// <summary>Has the bag drawn anew in this frame, if it shows.</summary>
    public void Refresh() => isStale = true;

    public void ClearSelection()
    {
        firstTap = default;
        Select(null);
    }

    /// <summary>What item rules and tooltips ask about the player.</summary>
    public ItemWearer CurrentWearer()
    {
        wearer.Level = Read(MyLevel, wearer.Level, int.MaxValue);
        wearer.Gender = Read(MyGender, wearer.Gender);
        wearer.Strength = Read(MyStrength, wearer.Strength);
        wearer.Intellect = Read(MyIntellect, wearer.Intellect);
        (wearer.MasteryLevel, wearer.Country, wearer.Worn, wearer.Now) = (MyMasteryLevel, myCountry, WornItem, ServerClock.Shared.Now());
        wearer.Fortress = Handlers.Ask(() => FortressState?.Invoke(), wearer.Fortress, "to tell about the fortress here");
        return wearer;

        // Where a hook fails, what it said before still counts.
        static int Read(Func<int>? hook, int before, int unbound = ItemWearer.Unknown) =>
            hook == null ? unbound : Handlers.Ask(hook, before, "to tell about the player");
    }

    ZyrItem? WornItem(int slot) => slot < FirstBag ? inventory.Get(slot) : null;

    PickSlotKind KindOf(PcSlot slot) => Array.IndexOf(avatarPlaces, slot) >= 0 ? PickSlotKind.Avatar : slot.Slot < FirstBag ? PickSlotKind.Equipment : PickSlotKind.Bag;

    ZyrItem? ItemOf(PcSlot slot) => ItemAt(KindOf(slot), slot.Slot);
    ZyrItem? ItemAt(PickSlotKind kind, byte slot) => kind == PickSlotKind.Avatar ? inventory.Avatar(slot) : inventory.Get(slot);

    bool IsOwn(PcSlot slot) => Array.IndexOf(places, slot) >= 0 || Array.IndexOf(wornPlaces, slot) >= 0 || Array.IndexOf(avatarPlaces, slot) >= 0;

    PcTab[] MakeTabs() => [.. tabPlaces.Select((place, i) =>
    {
        var picture = @"interface\ifcommon\" + place.Picture;
        var tab = PcTab.Create(bag.Root, $"Tab {i + 1}", place.X, TabY, place.Width, TabHeight, picture + "_off.ddj", picture + "_on.ddj",
            NameOfPage(context, i), context.Scale);
        tab.Button.Clicked += () => TurnTo(i);
        return tab;
    })];

    void MakePlaces()
    {
        for (var i = 0; i < places.Length; i++)
        {
            var rect = PcLayoutBuilder.Place(bag.Root, $"Slot {FirstBag + i}", i % Columns * Pitch + FirstX, i / Columns * Pitch + FirstY, Side, Side, context.Scale);
            places[i] = MakeSlot(rect, (byte)(FirstBag + i));
        }
    }

    PcSlot MakeSlot(UiRect rect, byte number)
    {
        var slot = new PcSlot(rect, number, null, context.Scale, Tapped) { BadgeLock = AlchemyData.BadgeLock };
        MakeDraggable(slot);
        // The menu of a selected item would lie below it.
        ControlTip.Rest(rect, () => selected == null && carried == null && ItemOf(slot) is { } item ? Priced(item, KindOf(slot))?.Main : null, context.Scale);
        return slot;
    }

    /// <summary>Shows a page of the bag.</summary>
    void TurnTo(int page)
    {
        page = Math.Clamp(page, 0, BagPages - 1);
        if (page == bagPage)
            return;
        if (selected != null && KindOf(selected) == PickSlotKind.Bag)
            ClearSelection();
        bagPage = page;
        Refresh();
    }

    void Redraw()
    {
        if (!ShowsBag || !isStale && seenChanges == inventory.Changes)
            return;
        (isStale, seenChanges) = (false, inventory.Changes);
        CurrentWearer();
        if (bagPage >= BagPages)
            TurnTo(BagPages - 1);
        for (var i = 0; i < tabs.Length; i++)
            (tabs[i].Button.Owner.ActiveSelf, tabs[i].On) = (i < BagPages, i == bagPage);
        for (var i = 0; i < places.Length; i++)
            DrawBagPlace(places[i], bagPage * SlotsPerPage + i);
        foreach (var slot in wornPlaces)
            if (slot != null)
                Draw(slot, inventory.Get(slot.Slot));
        foreach (var slot in avatarPlaces)
            if (slot != null)
                Draw(slot, inventory.Avatar(slot.Slot), isAvatar: true);
        if (bag.Text("GDR_INVENTORY_STA_MONEY") is { } gold)
        {
            gold.Text = GoldText.Format(inventory.Gold);
            GoldColor(gold, inventory.Gold);
        }
        ShowMenu();
        // A teleport takes the icon away without asking.
        if (heldBy is { } layer && (!layer.IsHolding || ItemCarried() == null))
            EndHold();
    }

    void DrawBagPlace(PcSlot slot, int place)
    {
        slot.Slot = (byte)(FirstBag + place);
        slot.Blocked = place >= ShownBagSize;
        var item = slot.Blocked ? null : inventory.Get(slot.Slot);
        Draw(slot, item);
        slot.Locked = item != null && SlotLocked != null && Handlers.Ask(SlotLocked, slot.Slot, false, "to tell which places are locked");
        slot.BestSlot = EquipRecommendation.Shows(item, WornItem);
        if (IconOf(slot) is { } icon)
            icon.Color = Vector4.One with { W = carried is { Kind: PickSlotKind.Bag } away && away.Slot == slot.Slot ? IconDrag.DraggedAlpha : 1 };
    }

    /// <param name="isAvatar">Only for its looks: there are no several of it, and nothing that could hinder it.</param>
    void Draw(PcSlot slot, ZyrItem? item, bool isAvatar = false)
    {
        slot.ResetBadgeLock();
        if (slot.Cooldown != ItemCooldown)
            slot.Cooldown = ItemCooldown;
        slot.Set(item, !isAvatar && TradeUi.ShowsCount(item));
        slot.Selected = slot == selected || item != null && KindOf(slot) == PickSlotKind.Bag && HeldByPartner(slot.Slot);
        if (item == null || isAvatar)
            return;
        slot.Mark = ItemSlotRules.SlotMark(item, wearer, TooltipData);
        slot.FortressDisabled = !ItemSlotRules.FortressUsable(item, wearer.Fortress, ItemSlotRules.All);
    }

    void Select(PcSlot? slot)
    {
        if (slot == selected)
            return;
        (selected, selectedItem) = (slot, slot == null ? null : ItemOf(slot));
        if (slot == null)
            menu.Hide();
        Refresh();
    }
}
