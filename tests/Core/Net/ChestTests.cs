using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ChestTests
{
    static readonly Func<uint, bool> known = static id => id < 100;

    static void Text(Packet packet, string text) => packet.WriteAscii(text);

    static void Row(Packet packet, uint id, uint item, string type = "gift")
    {
        packet.WriteUInt32(id);
        packet.WriteUInt32(item);
        packet.WriteUInt32(3);
        packet.WriteUInt8(7);
        Text(packet, "1 May");
        Text(packet, type);
    }

    static Packet Added(uint id, uint item) => Received.Of(ChestProtocol.ItemAdded, packet => Row(packet, id, item));
    static Packet Removed(uint id) => Received.Of(ChestProtocol.ItemRemoved, packet => packet.WriteUInt32(id));

    static Packet Page(uint page, uint pages, params (uint Id, uint Item, string Type)[] rows) => Received.Of(ChestProtocol.Items, packet =>
    {
        packet.WriteUInt32(page);
        packet.WriteUInt32(pages);
        packet.WriteUInt8((byte)rows.Length);
        foreach (var (id, item, type) in rows)
            Row(packet, id, item, type);
    });

    [Fact]
    public void RowsStandInThePacketAsTheServerWritesThem()
    {
        var row = ChestProtocol.ReadRow(Received.Of(ChestProtocol.ItemAdded, 9, 0, 0, 0, 8, 1, 0, 0, 2, 0, 0, 0, 5, 2, 0, (byte)'M', 0xE9, 0, 0));
        Assert.Equal(new ChestRow(9, 264, 2, 5, "Mé", ""), row);
        var log = ChestProtocol.ReadLogRow(Received.Of(ChestProtocol.LogAdded, 1, 0, (byte)'A', 8, 1, 0, 0, 2, 0, 0, 0, 5, 0, 0, 1, 0, (byte)'x'));
        Assert.Equal(new ChestLog("A", 264, 2, 5, "", "x"), log);
        Assert.Equal([4, 3, 2, 1], ChestProtocol.TakeRequest(0x01020304).GetBytes());
        Assert.Equal([2, 3, 0, 0, 0], ChestProtocol.Page(ChestProtocol.KindLogs, 3).GetBytes());
    }

    [Fact]
    public void ABadPageLeavesTheRows()
    {
        var book = new ChestBook();
        Assert.True(book.OnItems(Page(2, 4, (1, 10, "a"), (2, 500, "not in this game"), (3, 30, "b")), known, out _));
        Assert.Equal([1u, 3u], book.Items.Select(static row => row.Id));
        Assert.Equal((2, 4), (book.ItemPage, book.ItemPages));
        Assert.False(book.OnItems(Page(0, 2, (4, 10, "a"), (5, 10, new('x', 129))), known, out _));
        Assert.Equal((2, 0, 1), (book.Items.Count, book.ItemPage, book.ItemPages));
        Assert.True(book.OnItems(Page(1000, 1000), known, out _));
        Assert.Equal((0, 0, 1), (book.Items.Count, book.ItemPage, book.ItemPages));
    }

    [Fact]
    public void TheIconFollowsWhatLiesInTheChest()
    {
        var book = new ChestBook { IconOnlyWithItems = true };
        Assert.Equal(1u, book.OnItemAdded(Added(1, 10), known, out var icon)?.Id);
        Assert.Equal(ChestIconChange.Show, icon);
        Assert.Null(book.OnItemAdded(Added(2, 500), known, out icon));
        Assert.Equal(ChestIconChange.None, icon);
        Assert.True(book.OnItemRemoved(Removed(1), out icon));
        Assert.Equal(ChestIconChange.Hide, icon);

        for (var id = 1u; id <= ChestProtocol.MaxRows + 1; id++)
            book.OnItemAdded(Added(id, 10), known, out _);
        Assert.Equal((ChestProtocol.MaxRows, ChestProtocol.MaxRows + 1u, 2u), (book.Items.Count, book.Items[0].Id, book.Items[^1].Id));
    }

    [Fact]
    public void EverythingIsTakenOneAfterAnother()
    {
        var book = new ChestBook();
        book.OnItemAdded(Added(1, 10), known, out _);
        book.OnItemAdded(Added(2, 10), known, out _);
        Assert.Equal((ChestBook.Step.Take, 2u), (book.StartTakeAll(5, out var id), id));
        // The server confirms before and after the answer about the bag.
        Assert.Equal((ChestBook.Step.Take, 2u), (book.NextTake(4, out id), id));
        book.OnItemRemoved(Removed(2), out _);
        Assert.False(book.StopAfterRefusal(2));
        Assert.Equal((ChestBook.Step.Take, 1u), (book.NextTake(4, out id), id));
        Assert.Equal((ChestBook.Step.InventoryFull, false), (book.NextTake(0, out _), book.TakingAll));
        Assert.Equal(ChestBook.Step.Nothing, book.NextTake(5, out _));

        book.StartTakeAll(5, out id);
        Assert.Equal((true, false), (book.StopAfterRefusal(id), book.TakingAll));
        book.OnItemRemoved(Removed(1), out _);
        Assert.Equal(ChestBook.Step.Done, book.StartTakeAll(5, out _));
    }

    [Fact]
    public void TextsAndPagesAreWorded()
    {
        static string? Texts(string key) => key == "GIFT" ? "Gift" : key;
        Assert.Equal(["<None>", "Gift", "OTHER", "GIFT of May"], new[] { "", "GIFT", "OTHER", "GIFT of May" }.Select(type => ChestProtocol.TypeText(type, Texts)));
        Assert.Equal(["Got Bow, %s", "Got it", null], new[] { ("Got %s, %s", "Bow"), ("Got it", "Bow"), ("Got %s", "") }.Select(each => ChestProtocol.ReceivedLine(each.Item1, each.Item2)));
        Assert.Equal([1, 9, 10], new[] { 0, 9, 12 }.Select(ChestProtocol.PagerButtons));
        Assert.Equal(275, ChestProtocol.PagerLeft(10, 610, 3, 16));
    }
}
