using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>The shops of the mall with their tabs, the praised goods and the basket. One row is open at a time. Desktop pixels.</summary>
sealed class MallMenu
{
    const int X = 18, Y = 75, Width = 124, Height = 507;
    const int RowWidth = 116, RowHeight = 32, SubRowHeight = 23;
    const string UsualTab = @"interface\mall\mall_item_tab.ddj", OpenTab = @"interface\mall\mall_item_tab_on.ddj";

    static readonly Vector4 selectedColor = new(1, 1, 0, 1);

    readonly ZyrMallFeature mall;
    readonly WindowContext context;
    readonly MallData data;
    readonly ZyrMallWindow window;
    readonly UiRect column;
    readonly List<(MallMenuEntry Entry, Picture Picture)> rows = [];
    readonly List<UiRect> subRows = [];
    MallMenuEntry? open;
    PcText? selected;

    public MallMenu(ZyrMallFeature mall, WindowContext context, UiRect root, MallData data, ZyrMallWindow window)
    {
        (this.mall, this.context, this.data, this.window) = (mall, context, data, window);
        column = PcLayoutBuilder.Place(root, "Column 0", X, Y, Width, Height, context.Scale);
        var slot = PcLayoutBuilder.OwnSection(context.Layouts, "ifnewitemmallshopmainslot.txt");
        var icon = slot?.Controls.FirstOrDefault(static control => control.Id == 601)?.Rect ?? [7, 6, 20, 20];
        var label = slot?.Controls.FirstOrDefault(static control => control.Id == 600)?.Rect ?? [32, 10, 77, 16];
        foreach (var entry in data.Menu)
        {
            var row = PcLayoutBuilder.Place(column, $"CIFNewItemMallShopMainSlot {entry.Id}", 0, 0, RowWidth, RowHeight, context.Scale);
            var picture = row.Owner.Add<Picture>();
            row.Owner.Add<Button>(button => (button.Target, button.Transition) = (picture, Transition.None)).Clicked +=
                () => Handlers.Run(Tapped, entry, "after a tap on the mall's menu");
            PcLayoutBuilder.AddPicture(row, "Icon", entry.IconDdj, icon[0], icon[1], icon[2], icon[3], context.Scale);
            PcLayoutBuilder.AddText(row, mall.Text(entry.TextKey, entry.TextKey), label[0], label[1], label[2], label[3], Alignment.MiddleCenter, Vector4.One, context.Scale);
            rows.Add((entry, picture));
        }
        Lay();
    }

    public void CloseRow()
    {
        Clear();
        open = null;
        Lay();
    }

    void Tapped(MallMenuEntry entry)
    {
        if (mall.IsDealing)
            return;
        window.CloseGoodMenu();
        var wasOpen = open == entry;
        CloseRow();
        if (wasOpen)
            return;
        open = entry;
        switch (entry.Kind)
        {
            case MallMenuKind.Shop:
                foreach (var tab in entry.Shop?.Tabs ?? [])
                    AddGoods(tab.NameKey, tab.Goods);
                break;
            case MallMenuKind.Hot:
                foreach (var (key, goods) in data.HotShop(ZyrMallFeature.Now))
                    AddGoods(key, goods);
                break;
            case MallMenuKind.Basket:
                Add(mall.Text("UIIT_STT_MIRELMALL_ZZIM_LUMP_BUY", "Buy All"), window.BuyBasket);
                Add(mall.Text("UIIT_CTL_MIRELMALL_DELETE_BASKET_ALL", "Empty"), () =>
                {
                    mall.EmptyBasket();
                    window.ShowBasket();
                });
                window.ShowBasket();
                break;
        }
        Lay();

        void AddGoods(string key, IReadOnlyList<MallGood> goods)
        {
            if (window.OnSale(goods) is { Count: > 0 } sold)
                Add(mall.Text(key, key), () => window.ShowGoods(sold));
        }
    }

    void Add(string text, Action chosen)
    {
        var row = PcLayoutBuilder.Place(column, "CIFNewItemMallShopSubSlot", 0, 0, RowWidth, SubRowHeight, context.Scale);
        var label = PcLayoutBuilder.AddText(row, text, 43, 4, 93, 15, Alignment.MiddleLeft, Vector4.One, context.Scale);
        PageKit.Tap(row, () =>
        {
            if (mall.IsDealing)
                return;
            Mark(selected, Vector4.One, false);
            Mark(selected = label, selectedColor, true);
            chosen();
        });
        subRows.Add(row);
    }

    static void Mark(PcText? label, Vector4 color, bool bold)
    {
        if (label.Lives())
            (label.Color, label.Bold) = (color, bold);
    }

    void Clear()
    {
        foreach (var row in subRows)
            row.Owner.Destroy();
        subRows.Clear();
        selected = null;
    }

    void Lay()
    {
        var y = 0;
        foreach (var (entry, picture) in rows)
        {
            PcLayoutBuilder.Move(picture.Rect, 0, y, RowWidth, RowHeight, context.Scale);
            picture.Texture = ZyrUiTextures.Get(entry == open ? OpenTab : entry.TabDdj == "" ? UsualTab : entry.TabDdj);
            y += RowHeight;
            if (entry != open)
                continue;
            foreach (var row in subRows)
            {
                PcLayoutBuilder.Move(row, 0, y, RowWidth, SubRowHeight, context.Scale);
                y += SubRowHeight;
            }
        }
    }
}
