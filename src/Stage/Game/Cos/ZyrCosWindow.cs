using System.Globalization;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the selected pet carries. Of a transport it also shows what the load is worth.</summary>
public sealed class ZyrCosWindow(WindowContext context, CosRoster pets) : GameWindow(context)
{
    const int Width = 355, Height = 390, SlotsPerPage = 28, Columns = 7, Pitch = 36, Side = 32, Stars = 5;
    const string Prefix = "GDR_COS_INV_";

    // By the trader's fame.
    static readonly uint[] starColors = [0xFF3C9BE8, 0xFF34C97C, 0xFFFFFFFF, 0xFFFF7E00, 0xFFFA4848];

    readonly TradeUi ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale);
    readonly PcSlot[] slots = new PcSlot[SlotsPerPage];
    TradeTooltip tooltip = null!;
    PcWindow room = null!;
    PcWindow? trade;
    PcSpin? pages;
    Button? sellAll;
    CosInfo? drawn;
    byte? picked;

    /// <param name="Worth">In gold.</param>
    /// <param name="Fame">The player's, as a trader.</param>
    public readonly record struct Load(ulong Worth, byte Fame, bool CanSellAll);

    /// <summary>The pet that it shows; null while it is closed.</summary>
    public CosInfo? Shown => IsOpen ? WithBag : null;

    // Trade sets these.
    public Func<CosInfo, Load>? LoadOf { get; set; }
    public Func<ZyrItem, IReadOnlyList<string>>? PriceLines { get; set; }
    public Action? SellAll { get; set; }

    /// <summary>Something was dragged out of the window: gets its place and where it was let go.</summary>
    public Action<CosInfo, byte, Vector2>? DroppedOutside { get; set; }

    protected override long Revision => pets.Changes;

    /// <summary>Opens it to the right of a window that belongs to it now.</summary>
    public void OpenBeside(UiRect? partner)
    {
        Open();
        PcWindowPlace.Pair(partner, Window?.Root, Context.Scale);
    }

    /// <summary>The place of the pet's bag below a point of the screen; null beside all.</summary>
    public byte? SlotAt(Vector2 screen) =>
        Shown != null && Array.FindIndex(slots, slot => slot.Rect.Contains(screen)) is >= 0 and var at && !slots[at].Blocked ? NumberOf(at) : null;

    protected override PcWindow Build() => PcLayoutBuilder.MainFrame(Context.Root, "COS window", @"interface\frame\mframe_wnd_", Width, Height, "", Context.Scale);

    protected override void Built(PcWindow window)
    {
        room = Context.Build(window.Root, "ifcos.txt", "COSInventoryWnd");
        PcLayoutBuilder.OverFrame(window, room.Root);
        var lattice = room.Find(Prefix + "LAT");
        for (var i = 0; i < slots.Length; i++)
        {
            var at = i;
            var rect = PcLayoutBuilder.Place(lattice ?? room.Root, $"Slot {i}", i % Columns * Pitch, i / Columns * Pitch, Side, Side, Context.Scale);
            slots[i] = new(rect, (byte)i, null, Context.Scale, _ => Pick(picked == NumberOf(at) ? null : NumberOf(at)));
            MakeDraggable(slots[i], at);
        }
        pages = room.Spin(Prefix + "SPIN_PAGE");
        pages?.ValueChanged += _ => Pick(null);
        if (room.Find("GGDR_COS_INVENTORY") is { } place)
        {
            trade = Context.Build(place, "ifcosinventory.txt", "TradeInfo");
            sellAll = trade.Button(Prefix + "ALLSELL_BTN");
            sellAll?.Clicked += () => SellAll?.Invoke();
        }
        tooltip = new(window.Root, Context.Scale);
    }

    protected override void Redraw(PcWindow window)
    {
        if (WithBag is not { } pet)
        {
            Close();
            return;
        }
        if (drawn != pet)
            (drawn, picked) = (pet, null);
        var last = Math.Max(0, (pet.InventorySize - 1) / SlotsPerPage);
        pages?.SetRange(0, last);
        TradeUi.SetTitle(window.Root, ZyrUi.Plain(pet.Name.Length > 0 ? pet.Name : pet.Ref is { } row ? Context.Data?.DisplayName(row) ?? row.CodeName : ""));
        var kind = pet.Kind == CosKind.Transport ? Context.Say("UIIT_STT_SPECIALTY_INVENTORY", "Specialty") : Context.Say("UIIT_STT_MIRELMALL_PET", "Pet");
        room.SetText(Prefix + "NAME", $"{kind} ({Page + 1}/{last + 1})");
        for (var i = 0; i < slots.Length; i++)
        {
            var item = pet.Items.GetValueOrDefault(NumberOf(i));
            slots[i].Blocked = FirstOfPage + i >= pet.InventorySize;
            slots[i].Set(item, TradeUi.ShowsCount(item));
            slots[i].Selected = item != null && picked == NumberOf(i);
        }
        ShowTooltip(pet);
        ShowLoad(pet);
    }

    protected override void Closed()
    {
        (picked, drawn) = (null, null);
        tooltip.Hide();
    }

    CosInfo? WithBag => pets.Selected is { HasInventory: true } pet ? pet : null;
    int Page => pages?.Value ?? 0;
    int FirstOfPage => Page * SlotsPerPage;
    byte NumberOf(int at) => (byte)(FirstOfPage + at);

    void Pick(byte? place)
    {
        picked = place;
        Changed();
    }

    void ShowTooltip(CosInfo pet)
    {
        if (picked is { } place && pet.Items.GetValueOrDefault(place) is { } item)
            tooltip.Show(slots[place - FirstOfPage].Rect, ui.TooltipText(item, [.. PriceLines?.Invoke(item) ?? []]));
        else
            tooltip.Hide();
    }

    void ShowLoad(CosInfo pet)
    {
        trade?.Root.Owner.ActiveSelf = pet.Kind == CosKind.Transport;
        if (trade == null || pet.Kind != CosKind.Transport)
            return;
        var load = LoadOf?.Invoke(pet) ?? default;
        trade.SetText(Prefix + "TOTAL_GOLD", load.Worth.ToString(CultureInfo.InvariantCulture));
        var stars = Math.Min(load.Fame, (byte)Stars);
        for (var i = 1; i <= Stars; i++)
            if (trade.Find($"{Prefix}TRADE_LEVEL_{i}") is { } star)
            {
                star.Owner.ActiveSelf = i <= stars;
                if (i <= stars)
                    star.Owner.GetBelow<Graphic>()?.Color = HudKit.Argb(starColors[stars - 1]);
            }
        sellAll?.Owner.ActiveSelf = load.CanSellAll;
    }

    void MakeDraggable(PcSlot slot, int at)
    {
        (CosInfo? Pet, byte Place) carried = default;
        IconDragHandle.OnSlot(slot, () => Shown != null, () =>
        {
            carried = (Shown, NumberOf(at));
            Pick(null);
        }, screen =>
        {
            var (pet, place) = carried;
            if (pet == null || Shown != pet || pet.Items.GetValueOrDefault(place) is not { } item)
                return;
            if (SlotAt(screen) is not { } target)
                KitEvents.Run(() => DroppedOutside?.Invoke(pet, place, screen), "to take what a pet carried");
            else if (target != place)
                Context.Send(CosProtocol.MoveInCos(pet.UniqueId, place, target, item.Stack));
        });
    }
}
