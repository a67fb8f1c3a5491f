using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>What can be done with a good, beside its cell: try it on, buy it, look into it, set it aside. Desktop pixels.</summary>
sealed class MallGoodMenu
{
    const string Place = "GDR_RENEWAL_ITEM_MALL_POPUP_MENU", Layout = "ifnewitemslotpopupwnd.txt";
    const string TryOn = "GDR_RENEWAL_BTN01", Buy = "GDR_RENEWAL_BTN02", Details = "GDR_RENEWAL_BTN03", Keep = "GDR_RENEWAL_BTN04";
    const int Width = 126, Height = 143, FromCellX = 132, FromCellY = 56, MostX = 674, MostY = 457;

    readonly ZyrMallFeature mall;
    readonly WindowContext context;
    readonly ZyrMallWindow window;
    readonly UiRect root;
    readonly UiRect? blocker, menu;
    readonly PcWindow? buttons;
    MallCell? cell;

    public MallGoodMenu(ZyrMallFeature mall, WindowContext context, PcWindow frame, ZyrMallWindow window)
    {
        (this.mall, this.context, this.window, root) = (mall, context, window, frame.Root);
        menu = frame[Place];
        if (menu == null)
            return;
        blocker = ZyrUi.Cover(root, "Popup blocker", Close);
        menu.Owner.Attach(root.Owner);
        buttons = context.BuildPart(menu, Layout);
        OnClick(TryOn, window.TryOn);
        OnClick(Buy, mall.Boxes.ConfirmBuy);
        OnClick(Details, mall.Boxes.DetailInfo);
        OnClick(Keep, good =>
        {
            if (window.ShowsBasket)
                mall.Boxes.AskDelete(good);
            else
                mall.Boxes.AskReserve(good);
        });
        Close();

        void OnClick(string name, Action<MallGood> chosen) => buttons.Use(name, () =>
        {
            var good = cell?.Good;
            Close();
            if (good != null)
                Handlers.Run(chosen, good, "after a choice about a good");
        });
    }

    public void Open(MallCell cell)
    {
        Close();
        if (mall.IsDealing || mall.Boxes.IsOpen || menu == null || buttons == null || cell.Rect.Owner.Gone)
            return;
        this.cell = cell;
        cell.IsFocused = true;
        Enable(TryOn, window.CanTryOn(cell.Good));
        Enable(Buy, MallLooks.PopupBuy(cell.IsSoldOut));
        Enable(Details, cell.Good.Package.IsBundle);
        if (buttons.Button(Keep) is { } keep)
            ZyrUi.SetLabel(keep, window.ShowsBasket ? mall.Text("UIIT_STT_MIRELMALL_DEL", "Delete") : mall.Text("UIIT_STT_MIRELMALL_DO_ZZIM", "Pre-select"));
        foreach (var part in new[] { blocker!, menu })
            (part.Owner.ActiveSelf, part.Owner.Index) = (true, int.MaxValue);
        var (area, whole) = (cell.Rect.AreaIn(root), root.Area);
        PcLayoutBuilder.Move(menu, Math.Min((area.Left - whole.Left) / context.Scale + FromCellX, MostX),
            Math.Min((whole.Top - area.Top) / context.Scale + FromCellY, MostY), Width, Height, context.Scale);

        void Enable(string name, bool on) => buttons.Button(name)?.Interactable = on;
    }

    public void Close()
    {
        blocker?.Owner.ActiveSelf = false;
        menu?.Owner.ActiveSelf = false;
        if (cell is { Rect.Owner.Gone: false })
            cell.IsFocused = false;
        cell = null;
    }
}
