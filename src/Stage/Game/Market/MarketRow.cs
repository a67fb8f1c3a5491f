using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>A line of the market's lists.</summary>
sealed class MarketRow : GoodsRow
{
    const int Period = 15, Details = 21;

    readonly UiRect? details;

    /// <param name="askDetails">Asks the server for the item's details.</param>
    public MarketRow(UiRect rect, TradeUi ui, Action tapped, Action? askDetails) : base(rect, ui, new(Bar: 9, Number: 10, Level: 11, Name: 12, Count: 13, Price: 14, Icon: 20), tapped)
    {
        details = CommunityUi.Child(rect, Details);
        if (CommunityUi.Get<Button>(details) is { } button)
            button.Clicked += () => askDetails?.Invoke();
        Clear();
    }

    public ConsignmentRecord? Record { get; private set; }

    public override void Clear()
    {
        base.Clear();
        Write(Period, "");
        Record = null;
        CommunityUi.Show(details, false);
    }

    /// <param name="period">How long it is still for sale, or what became of it.</param>
    public void Show(ConsignmentRecord record, bool picked, string period)
    {
        Record = record;
        var row = Ui.Data?.Items?.Get(record.RefItemId);
        var item = record.Item ?? (row == null ? null : new() { RefItemId = row.Id, Ref = row, Stack = (ushort)Math.Min(record.Count, ushort.MaxValue) });
        // Until its details are asked for, it counts as new.
        if (record.Item == null && row is { Type.IsEquipment: true })
            item!.Durability = ShopGood.BoughtDurability(item);
        Show(item, record.Number, row?.Item?.ReqLevel ?? 0, record.Count, record.Price, picked);
        Write(Period, period);
        CommunityUi.Show(details, picked);
    }

    /// <summary>Shows something from the bag that is still to be registered.</summary>
    public void Show(ConsignmentRow pending)
    {
        Record = null;
        Show(pending.Item, number: 0, level: 0, pending.Count, pending.Price, pending.Picked);
        Write(Period, Ui.Text("UIIT_STT_OPEN_MARKET_WAITING", "Waiting"));
    }
}
