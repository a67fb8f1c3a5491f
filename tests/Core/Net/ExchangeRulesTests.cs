/*
 * Checks the rules of trading between players: the bytes of exchange and stall requests, the one
 * button that confirms and then accepts, what may be offered and to whom, and the stall network's
 * entry rules and result pages. The button and the page book hold state, so in their tests each
 * call depends on those before it. The other rules are plain functions of their arguments.
 */
using static ZyrMobile.Net.ExchangeProtocol;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What may be exchanged and sold in stalls, and how it is asked for.</summary>
public sealed class ExchangeRulesTests
{
    [Fact]
    public void RequestsNameSlotsAndAmounts()
    {
        Assert.Equal([4, 20], Offer(20).Bytes());
        Assert.Equal([5, 3], TakeBack(3).Bytes());
        // The price takes eight bytes, which a price of 2 to the power 32 shows by setting the
        // fifth. The last two bytes are filled when the network is used, and stay zero in the Add
        // below.
        Assert.Equal([1, 3, 2, 0, 0, 0, 0, 0, 1, 0, 0, 0, 4, 0], StallProtocol.ChangePrice(3, 2, 1ul << 32, network: true).Bytes());
        Assert.Equal([2, 3, 20, 2, 0, 7, 0, 0, 0, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0], StallProtocol.Add(3, 20, 2, 7, 9, network: false).Bytes());
        Assert.Equal([3, 3, 5, 0], StallProtocol.Remove(3, network: true).Bytes());
        Assert.Equal([5, 0, 3, 0], StallProtocol.SetSelling(false, network: true).Bytes());
        Assert.Equal([6, 2, 0, .. "Hi"u8], StallProtocol.SetText(title: false, "Hi").Bytes());
    }

    [Fact]
    public void OneButtonConfirmsAndThenAccepts()
    {
        var button = new ExchangeButton();
        Assert.Equal(ButtonPress.NothingToTrade, button.Press(false));
        // A second press gives nothing until the server has answered the first, so a request isn't
        // sent twice.
        Assert.Equal([ButtonPress.Confirm, ButtonPress.None], [button.Press(true), button.Press(true)]);
        // After the player's own confirmation the button waits, disabled, for the partner's.
        button.Confirmed(true);
        Assert.False(button.Enabled);
        button.PartnerConfirm();
        Assert.True(button.Enabled);
        Assert.Equal([ButtonPress.Accept, ButtonPress.None], [button.Press(true), button.Press(true)]);
        button.Accepted(true);
        Assert.False(button.Enabled);

        // A partner who is quicker changes nothing about the player's own first step.
        button.Reset();
        button.PartnerConfirm();
        Assert.Equal(ButtonPress.Confirm, button.Press(true));
        // The partner's earlier confirmation was remembered, so accepting is possible at once.
        button.Confirmed(true);
        Assert.Equal(ButtonPress.Accept, button.Press(true));
    }

    [Fact]
    public void OnlySomeThingsChangeHands()
    {
        var potion = Goods.Item(Goods.Potion);
        var spirit = Goods.Item(Goods.Spirit);
        var tradable = new ItemInfo { CanTrade = true };
        Assert.Equal(ErrorCannotTrade, OfferRefusal(potion, 0));
        (potion.Ref, spirit.Ref) = (new() { Type = potion.Ref!.Type, Item = tradable }, new() { Type = spirit.Ref!.Type, Item = tradable });
        spirit.CosState = 1;
        // The spirit in use is refused or let through by the second argument alone; the potion
        // isn't affected by it.
        Assert.Equal([0, ErrorSpiritInUse, 0], [OfferRefusal(potion, 1), OfferRefusal(spirit, 1), OfferRefusal(spirit, 0)]);

        ExchangeSide mine = new() { Gold = 500 }, partners = new() { Gold = 500 };
        // Equal gold on both sides and no items would change nothing.
        Assert.False(HasSomethingToTrade(mine, partners));
        partners.Gold = 0;
        Assert.True(HasSomethingToTrade(mine, partners));
    }

    [Fact]
    public void ThePlayerKnowsWithWhomHeTrades()
    {
        Assert.Equal(PartnerAliasKey, PartnerWarningKey(JobSuitRules.Trader, friend: true, guildMember: false, unionGuild: false));
        Assert.Equal(PartnerNotKnownKey, PartnerWarningKey(NoJobSuit, false, false, false));
        Assert.Null(PartnerWarningKey(NoJobSuit, false, guildMember: true, false));
        // The %s in the name must come out as it stands, not be filled in, and a text lookup that
        // throws still leaves the English title.
        Assert.Equal("[Ann %s - Did not join any guild]'s item", SideTitle("Ann %s", null, NoJobSuit, static _ => throw new InvalidOperationException()));
        // In a job suit the name gets a star and the guild is left out.
        Assert.Equal("[*Ann]'s goods", SideTitle("Ann", "Larks", JobSuitRules.Hunter, null));

        TypeId? Of(uint id) => id == 1 ? Goods.Data.Items!.Get(Goods.Sword)!.Type : new TypeId(0, 0, 3, 1, 7, (int)id);
        // The sword is passed over. Item 5 before item 3 means no job, though 3 alone makes a
        // hunter.
        Assert.Equal([JobSuitRules.Hunter, NoJobSuit], [JobState([1, 3], Of), JobState([1, 5, 3], Of)]);
    }

    [Fact]
    public void TheStallNetworkIsOfferedInTowns()
    {
        var free = new ServerClientConfig { EnableStallNetwork = true, StallNetworkFeePercent = 0 };
        var paid = new ServerClientConfig { EnableStallNetwork = true, StallNetworkFeePercent = 3 };
        // Registering needs both a configuration and a town; a fee above zero only adds the
        // question.
        Assert.Equal([StallRegister.Step.Register, StallRegister.Step.Ask, StallRegister.Step.JustSell, StallRegister.Step.JustSell],
            [Step(free, true), Step(paid, true), Step(paid, false), Step(null, true)]);
        Assert.EndsWith("but 3% of the sold item will be paid as commission.", StallRegister.Question(null, 3));
        Assert.Contains("1%", StallRegister.Question(null, -1));

        static StallRegister.Step Step(ServerClientConfig? config, bool inTown) => StallRegister.Operate(false, config, false, inTown);
    }

    [Fact]
    public void TheStallNetworkKeepsItsPages()
    {
        var book = new StallNetworkBook();
        book.Ask(StallNetworkProtocol.ModeFirst, 7);
        book.Answer([new() { Id = 1, Price = 5 }, new() { Id = 2, Price = 9 }, new() { Id = 3, Price = 5 }], 9);
        // Sorting by the same column again turns the order round, so each call to Shown matters.
        // Rows 1 and 3 have the same price and keep their order both ways.
        Assert.Equal([1u, 3u, 2u], book.Shown(5, null).Select(static row => row.Id));
        Assert.Equal([2u, 1u, 3u], book.Shown(5, null).Select(static row => row.Id));
        Assert.Equal((StallNetworkBook.Click.Ask, true), (book.ClickPage(7, out var relay), relay));
        // The clicked page 7 wins over the 99 passed in.
        Assert.Equal(7u, book.Ask(StallNetworkProtocol.ModePage, 99));
        Assert.Equal(StallNetworkBook.Click.Nothing, book.ClickPage(0, out _));
        book.Answer([new() { Id = 4 }], 9);
        // Rows are numbered on from page to page, so this one doesn't start at 1.
        Assert.Equal(106, book.Current[0].Number);

        // What was bought is found again by what the player saw of it.
        book.Shown(0, null);
        // The clone is another object, so it can only be found by its contents; once the row is
        // removed, the same search gives null.
        var kept = book.Drawn[0].Clone();
        Assert.True(book.Remove(book.FindSame(kept)));
        Assert.Null(book.FindSame(kept));
    }
}
