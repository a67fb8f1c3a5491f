/*
 * Compares the packets for asking other players and for calling to everybody with their exact
 * bytes, and checks the rules that decide whether a request is sent at all. A WholeChatSlot holds
 * the bag slot that pays for the lines: Open or Choose sets it, Request writes a line for it, and
 * OnUsed takes over the turns that are left and closes it at 0. The other protocols and rules are
 * plain calls that share nothing.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the player asks of other players, and what he says to everybody.</summary>
public sealed class PlayerRequestTests
{
    static readonly TypeId Megaphone = new(0, 0, 3, 3, 3, 5), Potion = new(0, 0, 3, 3, 1, 1);

    [Fact]
    public void RequestsAreWrittenAsTheServerReadsThem()
    {
        // Numbers go low byte first, so 7 becomes 7, 0, 0, 0 and 0x4C16 becomes 0x16, 0x4C. A text
        // follows its length, which takes two bytes.
        Assert.Equal([9, 0, 0, 0, 2, 7, 0, 0, 0], CosProtocol.Attack(9, 7).Bytes());
        Assert.Equal([4, 0, .. "Wren"u8], CommunityProtocol.Invite("Wren").Bytes());
        Assert.Equal([2, 4, 0, .. "Wren"u8], CommunityProtocol.BlockWhisper(false, "Wren").Bytes());
        Assert.Equal([7, 0, 0, 0], GuildProtocol.Invite(7).Bytes());
        Assert.Equal([1, 1], GuildProtocol.AnswerInvite(true).Bytes());
        Assert.Equal([2, 0x16, 0x4C], GuildProtocol.AnswerInvite(false).Bytes());
        Assert.Equal([7, 0, 0, 0], ExchangeProtocol.Ask(7).Bytes());
        Assert.Equal([3, 0, .. "Tea"u8], StallProtocol.Open("Tea").Bytes());
        Assert.Equal([7, 0, 0, 0], StallProtocol.Visit(7).Bytes());
    }

    [Fact]
    public void EachLineToEverybodyUsesUpAnItem()
    {
        var slot = new WholeChatSlot();
        Assert.Null(slot.Request(Megaphone, "Hi"));
        Assert.True(slot.Open(20, 2));
        // An open slot isn't replaced: the request below still pays from 20.
        Assert.False(slot.Open(21, 9));
        Assert.Null(slot.Request(Potion, "Hi"));
        var request = slot.Request(Megaphone, "Hi")!;
        Assert.Equal((0x704C, true), (request.Opcode, request.Encrypted));
        Assert.Equal([20, (byte)Megaphone.Value, (byte)(Megaphone.Value >> 8), 2, 0, .. "Hi"u8], request.Bytes());
        // A pair of surrogates at the limit goes as a whole.
        Assert.Equal(5 + 99, slot.Request(Megaphone, new string('x', 99) + "😀")!.Bytes().Length);
        Assert.True(!slot.OnUsed(Potion, 7) && slot.OnUsed(Megaphone, 1) && slot.Turns == 1);
        // Another stack may pay for the next ones.
        Assert.True(slot.OnUsed(Megaphone, 0) && !slot.IsOpen);

        // The filter throws for "odd", which counts as restricted and not as an error. Turns are
        // looked at before the text, so having neither gives NoTurns.
        GlobalChat.Check Check(int turns, string text) => GlobalChat.Validate(turns, text, line => line == "odd" ? throw new FormatException() : line == "bad");
        // Blanks alone are worth no item.
        Assert.Equal([GlobalChat.Check.NoTurns, GlobalChat.Check.Empty, GlobalChat.Check.Restricted, GlobalChat.Check.Restricted, GlobalChat.Check.Send],
            [Check(0, ""), Check(1, "  "), Check(1, "bad"), Check(1, "odd"), Check(1, "Hi")]);
    }

    [Fact]
    public void NoDearerItemPaysForTheNextLine()
    {
        const uint cheap = 1, dear = 2;
        var bag = new Inventory(new() { InventorySize = 40 });
        (bag.Slots[13], bag.Slots[20], bag.Slots[30]) = (Horn(cheap, 1), Horn(dear, 9), Horn(cheap, 5));
        var payment = new WholeChatSlot();
        payment.Choose(bag);
        // With 13 used up, slot 20 comes next in the bag, but only 30 holds the same kind. When
        // that is gone too, payment closes instead of turning to the dear one.
        Use(13);
        Assert.Equal((30, 5), (payment.Slot, payment.Turns));
        Use(30);
        Assert.Equal((false, 0), (payment.IsOpen, payment.Turns));
        // He chooses it himself, or looks anew.
        payment.Open(20, 9);
        payment.Choose(bag);
        Assert.Equal((20, 9), (payment.Slot, payment.Turns));

        static ZyrItem Horn(uint kind, ushort stack) => new() { RefItemId = kind, Stack = stack, Ref = new() { Id = kind, Type = Megaphone } };

        // The stack must leave the bag before Choose runs, or it could be found again.
        void Use(byte slot)
        {
            bag.Slots.Remove(slot);
            payment.OnUsed(Megaphone, 0);
            payment.Choose(bag);
        }
    }

    [Fact]
    public void AnAsteriskMeansThoseOfTheSameJob()
    {
        Assert.True(JobChat.TryTake(new() { EnableChatJobTab = true }, "*ahoy", out var message));
        Assert.Equal("ahoy", message);
        Assert.False(JobChat.TryTake(new(), "*ahoy", out message));
        Assert.Equal("*ahoy", message);
    }

    /// <summary>
    /// The first check that applies wins, so an open alchemy window hides the block on trade. For a
    /// stall 100 is still near enough and 101 means walking up; a NaN gives the same stop as 0.
    /// </summary>
    [Fact]
    public void AnExchangeAndAStallWaitForTheAlchemyWindow()
    {
        Assert.Equal(ExchangeProtocol.AskCheck.AlchemyOpen, ExchangeProtocol.CheckAsk(true, true, false, false, true));
        Assert.Equal(ExchangeProtocol.AskCheck.TradeBlocked, ExchangeProtocol.CheckAsk(false, true, false, false, true));
        Assert.Equal(ExchangeProtocol.AskCheck.Silent, ExchangeProtocol.CheckAsk(false, false, true, false, true));
        Assert.Equal(ExchangeProtocol.AskCheck.Send, ExchangeProtocol.CheckAsk(false, false, false, false, true));
        Assert.Equal([StallVisitRules.Visit.Refuse, StallVisitRules.Visit.WalkUp, StallVisitRules.Visit.Now],
            [StallVisitRules.Step(true, 10), StallVisitRules.Step(false, 101), StallVisitRules.Step(false, 100)]);
        Assert.Equal((20, 80, 20), (StallVisitRules.WalkStop(0), StallVisitRules.WalkStop(2), StallVisitRules.WalkStop(float.NaN)));
    }
}
