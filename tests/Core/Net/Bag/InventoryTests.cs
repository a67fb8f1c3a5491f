namespace ZyrMobile.Tests.Core.Net;

public sealed class InventoryTests
{
    static Inventory Bag(params (byte Slot, ZyrItem Item)[] items)
    {
        var bag = new Inventory(new() { InventorySize = 45 });
        foreach (var (slot, item) in items)
            bag.Slots[slot] = item;
        return bag;
    }

    static void Answer(Inventory bag, params byte[] bytes) => bag.Apply(InventoryProtocol.ReadMove(Received.Of(0xB034, bytes), Goods.Data));

    [Fact]
    public void APurchaseWithTokensTakesThem()
    {
        var bag = Bag((20, Goods.Item(Goods.Scroll, 5)), (21, Goods.Item(Goods.Scroll, 2)));
        var answer = InventoryProtocol.ReadMove(Received.Of(0xB034, 1, 43, 2, 4, 2, 13, 14, 2, 0, 2, 20, 3, 0, 21, 0, 0), Goods.Data);
        Assert.Equal((8, 2, 4, true), (answer.Op, answer.Tab, answer.From, answer.PaidWithTokens));
        answer.Bought = Goods.Data.Items!.Get(Goods.Sword);
        bag.Apply(answer);
        Assert.Equal((byte[])[13, 14, 20], bag.Slots.Keys.Order());
        Assert.Equal((Goods.Sword, 1, 3), (bag.Get(14)!.RefItemId, bag.Get(14)!.Stack, bag.Get(20)!.Stack));
    }

    [Fact]
    public void GoodsOfSeveralPiecesFillTheirPlacesPieceByPiece()
    {
        (uint, bool, int)[] package = [(Goods.Potion, true, 20), (Goods.Sword, false, 7)];
        Assert.Equal([(13, 0, 20), (14, 0, 20), (15, 1, 1), (16, 1, 1)], InventoryProtocol.BoughtPlacement(package, [13, 14, 15, 16], 2, intoPet: false));
        Assert.Equal(7, InventoryProtocol.BoughtStack(package, 1, several: true, intoPet: true, 2));
        Assert.Equal([(13, 30)], InventoryProtocol.BoughtStacks(true, 0, [13], 30));
        Assert.Equal([(13, 1), (14, 1), (15, 1)], InventoryProtocol.BoughtStacks(false, -1, [13, 14, 15], 3));
    }

    [Fact]
    public void ACubeNeverHoldsLessThanNothing()
    {
        var bag = Bag((13, Goods.Item(Goods.Cube)), (14, Goods.Item(Goods.Scroll)));
        Answer(bag, 1, 39, 14, 13, 1, 0);
        Assert.Equal((1u, null), (bag.Get(13)!.Amount, bag.Get(14)));
        // A place past the bag takes nothing, but the cube gave it.
        Answer(bag, 1, 40, 4, 0, 0, 0, 13, 45, 1, 0);
        Answer(bag, 1, 40, 4, 0, 0, 0, 13, 15, 1, 0);
        Assert.Equal((0u, Goods.Scroll, null), (bag.Get(13)!.Amount, bag.Get(15)!.RefItemId, bag.Get(45)));
    }

    [Fact]
    public void AvatarsChangePlacesWithTheBag()
    {
        var (old, other) = (Goods.Item(Goods.Dress), Goods.Item(Goods.Dress));
        var bag = Bag((13, old), (14, other));
        Answer(bag, 1, 36, 13, 1, 0, 0);
        Answer(bag, 1, 36, 14, 1, 0, 0);
        Assert.Equal((other, old), (bag.Avatar(1), bag.Get(14)));
        Answer(bag, 1, 35, 1, 14, 0, 0);
        Assert.Equal((old, other, null), (bag.Avatar(1), bag.Get(14), bag.Get(13)));
    }

    [Fact]
    public void ASpiritsTimeRunsOutOnce()
    {
        var spirit = Goods.Item(Goods.Spirit);
        var bag = Bag();
        bag.Avatars[4] = spirit;
        var ended = 0;
        bag.SpiritTimedOut += _ => ended++;
        foreach (byte[] bytes in (byte[][])[[2, 4, 60, 0, 0, 0], [3, 4], [3, 4]])
        {
            Assert.True(InventoryProtocol.ReadSpiritTime(Received.Of(0x3078, bytes), out var slot, out var ms));
            Assert.True(bag.ApplySpiritTime(slot, ms));
        }
        Assert.Equal((1, 0), (ended, spirit.UseTimeLeftMs));
        Assert.False(InventoryProtocol.ReadSpiritTime(Received.Of(0x3078, 2, 4, 60), out _, out _));
    }

    [Fact]
    public void RequestsAreMadeOrRefused()
    {
        var (potions, cube) = (Goods.Item(Goods.Potion, 5), Goods.Item(Goods.Cube));
        cube.Amount = 12;
        Assert.Equal([0, 13, 14, 4, 0], InventoryProtocol.SplitInto(13, 14, potions, null, 4).Bytes());
        Assert.Equal([40, 0, 0, 0, 0, 13, 14, 1, 0], InventoryProtocol.SplitInto(13, 14, cube, null, 1).Bytes());
        Assert.Equal([0, 13, 14, 5, 0], InventoryProtocol.BagDrag(13, 14, potions, null, 45).Bytes());
        Assert.Equal([39, 13, 14, 5, 0], InventoryProtocol.BagDrag(13, 14, potions, cube, 45).Bytes());
        Assert.All([InventoryProtocol.SplitInto(13, 14, potions, null, 5), InventoryProtocol.SplitInto(13, 14, cube, null, 2),
            InventoryProtocol.SplitInto(13, 14, cube, potions, 1), InventoryProtocol.BagDrag(13, 45, potions, null, 45)], Assert.Null);
    }

    [Fact]
    public void TheStorageFindsRoom()
    {
        var storage = new Storage { Capacity = 60 };
        for (byte slot = 30; slot < 60; slot++)
            storage.Items[slot] = Goods.Item(Goods.Sword);
        Assert.Equal((35, (byte?)0), (storage.PutTarget(35), storage.QuickPutTarget(1)));
        storage.Items.Remove(31);
        Assert.Equal((31, (byte?)31), (storage.PutTarget(35), storage.QuickPutTarget(1)));
        for (byte slot = 0; slot < 60; slot++)
            storage.Items[slot] = Goods.Item(Goods.Sword);
        Assert.Null(storage.QuickPutTarget(0));

        // Bad contents leave the old ones.
        Assert.Throws<FormatException>(() => StorageProtocol.ReadContents(Received.Of(0x3049, 2, 1, 2), Goods.Data, storage));
        Assert.Equal(60, storage.Items.Count);
    }

    [Fact]
    public void ABagOnlyGrows()
    {
        var bag = new Inventory(new() { InventorySize = 109 });
        Assert.Equal([false, false, true], new byte[] { 100, 113, 112 }.Select(size => ExpansionProtocol.ApplyInventory(bag, size)));
        Assert.Equal(99, bag.BagSize);
    }

    [Fact]
    public void SortingEndsWithEverythingInOrder()
    {
        const int first = 13, places = 40;

        var random = new Random(3);
        var slots = new Dictionary<byte, ZyrItem>();
        for (byte slot = first; slot < first + places; slot++)
            if (random.Next(4) > 0)
            {
                var item = Goods.Item((uint)random.Next(1, 5));
                if (item.Ref!.Type.IsEtc)
                    (item.Stack, item.RentType) = ((ushort)random.Next(1, Goods.MaxStack + 1), (uint)random.Next(3));
                slots[slot] = item;
            }
        var total = slots.Values.Sum(item => item.Stack);
        var moves = 0;
        while (BagSort.NextStack(List(), out var move, first) || BagSort.NextOrder(List(), out move, first))
        {
            ItemSlots.Move(slots, move.From, move.To, move.Count);
            Assert.True(++moves < 200);
        }
        var sorted = List();
        Assert.Equal(total, sorted.Sum(item => item?.Stack ?? 0));
        Assert.All(sorted.Skip(slots.Count), Assert.Null);
        Assert.Equal(sorted.Take(slots.Count).Select(item => BagSort.Key(item!)).Order(), sorted.Take(slots.Count).Select(item => BagSort.Key(item!)));
        Assert.All(slots.Values.Where(item => item is { Ref.Type.IsEtc: true, RentType: 0 }).GroupBy(item => item.RefItemId),
            kind => Assert.InRange(kind.Count(item => item.Stack < Goods.MaxStack), 0, 1));

        List<ZyrItem?> List() => [.. Enumerable.Range(first, places).Select(slot => slots.GetValueOrDefault((byte)slot))];
    }
}
