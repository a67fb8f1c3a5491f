/*
 * Plays 500 random deals against practice servers and keeps its own books of gold, bag and
 * buy-back list beside them. Buy, Sell and BuyBack share these books and the one visitor, so me,
 * bag and gold have to be filled before the first call. A helper returns true when a deal was
 * done, and the loop then reads on to the server's gold notice and compares the totals. The second
 * test needs no server and searches the shop tables for goods that sell for more than they cost.
 */
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the game reckons with at shops against the books of the practice village.</summary>
public sealed class PracticeStoreTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    /// <summary>
    /// The fixed seed draws the same numbers in each run, so the step named by a failed assertion
    /// can be played again.
    /// </summary>
    readonly Random random = new(5);
    readonly BuyBackList sold = new();
    Visitor me = null!;
    Inventory bag = null!;
    /// <summary>
    /// Reckoned from StoreRules after the entry and never corrected by a notice, so a wrong price
    /// shows right after its deal.
    /// </summary>
    ulong gold;

    [Fact]
    public async Task GoldAndThingsAddUpAfterEachDeal()
    {
        using var servers = new PracticeServers();
        me = await Visitor.Enter(servers, practice, "a");
        (bag, gold) = (new(me.Me), me.Me.Gold);
        uint[] keepers = [(await me.Meet(Is(Practice.Names.Objects.Smith))).UniqueId, (await me.Meet(Is(Practice.Names.Objects.Innkeeper))).UniqueId];
        var deals = 0;
        for (var step = 0; step < 500; step++)
        {
            var keeper = keepers[random.Next(keepers.Length)];
            var isDone = random.Next(5) switch
            {
                0 or 1 => await Buy(keeper),
                2 or 3 => await Sell(keeper),
                _ => await BuyBack(keeper),
            };
            // Without a deal there is no gold notice to wait for, and the loop below would go on
            // reading for one.
            if (!isDone)
                continue;
            deals++;
            var notice = await me.Receive();
            for (; notice.Opcode != StateProtocol.Points; notice = await me.Receive())
                // What was bought joins its stack.
                if (notice.Opcode == InventoryProtocol.MoveResponse)
                    bag.Apply(InventoryProtocol.ReadMove(notice, me.Data));
            notice.ReadUInt8();
            Assert.Equal((step, gold), (step, notice.ReadUInt64()));
        }
        Assert.True(deals > 200, $"{deals} deals");

        me.Dispose();
        await Visitor.AllGone(servers);
        me = await Visitor.Enter(servers, practice, "a");
        Assert.Equal(Things(new(me.Me)), Things(bag));
        me.Dispose();

        static Func<SpawnedObject, bool> Is(uint kind) => one => one.RefObjId == kind;
    }

    [Fact]
    public void NobodyGetsRichByBuyingAndSellingTheSame()
    {
        // Range leaves out its end, so slots 0 to 254 are tried on tabs 0 to 7; OfType then drops
        // the places where Find gave nothing.
        var offers = from keeper in new[] { Practice.Names.Objects.Smith, Practice.Names.Objects.Innkeeper }
                     from tab in Enumerable.Range(0, 8)
                     from slot in Enumerable.Range(0, byte.MaxValue)
                     select ShopTables.Find(keeper, (byte)tab, (byte)slot);
        var forGold = offers.OfType<ShopTables.Offer>().Where(static offer => offer.IsForGold).ToList();
        Assert.NotEmpty(forGold);
        // A good made of several pieces counts with their sum: pieces worth 40 and 50 pass at a
        // price of 90 or more.
        Assert.All(forGold, static offer => Assert.InRange(offer.Pieces.Aggregate(0ul, static (sum, piece) => sum + Worth(piece.Item, piece.Count)), 0ul, offer.Price));

        // Traders buy the horse that a whistle calls.
        static ulong Worth(uint item, uint count) => item == Practice.Names.Objects.Whistle ? PackHorse.Worth
            : new Practice.Servers.Goods(item) is { Type.IsEtc: true } some && count > 0 ? (some with { Count = count }).Worth : new Practice.Servers.Goods(item).Worth;
    }

    static string Things(Inventory bag) => string.Join(", ", bag.Slots.OrderBy(static each => each.Key).Select(static each => $"{each.Key}: {each.Value.Stack} × {each.Value.RefItemId}"));

    async Task<bool> Buy(uint keeper)
    {
        var tabs = me.Data.Shops!.For(me.Data.GetObject(me.Around[keeper].RefObjId)!.CodeName)!;
        var tab = tabs[random.Next(tabs.Count)];
        var good = tab.Goods[random.Next(tab.Goods.Count)];
        // Next leaves out its upper bound; with a BuyMax of 50 the + 1 lets 50 be drawn too.
        var count = (ushort)random.Next(1, StoreRules.BuyMax(good) + 1);
        me.Send(InventoryProtocol.Buy(tab.Index, good.Slot, count, keeper, StoreRules.BuyOp(good)));
        var answer = InventoryProtocol.ReadMove(await me.Receive(InventoryProtocol.MoveResponse), me.Data);
        // The server has to refuse just when these rules do. If the count needs 2 slots and the
        // good has 3 pieces, 6 must be free; a good without pieces counts as one.
        Assert.Equal(good.PaysGold && gold >= StoreRules.Times(count, good.Gold) && bag.FreeBagSlotCount >= StoreRules.BuySlotsNeeded(good, count) * Math.Max(good.Pieces.Count, 1), answer.Success);
        if (!answer.Success)
            return false;
        answer.BoughtGood = ShopData.BoughtGood(tabs, answer.Tab, answer.From);
        bag.Apply(answer);
        gold -= StoreRules.Times(count, good.Gold);
        return true;
    }

    async Task<bool> Sell(uint keeper)
    {
        // An empty bag ends the condition before the draw. The var pattern fits whatever slot is
        // drawn and merely names it for Get.
        if (bag.BagSlots.Where(slot => bag.Get(slot) != null).ToList() is not { Count: > 0 } filled || filled[random.Next(filled.Count)] is var place && bag.Get(place) is not { } item)
            return false;
        var count = (ushort)random.Next(1, StoreRules.SellMax(item) + 1);
        gold += StoreRules.SellPrice(item, count, me.Data.ItemExtras!.Prices, null, 0);
        me.Send(InventoryProtocol.Sell(place, count, keeper));
        var answer = InventoryProtocol.ReadMove(await me.Receive(InventoryProtocol.MoveResponse), me.Data);
        bag.Apply(answer);
        // As the player was told before.
        Assert.Equal(!StoreRules.NoBuyBack(item.Ref), sold.Sold(answer.BuyBackIndex, answer.Item, answer.Count));
        return true;
    }

    async Task<bool> BuyBack(uint keeper)
    {
        var position = random.Next(BuyBackList.Capacity);
        if (sold.Item(position) is not { } item)
            return false;
        me.Send(StoreProtocol.BuyBack(keeper, (byte)sold.RestoreIndex(position)));
        // One request brings two answers: this result and, after a yes, the move that names the
        // slot and the list entry.
        Assert.True(StoreProtocol.TryReadBuyBackResult(await me.Receive(StoreProtocol.BuyBackResponse), out var isDone, out _));
        if (!isDone)
            return false;
        var answer = InventoryProtocol.ReadMove(await me.Receive(InventoryProtocol.MoveResponse), me.Data);
        gold -= StoreRules.BuyBackPrice(item, me.Data.ItemExtras!.Prices, null);
        bag.Slots[answer.To] = sold.TakeAt(answer.BuyBackIndex)!;
        return true;
    }
}
