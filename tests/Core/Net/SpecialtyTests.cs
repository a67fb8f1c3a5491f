/*
 * Checks the rules of the trade in specialty goods through their public calls: the sums and grade
 * of a deal, the emptying of a transport, the bytes of requests and notices, the question on
 * leaving a store, and the tooltip lines. One immutable input, the parsed tables, serves the
 * buying test, while the deals, the seller, the market and the lists are made anew inside each
 * test. Several tests change one object step by step and read it again, so the order of their
 * statements is part of what they check.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Trade goods and the transports that carry them.</summary>
public sealed class SpecialtyTests
{
    /// <summary>
    /// The rows are malformed on purpose. Blanks around a number are dropped, so 12 is found, and a
    /// minus sign is accepted, so -3 gives 10, but the row of 13 with its plus sign in the gold
    /// column is not taken.
    /// </summary>
    static readonly SpecialtyTables tables = SpecialtyTables.Parse([" 12 \t800", "13\t+3400", "//14\t1", "-3\t10"], ["0", "100", "x", "200", "300", "400", "500"], ["7\tNPC_A"]);

    [Fact]
    public void ALoadIsRatedByItsSize()
    {
        // The tuple is evaluated from left to right, so gold already holds the value of level -3
        // when it is read as the third element.
        Assert.Equal((false, true, 10u), (tables.TryLevelGold(13, out _), tables.TryLevelGold(-3, out var gold), gold));
        // With a unit price of 100, five pieces cost 500. The purse would pay for 10,000, but 20
        // slots of 50 hold 1000, which is also what CountForScale(4) answers below.
        var deal = SpecialtyDeal.ForBuy(100, 5, 1_000_000, farm: false, tables, maxLevel: 12, rarity: 1, slots: 20, maxStack: 50);
        Assert.Equal((-1, "500"), (deal.Grade, deal.BuySum));
        deal.SetCount(290);
        Assert.Equal((0, 290, 1000), (deal.Grade, deal.CountForScale(0), deal.CountForScale(4)));
        // The limit of a scale belongs to that scale: 290 is still grade 0, and one piece more is
        // grade 1.
        deal.SetCount(291);
        Assert.Equal((1, "29,100"), (deal.Grade, deal.BuySum));

        // Nobody buys more than he can pay.
        var poor = SpecialtyDeal.ForBuy(1000, 5, 12_345, false, tables, 99, 1, 20, 50);
        // 12,345 gold at 1000 each pays for 12 whole pieces, so asking for 50 leaves 12, and a
        // negative count does not change that. Level 99 has no row in the tables, hence no limit
        // for scale 0 and the answer -1.
        poor.SetCount(50);
        poor.SetCount(-1);
        Assert.Equal((12, 0, -1), (poor.Count, poor.Scale, poor.CountForScale(0)));
        Assert.Equal(SpecialtyDeal.EditMax, SpecialtyDeal.ForBuy(0, 1, 0, false, null, 1, 1, 1, 1).MaxCount);
    }

    [Fact]
    public void ASaleShowsProfitAndLoss()
    {
        // The opening count is the whole stack, even above maxStack; only SetCount brings it down
        // to 20. The loss follows the count: 30 times -100 is -3,000, then 20 times -100 is
        // -2,000.
        var sale = SpecialtyDeal.ForSell(stack: 30, maxStack: 20, basePrice: 1000, sellUnit: 900, false, 0, false);
        Assert.Equal((30, "30,000", "27,000", "-3,000"), (sale.Count, sale.BuySum, sale.SellSum, sale.ProfitSum));
        sale.SetCount(30);
        Assert.Equal((20, "-2,000"), (sale.Count, sale.ProfitSum));

        // Three thieves share: each one more adds five percent.
        var stolen = SpecialtyDeal.ForSell(10, 50, 1000, 1, stolenLock: true, partyMembers: 3, stolenGoodsNpc: true);
        // The sell unit passed in, 1, is not used here: the unit is 750, three quarters of the
        // base price. Ten make 7,500, a third of that is 2,500, and ten percent for two more
        // members gives 2,750. Stolen goods cost nothing, so all of it is profit.
        Assert.Equal((750ul, "0", "2,750"), (stolen.SellUnit, stolen.BuySum, stolen.ProfitSum));
        stolen.SetCount(10);
        Assert.Equal("2,750", stolen.SellSum);
        // A batch is the smaller of what is left and the batch size: 50 less 40 leaves 10. A size
        // of zero means no splitting, so the whole 50 goes at once.
        Assert.Equal((20, 10, 0, 50), (SpecialtyDeal.NextBatch(50, 0, 20), SpecialtyDeal.NextBatch(50, 40, 20), SpecialtyDeal.NextBatch(50, 50, 20), SpecialtyDeal.NextBatch(50, 0, 0)));
    }

    [Fact]
    public void ATransportIsEmptiedSlotBySlot()
    {
        var stacks = new Dictionary<int, int> { [0] = 70_000, [60] = 3 };
        var seller = new SpecialtyAllSell();
        seller.Start(5, 6);
        // A request carries its count in 16 bits, so a stack of 70,000 goes in two steps: 65,535
        // first, then the remaining 4465.
        Assert.Equal((true, 0, ushort.MaxValue), (seller.Step(At, out var slot, out var count), slot, count));
        // An answer for another id than the started 5 is not accepted, and no further step falls
        // due until the right one has come. The second call is reached only because the first
        // returns false.
        Assert.False(seller.Answered(4) || seller.TakeDueStep(At, out _, out _));
        stacks[0] -= count;
        Assert.True(seller.Answered(5) && seller.TakeDueStep(At, out slot, out count));
        Assert.Equal((0, 4465), (slot, count));
        stacks.Remove(0);
        // Slot 60 is shown as page 2, slot 4, since a page has 28 slots: 2 times 28 plus 4.
        Assert.Equal((true, 60, 3, 2, 4), (seller.Step(At, out slot, out count), slot, count, seller.Page, seller.Slot));
        stacks.Clear();
        Assert.False(seller.Step(At, out _, out _) || seller.Running);

        // Reads the dictionary at the time of the call, so the seller sees each change made
        // between steps; an absent slot counts as empty.
        int At(int index) => stacks.GetValueOrDefault(index);
    }

    [Fact]
    public void ATransportsRequestsAndNoticesKeepTheirLayout()
    {
        Assert.Equal([19, 0, 0, 0, 0, 1, 2, 3, 0, 4, 3, 2, 1], SpecialtyTrade.Buy(1, 2, 3, 0x01020304).Bytes());
        Assert.Equal([20, 5, 0, 0, 0, 2, 3, 0, 4, 3, 2, 1], SpecialtyTrade.Sell(5, 2, 3, 0x01020304).Bytes());
        Assert.Equal((true, 12, true), (SpecialtyTrade.TryReadOpened(Received.Of(0xB046, 1, 12, 1), out var action, out var bandits), action, bandits));
        Assert.False(SpecialtyTrade.TryReadOpened(Received.Of(0xB046, 1, 12), out _, out _));

        // The list starts with an old entry to show that reading replaces what was there, and that
        // a failed read leaves it empty.
        List<(uint, uint)> prices = [(1, 1)];
        Assert.True(SpecialtyTrade.TryReadMarketPrices(Received.Of(0x30E0, 1, 7, 0, 0, 0, 0x10, 0x27, 0, 0), prices));
        Assert.Equal([(7, 10_000)], prices);
        // Three entries of eight bytes need 24 bytes and the body has 23, so nothing is kept, not
        // even the entries that are whole.
        Assert.False(SpecialtyTrade.TryReadMarketPrices(Received.Of(0x30E0, [3, .. new byte[23]]), prices));
        Assert.Empty(prices);

        List<SpecialtyTrade.Quote> quotes = [];
        Assert.True(SpecialtyTrade.TryReadQuotes(Received.Of(0xB4D4, 1, 0, 7, 0, 0, 0, 110, 0), quotes));
        Assert.Equal([new(7, 110)], quotes);
        // As a 16-bit count, 1 and 8 make 2049. That many quotes of six bytes would fit into the
        // 20,000, so it is not a short body that is refused.
        Assert.False(SpecialtyTrade.TryReadQuotes(Received.Of(0xB4D4, [1, 8, .. new byte[20_000]]), quotes));

        // 0x58, 2 is 600 in little-endian order. A time with all bits set and a notice whose first
        // byte is 12 are both refused.
        Assert.Equal((true, 600u), (BargainGoods.TryReadTime(Received.Of(0x320C, 7, 0x58, 2, 0, 0), out var seconds), seconds));
        Assert.False(BargainGoods.TryReadTime(Received.Of(0x320C, 7, 0xFF, 0xFF, 0xFF, 0xFF), out _) || BargainGoods.TryReadTime(Received.Of(0x320C, 12, 1, 0, 0, 0), out _));
    }

    [Theory]
    [InlineData(true, false, true, BargainGoods.CloseStep.Ask)]
    [InlineData(true, true, true, BargainGoods.CloseStep.Close)]
    [InlineData(true, false, false, BargainGoods.CloseStep.Nothing)]
    [InlineData(false, false, true, BargainGoods.CloseStep.Close)]
    public void WhoBoughtBargainsIsAskedBeforeHeLeaves(bool bought, bool timeRuns, bool specialty, BargainGoods.CloseStep step) =>
        Assert.Equal(step, BargainGoods.OnStoreClose(true, true, true, bought, timeRuns, specialty, otherPath: false));

    [Fact]
    public void ATradeGoodTellsItsPriceAndCondition()
    {
        var good = new ZyrItem { RefItemId = 7, Stack = 3, Ref = new() { Id = 7, Type = new(0, 0, 3, 3, 8, 1) } };
        var market = new SpecialtyMarket();
        market.Set(7, 1ul << 32);
        List<string> lines = [];
        // Lines appends to the list and returns how many it added. The price is 3 times 2^32,
        // beyond 32 bits, and the condition is the market price over the base price, 2^32 over
        // 2^31, or 200%.
        Assert.Equal(2, SpecialtyTooltip.Lines(good, true, false, true, market, 1ul << 31, 0, 0, null, lines));
        Assert.Equal(0, SpecialtyTooltip.Lines(good, false, false, true, market, 1, 0, 0, null, lines));
        // With the third argument true the market is left out: three pieces at three quarters of
        // 1000 give 2250, and there is no line for the condition.
        Assert.Equal(1, SpecialtyTooltip.Lines(good, true, true, true, market, 1000, 0, 1, null, lines));
        Assert.Equal(["Price 12884901888", "Market condition 200%", "Price 2250"], lines);
        Assert.Equal("Repurchase Time For Bargain Goods: 2Minute 5Second", BargainGoods.TooltipText(125_500, null));
    }
}
