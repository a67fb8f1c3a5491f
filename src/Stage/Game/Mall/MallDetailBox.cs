using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Shows what a bundle holds, and leads on to buying it.</summary>
sealed class MallDetailBox(ZyrMallFeature mall, WindowContext context) : MallBox(mall, context)
{
    const string Prefix = "GDR_ITEMMALL_ITEM_DETAIL_INFO_BTN_";
    const int IconX = 8;

    MallGood? good;

    private protected override bool EnterConfirms => false;

    public void Explain(MallGood good)
    {
        this.good = good;
        Show("CIFNewItemMallMessageBox", MallDetailInfo.Width, MallDetailInfo.Height, Say("UIIT_STT_MIRELMALL_ITEM_INFO", "Detail information"), () =>
        {
            var window = Section(MessageLayout, "ItemInfo");
            // Bundles can't be tried on.
            window.Button(Prefix + "PREVIEW")?.Interactable = false;
            OnClick(window, Prefix + "BUY", Confirm);
            OnClick(window, Prefix + "ZZIM", () =>
            {
                Close();
                Mall.Boxes.AskReserve(good);
            });
            AddContents(good.Package);
        });
    }

    public override void Confirm()
    {
        var asked = good;
        Close();
        if (asked != null)
            Mall.Boxes.ConfirmBuy(asked);
    }

    private protected override void Forget()
    {
        base.Forget();
        good = null;
    }

    void AddContents(MallPackage package)
    {
        var (items, scale) = (package.Items, Context.Scale);
        var view = PcLayoutBuilder.Place(Framed, "CIFVScrollColumnView 2600", MallDetailInfo.ViewX, MallDetailInfo.ViewY, MallDetailInfo.ViewWidth, MallDetailInfo.ViewHeight, scale);
        view.Owner.Add<Picture>(static clear => clear.Color = default);
        view.Owner.Add<ClipMask>();
        var height = Math.Max(MallDetailInfo.IconY(items.Count), MallDetailInfo.DescriptionY(items.Count) + MallDetailInfo.DescriptionHeight);
        var column = PcLayoutBuilder.Place(view, "Contents", 0, 0, MallDetailInfo.ViewWidth, height, scale);
        view.Owner.Add<ScrollView>(made => made.Content = column);

        PcLayoutBuilder.AddPicture(column, "2604", MallDetailInfo.FrameDdj, MallDetailInfo.IconColumn, 0, MallDetailInfo.FrameWidth, MallDetailInfo.FrameHeightFor(items.Count), scale);
        var tooltip = new TradeTooltip(Framed, scale) { ClosesOnTouchAway = true };
        foreach (var (place, item) in items.Index())
        {
            var slot = PcLayoutBuilder.Place(column, $"CIFSlotWithHelp {place + 1}", IconX, MallDetailInfo.IconY(place), MallDetailInfo.IconSize, MallDetailInfo.IconSize, scale);
            PageKit.Show(PageKit.Picture(slot, "Icon"), MallRules.IconPath(item.Item?.IconPath));
            if (item.AsItem() is { } shown)
                PageKit.Tap(slot, () =>
                {
                    if (tooltip.IsOpen && tooltip.ShownFor == slot)
                        tooltip.Hide();
                    else
                        tooltip.Show(slot, Mall.Trade.TooltipText(shown));
                });
            AddText(column, Mall.NameOf(item.Item?.NameStrId) ?? "", MallDetailInfo.IconColumn, MallDetailInfo.NameRowY(place),
                MallDetailInfo.RowWidth, MallDetailInfo.RowHeight, Alignment.UpperLeft);
        }
        AddText(column, MallDetailInfo.PriceText(package, Say("UIIT_STT_ROLL_OF_CLOTH", "Mirel")), MallDetailInfo.IconColumn, MallDetailInfo.PriceRowY(items.Count),
            MallDetailInfo.RowWidth, MallDetailInfo.RowHeight, Alignment.LowerRight);
    }
}
