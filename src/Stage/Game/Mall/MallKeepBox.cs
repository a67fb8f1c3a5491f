using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Asks whether a good goes into the basket, or out of it.</summary>
sealed class MallKeepBox(ZyrMallFeature mall, WindowContext context) : MallBox(mall, context)
{
    const string Prefix = "GDR_ITEMMALL_ZZIM_";
    const int Width = 396, Height = 252;

    MallGood? good;
    bool isRemoved;

    private protected override bool EnterConfirms => false;

    public void Ask(MallGood good, bool isRemoved)
    {
        (this.good, this.isRemoved) = (good, isRemoved);
        Show("CIFNewItemMallMessageBox", Width, Height, isRemoved ? Say("UIIT_CTL_MIRELMALL_DELETE_BASKET_ITEM", "Delete") : Say("UIIT_STT_MIRELMALL_DO_ZZIM", "Pre-select"), () =>
        {
            var window = Section(MessageLayout, "Zzim");
            Tell(window, Prefix + "STA_ITEM_NAME", Mall.NameOf(good.Package));
            Tell(window, Prefix + "STA_PRICE_MALL_BOX", MallRules.Number(good.Package.Mirel));
            ShowIcon(window.Find(Prefix + "ITEM_ICON"), MallRules.IconPath(good.Package));
            var asks = AddText(Framed, GameMarkup.ToRich(Context.Say(isRemoved ? "UIIT_MSG_MIRELMALL_ZZIM_DELITE" : "UIIT_MSG_MIRELMALL_ZZIM_CONFIRM", "")), 9, 118, 378, 80, Alignment.UpperLeft);
            (asks.Wrap, asks.RichText) = (true, true);
            OnClick(window, Prefix + "BTN_BUY", Confirm, isRemoved ? Say("UIIT_STT_MIRELMALL_DEL", "Delete") : null);
            OnClick(window, Prefix + "BTN_CANCEL", Close);
        });
    }

    public override void Confirm()
    {
        var (asked, remove) = (good, isRemoved);
        Close();
        if (asked == null)
            return;
        if (remove)
            Mall.Unreserve(asked);
        else
            Mall.Reserve(asked);
    }

    private protected override void Forget()
    {
        base.Forget();
        good = null;
    }
}
