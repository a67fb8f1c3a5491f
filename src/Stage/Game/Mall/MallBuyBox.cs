using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Asks how many of a good to buy, and shows what they cost in all that it can be paid with.</summary>
sealed class MallBuyBox(ZyrMallFeature mall, WindowContext context) : MallBox(mall, context)
{
    const string Layout = "ifnewitemmallconfirmbuy.txt", RowLayout = "ifnewitemmallconfirmslot.txt", Create = "Create", Prefix = "GDR_ITEMMALL_CONFIRM_";
    const int Width = 338, Height = 212, FirstRowY = 140, RowHeight = 30;
    const int ButtonFromBottom = 40, BuyX = 62, CancelX = 185, ButtonWidth = 100, ButtonHeight = 24;

    readonly List<(MallPaymentRow Row, PcWindow Shown)> rows = [];
    readonly List<Button> arrows = [];
    MallGood? good;
    PcEdit? countField;
    int most;
    ulong pointsUsed;

    int Count => countField == null ? 1 : (int)MoneyBoxRules.Value(countField.Text, (ulong)most);

    public void Ask(MallGood good)
    {
        var asked = MallRules.PaymentRows(good.Package);
        var growth = asked.Count * RowHeight;
        (this.good, most, pointsUsed) = (good, MallRules.BuyMax(good.Package), 0);
        if (!Show("CNewItemMallConfirmBuy", Width, Height + growth, "", () => Build(good.Package, asked, growth)))
            return;
        SetCount(1);
        countField?.Focus();
    }

    public override void Confirm()
    {
        var (bought, count, points) = (good, Count, pointsUsed);
        Close();
        if (bought is not { Package: { } package } || count < 1)
            return;
        var balance = Mall.Balance;
        if (Mall.FreeBagSlots < MallRules.SlotsNeeded(package, count))
            Mall.Refuse(MallRules.BagFull);
        else if (!MallRules.EnoughMirel(balance.Mirel, balance.GiftMirel, balance.Point, package, count))
            Mall.Refuse(MallRules.NotEnoughMirel);
        else
            Mall.Buy(bought, count, points);
    }

    private protected override void Forget()
    {
        base.Forget();
        rows.Clear();
        arrows.Clear();
        (good, countField) = (null, null);
    }

    void Build(MallPackage package, List<MallPaymentRow> asked, int growth)
    {
        var window = Section(Layout, Create);
        // The ground reaches down to the last row.
        var places = PcLayoutBuilder.OwnSection(Context.Layouts, Layout);
        foreach (var part in new[] { "BUY_BG", "BUY_FRAME_BG", "BUY_FRAME" })
            if (places?.Find(Prefix + part)?.Rect is [var x, var y, var width, var height])
                PcLayoutBuilder.Move(window.Find(Prefix + part), x, y, width, height + growth, Context.Scale);
        Tell(window, Prefix + "EDIT_ITEM_NAME", Mall.NameOf(package));
        ShowIcon(window.Find(Prefix + "BUY_ITEM_ICON"), MallRules.IconPath(package));
        foreach (var (place, row) in asked.Index())
            AddRow(row, FirstRowY + RowHeight * place);

        countField = window.Edit(Prefix + "EDIT_COUNT");
        Take(countField, NumPadInput.MaxDigits, NumPadKind.Quantity, 0, (ulong)most, maxKey: true, typed =>
        {
            ShowPrices();
            return MoneyBoxRules.Normalize(typed, (ulong)most, 0, cutLeast: false);
        });
        foreach (var (name, step) in new[] { ("SPINBTN_UP", 1), ("SPINBTN_DOWN", -1) })
            if (window.Button(Prefix + name) is { } arrow)
            {
                arrow.Clicked += () =>
                {
                    SetCount(Math.Clamp(Count + step, 0, most));
                    countField?.Focus();
                };
                arrows.Add(arrow);
            }
        Place("BTN_BUY", BuyX, Confirm);
        Place("BTN_CANCEL", CancelX, Close);

        void Place(string name, int x, Action pressed)
        {
            PcLayoutBuilder.Move(window.Find(Prefix + name), x, Height + growth - ButtonFromBottom, ButtonWidth, ButtonHeight, Context.Scale);
            OnClick(window, Prefix + name, pressed);
        }
    }

    void AddRow(MallPaymentRow row, int y)
    {
        var shown = Section(RowLayout, Create, y);
        Tell(shown, Prefix + "STA_1", Say(row.LabelKey, row.LabelKey));
        Tell(shown, Prefix + "STA_2", Say(row.UnitKey, row.UnitKey));
        rows.Add((row, shown));
        if (row.Device != MallRules.DevicePoint)
            return;
        // Makes room for the button.
        PcLayoutBuilder.Move(shown.Find(Prefix + "STA_1"), 42, 2, 116, 20, Context.Scale);
        OnClick(Section(RowLayout, PackagePrice.PointButtonSection, y), PackagePrice.PointButtonName, () => AskPoints(ulong.MaxValue, UsePoints));
    }

    void SetCount(int count)
    {
        countField?.Text = count.ToString(CultureInfo.InvariantCulture);
        ShowPrices();
    }

    void ShowPrices()
    {
        foreach (var (row, shown) in rows)
            Tell(shown, Prefix + "EDIT", MallRules.Number(MallRules.RowValue(good?.Package, row, Count, pointsUsed, Mall.FreeBagSlots)));
    }

    // From then on the count is fixed: the points were reckoned for it.
    void UsePoints(ulong typed)
    {
        pointsUsed = MallRules.PointsToUse(typed, Mall.Balance.Point, good?.Package, Count);
        countField?.Interactable = false;
        foreach (var arrow in arrows)
            arrow.Interactable = false;
        ShowPrices();
    }
}
