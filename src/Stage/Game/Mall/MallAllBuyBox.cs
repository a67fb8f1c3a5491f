using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Asks whether to buy all that stands in the basket, or all that the player tries on.</summary>
sealed class MallAllBuyBox(ZyrMallFeature mall, WindowContext context) : MallBox(mall, context)
{
    const string Basket = "GDR_ITEMMALL_CONFIRM_ZZIM_LUMP_BUY_", Worn = "GDR_ITEMMALL_ALL_BUY_";
    const string WornScroll = Worn + "SLI";
    const int Rows = 3, RowHeight = 28;

    readonly PcText[] labels = new PcText[Rows * 3];
    IReadOnlyList<MallGood> goods = [];
    PcWindow window = null!;
    bool isBasket;
    ulong total, points;

    // So much isn't bought by a key that was pressed once too often.
    private protected override bool EnterConfirms => false;

    public void Ask(IReadOnlyList<MallGood> goods, bool isBasket)
    {
        (this.goods, this.isBasket, points) = (goods, isBasket, 0);
        total = goods.Aggregate(0ul, static (sum, good) => sum + good.Package.Mirel);
        if (isBasket)
            Show("CIFNewItemMallMessageBox", 376, 272, Say("UIIT_STT_MIRELMALL_ZZIM_LUMP_BUY", "Buy All"), () =>
            {
                window = Section(MessageLayout, "AllBuyZzim");
                Tell(window, Basket + "EDIT_ITEM_AMOUNT", MallRules.Number((ulong)goods.Count));
                Connect(Basket + "EDIT_REMAIN_INVENTORY_AMOUNT", Basket + "BTN_POINT", Basket + "BTN_BUY", Basket + "BTN_CANCEL");
            });
        else
            Show("CIFNewItemMallMessageBox", 368, 348, Say("UIIT_STT_MIRELMALL_PUT_ON_CLOSE_BUY", "Buy Item Worn"), () =>
            {
                window = Section(MessageLayout, "AllBuy");
                window.Find(WornScroll)?.Owner.ActiveSelf = false;
                AddList();
                Connect(Worn + "BOX_REMAIN_INVENTORY_AMOUNT", Worn + "BTN_USE_POINT", Worn + "BTN_BUY", Worn + "BTN_CANCEL");
            });
    }

    public override void Confirm()
    {
        if (Mall.IsDealing)
            return;
        var (bought, cost, used) = (goods, total, points);
        // Each item of a bundle takes a place.
        var room = bought.Sum(static good => good.Package.Items.Count);
        Close();
        if (Mall.Balance.Total < cost)
            Mall.Refuse(MallRules.NotEnoughMirel);
        else if (Mall.FreeBagSlots < room)
            Mall.Refuse(MallRules.BagFull);
        else
            Mall.BuyAll(bought, used);
    }

    private protected override void Forget()
    {
        base.Forget();
        goods = [];
    }

    void Connect(string room, string point, string buy, string cancel)
    {
        Tell(window, room, MallRules.Number((ulong)Mall.FreeBagSlots));
        OnClick(window, buy, Confirm);
        OnClick(window, cancel, Close);
        OnClick(window, point, UsePoints);
        ShowTotals();
    }

    void UsePoints()
    {
        // They are spent on the first goods, so each must take them.
        if (goods.FirstOrDefault(static good => !good.Package.HasDevice(MallRules.DevicePoint)) is { } unpayable)
            Context.Tell($"Points cannot pay for all of this: not for [{Mall.NameOf(unpayable.Package)}]");
        else
            AskPoints(total, typed =>
            {
                points = typed;
                ShowTotals();
            });
    }

    void ShowTotals()
    {
        Tell(window, isBasket ? Basket + "EDIT_TOTAL_AMOUNT" : Worn + "BOX_TOTAL_AMOUNT", MallRules.Number(total - points));
        Tell(window, isBasket ? Basket + "EDIT_USE_POINT" : Worn + "BOX_USE_POINT", MallRules.Number(points));
    }

    void AddList()
    {
        var scale = Context.Scale;
        var list = PcLayoutBuilder.Place(Framed, Worn + "ITEM_LIST", 18, 88, 330, 94, scale);
        for (var i = 0; i < Rows; i++)
        {
            var row = PcLayoutBuilder.Place(list, $"Row {i}", 0, RowHeight * i, 330, RowHeight, scale);
            labels[3 * i] = AddText(row, "", 27, 0, 147, RowHeight, Alignment.MiddleRight);
            labels[3 * i + 1] = AddText(row, "", 174, 0, 80, RowHeight, Alignment.MiddleRight);
            labels[3 * i + 2] = AddText(row, "", 258, 0, 70, RowHeight, Alignment.MiddleLeft);
        }
        var bar = MallScroll.Make(PcLayoutBuilder.Place(Framed, WornScroll, 333, 102, 16, 35, scale), scale, nextY: 55, thumbX: 1, thumbWidth: 12, thumbHeight: 20, track: 15);
        bar.TakeWheel(Framed);
        var scroll = new RowScroll(bar, Rows, Fill);
        scroll.Fit(goods.Count);
        Fill();

        void Fill()
        {
            for (var i = 0; i < Rows; i++)
            {
                var package = goods.ElementAtOrDefault(bar.Value + i)?.Package;
                labels[3 * i].Text = package == null ? "" : ZyrUi.Plain(Mall.NameOf(package));
                labels[3 * i + 1].Text = package == null ? "" : MallRules.Number(package.Mirel);
                labels[3 * i + 2].Text = package == null ? "" : Say("UIIT_STT_ROLL_OF_CLOTH", "Mirel");
            }
        }
    }
}
