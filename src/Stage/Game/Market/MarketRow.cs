using System.Globalization;
using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>A line of the market's lists.</summary>
sealed class MarketRow
{
    const int Bar = 9, Number = 10, Level = 11, Name = 12, Count = 13, Price = 14, Period = 15, Icon = 20, Details = 21;

    static readonly Vector4 unrepairable = new(1, 74 / 255f, 74 / 255f, 1);

    readonly UiRect rect;
    readonly TradeUi ui;
    readonly PcSlot? slot;
    readonly UiRect? details;

    /// <param name="askDetails">Asks the server for the item's details.</param>
    public MarketRow(UiRect rect, TradeUi ui, Action tapped, Action? askDetails)
    {
        (this.rect, this.ui) = (rect, ui);
        var touched = rect.Owner.Get<Graphic>() ?? rect.Owner.Add<Picture>(static clear => clear.Color = default);
        touched.TakesTouches = true;
        (rect.Owner.Get<Button>() ?? rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None))).Clicked += tapped;
        if (CommunityUi.Child(rect, Icon) is { } icon)
            slot = new(icon, 0, null, ui.Scale, _ => tapped());
        details = CommunityUi.Child(rect, Details);
        if (CommunityUi.Get<Button>(details) is { } button)
            button.Clicked += () => askDetails?.Invoke();
        Clear();
    }

    public ConsignmentRecord? Record { get; private set; }
    public ZyrItem? Item { get; private set; }

    /// <summary>Where its tooltip stands.</summary>
    public UiRect Anchor => slot?.Rect ?? rect;

    public bool Contains(Vector2 screen) => rect.Contains(screen);

    public void Clear()
    {
        for (var cell = Number; cell <= Period; cell++)
            Write(cell, "");
        (Record, Item) = (null, null);
        slot?.Set(null, false);
        CommunityUi.Show(details, false);
        Mark(picked: false);
    }

    /// <param name="period">How long it is still for sale, or what became of it.</param>
    public void Show(ConsignmentRecord record, bool picked, string period)
    {
        Record = record;
        var row = ui.Data?.Items?.Get(record.RefItemId);
        Item = record.Item ?? (row == null ? null : new() { RefItemId = row.Id, Ref = row, Stack = (ushort)Math.Min(record.Count, ushort.MaxValue) });
        // Until its details are asked for, it counts as new.
        if (record.Item == null && row is { Type.IsEquipment: true })
            Item!.Durability = ShopGood.BoughtDurability(Item);
        Write(Number, Digits(record.Number));
        Write(Level, Digits(row?.Item?.ReqLevel ?? 0));
        Fill(record.Count, record.Price, period);
        Write(Name, row == null ? "" : ui.Data!.DisplayName(row) ?? row.CodeName);
        Mark(picked);
        CommunityUi.Show(details, picked && record.Item == null);
    }

    /// <summary>Shows something from the bag that is still to be registered.</summary>
    public void Show(ConsignmentRow pending)
    {
        Item = pending.Item;
        Fill(pending.Count, pending.Price, ui.Text("UIIT_STT_OPEN_MARKET_WAITING", "Waiting"));
        Write(Name, ui.ItemName(pending.Item), StoreRules.IsRepairable(pending.Item, TradeUi.TooltipData.Options) ? Vector4.One : unrepairable);
        Mark(pending.Picked);
    }

    void Fill(uint count, ulong price, string period)
    {
        slot?.Set(Item, false);
        Write(Count, Digits(count));
        Write(Price, GoldText.Format(price), HudKit.Argb(GoldText.Color(price)));
        Write(Period, period);
    }

    void Mark(bool picked) => CommunityUi.Bar(CommunityUi.Child(rect, Bar), picked ? CommunityUi.BarSelected : CommunityUi.BarNormal, ui.Scale);

    static string Digits(long number) => number.ToString(CultureInfo.InvariantCulture);

    void Write(int cell, string text, Vector4? color = null)
    {
        if (CommunityUi.Child(rect, cell)?.Owner.GetBelow<PcText>(inactiveToo: true) is { } label)
            (label.Text, label.Color, label.RichText, label.Wrap) = (text, color ?? Vector4.One, false, false);
    }
}
