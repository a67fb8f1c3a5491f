/*
 * Checks the board's messages, timers, tooltips and clicks. Received.Of turns an opcode and bytes
 * into a message, the readers return its fields, and requests are compared byte by byte.
 * BoardLinkedItems holds the items that belong to a bundle, and CompositeItemRules decides what a
 * press on one of them does.
 */
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Hud;

/// <summary>Timed items, tickets and bundles of the buff board.</summary>
public sealed class BoardItemTests
{
    const uint Bundle = 90, Scroll = 7, Potion = 5;
    const int Hour = 3600;

    /// <summary>
    /// The first number is the lifetime in seconds; the last is the daily play limit in
    /// milliseconds, here ten minutes.
    /// </summary>
    static readonly int[] OneDay = [24 * Hour, 0, 600_000];

    [Fact]
    public void ANoticePutsPausesOrUnlocksAnItem()
    {
        // Kind, result, item 5, 60 seconds left, the play time as 0x000A0014, and a last byte of
        // state.
        byte[] put = [3, 1, 5, 0, 0, 0, 60, 0, 0, 0, 20, 0, 10, 0, 1];
        Assert.Equal(new(3, 1, 5, 60, 0xA0014, 1, 0), Read(put));
        // Kind 3 needs its last byte: one short, the message is still accepted, but the fields
        // after the kind are zero.
        Assert.Equal(new(3, 0, 0, 0, 0, 0, 0), Read(put[..^1]));
        Assert.Equal(new(9, 1, 5, 0, 0, 0, 0), Read(9, 1, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
        // Result 2 carries an error code before the item: bytes 2, 1 are 0x0102.
        Assert.Equal(new(9, 2, 5, 0, 0, 0, 0x102), Read(9, 2, 2, 1, 5, 0, 0, 0));
        Assert.Equal(new(9, 0, 0, 0, 0, 0, 0), Read(9));

        // The time of a buff has the same opcode.
        var buff = Received.Of(BuffProtocol.RemainTime, 1, 7, 0, 0, 0, 9, 0, 0, 0);
        // The board reader has to refuse this message so that the buff reader can take it.
        Assert.False(BoardItems.TryReadBoardInfo(buff, out _));
        Assert.True(BuffProtocol.TryReadRemainTime(buff, out var token, out _) && token == 7);
        Assert.Equal([3, 1], BoardItems.PauseRequest(3, BoardItems.ActiveState(off: 0)).Bytes());

        static BoardItemInfo Read(params byte[] bytes)
        {
            Assert.True(BoardItems.TryReadBoardInfo(Received.Of(BuffProtocol.RemainTime, bytes), out var info));
            return info;
        }
    }

    [Fact]
    public void BundlesAndTicketsComeAndGo()
    {
        Assert.True(BoardItems.TryReadLinkedAdded(Received.Of(BoardItems.LinkedAdded, 90, 0, 0, 0, 60, 0, 0, 0, 7, 0, 0, 0, 4), out var item, out var left, out var linked, out var count));
        Assert.Equal((Bundle, 60u, Scroll, 4), (item, left, linked, count));
        Assert.True(BoardItems.TryReadLinkedRemoved(Received.Of(BoardItems.LinkedRemoved, 90, 0, 0, 0, 7, 0, 0, 0), out item, out linked));
        Assert.Equal((Bundle, Scroll), (item, linked));
        // A first byte of 1 means success and brings the item; 2 brings an error code, 89 18 for
        // 0x1889; 3 is not accepted.
        Assert.True(BoardItems.TryReadLinkedUsed(Received.Of(BoardItems.LinkedUsed, 1, 0, 0, 0, 0, 7, 0, 0, 0), out linked, out var error));
        Assert.Equal((Scroll, 0), (linked, error));
        Assert.True(BoardItems.TryReadLinkedUsed(Received.Of(BoardItems.LinkedUsed, 2, 0x89, 0x18), out linked, out error));
        Assert.Equal((0u, CompositeItemRules.DeadCode), (linked, error));
        Assert.False(BoardItems.TryReadLinkedUsed(Received.Of(BoardItems.LinkedUsed, 3, 0x89, 0x18), out _, out _));
        // The four bytes of 1 ahead of the time are passed over and not returned.
        Assert.True(BoardItems.TryReadTicketAdded(Received.Of(BoardItems.TicketAdded, 1, 1, 1, 1, 60, 0, 0, 0, 8, 0, 0, 0), out left, out item));
        Assert.Equal((60u, 8u), (left, item));
        Assert.True(BoardItems.TryReadTicketRemoved(Received.Of(BoardItems.TicketRemoved, 1, 1, 1, 1, 8, 0, 0, 0), out item) && item == 8);
    }

    [Fact]
    public void FightingRunsDownThePreviousDayFirst()
    {
        var item = BoardItems.Make(BoardTimers.TimedItem, 5, OneDay, secondsLeft: 12 * Hour, playSeconds: 20u << 16 | 280, 0, 3)!;
        // The play time packs two counts of seconds: 20 for the previous day in the high half, 280
        // for today in the low half.
        Assert.Equal((86_400_000, 43_200_000, 280_000u, 20_000u), (item.TotalMs, item.ElapsedMs, item.TodayMs, item.PreviousDayMs));
        Assert.Equal(0.5f, BoardItems.RunPlayTime(item, 30_000, fighting: false, 1));
        // 30 seconds take the previous day's 20 first and then 10 of today's, leaving 270 of 600,
        // or 0.45.
        Assert.Equal(0.45f, BoardItems.RunPlayTime(item, 30_000, fighting: true, 1));
        Assert.Equal((270_000u, 0u), (item.TodayMs, item.PreviousDayMs));
        item.Off = 1;
        // While the item is off, a further 30 seconds of fighting cost nothing.
        Assert.Equal(0.45f, BoardItems.RunPlayTime(item, 30_000, fighting: true, 0));
        Assert.Equal(270_000u, item.TodayMs);
        Assert.Equal((@"a\b_off.ddj", BoardItems.Tap.PauseOrResume, "Resume"),
            (BoardItems.IconPath(@"a\b.ddj", item.Off), BoardItems.LeftClick(item, 0, false), BoardItems.ButtonLabel(BoardItems.Tap.PauseOrResume, item.Off)));
        item.Locked = true;
        Assert.Equal(BoardItems.Tap.None, BoardItems.LeftClick(item, 0, false));
    }

    [Fact]
    public void TipsTellTimesAndUses()
    {
        var bundles = new BoardLinkedItems();
        bundles.Add(Bundle, Scroll, 3);
        bundles.Add(Bundle, Potion, 1);
        bundles.Add(Bundle + 1, 6, 1);
        // Linked items are listed by id and not in the order added, and item 6 of the other bundle
        // stays out.
        Assert.Equal(["Pack", " ", "Remaining time: 50Second", "P5: 1Unit", "P7: 3Unit"], Lines(new() { Kind = BoardTimers.Bundle, ItemId = Bundle }, 50_000));
        Assert.Equal(["Pack", " ", "Continuous hours: 1000Minute", " ", "Left service period: 1Day 1Hour 1Minute"],
            Lines(new() { Kind = BoardTimers.Ticket, TotalMs = 60_000_000 }, 90_060_000));
        // One second more than 1000 minutes switches to hours, rounded down: 60001 / 3600 gives
        // 16.
        Assert.Equal("Continuous hours: 16Hour", Lines(new() { Kind = BoardTimers.Ticket, TotalMs = 60_001_000 }, 0)[2]);
        Assert.Equal(["Pack", " ", "Left service period: 0Day", "(0Day 0Hour 0Minute)", "Left experience time: 50Second", "(Previous day 50Second + Today 0Second)"],
            Lines(new() { Kind = BoardTimers.TimedItem, DailyLimitMs = 1, PreviousDayMs = 50_000 }, 0));

        string[] Lines(BoardItemEntry entry, long left)
        {
            List<TooltipLine> lines = [];
            BoardItems.Lines(entry, left, "Pack", bundles, id => "P" + id, null, lines);
            return [.. lines.Select(line => line.Text)];
        }
    }

    [Fact]
    public void ABundleHasAButtonForEachOfItsItems()
    {
        var bundles = new BoardLinkedItems();
        for (var linked = 1u; linked <= 12; linked++)
            Assert.True(bundles.Add(Bundle, linked, 1));
        // A linked item that is already there is refused and keeps its count.
        Assert.False(bundles.Add(Bundle, 12, 9));
        // Index 11 is the last of twelve items; the button after them, 12, cancels, and 13 is no
        // button.
        Assert.Equal(CompositeItemRules.Press.Use, CompositeItemRules.Click(bundles, Bundle, 11, 12, out var record));
        Assert.Equal(12u, record.LinkedItem);
        Assert.Equal((CompositeItemRules.Press.Cancel, CompositeItemRules.Press.None),
            (CompositeItemRules.Click(bundles, Bundle, 12, 12, out _), CompositeItemRules.Click(bundles, Bundle, 13, 12, out _)));

        // Using an item at zero still succeeds and leaves 0; an unknown item fails and counts as
        // -1.
        Assert.True(bundles.Use(12) && bundles.Use(12));
        Assert.Equal((0, -1), (bundles.CountOf(12), bundles.CountOf(99)));
        Assert.False(bundles.Use(99));
    }

    [Fact]
    public void SomeLinkedItemsAreRefusedAtOnce()
    {
        TypeId home = new(0, 0, 3, 3, 3, 1), back = new(0, 0, 3, 3, 3, 3), revival = new(0, 0, 3, 3, 13, 6), potion = new(0, 0, 3, 3, 1, 1);
        // The order is type, count, alive, riding a transport, PvP state, then the expected answer
        // and code. An empty stack does nothing, whatever the type. Return scrolls are refused
        // when dead, on a transport or in PvP state 2; revival is the other way round and needs a
        // dead player. A potion passes with both hindrances present.
        var cases = new[]
        {
            (home, 0, true, false, 0, CompositeItemRules.UseKind.None, 0), (home, 1, true, false, 0, CompositeItemRules.UseKind.Send, 0),
            (back, 1, true, false, 0, CompositeItemRules.UseKind.AskDestination, 0), (back, 1, false, false, 0, CompositeItemRules.UseKind.Refused, 0x1889),
            (home, 1, true, true, 0, CompositeItemRules.UseKind.Refused, 0x185E), (home, 1, true, false, 2, CompositeItemRules.UseKind.Refused, 0x1875),
            (revival, 1, true, false, 0, CompositeItemRules.UseKind.Refused, 0x1887), (revival, 1, false, false, 0, CompositeItemRules.UseKind.Send, 0),
            (potion, 1, true, true, 2, CompositeItemRules.UseKind.Send, 0),
        };
        foreach (var (type, count, alive, transport, pvp, kind, code) in cases)
            Assert.Equal(new(kind, (ushort)code), CompositeItemRules.Decide(type, (byte)count, alive, transport, (byte)pvp));

        // A third argument of 0 leaves out the tail; 7 adds itself as a byte and then 9 as four
        // bytes.
        Assert.Equal([90, 0, 0, 0, 7, 0, 0, 0], CompositeItemRules.UseRequest(Bundle, Scroll, 0, 9).Bytes());
        Assert.Equal([90, 0, 0, 0, 7, 0, 0, 0, 7, 9, 0, 0, 0], CompositeItemRules.UseRequest(Bundle, Scroll, 7, 9).Bytes());
    }
}
