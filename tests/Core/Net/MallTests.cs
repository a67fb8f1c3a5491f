/*
 * Exercises the item mall from its text tables to the packets that buy from it. `Load` writes a
 * small set of tables into a temporary folder and builds a `MallData` from them, which the first
 * two tests query. The others need no files: they build packages with `Package` and pass them to
 * the rules, the tooltip and the purchase queue, or give raw bytes to `MallProtocol`. Stock and
 * sale periods are parsed from rows in memory, with lambdas standing in for the lookups of groups,
 * packages and times.
 */
using System.Text;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

public sealed class MallTests : IDisposable
{
    const long Now = 1000;

    static readonly RefObject Potion = new() { Id = 10, Type = new(0, 0, 3, 3, 1, 1), NameStrId = "SN_POTION", Country = 3, Item = new() { MaxStack = 50 } };
    static readonly RefObject Sword = new() { Id = 5, Type = new(0, 0, 3, 1, 6, 2), NameStrId = "SN_SWORD", Country = 1, Item = new() { Rarity = 2, ItemClass = 5 } };
    static readonly RefObject Hat = new() { Id = 6, Type = new(0, 0, 3, 1, 13, 1) };

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so tests do not share this folder,
    /// and `Dispose` clears it after each one.
    /// </summary>
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    /// <summary>
    /// Rows are written as UTF-16 without a byte order mark and joined by CR LF.
    /// </summary>
    void Table(string file, params string[] rows) =>
        root.Write("Media/" + RefObjectTable.TextDataDir.Replace('\\', '/') + file, Encoding.Unicode.GetBytes(string.Join("\r\n", rows)));

    /// <summary>
    /// The price of 100 mirel is what the sums in the payment tests rest on, and the id 9 is the
    /// one the purchase rules see.
    /// </summary>
    static MallPackage Package(ushort tag, params MallPackageItem[] items)
    {
        var package = new MallPackage { Id = 9, CodeName = "P", SaleTag = tag };
        package.Items.AddRange(items);
        package.Payment.Add(MallRules.DeviceMirel, 100);
        return package;
    }

    MallData Load()
    {
        // Two rows carry GROUP_MALL, with ids 3 and 4; the first one gives the group its id.
        Table("refshopgroup.txt", "1\t0\t7\tOTHER\txxx", "1\t0\t3\tGROUP_MALL\txxx", "1\t0\t4\tGROUP_MALL\txxx");
        Table("refpackageitem.txt", "1\t0\t1\tHAT\t1\t0\tSN_HAT\tSD\t\\Icon\\Hat.ddj", "1\t0\t2\tBREAD\t33\t0\tSN_BREAD\tSD\tb.ddj", "1\t0\t3\tCAPE\t0\t0\tSN_CAPE\tSD\tc.ddj");
        // The package is written "hat" here and "HAT" elsewhere, so the match must ignore case.
        // The last column packs a pair into 64 bits: the low half is 7 and the high half 5, read
        // back as (7, 5).
        Table("refscrapofpackageitem.txt", "1\t0\that\tITEM\t2\t0\t70\t1\t" + (5L << 32 | 7));
        // Columns after the code are the device, the old price and the price now. Devices 2 and 16
        // together give the 18 that the test expects.
        Table("refpricepolicyofitem.txt", "1\t0\tHAT\t2\t90\t60", "1\t0\tHAT\t16\t0\t5");
        Table(MallPeriodTable.File, "1\t0\tT2\tBREAD\t2026-01-01 00:00:00\t2026-01-02 00:00:00");
        Table("refmappingshopgroup.txt", "1\t0\tGROUP_MALL\tS1", "1\t0\tGROUP_MALL\tS2", "1\t0\tOTHER\tS3");
        Table("refmappingshopwithtab.txt", "1\t0\tS1\tG1", "1\t0\tS1\tG2", "1\t0\tS2\tG2");
        Table("refshoptab.txt", "1\t0\t9\tT1\tG1\tSN_1", "1\t0\t4\tT2\tG2\tSN_2");
        // CAPE and BREAD claim slot 2 of the same tab. LOST is no known package and NONE no known
        // tab, so neither row may lead to a good.
        Table("refshopgoods.txt", "1\t0\tT1\tHAT\t6", "1\t0\tT1\tCAPE\t2", "1\t0\tT1\tBREAD\t2", "1\t0\tT2\tBREAD\t0", "1\t0\tT2\tLOST\t1", "1\t0\tNONE\tHAT\t1");
        // The menu rows are out of order; one is switched off by its leading 0 and one points to
        // the unknown shop S9. That leaves the ids 1, 3 and 4. In the second section the third
        // column orders the parts, so SOON comes before NEW.
        Table("mallitemmenulistdata.txt",
            "#section\tITEMMALL_MENU_LIST", "1\t3\tS1\tK1\ttab.ddj\ticon.ddj", "1\t1\txxx\tUIIT_STT_MIRELMALL_HOT_STORE\tt\ti", "0\t2\tS2\tOFF\tt\ti", "1\t5\tS9\tLOST\tt\ti",
            "1\t4\tS2\tK2\tt\ti", "#section\tITEMMALL_HOTITEM_LIST", "1\t0\t2\t1\tNEW", "1\t0\t1\t32\tSOON");
        var items = new RefObjectTable();
        items.AddRow("1\t8\tITEM\t\t\t\t\t0\t0\t3\t1\t13\t1");
        // The file system is closed when this method returns, so the tests work with what has been
        // read by then.
        using var files = GameFileSystem.Open(root.Path);
        return MallData.Load(files, items);
    }

    [Fact]
    public void TheTablesTellWhatTheMallSells()
    {
        var mall = Load();
        Assert.Equal((3, 2), (mall.GroupId, mall.Shops.Count));
        Assert.Equal([(1, MallMenuKind.Hot, null), (3, MallMenuKind.Shop, "S1"), (4, MallMenuKind.Shop, "S2")],
            mall.Menu.Select(static entry => (entry.Id, entry.Kind, entry.Shop?.Code)));
        // The later good of one slot is sold, and the slots stand in their order.
        Assert.Equal([(2, "BREAD"), (6, "HAT")], mall.Shops[0].Tabs[0].Goods.Select(static good => ((int)good.Slot, good.Package.CodeName)));
        // The arguments are the positions of shop and tab, counted from 0, and then the slot
        // number. Positions beyond the end give null, as checked below.
        var hat = mall.Find(0, 0, 6)!.Package;
        Assert.Equal((60ul, 5ul, 90ul, 18), (hat.Mirel, hat.CostOf(MallRules.DevicePoint), hat.OldPrice, hat.Devices));
        var item = hat.First!.AsItem()!;
        Assert.Equal((8u, 2, 70u, new(7, 5)), (item.RefItemId, item.Plus, item.Durability, item.MagParams[0]));
        Assert.Null(mall.Find(1, 1, 0));
        Assert.Null(mall.Find(2, 0, 0));
    }

    [Fact]
    public void PagesShowWhatIsOnSale()
    {
        var mall = Load();
        Assert.True(MallData.TryDate("2026-01-01 12:00:00", out var noon));
        Assert.True(MallData.TryDate("2026-01-02 00:00:00", out var end));
        // Month and day need two digits here, whereas `MallPeriodTable.Time` also takes single
        // ones.
        Assert.False(MallData.TryDate("2026-1-1 12:00:00", out _));
        // BREAD has tag 33, which contains both 32 and 1, and lies in two tabs. It still shows up
        // once, under SOON, and NEW is left with HAT alone.
        Assert.Equal([("SOON", "BREAD"), ("NEW", "HAT")], mall.MainPage(noon).Select(static part => (part.Section.TextKey, part.Goods.Single().Package.CodeName)));
        Assert.Equal(3, mall.HotShop(noon)[0].Goods.Count);
        // Only the time differs from the line above: `end` is the last moment in the period table,
        // and a good is gone at that moment already.
        Assert.Equal(2, mall.HotShop(end)[0].Goods.Count);
        Assert.Equal(["BREAD", "BREAD"], mall.Search("READ", static key => key, noon)!.Select(static good => good.Package.CodeName));
        // The search minds upper and lower case. Text without a hit gives an empty list, while
        // empty text gives null, so callers can tell the two apart.
        Assert.Equal((0, null), (mall.Search("read", static key => key, noon)!.Count, mall.Search("", static key => key, noon)));
    }

    [Fact]
    public void ABoughtPackageTakesItsPlacesInTheBag()
    {
        var bundle = Package(0, new() { Item = Sword, Data = 60 }, new() { Item = Potion, Data = 20 });
        // Places are filled item by item: both swords go to 13 and 14, then the first potions to
        // 15, where the free places end. For the sword, `Data` is no count, so 60 still means one
        // piece.
        Assert.Equal([new(13, 0, 1), new(14, 0, 1), new(15, 1, 20)], MallRules.Placements(bundle, [13, 14, 15], 2));
        var loose = Package(0, new MallPackageItem { Item = Potion });
        Assert.Equal([new(13, 0, 30)], MallRules.Placements(loose, [13, 14], 30));
        // Single potions may be bought up to their stack size of 50, and 30 share one place. A
        // bundle stops at 5, and three bundles reckon as three places.
        Assert.Equal((50, 1, 5, 3), (MallRules.BuyMax(loose), MallRules.SlotsNeeded(loose, 30), MallRules.BuyMax(bundle), MallRules.SlotsNeeded(bundle, 3)));
    }

    [Fact]
    public void PointsPayForTheFirstGoods()
    {
        var purchases = new MallPurchases();
        var good = new MallGood { Package = Package(0), Tab = new() { Shop = new() } };
        purchases.Queue([good, good, good], 150);
        List<ulong> spent = [];
        while (purchases.TryNext(out _, out var points))
            spent.Add(points);
        // Each costs 100: the first takes 100 of the 150 points, the second the remaining 50, the
        // third none.
        Assert.Equal([100, 50, 0], spent);
    }

    [Fact]
    public void ThePurchaseBoxReckonsWithPoints()
    {
        var package = Package(0, new MallPackageItem { Item = Hat, Data = 1 });
        var rows = MallRules.PaymentRows(package);
        Assert.Equal([1, MallRules.BagRow], rows.Select(static row => row.RowType));
        // Two cost 200, less 50 points makes 150. With 500 points against 100 the row stops at 0
        // rather than wrapping below it. The bag row ignores the price and returns the last
        // argument.
        Assert.Equal((150ul, 0ul, 4ul), (MallRules.RowValue(package, rows[0], 2, 50, 4), MallRules.RowValue(package, rows[0], 1, 500, 4), MallRules.RowValue(package, rows[1], 2, 50, 4)));
        // The points are held to the smallest of three numbers: both arguments and the full price
        // of 200.
        Assert.Equal((200ul, 80ul), (MallRules.PointsToUse(999, 999, package, 2), MallRules.PointsToUse(999, 80, package, 2)));
        Assert.True(MallRules.EnoughMirel(100, 50, 50, package, 2));
        Assert.False(MallRules.EnoughMirel(100, 50, 49, package, 2));
        // Enough of them would cost less than nothing in 64 bits.
        package.Cost[1] = ulong.MaxValue / 2 + 1;
        // The price is 2^63, and two of them make 2^64, which wraps to 0 in a `ulong`. A plain
        // comparison would then find 1 mirel enough.
        Assert.False(MallRules.EnoughMirel(1, 0, 0, package, 2));
    }

    [Fact]
    public void ClothesAndPetsCanBeTriedOn()
    {
        var wolf = new RefObject { Type = new(0, 1, 1, 2, 3, 3) };
        // A pet item names its creature in `Desc1`, and the lookup turns that name into the object
        // to show. A package with two items cannot be tried on, even when each of them could.
        var pet = Package(0, new MallPackageItem { Item = new() { Type = new(0, 0, 3, 2, 1, 1), Item = new() { Desc1 = "WOLF" } } });
        var hat = Package(0, new MallPackageItem { Item = Hat });
        RefObject? Creature(string code) => code == "WOLF" ? wolf : null;
        Assert.Same(wolf, MallRules.TryOnPet(pet, Creature));
        Assert.Equal([true, true, false, false],
            new[] { hat, pet, Package(0, new MallPackageItem { Item = Potion }), Package(0, hat.First!, hat.First!) }.Select(each => MallRules.CanTryOn(each, Creature)));
        // The types differ in their first number only, which does not matter for the slot.
        Assert.True(MallRules.SameTryOnSlot(hat, Package(0, new MallPackageItem { Item = new() { Type = new(1, 0, 3, 1, 13, 1) } })));
        Assert.False(MallRules.SameTryOnSlot(hat, pet));
    }

    [Fact]
    public void PurchasesAreLaidOutAsTheServerReadsThem()
    {
        // Behind the opcode's payload start come the group in two bytes, then shop, tab and slot
        // in one each, the code with its length, the count in two, the points in eight and the
        // last number in four.
        Assert.Equal([24, 3, 0, 1, 2, 6, 3, 0, (byte)'H', (byte)'A', (byte)'T', 5, 0, 7, 0, 0, 0, 0, 0, 0, 0, 9, 0, 0, 0], MallProtocol.Buy(3, 1, 2, 6, "HAT", 5, 7, 9).Bytes());
        Assert.NotNull(MallProtocol.Buy(3, 1, 2, 6, new('A', 128), 1, 0, 9));
        // No packet is built for an empty code, a control character in it, 129 characters (128
        // still pass) or a count of 0.
        foreach (var (code, count) in new[] { ("", 1), ("A\tB", 1), (new('A', 129), 1), ("HAT", 0) })
            Assert.Null(MallProtocol.Buy(3, 1, 2, 6, code, (ushort)count, 0, 9));
    }

    [Fact]
    public void BalancesStocksAndListsAreReadWhole()
    {
        Assert.True(MallProtocol.TryReadMirel(Received.Of(MallProtocol.Mirel, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0), out var balance));
        Assert.Equal((new(1, 2, 3), 6ul), (balance, balance.Total));
        Assert.False(MallProtocol.TryReadMirel(Received.Of(MallProtocol.Mirel, new byte[11]), out _));
        Assert.True(MallProtocol.TryReadMirelChange(Received.Of(MallProtocol.MirelChange, 4, 0, 7, 0, 0, 0), out var change));
        Assert.Equal(("You have received [%d] points.", 7u, null), (MallProtocol.MirelChangeFallback(change.Kind), change.Amount, MallProtocol.MirelChangeKey(6)));

        Assert.True(MallProtocol.TryReadStock(Received.Of(MallProtocol.StockResponse, 1, 3, 0, 1, 9, 0, 0, 0, 4, 0), out var group, out var pairs));
        Assert.Equal((3, (9u, (ushort)4)), (group, pairs.Single()));
        Assert.False(MallProtocol.TryReadStock(Received.Of(MallProtocol.StockResponse, 2, 3, 0, 0), out _, out _));
        Assert.False(MallProtocol.TryReadStock(Received.Of(MallProtocol.StockResponse, 1, 3, 0, 1, 9, 0, 0, 0, 4), out _, out _));

        // Minutes are the finest part. From the lowest bit: six bits of year since 2000, four of
        // month, five of day, five of hour, and the minute from bit 20.
        const uint date = 26 | 3 << 6 | 9 << 10 | 8 << 15 | 5 << 20;
        Assert.True(MallProtocol.TryReadMirelList(Received.Of(MallProtocol.MirelListResponse, [1, 0, 0, 1, 0, 50, 0, 0, 0, .. BitConverter.GetBytes(date)]), out var kind, out var rows));
        Assert.Equal((1, new(50, date), "2026/03/09 08:05"), (kind, rows.Single(), MallProtocol.ListDate(date)));
        // The count bytes 1 and 0x10 make 0x1001, or 4097. All those rows of eight bytes are
        // present, so it is the count itself that is refused.
        Assert.False(MallProtocol.TryReadMirelList(Received.Of(MallProtocol.MirelListResponse, [1, 0, 0, 1, 0x10, .. new byte[4097 * 8]]), out _, out _));
    }

    [Fact]
    public void TheServerOverwritesTheTablesStock()
    {
        // The row with an unknown package and the short row are dropped. The second B row for P is
        // still counted, but the lookup finds the earlier 5.
        var stock = MallStockTable.Parse([["1", "", "B", "P", "5"], ["1", "", "A", "P", "3"], ["1", "", "B", "P", "8"], ["1", "", "B", "?", "8"], ["1", "", "B", "P"]],
            static code => code == "A" ? (ushort)1 : (ushort)2, static code => code == "P" ? 9u : throw new KeyNotFoundException());
        Assert.Equal((3, " 5", (ushort?)3), (stock.Count, stock.CellText(2, 9, "gone", out _), stock.StockOf(1, 9)));
        stock.Update(2, [(9, 0), (10, 4)]);
        // An update to 0 turns the cell into the sold-out text. Package 10 is not in the table, so
        // the 4 told for it leaves no text at all.
        Assert.Equal(("gone", null), (stock.CellText(2, 9, "gone", out var soldOut), stock.CellText(2, 10, "gone", out var unlimited)));
        Assert.Equal((true, false, false), (soldOut, unlimited, stock.HasGroup(3)));
    }

    /// <summary>
    /// Parts that are too large carry over: month 13 is January 2027, day 32 makes it February 1st,
    /// hour 24 the 2nd, and minute 60 one o'clock; "0x" reads as 0. Dates before 1970, slashes,
    /// huge numbers and missing times are refused.
    /// </summary>
    [Theory]
    [InlineData("2026-3-1 5:6:7", "2026-03-01 05:06:07"), InlineData("2026-13-32 24:60:0x", "2027-02-02 01:00:00"), InlineData("2026/03/01 00:00:00", null), InlineData("1969-12-31 00:00:00", null)]
    [InlineData("2026-99999999999-1 0:0:0", null), InlineData("2026-03-01", null), InlineData("", null)]
    public void DatesOfSalesMayRunOver(string text, string? date) =>
        Assert.Equal(date == null ? -1 : 42, MallPeriodTable.Time(text, read => read == DateTime.Parse(date!, System.Globalization.CultureInfo.InvariantCulture) ? 42 : 0));

    [Fact]
    public void ASaleLastsUntilItsEnd()
    {
        var periods = MallPeriodTable.Parse([["1", "", "T", "P", "2000-01-01 0:0:0", "2000-01-03 0:0:0"], ["1", "", "T", "P", "2000-01-01 0:0:0", "2000-01-09 0:0:0"]],
            static _ => 9u, static date => date.Day * 100_000);
        // A day counts as 100,000, so the first row runs from 100,000 to 300,000, and both limits
        // lie outside the sale. The second row would last until 900,000, but the first one holds.
        Assert.Equal([false, true, false], new[] { 100_000L, 200_000, 300_000 }.Select(now => periods.OnSale(MallRules.TagPeriod, 9, now)));
        Assert.Equal((true, false), (periods.OnSale(MallRules.TagNew, 1, Now), periods.OnSale(MallRules.TagPeriod, 1, Now)));
        // 90,061 seconds are a day, an hour, a minute and a second; the odd second is not shown.
        Assert.Equal("[1]day [1]hour [1]min", periods.CellText(9, 300_000 - 90_061, null, "gone", out var soldOut));
        Assert.Equal((false, "gone"), (soldOut, periods.CellText(9, 300_000, null, "gone", out _)));
    }

    [Fact]
    public void TheTooltipOfABundleCountsEachItemOnce()
    {
        var bundle = Package(0, new() { Item = Potion, Data = 20 }, new() { Item = Sword, Data = 60 }, new(), new() { Item = Potion, Data = 20 });
        // The lookup throws for the sword's name, and its line must then appear without a name
        // instead of failing the whole tooltip. The empty item is passed over, and the two potion
        // entries join into one line ending in 2x.
        var lines = MallBundleTip.Lines(bundle, static key => key == "UIIT_STT_UNIT" ? "x" : key, static key => key == "SN_SWORD" ? throw new FormatException() : key, myRace: 0);
        Assert.Equal(
        [
            "     ", " ", "UIIT_STT_PACKAGE_ELEMENT", "1. (1x) 1x", "2UIIT_STT_CLASS", "PARAM_RARE_SECOND", "2. SN_POTION(20x) 2x",
            " ", "UIO_NEWCHAR_CTL_EUROPEAN", "<UIIT_STT_PRICE>", "UIIT_STT_MIRELMALL_MIREL : 100 UIIT_STT_ROLL_OF_CLOTH",
        ], lines.Select(static line => line.Text));
        Assert.Equal(MallBundleTip.OtherRace, lines[8].Color);
    }
}
