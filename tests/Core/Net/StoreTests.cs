/*
 * Checks what a store charges and pays, which sales it refuses, how goods fill slots, the list for
 * buying back, and the bytes exchanged for all this. The prices come from table rows that Row
 * builds with only the needed columns filled, so the expected sums can be worked out from the
 * three numbers given per item. Items and their types come from the shared Goods data, and the
 * bag, the list and the pet are built inside their tests. Money is counted in 64 bits and stops at
 * its limits, which some cases here are chosen to reach.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Buying, selling, buying back and repairing at NPCs.</summary>
public sealed class StoreTests
{
    const int Full = 100;

    // Columns 22 repairable, 26 price, 27 repair, 28 revival, 31 sale.
    static readonly ItemPriceTable prices = ItemPriceTable.Parse([Row(Goods.Sword, 50, 1000, 700), Row(Goods.Potion, 0, 0, 10), Row(Goods.Dress, 5000, 0, 9)]);

    /// <summary>
    /// Builds a tab-separated row of 32 cells, all "0" but the ones set here. The sale price sits
    /// in the last cell, index 31, so a shorter row would lose it.
    /// </summary>
    static string Row(uint id, int repair, int revival, long sale)
    {
        var cells = Enumerable.Repeat("0", 32).ToArray();
        (cells[0], cells[1], cells[9], cells[22], cells[27], cells[28], cells[31]) = ("1", $"{id}", "3", "1", $"{repair}", $"{revival}", $"{sale}");
        return string.Join('\t', cells);
    }

    static ZyrItem Sword(uint durability) => new() { RefItemId = Goods.Sword, Ref = Goods.Data.Items!.Get(Goods.Sword), Durability = durability };

    [Theory]
    [InlineData(Goods.Sword, 0, Full, 99 + 1000)]
    [InlineData(Goods.Sword, 40, Full, 60)]
    [InlineData(Goods.Sword, 100, Full, 0)]
    [InlineData(Goods.Sword, 0, 0, 0)]
    [InlineData(Goods.Sword, 1, int.MaxValue, 0)] // nothing wears it out
    [InlineData(Goods.Dress, 90, Full, 500)]
    [InlineData(Goods.Potion, 0, Full, 0)]
    public void ARepairCostsWhatIsMissing(uint id, uint durability, int full, long cost) =>
        Assert.Equal(cost, StoreRules.RepairCost(new() { RefItemId = id, Ref = Goods.Data.Items!.Get(id), Durability = durability }, full, prices));

    [Fact]
    public void RepairingAllCountsWhatIsWornAndCarried()
    {
        var bag = new Inventory(new() { InventorySize = 20 });
        // The places from 8 to 12 are for jewels and job suits; 30 lies beyond the bag.
        foreach (byte slot in (byte[])[6, 9, 13, 30])
            bag.Slots[slot] = Sword(40);
        bag.Slots[14] = Goods.Item(Goods.Potion, 5);
        Assert.Equal(120, StoreRules.RepairAllCost(bag, prices, null, static _ => Full));
    }

    [Fact]
    public void SalesArePaidInWholeNumbers()
    {
        var potions = Goods.Item(Goods.Potion, 3);
        // Three potions at 10 make 30. A rate of 10 takes a tenth from the seller and -10 adds
        // one, while buying back costs the plain 30 without any rate.
        Assert.Equal((27ul, 33ul, 30ul), (StoreRules.SellPrice(potions, 3, prices, null, 10), StoreRules.SellPrice(potions, 3, prices, null, -10),
            StoreRules.BuyBackPrice(potions, prices, null)));
        Assert.Equal("Price 27", StoreRules.BagStoreLine(potions, repairing: false, prices, null, 10, 0, null));
        // While repairing, the line gives the repair cost instead of the sale price, 60 for the 60
        // missing points.
        Assert.Equal("Reparing cost 60", StoreRules.BagStoreLine(Sword(40), repairing: true, prices, null, 10, Full, static _ => ""));

        // The price is just above 2^32 and would read as 5 if it were cut to 32 bits anywhere on
        // its way to the text.
        var dear = ItemPriceTable.Parse([Row(Goods.Potion, 0, 0, (1L << 32) + 5)]);
        Assert.Equal("Price 4294967301", StoreRules.BagStoreLine(Goods.Item(Goods.Potion), repairing: false, dear, null, 0, 0, null));
        // Results that would overflow stop at the largest value. A rate of 200 percent on a sale
        // would give a negative sum, which in an unsigned number would be huge, so it stops at 0.
        Assert.Equal((ulong.MaxValue, ulong.MaxValue, 0ul), (StoreRules.Times(3, ulong.MaxValue / 2), NpcTalk.TaxedPrice(ulong.MaxValue - 1, 50, buying: true),
            NpcTalk.TaxedPrice(5, 200, buying: false)));
    }

    [Theory]
    [InlineData("item_qsp_letter", 0, StoreRules.Sale.ForGood)]
    [InlineData("ITEM_ETC_HP_POTION", 0, StoreRules.Sale.Allowed)]
    [InlineData("ITEM_ETC_HP_POTION", 1, StoreRules.Sale.ForGood)]
    public void SomeSalesAreForGood(string code, uint rent, StoreRules.Sale sale)
    {
        // The type is that of a potion in each row, so only the code name and the rent decide. The
        // lower-case name shows that case does not matter, and a sale for good still has refusal
        // code 0.
        var item = new ZyrItem { RefItemId = 1, Ref = new() { CodeName = code, Type = Goods.Data.Items!.Get(Goods.Potion)!.Type }, RentType = rent };
        Assert.Equal((sale, (ushort)0), (StoreRules.SellCheck(item, out var refusal), refusal));
    }

    [Fact]
    public void AFullCubeAndUnknownThingsAreNotSold()
    {
        var cube = Goods.Item(Goods.Cube);
        // A cube is refused because of what it holds, and an item without Ref because nothing is
        // known of it; each has its own code.
        cube.Amount = 4;
        Assert.Equal((StoreRules.Sale.Refused, 0x188E), (StoreRules.SellCheck(cube, out var full), full));
        Assert.Equal((StoreRules.Sale.Refused, 0x183B), (StoreRules.SellCheck(new() { RefItemId = 99 }, out var unknown), unknown));
    }

    [Fact]
    public void GoodsTakeOneSlotOrEachTheirOwn()
    {
        ShopGood potions = new() { Item = Goods.Data.Items!.Get(Goods.Potion) }, swords = new() { Item = Goods.Data.Items!.Get(Goods.Sword) };
        // Only the swords get a payment entry. Twenty potions share one slot, while four swords
        // need four, and the two goods are bought with different operations, 8 and 43.
        swords.Payment.Add(1 << PackagePayment.ArenaCoinBit, 3);
        Assert.Equal((Goods.MaxStack, 1, 8), (StoreRules.BuyMax(potions), StoreRules.BuySlotsNeeded(potions, 20), StoreRules.BuyOp(potions)));
        Assert.Equal((5, 4, 43), (StoreRules.BuyMax(swords), StoreRules.BuySlotsNeeded(swords, 4), StoreRules.BuyOp(swords)));
    }

    [Theory]
    [InlineData(new byte[] { 1 }, false, false, true)]
    [InlineData(new byte[] { 3 }, true, true, false)]
    [InlineData(new byte[] { 1, 15 }, false, true, false)]
    [InlineData(new byte[] { 1, 3, 15 }, true, false, true)]
    [InlineData(new byte[] { 1, 3 }, true, false, false)]
    [InlineData(new byte[] { 1, 3 }, false, true, true)]
    public void ShopsAreOfferedToTheirCustomers(byte[] modes, bool inGuild, bool guardian, bool offered) =>
        Assert.Equal(offered, StoreOfferRules.Offered(modes, inGuild, guardian));

    [Fact]
    public void TheLastFiveSalesCanBeBoughtBack()
    {
        var list = new BuyBackList();
        Assert.False(list.Sold(StoreProtocol.NoBuyBack, Goods.Item(Goods.Potion), 1));
        for (ushort i = 1; i <= 6; i++)
            Assert.True(list.Sold(0, Goods.Item(Goods.Potion, 50), i));
        // The sixth sale pushes out the first, which leaves 2 to 6 with the oldest in front.
        // RestoreIndex counts from the other end: place 0 becomes 4, place 4 becomes 0, and a
        // place outside the list gives -1.
        Assert.Equal((5, 2, 6, 4, 0, -1), (list.Count, list.Item(0)!.Stack, list.Item(4)!.Stack, list.RestoreIndex(0), list.RestoreIndex(4), list.RestoreIndex(5)));
        // Taking an entry closes the gap, so the places behind it move up by one and old indices
        // no longer hold.
        Assert.Equal((3, 4), (list.TakeAt(1)!.Stack, list.Item(1)!.Stack));
    }

    [Fact]
    public void TheStoreSpeaksAsTheServerDoes()
    {
        Assert.Equal([4, 3, 2, 1, 2], StoreProtocol.BuyBack(0x01020304, 2).Bytes());
        // The byte after the id tells the two repairs apart: 1 is followed by a slot, 2 stands
        // alone and means everything.
        Assert.Equal([4, 3, 2, 1, 1, 13], StoreProtocol.Repair(0x01020304, 13).Bytes());
        Assert.Equal([4, 3, 2, 1, 2], StoreProtocol.RepairAll(0x01020304).Bytes());
        Assert.Equal([4, 3, 2, 1, 3], CosSaleRules.Sell(0x01020304).Bytes());

        // The two moves order their fields differently: a sale ends with its index for buying
        // back, while operation 0x22 has the index before the count.
        var sold = InventoryProtocol.ReadMove(Received.Of(0xB034, 1, 9, 13, 5, 0, 4, 3, 2, 1, 2), null);
        Assert.Equal((9, 13, 5, 2), (sold.Op, sold.From, sold.Count, sold.BuyBackIndex));
        var back = InventoryProtocol.ReadMove(Received.Of(0xB034, 1, 0x22, 14, 3, 5, 0), null);
        Assert.Equal((0x22, 14, 5, 3), (back.Op, back.To, back.Count, back.BuyBackIndex));

        // A first byte of 2 means failure and must be followed by a 16-bit code, so the reader
        // returns true with ok false. With only half the code, as in the repair result below, the
        // reader itself returns false.
        Assert.True(StoreProtocol.TryReadBuyBackResult(Received.Of(0xB168, 2, 7, 0x1C), out var ok, out var error));
        Assert.Equal((false, 0x1C07), (ok, error));
        Assert.True(StoreProtocol.TryReadRepairResult(Received.Of(0xB03E, 1), out ok, out _) && ok);
        Assert.False(StoreProtocol.TryReadRepairResult(Received.Of(0xB03E, 2, 7), out _, out _));
        Assert.False(StoreProtocol.TryReadDurability(Received.Of(0x3052, 112, 1, 0, 0, 0), out _, out _));
        Assert.True(CosSaleRules.TryReadRefusal(Received.Of(0xB0C7, 2, 0x0B, 0x44), out error));
        Assert.Equal(CosSaleRules.HasItemsCode, error);
    }

    [Fact]
    public void OnlyAnEmptyPetIsSoldToAStable()
    {
        var pet = new CosInfo { Ref = new() { CanSell = true } };
        // The checks have an order: away from the stable the answer is NotStable even when riding.
        // No pet at all gives CannotSell.
        Assert.Equal((CosSaleCheck.Offer, CosSaleCheck.NotStable, CosSaleCheck.Riding, CosSaleCheck.CannotSell),
            (CosSaleRules.Check(true, false, pet, true), CosSaleRules.Check(false, true, pet, true), CosSaleRules.Check(true, true, pet, true), CosSaleRules.Check(true, false, null, true)));
        // The same pet that was offered above is now refused, so the thing in its slot is the only
        // difference.
        pet.Items[3] = Goods.Item(Goods.Potion);
        var check = CosSaleRules.Check(true, false, pet, true);
        Assert.Equal((true, 12, 0x440B), (CosSaleRules.Refusal(check, out var type, out var code), type, code));
    }
}
