using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>A good on a page of the mall.</summary>
sealed class MallCell
{
    /// <summary>Desktop pixels.</summary>
    public const int Width = 199, Height = 81;

    const string Layout = "ifnewitemmallshopitemslot.txt", IconSection = "NewShopSlotIconForPackage", Control = "GDR_RENEWAL_ITEM_MALL_ITEM_";
    const string Ground = @"interface\mall\mall_item_wnd.ddj", FocusGround = @"interface\mall\mall_item_wnd_focus.ddj";
    const int BadgePitch = 13;

    readonly ZyrMallFeature mall;
    readonly Picture ground, icon;
    readonly PcText count;

    /// <param name="tapped">Told of a tap anywhere on the cell.</param>
    public MallCell(ZyrMallFeature mall, WindowContext context, UiRect page, MallGood good, int x, int y, Action<MallCell> tapped)
    {
        (this.mall, Good) = (mall, good);
        var (package, scale) = (good.Package, context.Scale);
        Rect = PcLayoutBuilder.Place(page, "CIFNewItemMallShopItemSlot " + package.CodeName, x, y, Width, Height, scale);
        ground = Rect.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(Ground));
        Rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (ground, Transition.None)).Clicked += () => Handlers.Run(() => tapped(this), "after a tap on a good");

        var file = context.Layouts.Layout(Layout);
        var at = PlaceOf(file?.Section(IconSection)?.Find("GDR_RENEWAL_SHOP_SLOT_ICON"), 8, 8, 45, 45);
        Icon = PcLayoutBuilder.Place(Rect, "Icon", at[0], at[1], at[2], at[3], scale);
        icon = PageKit.Picture(Icon, "Picture");
        if (MallLooks.RareEdge(package))
            MallRareEdge.Add(Icon);

        var parts = file?.Section("Create");
        var name = Text(new[] { 60, 9, 128, 30 }, mall.NameOf(package), Alignment.UpperRight);
        name.Wrap = true;
        Text(PlaceOf(parts?.Find(Control + "MIREL"), 124, 42, 51, 12), MallRules.Number(package.Mirel));
        Sign("Mirel", @"interface\mall\mall_mirel_icon.ddj", PlaceOf(parts?.Find(Control + "MIREL_STR"), 179, 40, 0, 0));
        if ((package.SaleTag & MallRules.TagSale) != 0)
        {
            Sign("Arrow", @"interface\mall\mall_arrow.ddj", PlaceOf(parts?.Find(Control + "ARROW"), 112, 44, 0, 0));
            Text(PlaceOf(parts?.Find(Control + "RE_MIREL"), 59, 42, 50, 12), MallRules.Number(package.OldPrice));
        }
        count = Text(PlaceOf(parts?.Find(Control + "COUT"), 107, 63, 83, 12), $" {MallRules.CountOf(package)}{mall.Text("UIIT_STT_UNIT", "Unit")}");
        foreach (var (place, badge) in MallRules.BadgesOf(package).Index())
            PcLayoutBuilder.AddPicture(Rect, $"Badge {place}", badge, 9 + BadgePitch * place, 60, 12, 12, scale);
        RefreshStock();

        PcText Text(int[] place, string shown, Alignment align = Alignment.MiddleRight) =>
            PcLayoutBuilder.AddText(Rect, shown, place[0], place[1], place[2], place[3], align, Vector4.One, scale);

        // In its own size.
        void Sign(string called, string picture, int[] place) => PcLayoutBuilder.AddPicture(Rect, called, picture, place[0], place[1], 0, 0, scale);
    }

    public MallGood Good { get; }
    public UiRect Rect { get; }
    public UiRect Icon { get; }
    public bool IsSoldOut { get; private set; }

    /// <summary>Shows that something is asked about this good.</summary>
    public bool IsFocused { set => ground.Texture = ZyrUiTextures.Get(value ? FocusGround : Ground); }

    /// <summary>Shows the icon if it has been read.</summary>
    public void ShowIcon(LatePictures icons)
    {
        if (icon.Texture == null && MallRules.IconPath(Good.Package) is { } path)
            icon.IsEnabled = (icon.Texture = icons.Get(path)) != null;
    }

    /// <summary>The time that is left for a sale runs.</summary>
    public void RefreshStock()
    {
        if (mall.CellStockText(Good.Package, out var soldOut) is { } left)
            PageKit.Set(count, left);
        IsSoldOut = soldOut;
    }

    static int[] PlaceOf(IfControl? control, params int[] usual) => control?.Rect ?? usual;
}
