/*
 * Feeds hand-built server packets to the exchange, stall and NPC talk readers and checks the state
 * they leave behind. In the exchange and stall tests the same state objects go through a series of
 * packets, so later expectations rest on earlier ones and the order of the statements matters.
 * Damaged packets come in between, and the state is compared again to show that a failed read left
 * it alone.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What two players give each other, and what lies in stalls.</summary>
public sealed class TradeTests
{
    const uint Me = 7, Partner = 9;

    // Rent, item, count.
    static byte[] Potions(byte count) => [0, 0, 0, 0, (byte)Goods.Potion, 0, 0, 0, count, 0];

    // Slot, item, place in the bag, count, price; then the end.
    static byte[] Shelf(byte slot, byte bagSlot, byte count, byte price) => [slot, .. Potions(count), bagSlot, count, 0, price, 0, 0, 0, 0, 0, 0, 0, 0xFF];

    [Fact]
    public void AnExchangeFollowsTheServer()
    {
        ExchangeSide mine = new(), partners = new();
        // My rows begin with a bag slot before the offer slot, the partner's with the offer slot
        // alone: 13, 0 puts bag slot 13 into offer slot 0. The result tells whether the list was
        // mine.
        Assert.True(ExchangeProtocol.ReadItemList(Received.Of(0x308C, [7, 0, 0, 0, 2, 13, 0, .. Potions(10), 14, 5, .. Potions(3)]), Goods.Data, Me, mine, partners));
        Assert.False(ExchangeProtocol.ReadItemList(Received.Of(0x308C, [9, 0, 0, 0, 1, 11, .. Potions(4)]), Goods.Data, Me, mine, partners));
        ExchangeProtocol.ReadPartnerChange(Received.Of(0x3089, 2, 0x10, 0x27, 0, 0, 0, 0, 0, 0), Goods.Data, partners);
        Assert.Equal((13, 14, 4, 10_000ul), (mine.FromBag[0], mine.FromBag[5], partners.Get(11)!.Stack, partners.Gold));

        // What is out of bounds leaves the offers as they are.
        foreach (var bad in new byte[][] { [9, 0, 0, 0, 13], [9, 0, 0, 0, 1, 12, .. Potions(1)], [7, 0, 0, 0, 2, 13, 1, .. Potions(1), 14] })
            Assert.ThrowsAny<Exception>(() => ExchangeProtocol.ReadItemList(Received.Of(0x308C, bad), Goods.Data, Me, mine, partners));
        // The bad lists claim thirteen items, name offer slot 12, and break off in the second row.
        // Even the whole first row of the last one isn't kept.
        Assert.Equal((2, 1), (mine.Items.Count, partners.Items.Count));

        // My bag is full: what I get finds its place where something went.
        var bag = new Inventory(new() { InventorySize = 15 });
        (bag.Slots[13], bag.Slots[14]) = (Goods.Item(Goods.Potion, 25), Goods.Item(Goods.Potion, 3));
        Assert.Equal([(13, Goods.Potion), (14, Goods.Potion)], ExchangeProtocol.Complete(bag, mine, partners));
        Assert.Equal((15, 4), (bag.Get(13)!.Stack, bag.Get(14)!.Stack));
    }

    [Fact]
    public void AStallFollowsTheServer()
    {
        var stall = new Stall();
        byte[] visit = [9, 0, 0, 0, 2, 0, (byte)'H', (byte)'i', 1, 0, .. Shelf(3, 20, 5, 100), 2, 1, 0, 0, 0, 2, 0, 0, 0];
        StallProtocol.ReadVisit(Received.Of(0xB0B3, visit), Goods.Data, stall);
        Assert.Equal((Partner, "Hi", true, 2), (stall.OwnerUid, stall.Message, stall.Selling, stall.Visitors.Count));
        Assert.ThrowsAny<Exception>(() => StallProtocol.ReadVisit(Received.Of(0xB0B3, visit[..^1]), Goods.Data, stall));
        Assert.ThrowsAny<Exception>(() => StallProtocol.ReadVisit(Received.Of(0xB0B3, [9, 0, 0, 0, 0, 0, 1, 0, .. Shelf(10, 20, 5, 100), 0]), Goods.Data, stall));
        // The cut visit and the one with shelf slot 10 both failed, so the first visit still
        // stands.
        Assert.Equal((5, 100ul, 20), (stall.Get(3)!.Count, stall.Get(3)!.Price, stall.Get(3)!.BagSlot));

        Assert.Equal(0, Update(1, 3, 2, 0, 50, 0, 0, 0, 0, 0, 0, 0, 4, 0).MessageCode);
        Assert.Equal((2, 2, 50ul), (stall.Get(3)!.Count, stall.Get(3)!.OnOffer.Stack, stall.Get(3)!.Price));
        // Puts five potions at 100 back on the shelf, which the sale below counts on.
        Assert.Equal(2, Update([3, 2, 0, .. Shelf(3, 20, 5, 100)]).MessageCode);
        var started = Update(5, 1, 0x4A, 0x3C);
        Assert.Equal(("UIIT_STT_STALL_CONDITION_START", 15434, true), (started.ConditionKey, started.MessageCode, started.OnlyInTown));

        // Five of my twelve potions are sold by the network.
        var bag = new Inventory(new() { InventorySize = 40 });
        bag.Slots[20] = Goods.Item(Goods.Potion, 12);
        List<string> lines = [];
        // After the buyer's name comes an empty shelf, just its 0xFF end. The fee is 3 percent of
        // 100, so the price is for the whole offer and not for each of the five potions.
        Assert.True(StallProtocol.ReadEvent(Received.Of(0x30B7, 4, 3, 1, 0, (byte)'X', 0xFF), Goods.Data, stall, bag, lines, feePercent: 3));
        Assert.Equal((7, 0), (bag.Get(20)!.Stack, stall.Goods.Count));
        Assert.Equal(["[X] has purchased [ROW_3] through stall network.", "[3]gold has been paid as commission."], lines);

        StallProtocol.UpdateNotes Update(params byte[] body) => StallProtocol.ReadUpdate(Received.Of(0xB0BA, body), Goods.Data, stall);
    }

    /// <summary>
    /// With -1 the share is one percent, raised to 1 for a price of 50 and held to 100,000 for a
    /// huge one. A given percentage is rounded down, isn't held to 100,000, and ends at
    /// long.MaxValue instead of overflowing.
    /// </summary>
    [Theory]
    [InlineData(12_345, -1, 123)]
    [InlineData(50, -1, 1)]
    [InlineData(100_000_000_000, -1, 100_000)]
    [InlineData(199, 1, 1)]
    [InlineData(12_345, 100, 12_345)]
    [InlineData(ulong.MaxValue, 100, long.MaxValue)]
    public void TheStallNetworkTakesItsShare(ulong price, int fee, long share) => Assert.Equal(share, StallProtocol.Commission(price, fee));

    [Fact]
    public void AnNpcHoldsThePlayerWhileAServiceIsOpen()
    {
        var held = new NpcTalkLock();
        Assert.False(held.OnOpenAnswer(Received.Of(0xB046, 2, 3), [13]));
        Assert.True(held.OnOpenAnswer(Received.Of(0xB046, 1, 3), [1, 3, 13, 11]));
        // Service 1 is among the four passed in but isn't held, so three remain.
        Assert.Equal((3, true, false), (held.Count, held.Has(11), held.Has(1)));
        held.Clear();
        Assert.False(held.Held || held.Has(3));
    }
}
