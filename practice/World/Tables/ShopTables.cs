using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the smith, the innkeeper and the traders sell, and how they greet.</summary>
public static class ShopTables
{
    public const int BridlePrice = 800;

    const int Gold = 1 << PackagePayment.GoldBit, GuildPoints = 1 << PackagePayment.GuildPointBit, Tokens = 1 << 6;

    /// <param name="Pieces">Items with their count, or with the durability of equipment; 0 for as many as the buyer wants.</param>
    public sealed record Offer(ulong Price, bool IsForGold, (uint Item, uint Count)[] Pieces)
    {
        public bool IsForTokens { get; init; }
        public bool IsForGuildPoints { get; init; }
    }

    /// <summary>One or several items for one price.</summary>
    sealed record Package(string Code, int Price, params (string Item, int Count)[] Pieces)
    {
        public int Payment { get; init; } = Gold;
    }

    sealed record Tab(string Name, params Package[] Goods);

    sealed record Shop(string Name, string Npc, string Greeting, params Tab[] Tabs);

    /// <summary>What a purchase names; null for nothing that the NPC sells.</summary>
    public static Offer? Find(uint npc, byte tab, byte slot) => Offers.Value.GetValueOrDefault((npc, tab, slot));

    static readonly Lazy<Dictionary<(uint Npc, byte Tab, byte Slot), Offer>> Offers = new(static () =>
    {
        var ids = ObjectTables.ItemKinds.ToDictionary(static kind => kind.Value.Code, static kind => kind.Key);
        return Shops()
            .SelectMany(static shop => shop.Tabs.Index().SelectMany(tab => tab.Item.Goods.Index().Select(good => (Npc: Keeper(shop), Tab: tab.Index, Slot: good.Index, Good: good.Item))))
            .ToDictionary(static sold => (sold.Npc, (byte)sold.Tab, (byte)sold.Slot),
                sold => new Offer((ulong)sold.Good.Price, sold.Good.Payment == Gold, [.. sold.Good.Pieces.Select(piece => (ids[piece.Item], (uint)piece.Count))]) { IsForTokens = sold.Good.Payment == Tokens, IsForGuildPoints = sold.Good.Payment == GuildPoints });
    });

    static uint Keeper(Shop shop) => shop.Npc switch
    {
        Names.Objects.SmithCode => Names.Objects.Smith,
        Names.Objects.TraderCode => Names.Objects.Trader,
        Names.Objects.HillTraderCode => Names.Objects.HillTrader,
        _ => Names.Objects.Innkeeper,
    };

    public static void Write(PracticeFolder folder)
    {
        Table("refshopgroup.txt", static shop => [Row(0, 0, Group(shop), shop.Npc)]);
        Table("refmappingshopgroup.txt", static shop => [Row(0, Group(shop), Store(shop))]);
        Table("refmappingshopwithtab.txt", static shop => [Row(0, Store(shop), TabGroup(shop))]);
        Table("refshoptabgroup.txt", static shop => [Row(0, 0, TabGroup(shop), $"SN_SHOP_{shop.Name}")]);
        Table("refshoptab.txt", static shop => shop.Tabs.Select(tab => Row(0, 0, TabCode(shop, tab), TabGroup(shop), $"SN_SHOP_TAB_{tab.Name}")));
        Table("refshopgoods.txt", static shop => shop.Tabs.SelectMany(tab => tab.Goods.Select((good, slot) => Row(0, TabCode(shop, tab), good.Code, slot))));
        Table("refpricepolicyofitem.txt", static shop => Goods(shop).Select(static good => Row(0, good.Code, good.Payment, 0, good.Price)));
        Table("refscrapofpackageitem.txt", static shop =>
            Goods(shop).SelectMany(static good => good.Pieces.Select(piece => Row(0, good.Code, piece.Item, 0, 0, piece.Count, 0))));
        Write("npcchat.txt", [.. Shops().Select(static shop => Row(shop.Npc, shop.Greeting)), Row(Names.Objects.WardenCode, "SN_TALK_VALE_WARDEN"), Row(Names.Objects.JugglerCode, "SN_TALK_VALE_JUGGLER"), Row(Names.Objects.HeraldCode, "SN_TALK_VALE_HERALD"),
            Row(Names.Objects.StewardCode, "SN_TALK_FORT_STEWARD"), Row(Names.Objects.ArmourerCode, "SN_TALK_FORT_ARMOURER"), Row(Names.Objects.LampkeeperCode, "SN_TALK_FORT_LAMPKEEPER"),
            Row(Names.Objects.GateCode, "SN_TALK_VALE_GATE"), Row(Names.Objects.HillGateCode, "SN_TALK_HILL_GATE"), Row(Names.Objects.DeepDoorCode, "SN_TALK_DEEP_DOOR"),
            Row(Names.Objects.WayOutCode, "SN_TALK_WAY_OUT")]);

        void Table(string file, Func<Shop, IEnumerable<string>> rows) => Write(file, Shops().SelectMany(rows).Distinct().Concat(MallTables.Rows(file)));
        void Write(string file, IEnumerable<string> rows) =>
            folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Concat(rows.Select(static row => row + "\r\n")));
    }

    static string Row(params ReadOnlySpan<object> cells) => "1\t" + string.Join('\t', cells);
    static string Group(Shop shop) => $"GROUP_{shop.Name}";
    static string Store(Shop shop) => $"STORE_{shop.Name}";
    static string TabGroup(Shop shop) => $"STORE_{shop.Name}_GROUP1";
    static string TabCode(Shop shop, Tab tab) => $"STORE_{shop.Name}_{tab.Name}";
    static IEnumerable<Package> Goods(Shop shop) => shop.Tabs.SelectMany(static tab => tab.Goods);

    static IEnumerable<Shop> Shops()
    {
        // Equipment comes whole, what doesn't pile up one by one, other things in any number.
        var whole = ObjectTables.ItemKinds.Values.ToDictionary(static kind => kind.Code, static kind => kind is { Type.IsEtc: true, Most: 1 } ? 1 : (int)kind.Durability);
        Package One(string item, int price) => new("PACKAGE_" + item, price, (item, whole[item]));
        // In each row of the window, three pieces for the East and three for the West.
        Package[] Clothes(string person)
        {
            (string, int)[] east = [("EAST_CLOTHES", 160), ("EAST_FELT", 180), .. Sold(west: false)], west = [("WEST_LIGHT", 200), ("WEST_ROBE", 200), ("WEST_HEAVY", 240), .. Sold(west: true)];
            return
            [
                .. from row in east.Zip(west)
                   from made in new[] { row.First, row.Second }
                   from piece in Wardrobe.Pieces
                   select One($"ITEM_{made.Item1}_{person}_{piece}_01", Wardrobe.PriceOf(made.Item2, piece)),
            ];
        }

        static IEnumerable<(string, int)> Sold(bool west) => Wardrobe.All.Where(set => set.West == west).Select(static set => (set.Code, set.Price));

        // Two shops have these, for one price.
        Package potion = One("ITEM_ETC_HP_POTION_01", 60), arrow = One("ITEM_ETC_ARROW_01", 2), whistle = One("ITEM_ETC_WHISTLE_01", 150), card = One(Names.Objects.FairCardCode, 300); // two of them win a prize

        yield return new("SMITHY", Names.Objects.SmithCode, "SN_TALK_VALE_SMITH",
            new("WEAPONS", [One("ITEM_EAST_SWORD_01", 400), One("ITEM_EAST_SPEAR_01", 440), One("ITEM_EAST_BOW_01", 420),
                One("ITEM_WEST_SWORD_01", 400), One("ITEM_WEST_STAFF_01", 440), One("ITEM_WEST_CROSSBOW_01", 420), One("ITEM_EAST_SWORD_02", 900),
                .. Armoury.All.Select(arm => One(arm.Code, arm.Price))]),
            new("SUPPLIES", [One("ITEM_EAST_SHIELD_01", 320), One("ITEM_WEST_SHIELD_01", 320), potion, arrow,
                One("ITEM_ETC_BOLT_01", 2), new Package("PACKAGE_HORN_TOKENS", 2, ("ITEM_ETC_HORN_01", 0)) { Payment = Tokens },
                One("ITEM_ETC_MP_POTION_01", 60), whistle, One("ITEM_ETC_SCROLL_RETURN_01", 100),
                One("ITEM_COS_COLLAR_01", 1_500), One("ITEM_COS_ACORNS_01", 900),
                One("ITEM_COS_BROTH_01", 80), One("ITEM_COS_MEAT_01", 80), One("ITEM_COS_HERB_01", 80), One(SkillWithdrawal.NpcPotion, 300), One("ITEM_ETC_BRIDLE_01", BridlePrice),
                One("ITEM_ETC_SCROLL_HASTE_01", 240), One("ITEM_ETC_SCROLL_REVERSE_01", 300), One("ITEM_ETC_DEEP_KEY_01", 5_000), One(Names.Objects.ForgettingCode, 900), card,
                // All that weapons are strengthened with, so dear that nobody does it to a beginner's.
                .. new[]
                {
                    ("ELIXIR_01", 3_000), ("POWDER_01", 1_500), ("STONE_PA_01", 2_000), ("STONE_STR_01", 2_000), ("GEM_01", 5_000), ("DRILL_01", 400), ("TONGS_01", 400), ("HIGH_ELIXIR_01", 12_000),
                    ("TABLET_01", 1_000), ("CINDER_01", 200), ("DEW_01", 200), ("ORE_01", 300), ("RONDO_01", 80), ("RONDO_02", 240),
                }.Select(stuff => One("ITEM_ETC_ARCHEMY_" + stuff.Item1, stuff.Item2))]),
            new("MEN", Clothes("M")),
            new("WOMEN", Clothes("W")));
        yield return new("INN", Names.Objects.InnkeeperCode, "SN_TALK_VALE_INN",
            new("SUPPLIES", potion, arrow, whistle, card),
            new("PARCELS",
                new Package("PACKAGE_HUNTER", 500, ("ITEM_EAST_BOW_01", whole["ITEM_EAST_BOW_01"]), ("ITEM_ETC_ARROW_01", 250)),
                new Package("PACKAGE_FEAST", 12, ("ITEM_ETC_CAPE_01", 1)) { Payment = GuildPoints }));
        yield return new("CARAVAN", Names.Objects.TraderCode, "SN_TALK_VALE_TRADER", new Tab("GOODS", One("ITEM_TRADE_WOOL_01", 40), One("ITEM_TRADE_FLOUR_01", 25), One("ITEM_TRADE_FOUND_CLOTH_01", 10)));
        yield return new("HILL", Names.Objects.HillTraderCode, "SN_TALK_HILL_TRADER", new Tab("GOODS", One("ITEM_TRADE_HONEY_01", 70)));
    }
}
