/*
 * Checks the titles of players from packet to picture: reading lists and notices, building
 * requests, the rules for buying, the player's own book, the cache of what others wear, and the
 * picture tables. Two sample titles serve most tests: smith, whose text is written out, and third,
 * which is known by its level alone. That difference runs through the protocol, as only a title of
 * level LevelWritten carries its text. Counts from the server are bounded, and a request that
 * would not be accepted is answered with null instead of a packet.
 */
using System.Text;
using KestravaSecurityApi;
using Title = ZyrMobile.Net.VuveTitleProtocol.Title;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Titles that a server gives and sells, and what it says of others.</summary>
public sealed class TitleTests
{
    static readonly Title smith = new(VuveTitleProtocol.LevelWritten, 0xFF102030, "Smé"), third = new(3, 0x80FFFFFF, "");

    [Fact]
    public void ListsNameEachTitleOnce()
    {
        // Text travels with one byte per letter, so é is the single 0xE9. The colour of the first
        // entry has a top byte of 0 and is read as 0xFF, which makes it opaque; the 0x80 of the
        // last one is kept.
        byte[] written = [255, 0x30, 0x20, 0x10, 0, 3, 0, (byte)'S', (byte)'m', 0xE9], none = [0, 9, 9, 9, 9], level = [3, 255, 255, 255, 0x80];
        var titles = new List<Title> { third };
        // The entry of level 0 is read past and dropped. The old content of the list is replaced,
        // so third appears once and not twice.
        Assert.True(VuveTitleProtocol.TryReadList(Received.Of(0xAA02, [1, 3, 0, 0, 0, .. written, .. none, .. level]), titles, out var noConfirm));
        Assert.True(noConfirm);
        Assert.Equal([smith, third], titles);
        Assert.False(VuveTitleProtocol.TryReadList(Received.Of(0xAA02, [1, 3, 0, 0, 0, .. level, .. written[..^1]]), titles, out _));
        Assert.Empty(titles);
        // 0x2D, 1 is 301, and the body has five bytes for each entry, so it is the count that is
        // refused and not the length.
        Assert.False(VuveTitleProtocol.TryReadList(Received.Of(0xAA02, [1, 0x2D, 1, 0, 0, .. new byte[5 * 301]]), titles, out _));
    }

    [Fact]
    public void OthersTitlesAndMarksAreRead()
    {
        // Here a text follows although the level is 3. It has to be read past but is not kept, so
        // the result equals third.
        Assert.True(VuveTitleProtocol.TryReadCharTitle(Received.Of(0xAA0F, 7, 0, 0, 0, 3, 255, 255, 255, 0x80, 2, 0, (byte)'x', (byte)'y'), out var id, out var title));
        Assert.Equal((7u, third), (id, title));
        // The notice of a deletion has no colour, so the title is compared with SameAs, which
        // leaves the colour out, and not with plain equality.
        Assert.True(VuveTitleProtocol.TryReadDeleted(Received.Of(0xAA45, 255, 3, 0, (byte)'S', (byte)'m', 0xE9), out title));
        Assert.True(smith.SameAs(title));
        Assert.False(VuveTitleProtocol.TryReadSet(Received.Of(0xAA35, 0, 1, 2, 3, 4), out _));
        // It goes back as it came.
        Assert.True(VuveTitleProtocol.TryReadSet(Received.Of(0xAA35, 255, 1, 2, 3, 4, 3, 0, (byte)'a', (byte)'\n', (byte)'b'), out title));
        // The line break is shown as a blank but kept in the title itself, because the request
        // must send the very bytes that came, 61 0A 62.
        Assert.Equal(("a b", "FF0300610A62"), (title.Shown, Convert.ToHexString(VuveTitleProtocol.SetRequest(title)!.GetBytes())));
        var marks = new List<(uint, uint)>();
        Assert.True(VuveTitleProtocol.TryReadMarks(Received.Of(0xAA41, 1, 0, 0, 0, 101, 0, 0, 0, 5, 0, 0, 0), marks));
        Assert.Equal([(101u, 5u)], marks);
        Assert.False(VuveTitleProtocol.TryReadMarks(Received.Of(0xAA41, 2, 0, 0, 0, 101, 0, 0, 0, 5, 0, 0, 0), marks));
    }

    [Fact]
    public void RequestsKeepWithinWhatTheServerTakes()
    {
        (Packet? Packet, string? Bytes)[] requests =
        [
            (VuveTitleProtocol.SetRequest(smith), "7488 FF 03 00 53 6D E9"), (VuveTitleProtocol.TakeOff(), "7488 00"), (VuveTitleProtocol.DeleteRequest(third), "7489 03"),
            (VuveTitleProtocol.DeleteRequest(default), null), (VuveTitleProtocol.SetRequest(smith with { Text = new('x', 65) }), null),
            (VuveTitleProtocol.BuyRequest("", 0x00FFF200), "74F4 02 00 F2 FF 00"), (VuveTitleProtocol.BuyRequest("é", 0xFF000001), "74F4 03 01 00 E9 01 00 00 00"),
            (VuveTitleProtocol.BuyRequest("", 0xFF000000), null),
            // It would be sold as question marks.
            (VuveTitleProtocol.BuyRequest("Кузнец", 1), null),
        ];
        foreach (var (packet, bytes) in requests)
            Assert.Equal(bytes, packet == null ? null : $"{packet.Opcode:X4} {Convert.ToHexString(packet.GetBytes()).Chunk(2).Select(pair => new string(pair)).Aggregate((all, next) => $"{all} {next}")}");
    }

    [Theory]
    [InlineData("", 1u, true, false, false, VuveTitleProtocol.TitleMissing)]
    [InlineData("", 1u, false, true, true, VuveTitleProtocol.TitleMissing)]
    [InlineData("", 1u, true, true, false, null)]
    [InlineData("a", 0xFF000000, true, true, false, VuveTitleProtocol.ColorMissing)]
    [InlineData("a", 0u, true, false, true, null)]
    [InlineData("a", 0u, false, false, false, null)]
    public void WhatIsSoldAloneDependsOnTheServer(string text, uint rgb, bool colors, bool colorAlone, bool titleAlone, string? error) =>
        Assert.Equal(error, VuveTitleProtocol.BuyError(text, rgb, colors, colorAlone, titleAlone));

    [Fact]
    public void TheBookFollowsTheServer()
    {
        var book = new VuveTitleBook();
        // The book stops at 300 of the 350 titles given and keeps the first ones.
        book.SetList(Enumerable.Range(1, 350).Select(static at => new Title(VuveTitleProtocol.LevelWritten, 0, $"{at}")), noConfirm: true);
        Assert.Equal((300, true), (book.Titles.Count, book.BuyNoConfirm));
        var version = book.Version;
        book.Set(smith);
        // A new title finds no room and is dropped, and the version stays, as nothing changed.
        // Recolouring a title already there needs no room and counts as a change, like the
        // deletion.
        Assert.Equal((300, version), (book.Titles.Count, book.Version));
        book.Set(new(VuveTitleProtocol.LevelWritten, 5, "2"));
        book.Delete(new(VuveTitleProtocol.LevelWritten, 0, "1"));
        Assert.Equal((new Title(VuveTitleProtocol.LevelWritten, 5, "2"), 299, version + 2), (book.Titles[0], book.Titles.Count, book.Version));
    }

    [Fact]
    public void WhoWasLongAwayIsForgotten()
    {
        var shown = new VuveShownCache();
        shown.SetTitle(1, smith, now: 0);
        shown.SetIcons(2, 5, 6, now: 0);
        // At 600 nobody is in sight, yet both entries stay; only beyond that age do they go. The
        // next sweep at 600.5 spares 1 because it is in sight and forgets 2.
        shown.Sweep(600, static _ => false);
        shown.Sweep(600.5, static id => id == 1);
        Assert.Equal((smith, null), (shown.Get(1)?.Title, shown.Get(2)));
        // Together with the entry of 1 this fills the cache to its limit, after which an id not
        // yet known gets null.
        for (var id = 2u; id <= VuveTitleProtocol.MaxShown; id++)
            shown.SetTitle(id, smith, now: 0);
        Assert.Null(shown.SetTitle(9999, smith, now: 0));

        // SetMarks tells whether anything changed, so the same marks sent again give false. A mark
        // of 0 is no mark and is not counted.
        Assert.True(shown.SetMarks([(101, 5), (102, 0)]));
        Assert.False(shown.SetMarks([(101, 5), (102, 0)]));
        Assert.True(shown.SetMarks([(101, 0)]));
        Assert.Equal(0, shown.MarkCount);
    }

    [Fact]
    public void TablesGivePictures()
    {
        // The first table is UTF-8 without a byte order mark and the second UTF-16 with one; both
        // are read. Commented rows are skipped and blanks round a path are dropped.
        var tables = BrenxTitleTables.Parse("3\t icon\\third.ddj \r\n//4\tx\n255\t"u8.ToArray(), Encoding.Unicode.GetPreamble().Concat(Encoding.Unicode.GetBytes("0\t\ta\n7\tseven\tguild/a.ddj")).ToArray());
        Assert.Equal(["icon\\third.ddj", BrenxTitleTables.DefaultIcon, BrenxTitleTables.DefaultIcon], new[] { 3, 4, 255 }.Select(tables.LevelIcon));
        // A path in the second table gets the icon folder in front and backslashes throughout. An
        // unknown number gives null here, whereas LevelIcon falls back to the default picture.
        Assert.Equal((null, "icon\\guild\\a.ddj", null), (tables.Icon(0), tables.Icon(7), tables.Icon(8)));
    }
}
