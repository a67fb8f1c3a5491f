using System.Text;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Data;

public sealed class ShopDataTests : IDisposable
{
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    void Table(string file, params string[] rows) =>
        root.Write("Media/" + RefObjectTable.TextDataDir.Replace('\\', '/') + file, Encoding.Unicode.GetBytes(string.Join("\r\n", rows)));

    ShopData Load(params string[] items)
    {
        var table = new RefObjectTable();
        foreach (var (index, item) in items.Index())
            table.AddRow($"1\t{index + 1}\t{item}\t\t\t\t\t0\t0\t3\t1\t6\t2");
        using var files = GameFileSystem.Open(root.Path);
        return ShopData.Load(files, table);
    }

    [Fact]
    public void NpcsSellWhatTheirShopsHold()
    {
        Table("refshopgroup.txt", "1\t0\t0\tG\tNPC", "1\t0\t0\tOTHER\txxx", "0\t0\t0\tG\tNOBODY");
        Table("refmappingshopgroup.txt", "1\t0\tg\tS");
        Table("refmappingshopwithtab.txt", "1\t0\tS\tT1", "1\t0\tS\tEMPTY", "1\t0\tS\tT2");
        Table("refshoptab.txt", "1\t0\t0\tA\tT1\tSN_A", "1\t0\t0\tB\tT1\tSN_B", "1\t0\t0\tC\tT2\tSN_C");
        Table("refshoptabgroup.txt", "1\t0\t0\tT1\tSN_T1");
        Table("refshopgoods.txt", "1\t0\tA\tP1\t9", "1\t0\tA\tP2\t2", "1\t0\tA\tP1\t2", "1\t0\tA\tLOST\t3", "1\t0\tA\tP1\t256", "1\t0\tA\tNONE\t4");
        Table("refpricepolicyofitem.txt", "1\t0\tP1\t1\t0\t1200", "1\t0\tP1\t2\t0\t30", "1\t0\tP1\t2048\t0\t1");
        Table("refscrapofpackageitem.txt",
            ["1\t0\tP1\tsword\t3\t0\t70\t268\t" + (5L << 32 | 7), "1\t0\tLOST\tGONE\t0\t0\t1", .. Enumerable.Repeat("1\t0\tP2\tSWORD\t0\t0\t0", 300)]);
        Table("npcchat.txt", "1\tNPC\tHELLO", "1\tMUTE\txxx");
        Table("textquest_speech&name.txt", "1\tHELLO" + string.Concat(Enumerable.Repeat("\t" + new string('a', 3000), 14)));

        var shops = Load("SWORD");
        var tabs = shops.For("npc")!;
        Assert.Equal([("A", 0), ("B", 1), ("C", 2)], tabs.Select(static tab => (tab.Code, (int)tab.Index)));
        Assert.Equal([("T1", "SN_T1", 2), ("T2", null, 1)], shops.GroupsFor("NPC")!.Select(static group => (group.Code, group.NameStrId, group.Tabs.Count)));
        Assert.Equal([(2, "P1"), (9, "P1")], tabs[0].Goods.Select(static good => ((int)good.Slot, good.PackageCode)));
        var good = tabs[0].Find(2)!;
        Assert.Equal((1200ul, 3, 1, 1200ul, false), (good.Gold, good.PaymentMask, good.Currency, good.Price, good.HoldsSeveral));
        var item = good.AsItem()!;
        Assert.Equal((1u, 3, 70u, 1, true), (item.RefItemId, item.Plus, item.Durability, item.Stack, item.StoreBlock));
        Assert.Equal((12, new(7, 5), default), (item.MagParams.Count, item.MagParams[0], item.MagParams[11]));
        Assert.Equal((1, null, ShopData.MaxGreetingLength), (shops.NpcCount, shops.For("MUTE"), shops.GreetingOf("Npc")!.Length));
    }

    [Fact]
    public void AnNpcHasAtMostAsManyTabsAsPurchasesCanName()
    {
        Table("refshopgroup.txt", "1\t0\t0\tG\tNPC");
        Table("refmappingshopgroup.txt", "1\t0\tG\tS");
        Table("refmappingshopwithtab.txt", [.. Enumerable.Range(0, 3).Select(static i => $"1\t0\tS\tT{i}")]);
        Table("refshoptab.txt", [.. Enumerable.Range(0, 300).Select(static i => $"1\t0\t0\tA{i}\tT{i % 3}\tSN")]);
        var shops = Load();
        Assert.Equal((256, 56), (shops.For("NPC")!.Count, shops.GroupsFor("NPC")![2].Tabs.Count));
    }

    static readonly ShopTabGroup Weapons = new(), Clothes = new();

    static ShopTab Tab(ShopTabGroup group, int index, params int[] slots) => new()
    {
        Group = group, Index = (byte)index, Goods = [.. slots.Select(slot => new ShopGood { Slot = (byte)slot, PackageCode = $"{index}/{slot}", Item = new() })],
    };

    [Theory]
    [InlineData(1, 3, "1/3"), InlineData(9, 3, "0/3"), InlineData(0, 241, "1/1"), InlineData(1, 241, null), InlineData(4, 3, "4/3"), InlineData(5, 1, null)]
    public void PurchasesNameAGoodByTabAndSlot(byte tab, byte slot, string? good) =>
        Assert.Equal(good, ShopData.BoughtGoodInGroups([Tab(Weapons, 0, 3), Tab(Weapons, 1, 1, 3), Tab(Clothes, 4, 3), Tab(Clothes, 5, 3)], tab, slot)?.PackageCode);

    [Fact]
    public void WindowsShowWhatFitsTheirPages()
    {
        Assert.Equal(["0/1", "0/239"], ShopData.Drawn(Tab(Weapons, 0, 1, 2, 239, 240), static good => good.Slot != 2).Select(static good => good.PackageCode));
        Assert.Equal([1, 1, 2, 8, 8], new[] { 0, 30, 31, 240, 1000 }.Select(ShopData.PagesOf));
    }

    [Fact]
    public void APackageTakesOneKindOfEarnedPoints()
    {
        var payment = new PackagePayment();
        Assert.True(payment.Add(1 << PackagePayment.GuildPointBit, 0) && payment.Add(1 << PackagePayment.GuildPointBit, 7));
        Assert.False(payment.Add(1 << PackagePayment.HonorPointBit, 5) || payment.Add(1 << 11, 5));
        Assert.Equal((1 << PackagePayment.GuildPointBit, 7ul, 0ul), (payment.Devices, payment.TypeThreeCost, payment.CostAt(-1)));
        Assert.True(PackagePayment.TryParseRow(["1", "", "P", "1", "", "-5"], out _, out var cost) && cost == ulong.MaxValue - 4);
        Assert.False(PackagePayment.TryParseRow(["1", "", "P", "1", "", "?"], out _, out _));
    }

    [Fact]
    public void ShopsShowOtherItemsInFullStacks()
    {
        var arrows = new RefObject { Id = 3, Type = new(0, 0, 3, 3, 4, 1), Item = new() { MaxStack = 250 } };
        var good = new ShopGood { Pieces = [new() { Item = arrows, Count = 1, Data = 9 }, new()] };
        Assert.Equal((250, 0u), (good.PieceItem(0)!.Stack, good.PieceItem(0)!.Durability));
        Assert.Null(good.PieceItem(1));
        Assert.Equal([(3u, true, 9), (0u, false, 0)], good.PieceKinds);
        Assert.Equal(0u, ShopGood.BoughtDurability(good.PieceItem(0)));
    }

    [Fact]
    public void ABoughtCubeCanBeOpened()
    {
        var good = new ShopGood { Item = new() { Type = new(0, 0, 3, 2, 3, 1) } };
        Assert.Equal(BagUse.AskCube, ItemUseRules.OfItem(good.PieceItem(0)));
    }
}
