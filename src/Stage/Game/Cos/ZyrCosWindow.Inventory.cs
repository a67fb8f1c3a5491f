using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What it carries. Of a transport it also shows what the load is worth.
public sealed partial class ZyrCosWindow : IContainerSortHost
{
    const int SlotsPerPage = 28, Columns = 7, Pitch = 36, Side = 32, Stars = 5;

    // Where the places begin in the room that they share with the buttons below them.
    const int FirstX = 41, FirstY = 59;
    const string Inv = "GDR_COS_INV_";

    // By the trader's fame.
    static readonly uint[] starColors = [0xFF3C9BE8, 0xFF34C97C, 0xFFFFFFFF, 0xFFFF7E00, 0xFFFA4848];

    readonly TradeUi ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale);
    readonly PcSlot[] slots = new PcSlot[SlotsPerPage];
    ContainerSortButtons? sorting;
    TradeTooltip tooltip = null!;
    PcWindow? trade;
    PcSpin? spin;
    Button? sellAll;
    byte? picked;

    /// <summary>Whose card was shown for the last click.</summary>
    byte? explained;

    /// <param name="Worth">In gold.</param>
    /// <param name="Fame">The player's, as a trader.</param>
    public readonly record struct Load(ulong Worth, byte Fame, bool CanSellAll);

    // Trade sets these.
    public Func<CosInfo, Load>? LoadOf { get; set; }
    public Func<ZyrItem, IReadOnlyList<string>>? PriceLines { get; set; }
    public Action? SellAll { get; set; }

    /// <summary>Something was dragged out of the window, but not into the bag: gets its place and where it was let go.</summary>
    public Action<CosInfo, byte, Vector2>? DroppedOutside { get; set; }

    /// <summary>The player's own.</summary>
    public Inventory? Bag { get; init; }
    public ZyrMainPopup? SortBag { get; init; }

    /// <summary>Which buttons that tidy its bag the server allows.</summary>
    public ClientSettings? Settings { get; init; }

    public bool SortLive => Page == PageInventory && Shown is { Kind: CosKind.PickPet };

    int FirstOfPage => (spin?.Value ?? 0) * SlotsPerPage;

    /// <summary>The place of the pet's bag below a point of the screen; null beside all.</summary>
    public byte? SlotAt(Vector2 screen) => At(screen) is >= 0 and var at && !slots[at].Blocked ? NumberOf(at) : null;

    public void FillSortSlots(List<ZyrItem?> slots)
    {
        if (Shown is { } pet)
            for (var place = 0; place < pet.InventorySize; place++)
                slots.Add(pet.Items.GetValueOrDefault((byte)place));
    }

    public Packet? SortMove(BagSort.Move move) => Shown is { } pet ? CosProtocol.MoveInCos(pet.UniqueId, move.From, move.To, move.Count) : null;

    public MoveAllStep NextMoveAll(out Packet? packet)
    {
        packet = null;
        if (Shown is not { } pet || Bag == null)
            return MoveAllStep.Done;
        List<ZyrItem?> items = [];
        FillSortSlots(items);
        var free = Bag.FirstFreeBagSlot;
        var step = ContainerSort.NextMoveAll(items, free, out var from);
        if (step == MoveAllStep.Move)
            packet = CosProtocol.CosToBag(pet.UniqueId, from, free!.Value);
        return step;
    }

    void BuildInventory(PcWindow page)
    {
        var lattice = page.Find(Inv + "LAT");
        var corner = lattice == null ? default : lattice.AnchoredPosition / Context.Scale;
        var room = lattice == null ? page.Root : PcLayoutBuilder.Place(page.Root, "Places", corner.X - FirstX, -corner.Y - FirstY, 0, 0, Context.Scale);
        for (var i = 0; i < slots.Length; i++)
        {
            var at = i;
            var rect = PcLayoutBuilder.Place(room, $"Slot {i}", FirstX + i % Columns * Pitch, FirstY + i / Columns * Pitch, Side, Side, Context.Scale);
            slots[i] = new(rect, (byte)i, null, Context.Scale, slot =>
            {
                if (!slot.Blocked)
                    Pick(picked == NumberOf(at) ? null : NumberOf(at));
            })
            {
                BadgeLock = AlchemyData.BadgeLock,
            };
            MakeDraggable(slots[i], at);
        }
        sorting = new(ContainerSort.Kind.Pet, this, Context);
        sorting.Make(room, Settings);
        spin = page.Spin(Inv + "SPIN_PAGE");
        spin?.ValueChanged += _ => Pick(null);
        if (page.Find("GGDR_COS_INVENTORY") is { } place)
        {
            trade = Context.Build(place, "ifcosinventory.txt", "TradeInfo");
            sellAll = trade.Button(Inv + "ALLSELL_BTN");
            sellAll?.Clicked += () => SellAll?.Invoke();
        }
    }

    void ShowInventory(CosInfo pet)
    {
        var last = Math.Max(0, (pet.InventorySize - 1) / SlotsPerPage);
        spin?.SetRange(0, last);
        var kind = pet.Kind == CosKind.Transport ? Context.Say("UIIT_STT_SPECIALTY_INVENTORY", "Specialty") : Context.Say("UIIT_STT_MIRELMALL_PET", "Pet");
        pages[PageInventory].SetText(Inv + "NAME", $"{kind} ({FirstOfPage / SlotsPerPage + 1}/{last + 1})");
        if (picked is { } place && (place >= pet.InventorySize || !pet.Items.ContainsKey(place)))
            picked = null;
        for (var i = 0; i < slots.Length; i++)
        {
            slots[i].Blocked = FirstOfPage + i >= pet.InventorySize;
            var item = slots[i].Blocked ? null : pet.Items.GetValueOrDefault(NumberOf(i));
            slots[i].ResetBadgeLock();
            slots[i].Set(item, TradeUi.ShowsCount(item));
            slots[i].Selected = item != null && picked == NumberOf(i);
        }
        sorting?.Show(pet.Kind == CosKind.PickPet);
        ShowTooltip(pet);
        ShowLoad(pet);
    }

    byte NumberOf(int at) => (byte)(FirstOfPage + at);

    int At(Vector2 screen) =>
        IsOpen && Page == PageInventory && IconDrag.IsOver(Window!.Root, screen) ? Array.FindIndex(slots, slot => slot.Rect.Contains(screen)) : -1;

    void Pick(byte? place)
    {
        (picked, explained) = (place, null);
        Changed();
    }

    void ShowTooltip(CosInfo pet)
    {
        if (picked is not { } place || pet.Items.GetValueOrDefault(place) is not { } item)
        {
            tooltip.Hide();
            return;
        }
        // It gave way to what the mouse rests on now.
        if (explained == place && !tooltip.IsOpen)
            return;
        explained = place;
        var (slot, prices) = (slots[place - FirstOfPage].Rect, PriceLines?.Invoke(item) ?? []);
        if (SortBag?.About(item) is { } about)
            tooltip.ShowItem(slot, [.. about.Main, .. prices.Select(static line => new TooltipLine(line, uint.MaxValue))], about.Side);
        else
            tooltip.Show(slot, ui.TooltipText(item, [.. prices]));
    }

    void ShowLoad(CosInfo pet)
    {
        trade?.Root.Owner.ActiveSelf = pet.Kind == CosKind.Transport;
        if (trade == null || pet.Kind != CosKind.Transport)
            return;
        var load = LoadOf?.Invoke(pet) ?? default;
        trade.SetText(Inv + "TOTAL_GOLD", load.Worth.ToString(CultureInfo.InvariantCulture));
        var stars = Math.Min(load.Fame, (byte)Stars);
        for (var i = 1; i <= Stars; i++)
            if (trade.Find($"{Inv}TRADE_LEVEL_{i}") is { } star)
            {
                star.Owner.ActiveSelf = i <= stars;
                if (i <= stars)
                    Tint(star.Owner, HudKit.Argb(starColors[stars - 1]));
            }
        sellAll?.Owner.ActiveSelf = load.CanSellAll;

        // Layouts may draw a star in several parts.
        static void Tint(SceneObject star, Vector4 color)
        {
            star.Get<Graphic>()?.Color = color;
            foreach (var part in star.Children)
                Tint(part, color);
        }
    }

    void MakeDraggable(PcSlot slot, int at)
    {
        (CosInfo? Pet, byte Place, ZyrItem? Item) carried = default;
        IconDragHandle.OnSlot(slot, () => Shown != null, () =>
        {
            carried = (Shown, NumberOf(at), slot.Item);
            Pick(null);
        }, screen =>
        {
            if (carried is ({ } pet, var place, var taken) && Shown == pet && pet.Items.GetValueOrDefault(place) is { } item && item.IsStill(taken))
                Drop(pet, place, item, screen);
        });
    }

    void Drop(CosInfo pet, byte place, ZyrItem item, Vector2 screen)
    {
        if (At(screen) >= 0)
        {
            if (SlotAt(screen) is { } target && target != place)
                Context.Send(CosProtocol.MoveInCos(pet.UniqueId, place, target, Math.Max((ushort)1, item.Stack)));
        }
        else if (SortBag?.BagSlotAt(screen) is >= 0 and var bagSlot)
        {
            // What a transport carries is only traded.
            if (pet.Kind == CosKind.PickPet && Bag?.IsBagSlot((byte)bagSlot) == true)
                Context.Send(CosProtocol.CosToBag(pet.UniqueId, place, (byte)bagSlot));
        }
        else
            Handlers.Run(() => DroppedOutside?.Invoke(pet, place, screen), "to take what a pet carried");
    }
}
