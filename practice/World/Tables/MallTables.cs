/*
 * Holds the mall's goods as one tree of shops, tabs and packages, and derives every table row from
 * it. Rows hands out the mall's share of tables that other shops stand in too, while Write puts
 * the mall's own tables into the Media folder. Find walks the same tree by position to learn what
 * a purchase means, so the tables and the purchases agree only as long as both come from this
 * tree. Rows refer to each other by the codes that Store and TabCode build.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the item mall sells. It stands in the tables of all shops and in some of its own.</summary>
static class MallTables
{
    public const ushort Group = 900;

    const int Mirel = MallRules.DeviceMirel, Points = MallRules.DevicePoint;

    /// <param name="Pieces">Items with their count; 0 for as many as the buyer wants.</param>
    public sealed record Package(uint Id, string Code, ushort Tag, string Icon, uint Price, params (uint Item, uint Count)[] Pieces)
    {
        /// <summary>
        /// Stays 0 where there was no former price. It goes into the Mirel row alone; the row for
        /// points has 0 in its place.
        /// </summary>
        public uint OldPrice { get; init; }

        /// <summary>How many there are in all; null for no limit.</summary>
        public ushort? Stock { get; init; }
        /// <summary>
        /// A single item lends the package its own name, so MALL_CAPE is called what the cape is
        /// called. With several pieces no one item fits, and MALL_PARCEL needs a text of its own
        /// under SN_MALL_PARCEL.
        /// </summary>
        public string Name => Pieces.Length > 1 ? "SN_" + Code : "SN_" + ObjectTables.ItemKinds[Pieces[0].Item].Code;
    }

    sealed record Tab(string Name, params Package[] Goods);
    sealed record Shop(string Name, params Tab[] Tabs);

    /// <summary>
    /// Order matters here: Find takes places counted from 0, and refshopgoods.txt writes a
    /// package's place in its tab as its slot. Find(0, 1, 2) is MALL_MEAT, Find(1, 1, 0) is
    /// MALL_PARCEL, and Find(2, 0, 0) is null as there is no third shop. Putting something in
    /// between shifts what follows it; the packages' Ids are independent of this.
    /// </summary>
    static readonly Shop[] shops =
    [
        new("WARDROBE",
            new Tab("CLOTHES", new Package(1, "MALL_CAPE", MallRules.TagNew | MallRules.TagSale, "cape", 40, (Names.Objects.Cape, 1)) { OldPrice = 60 }),
            new Tab("PETS",
                new Package(2, "MALL_WOLF", MallRules.TagNew, "tamewolf", 900, (Names.Objects.Collar, 1)),
                new Package(3, "MALL_PIGLET", MallRules.TagPopular, "hamper", 350, (Names.Objects.Acorns, 1)),
                new Package(8, "MALL_MEAT", 0, "meat", 2, (Names.Objects.Meat, 0)))),
        new("PANTRY",
            new Tab("SUPPLIES",
                new Package(4, "MALL_POTION", MallRules.TagBest, "potion", 2, (Names.Objects.Potion, 0)),
                new Package(5, "MALL_HORNS", 0, "horn", 12, (Names.Objects.Horn, 5)),
                new Package(6, "MALL_HASTE", MallRules.TagPeriod, "haste", 15, (Names.Objects.HasteScroll, 5))),
            new Tab("PARCELS", new Package(7, "MALL_PARCEL", MallRules.TagPopular | MallRules.TagLimited16, "letter", 25, (Names.Objects.Potion, 20), (Names.Objects.Arrows, 250)) { Stock = 3 })),
    ];

    public static IEnumerable<Package> Packages => shops.SelectMany(static shop => shop.Tabs).SelectMany(static tab => tab.Goods);

    /// <summary>What a purchase names; null for nothing that is sold.</summary>
    public static Package? Find(byte shop, byte tab, byte slot) => shops.ElementAtOrDefault(shop)?.Tabs.ElementAtOrDefault(tab)?.Goods.ElementAtOrDefault(slot);

    /// <summary>The mall's part of a table that all shops share.</summary>
    public static IEnumerable<string> Rows(string file) => file switch
    {
        "refshopgroup.txt" => [Row(0, Group, MallData.GroupCode, "xxx")],
        "refmappingshopgroup.txt" => shops.Select(static shop => Row(0, MallData.GroupCode, Store(shop))),
        "refmappingshopwithtab.txt" => shops.Select(static shop => Row(0, Store(shop), Store(shop) + "_GROUP1")),
        "refshoptab.txt" => Tabs((shop, tab) => [Row(0, 900, TabCode(shop, tab), Store(shop) + "_GROUP1", "UIIT_MALL_TAB_" + tab.Name)]),
        "refshopgoods.txt" => Tabs(static (shop, tab) => tab.Goods.Select((good, slot) => Row(0, TabCode(shop, tab), good.Code, slot))),
        "refpricepolicyofitem.txt" => Packages.SelectMany(static good => new[] { Row(0, good.Code, Mirel, good.OldPrice, good.Price), Row(0, good.Code, Points, 0, good.Price) }),
        "refscrapofpackageitem.txt" => Packages.SelectMany(static good => good.Pieces.Select(piece => Row(0, good.Code, ObjectTables.ItemKinds[piece.Item].Code, 0, 0, piece.Count, 0))),
        _ => [],
    };

    public static void Write(PracticeFolder folder)
    {
        // The folder is written anew long before.
        var offersEnd = DateTime.UtcNow.AddDays(40);
        Table("refpackageitem.txt", Packages.Select(static good => Row(0, good.Id, good.Code, good.Tag, 0, good.Name, good.Name + "_TT_DESC", $"{Files.IconArt.Items}{good.Icon}.ddj")));
        // Packages without a limit get no row at all, so that only MALL_PARCEL appears here, with
        // 3.
        Table(MallStockTable.File, Packages.Where(static good => good.Stock != null).Select(static good => Row(0, MallData.GroupCode, good.Code, good.Stock!)));
        // The tag is a set of bits, so it is masked and not compared: a package may carry the
        // period's bit beside others. Its offer ends at midnight at the start of the UTC day 40
        // days after writing.
        Table(MallPeriodTable.File, Tabs((shop, tab) => tab.Goods.Where(static good => (good.Tag & MallRules.TagPeriod) != 0)
            .Select(good => Row(0, TabCode(shop, tab), good.Code, "2020-01-01 00:00:00", $"{offersEnd:yyyy-MM-dd} 00:00:00"))));
        // The shops take the entries from 2 on, WARDROBE 2 and PANTRY 3, between the hot store's 1
        // and the basket's 9. An eighth shop would get 9 as well and clash with the basket.
        Table("mallitemmenulistdata.txt",
        [
            "#section\tITEMMALL_MENU_LIST", Entry(1, "xxx", "UIIT_STT_MIRELMALL_HOT_STORE", "hot"),
            .. shops.Select(static (shop, i) => Entry(i + 2, Store(shop), "UIIT_MALL_" + shop.Name, shop.Name.ToLowerInvariant())),
            Entry(9, "xxx", "UIIT_STT_MIRELMALL_SHOPPING_BASKET_LIST", "basket"),
            "#section\tITEMMALL_HOTITEM_LIST", Row(0, 1, MallRules.TagNew, "UIIT_STT_MIRELMALL_UPDATE_ITEM"), Row(0, 2, MallRules.TagPopular, "UILM_STT_DIVISION_RECOMMENDATION"),
            Row(0, 3, MallRules.TagBest, "UIIT_STT_MIRELMALL_BESTSELLER_ITEM"), Row(0, 4, MallRules.TagPeriod, "UIIT_STT_MIRELMALL_POPUP_ADVERTISING"),
        ]);

        void Table(string file, IEnumerable<string> rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Concat(rows.Select(static row => row + "\r\n")));
        static string Entry(int id, string shop, string text, string icon) => Row(id, shop, text, @"interface\mall\mall_item_tab.ddj", $@"interface\mall\mall_menu_{icon}.ddj");
    }

    /// <summary>
    /// Hands each tab over together with its shop, since a tab doesn't know its shop and TabCode
    /// needs both.
    /// </summary>
    static IEnumerable<string> Tabs(Func<Shop, Tab, IEnumerable<string>> rows) => shops.SelectMany(shop => shop.Tabs.SelectMany(tab => rows(shop, tab)));
    static string Row(params ReadOnlySpan<object> cells) => "1\t" + string.Join('\t', cells);
    static string Store(Shop shop) => "STORE_MALL_" + shop.Name;
    /// <summary>
    /// CLOTHES in WARDROBE gives STORE_MALL_WARDROBE_CLOTHES. The shop's name in it keeps tabs of
    /// the same name in two shops apart.
    /// </summary>
    static string TabCode(Shop shop, Tab tab) => $"{Store(shop)}_{tab.Name}";
}
