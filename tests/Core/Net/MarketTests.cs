/*
 * Tests the consignment market, where players leave goods with an NPC for sale.
 * `ConsignmentProtocol` is checked against raw bytes, and the client's state against sequences of
 * calls. In `ConsignmentBook`, goods move from pending to registered once the server acknowledges
 * them, and from there to the balance once sold. `ConsignmentSearch` keeps the result pages, and
 * the last tests cover the rules for sums, times and typed prices.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Goods that an NPC sells for players.</summary>
public sealed class MarketTests
{
    /// <summary>
    /// Both are in seconds, the unit in which the records give their times.
    /// </summary>
    const long Now = 1_000_000, Day = 86_400;

    [Fact]
    public void PacketsAreLaidOutAsTheServerWantsThem()
    {
        // The count comes first in a single byte, then each entry. The price takes eight bytes,
        // and 2^32 puts its 1 in the fifth of them, which a price cut to four bytes would lose.
        Assert.Equal([1, 20, 2, 0, 0, 0, 3, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0],
            ConsignmentProtocol.Register([new(20, 2, 3, 9, 1ul << 32)]).Bytes());
        // An empty list gives no packet at all, and neither do 256 ids below.
        Assert.Null(ConsignmentProtocol.Register([]));
        Assert.Null(ConsignmentProtocol.Settle(new uint[256]));
        Assert.Equal([3, 2, 7, 0, 0, 0, 4, 0, 0], ConsignmentProtocol.Search(ConsignmentProtocol.SearchPage, 2, 7, 4, null).Bytes());

        var found = ConsignmentProtocol.ReadSearch(Received.Of(0xB50C,
            [1, 3, 9, 0, 0, 0, 2, 0, (byte)'A', (byte)'n', 0, 3, 0, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 8, 0, 0, 0]), out var pages);
        Assert.Equal((3, 9u, "An", 5u, 1ul << 32, 8u), (pages, found[0].Id, found[0].Seller, found[0].Count, found[0].Price, found[0].Time));
        // An answer without results gives an empty list, not null.
        Assert.Empty(ConsignmentProtocol.ReadSearch(Received.Of(0xB50C, 5, 0), out _));

        var mine = ConsignmentProtocol.ReadRegistered(Received.Of(0xB508,
            [1, 20, 0, 9, 0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 4, 0, 0, 0]));
        // The packet says slot 20 and the record says 7: bag places start at slot 13, and the
        // reader takes that off.
        Assert.Equal((7, 9u, 1ul, 2ul, 4u), (mine[0].BagIndex, mine[0].Id, mine[0].Deposit, mine[0].Commission, mine[0].Time));
        Assert.False(ConsignmentProtocol.ReadResult(Received.Of(0xB508, 2, 0x0A, 0x70), out var error));
        Assert.Equal("UIIT_STT_OPEN_MARKET_SELL_IMPOSSIBLE", ConsignmentMessages.Key(error));
    }

    [Fact]
    public void RegisteredGoodsKeepTheirOwnPrices()
    {
        var book = new ConsignmentBook();
        book.MyItems([], Now);
        // Slot, item, count and price. Slots 20 and 21 here correspond to the bag indexes 7 and 8
        // in the server's records below.
        book.Registration.AddPending(20, Goods.Item(Goods.Potion, 4), 4, 100);
        book.Registration.AddPending(21, Goods.Item(Goods.Arrows, 9), 9, 2_000_000);
        // One percent of 2,000,000; the price of 100 is too low for any deposit. The price is for
        // the whole lot, so the count of 9 does not multiply it.
        Assert.Equal(20_000ul, book.Registration.PendingDeposit());

        // The server took the second one only, and then the first.
        Assert.Equal([21], book.Registration.Acknowledged([new() { Id = 2, BagIndex = 8 }]));
        Assert.Equal([20], book.Registration.Acknowledged([new() { Id = 1, BagIndex = 7 }]));
        // The acknowledging records hold only an id and a bag index. Count and price must
        // therefore come from the pending entry for the same slot, even when answers arrive in
        // another order.
        Assert.Equal([(2u, 9u, 2_000_000ul), (1u, 4u, 100ul)], book.Registration.Pages[0].Select(static each => (each.Id, each.Count, each.Price)));
        book.Registration.Draw(0);
        // Rows count from 0 and the numbers shown from 1, so row 1 has number 2 and the next free
        // row is 2.
        Assert.Equal((2, 2), (book.Registration.FirstFreeRow(), book.Registration.Rows[1].Record!.Number));

        // Row 1 holds the record with id 1. Picking goes by row, cancelling by id.
        book.Registration.Pick(1);
        Assert.Equal(ConsignmentRegistration.Cancelling.CancelPicked, book.Registration.CancelKind());
        Assert.True(book.Registration.Cancelled(1));
        Assert.Equal(1, book.Registration.Registered);
    }

    [Fact]
    public void GoldOfSoldGoodsIsCountedOnce()
    {
        var book = new ConsignmentBook();
        // The same list arrives twice, as it can when the window is opened again. The events are
        // told again, but the second pass must not add to the balance.
        Book();
        var told = Book();
        Assert.Equal([ConsignmentEvent.Sold, ConsignmentEvent.TimeOver, ConsignmentEvent.DeletionNear], told.Select(static each => each.Kind));
        // Goods whose time is over still count as registered, next to the one on sale; only the
        // sold one is settled.
        Assert.Equal((2, 1), (book.Registration.Registered, book.Balance.Settled));

        book.Notices([new(1, Goods.Potion, ConsignmentNotice.Sold, 0)]);
        Assert.True(book.Balance.Totals(out var payment, out var commission, out var deposit, out var settlement));
        // Payment 500 + 1000, commission 5 + 10, and a deposit of 5 from the first record alone.
        // The player receives 1500 - 15 + 5 = 1490.
        Assert.Equal((1500ul, 15ul, 5ul, 1490), (payment, commission, deposit, settlement));
        // A deletion notice removes a record wherever it is, id 2 from the balance and id 3 from
        // the registered goods.
        book.Notices([new(2, Goods.Potion, ConsignmentNotice.Deleted, 0), new(3, Goods.Potion, ConsignmentNotice.Deleted, 0)]);
        Assert.Equal([1u], book.Balance.Ids());
        Assert.Equal(0, book.Registration.Registered);

        List<ConsignmentEvent> Book() => book.MyItems(
        [
            new() { Id = 1, RefItemId = Goods.Potion, State = ConsignmentRecord.OnSale, Price = 500, Commission = 5, Deposit = 5 },
            new() { Id = 2, RefItemId = Goods.Potion, State = ConsignmentRecord.Sold, Price = 1000, Commission = 10, Time = (uint)(Now + 3 * Day) },
            new() { Id = 3, RefItemId = Goods.Potion, State = ConsignmentRecord.TimeOver, Time = (uint)(Now + 5 * Day + 60) },
        ], Now);
    }

    [Fact]
    public void WhatLiesBehindThePageInUseMovesUpOnceOtherThingsGo()
    {
        var book = new ConsignmentBook();
        book.MyItems([.. Enumerable.Range(0, 13).Select(static id => new ConsignmentRecord { Id = (uint)id, State = ConsignmentRecord.OnSale, Price = 10 })], Now);
        Assert.True(book.Registration.Cancelled(0));
        // Thirteen less one leaves twelve, but one page of ten is in use, so ten count and two
        // wait behind it.
        Assert.Equal(10, book.Registration.Registered);
        book.Registration.PageCount = 2;
        for (var id = 1u; id <= 12; id++)
            book.Notices([new(id, Goods.Potion, ConsignmentNotice.Sold, 0)]);
        var first = book.Balance.Ids();
        // All twelve are sold by now, yet one page gives out ten ids. The last two follow only
        // after those have been removed.
        Assert.Equal(10, first.Count);
        foreach (var id in first)
            book.Balance.Remove(id);
        Assert.Equal([11u, 12u], book.Balance.Ids());
    }

    [Fact]
    public void ASearchTurnsItsPages()
    {
        var search = new ConsignmentSearch();
        Assert.Equal(7u, search.Ask(ConsignmentProtocol.SearchFirst, 7));
        // No answer has come yet, so there are no pages to turn.
        Assert.Equal(ConsignmentSearch.Click.Nothing, search.ClickPage(1));
        search.Found([new() { Id = 1, Price = 9 }, new() { Id = 2, Price = 3 }], 3);
        // The answer promised three pages and brought the first; the second has to be asked for.
        Assert.Equal(ConsignmentSearch.Click.Ask, search.ClickPage(1));
        search.Ask(ConsignmentProtocol.SearchPage, 99);
        search.Found([new() { Id = 3 }], 3);
        // Asking for a page keeps the group 7 of the first search and ignores the 99. Numbering
        // runs on over the pages, so the second starts at 11.
        Assert.Equal((7u, 11), (search.Group, search.Pages[1][0].Number));
        Assert.Equal([ConsignmentSearch.Click.Show, ConsignmentSearch.Click.Empty], [search.ClickPage(0), search.ClickPage(3)]);

        // Sorting remembers its last column here. The first call puts price 3 before 9, and a
        // second one by the same column turns the order round.
        var last = 0;
        Assert.Equal([2u, 1u], Sorted());
        Assert.Equal([1u, 2u], Sorted());

        // A new one starts without pages; what is left of the old one gives way to its answer.
        search.Restart();
        Assert.Equal(0, search.PageCount);
        search.Ask(ConsignmentProtocol.SearchAgain, 8);
        search.Found([new() { Id = 3 }], 3);
        // This answer for the first page replaces the one before it rather than adding to it.
        search.Found([new() { Id = 4 }], 1);
        Assert.Equal(4u, Assert.Single(search.Pages[0]).Id);

        IEnumerable<uint> Sorted() =>
            ConsignmentSort.Sort(search.Pages[0], ConsignmentSort.ByPrice, ref last, ConsignmentSort.ListKey).Select(static record => record.Id);
    }

    [Fact]
    public void CategoriesStandInTheOrderOfTheirTexts()
    {
        // SWORD and BLADE share the text K_A, and the later row takes the place. OLD is switched
        // off by its 0, the short row is dropped, and the unreadable "x" becomes 0 degrees.
        var categories = ConsignmentCategories.Parse(["1\tARMS\tK_B\t\t0\t0", "1\tSWORD\tK_A\tARMS\t12\t11", "0\tOLD\tK_C\tARMS\t13\t0", "1\tshort", "1\tBLADE\tK_A\tARMS\t14\tx"]);
        Assert.Equal(["BLADE", "ARMS"], categories.All.Select(static each => each.Code));
        Assert.Equal((14u, 0), (categories.Types(categories.Classes()[0])[0].Group, categories.All[0].Degrees));
    }

    [Fact]
    public void SumsAndTimesAreWhole()
    {
        // Below a million there is no deposit; from there on it is one percent, with the fraction
        // cut off.
        Assert.Equal((0ul, 10_000ul, 10_000ul), (ConsignmentRules.DepositOf(999_999), ConsignmentRules.DepositOf(1_000_000), ConsignmentRules.DepositOf(1_000_099)));
        // A day less one second is 0 days left, and a time one day past gives -1.
        Assert.Equal((0, -1), (ConsignmentRules.DaysLeft((uint)(Now + Day - 1), Now), ConsignmentRules.DaysLeft((uint)(Now - Day), Now)));
        Assert.Equal((0, 60), (ConsignmentRules.MinutesLeft((uint)Now + 59, Now), ConsignmentRules.MinutesLeft((uint)Now + 3601, Now)));
        // With 4 the result is the difference, 6 - 4 = 2; with 3 or 0 it is the second number in
        // full.
        Assert.Equal((2, 6, 3), (ConsignmentRules.ManagerCount(4, 6), ConsignmentRules.ManagerCount(3, 6), ConsignmentRules.ManagerCount(0, 3)));
        Assert.Equal("T\n \nRemaining time: 0Day 0Hour 1Minute", ConsignmentRules.TicketTooltip("T", 60_000, null));
        // The time is in milliseconds and is cut, not rounded: one less than a minute shows 59
        // seconds.
        Assert.Equal("T\n \nRemaining time: 59Second", ConsignmentRules.TicketTooltip("T", 59_999, null));
    }

    /// <summary>
    /// Letters are dropped and the digits around them join up. Numbers above the highest price of
    /// ten nines are set to it, including the 23 digits that would not fit in 64 bits. Empty text
    /// stays empty.
    /// </summary>
    [Theory]
    [InlineData("1a2b3", "123")]
    [InlineData("", "")]
    [InlineData("99999999999", "9999999999")]
    [InlineData("99999999999999999999999", "9999999999")]
    public void ATypedPriceIsCleaned(string typed, string price) =>
        Assert.Equal(price, ConsignmentRules.EditNumber(typed, 1, ConsignmentRules.MaxPrice, clampLeast: false, clampMost: true, keepEmpty: true));
}
