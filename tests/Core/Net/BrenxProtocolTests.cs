/*
 * Checks how packets of a server's added features are decoded, and what the small stores fed by
 * them keep. The packet tests hand a payload to a static reader, which answers true and fills its
 * out values, or answers false when the payload is short or outside its limits. Received.Of takes
 * an opcode and then the payload, as bytes or as a callback that writes them; numbers stand low
 * byte first. The tests of NameColorBook, PatchNotesBook and SendThrottle keep one object through
 * many calls, so their steps depend on their order.
 */
using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Packets of a server's extra features, laid out by hand.</summary>
public sealed class BrenxProtocolTests
{
    [Fact]
    public void NamesGetColoursAndTags()
    {
        Assert.True(NameColorProtocol.TryReadColor(Received.Of(0xAA18, 7, 0, 0, 0, 0x33, 0x22, 0x11, 0xFF), out var id, out var color));
        Assert.Equal((7u, 0xFF112233u), (id, color));
        Assert.False(NameColorProtocol.TryReadColor(Received.Of(0xAA18, 7, 0, 0, 0, 1, 2, 3), out _, out _));
        Assert.True(NameColorProtocol.TryReadTag(Received.Of(0xAA44, 7, 0, 0, 0, 1, 0, 0, 0, 2, 0, (byte)'H', 0xE9), out _, out var title, out var written));
        Assert.Equal((1u, "Hé"), (title, written));
        // The 129 bytes that the length promises are there, so it is the length itself that is
        // refused and not a short packet.
        Assert.False(NameColorProtocol.TryReadTag(Received.Of(0xAA44, [7, 0, 0, 0, 1, 0, 0, 0, 129, 0, .. new byte[129]]), out _, out _, out _));

        var guilds = new List<(uint, uint)> { (9, 9) };
        Assert.True(NameColorProtocol.TryReadGuildList(Received.Of(0xAA3B, 1, 0, 0, 0, 5, 0, 0, 0, 6, 0, 0, 0), guilds));
        Assert.Equal([(5u, 6u)], guilds);
        // The count claims 4294967295 pairs while one follows. The list is emptied on failure too,
        // so a caller can't go on with the pairs of the packet before.
        Assert.False(NameColorProtocol.TryReadGuildList(Received.Of(0xAA3B, 255, 255, 255, 255, 5, 0, 0, 0, 6, 0, 0, 0), guilds));
        Assert.Empty(guilds);

        // Title 0 means no tag and title 1 takes the written text, or a fixed one if that is
        // empty. Other titles are looked up, and 8 shows that a missing one still gives a visible
        // text.
        Assert.Equal([null, "Custom Title", "Hé", "Smith", "Title 8 not found"],
            new[] { (0u, ""), (1u, ""), (1u, "Hé"), (7u, ""), (8u, "") }.Select(each => NameColorProtocol.TagText(each.Item1, each.Item2, id => id == 7 ? "Smith" : null)));
        Assert.Equal(("Ann", "<Smith> Ann", 128), (NameColorProtocol.Tagged(null, "Ann"), NameColorProtocol.Tagged("Smith", "Ann"), NameColorProtocol.Tagged("Smith", new('x', 200)).Length));
    }

    [Fact]
    public void TheBookForgetsWhoHasNothingOrIsLongAway()
    {
        var book = new NameColorBook();
        book.SetColor(1, 5, stall: false, now: 0);
        book.SetColor(1, 6, stall: true, now: 0);
        book.SetTag(2, 1, "x", now: 0);
        // Colour 0 clears only the name colour; the entry stays because the stall colour 6 is
        // still set.
        book.SetColor(1, 0, stall: false, now: 0);
        Assert.Equal((0u, 6u), (book.Get(1)!.NameColor, book.Get(1)!.StallColor));
        // User 1 is present at 600, which renews its time, so at 601 it has been away for one
        // second and stays. User 2 was last touched at 0 and is gone after the two sweeps.
        book.Sweep(600, id => id == 1);
        book.Sweep(601, _ => false);
        Assert.Equal((1, true), (book.UserCount, book.Get(1) != null));
        book.SetColor(1, 0, stall: true, now: 0);
        Assert.Equal(0, book.UserCount);

        // One id more than the book holds shows that the counts stop at their caps. The guild half
        // works only while MaxGuilds is at most MaxUsers + 1, since the loop makes no more guilds
        // than that.
        for (var id = 1u; id <= NameColorProtocol.MaxUsers + 1; id++)
        {
            book.SetColor(id, 1, stall: false, now: 0);
            book.SetGuild(id, 1);
        }
        Assert.Equal((NameColorProtocol.MaxUsers, NameColorProtocol.MaxGuilds), (book.UserCount, book.GuildCount));
        // A whole list replaces the guilds known so far, and a guild with colour 0 isn't stored,
        // which leaves one.
        book.SetGuilds([(3, 0), (4, 8)]);
        Assert.Equal((1, 8u, 0u), (book.GuildCount, book.GuildColor(4), book.GuildColor(3)));
    }

    [Fact]
    public void ThePaletteReplacesTheGamesColours()
    {
        // Settings hold decimal colours: 4278190081 is 0xFF000001, while 255 and 2 lack the alpha
        // byte and come out opaque, as 0xFF0000FF and 0xFF000002.
        var palette = NameColorPalette.From(new(
        [
            new("CHARACTER_NAME_COLOR_PARTY", "255"), new("GUARD_NAME_COLOR_DEFAULT", "4278190081"), new("CHARACTER_NAME_COLOR_ENEMY", "2"),
        ]));
        const uint own = 0x00112233;
        var white = PlayerNameColors.White;
        (NameColorPalette.Kind, uint, PlayerNameColors.Case, uint)[] names =
        [
            (NameColorPalette.Kind.Player, PlayerNameColors.Party, PlayerNameColors.Case.Keep, own), (NameColorPalette.Kind.Player, white, PlayerNameColors.Case.Party, own),
            (NameColorPalette.Kind.Player, white, PlayerNameColors.Case.Keep, own), (NameColorPalette.Kind.Player, white, PlayerNameColors.Case.White, 0),
            (NameColorPalette.Kind.Player, PlayerNameColors.Gm, PlayerNameColors.Case.Gm, own), (NameColorPalette.Kind.Player, PlayerNameColors.EnemyGuild, PlayerNameColors.Case.Keep, 0),
            (NameColorPalette.Kind.Guard, white, PlayerNameColors.Case.Keep, 0), (NameColorPalette.Kind.Guard, PlayerNameColors.Red, PlayerNameColors.Case.Keep, 0),
            (NameColorPalette.Kind.Pet, 0xFFFFFF55, PlayerNameColors.Case.Keep, own),
        ];
        // Results stand in the order of the rows above. Party colour, known by the colour or by
        // the case, wins over the player's own colour, which replaces only plain white here. A
        // game master and a pet keep theirs, and a red guard takes the enemy colour instead of the
        // guard's default.
        Assert.Equal([0xFF0000FF, 0xFF0000FF, 0xFF112233, white, PlayerNameColors.Gm, 0xFF000002, 0xFF000001, 0xFF000002, 0xFFFFFF55],
            names.Select(name => palette.Remap(name.Item1, name.Item2, name.Item3, name.Item4)));
    }

    [Fact]
    public void PatchNotesComeInParts()
    {
        Packet Part(byte index, byte count, string title, string text) => Received.Of(0xAA6F, packet =>
        {
            packet.WriteUInt8Array([index, count]);
            foreach (var each in new[] { title, text })
            {
                // The length counts UTF-16 units and not bytes: "Neu – 新" is written as 7,
                // followed by 14 bytes.
                packet.WriteUInt16(each.Length);
                packet.WriteUInt8Array(Encoding.Unicode.GetBytes(each));
            }
        });
        var book = new PatchNotesBook();
        // A part 1 with nothing before it is dropped, and a new part 0 starts over, so the "x" of
        // the old notes must not show up in the text below.
        Assert.Equal([false, false, false], new[] { Part(1, 2, "", "b"), Part(0, 2, "Old", "x"), Part(0, 2, "Neu – 新", "a") }.Select(book.OnPart));
        Assert.True(book.OnPart(Part(1, 2, "", "b")));
        Assert.Equal(("Neu – 新", "ab"), (book.Title, book.Text));
        // Refused are 33 parts and a text of 2001 characters, though the latter would be complete.
        // The last part says 3 where the set began with 2, which also discards the set: otherwise
        // the next line would complete it.
        Assert.Equal([false, false, false, false], new[] { Part(0, 33, "", ""), Part(0, 1, "", new('x', 2001)), Part(0, 2, "", "a"), Part(1, 3, "", "b") }.Select(book.OnPart));
        Assert.False(book.OnPart(Part(1, 2, "", "b")));
        // An empty line becomes a space instead of vanishing, and the sml2 tags go while the text
        // between them stays.
        Assert.Equal(["a", "b", "c", " ", "de"], PatchNotesProtocol.Lines("a<BR>b<br />c\r\n\nd<sml2>e</SML2>"));
        Assert.Equal(PatchNotesProtocol.MaxLines, PatchNotesProtocol.Lines(new('\n', 5000)).Count);
    }

    [Fact]
    public void SmallPacketsAreRead()
    {
        HashSet<uint> monsters = [9];
        // Two ids are promised but the second lacks a byte. Unlike the guild list, the set keeps
        // its old content on failure.
        Assert.False(MonsterViewProtocol.TryRead(Received.Of(0xAA1B, 2, 0, 1, 0, 0, 0, 2, 0, 0), monsters));
        Assert.Equal([9u], monsters);
        Assert.True(MonsterViewProtocol.TryRead(Received.Of(0xAA1B, 2, 0, 1, 0, 0, 0, 1, 0, 0, 0), monsters));
        Assert.Equal([1u], monsters);

        // An unknown state is still read; it is Known and SetOf that tell the caller there is
        // nothing to show for it.
        Assert.True(EffectMarkProtocol.TryRead(Received.Of(0xAA1D, 1, 2, 0, 0, 4), out var uid, out var state));
        Assert.Equal((0x201u, false, null), (uid, EffectMarkProtocol.Known(state), EffectMarkProtocol.SetOf(state)));
        Assert.True(ItemPlusProtocol.TryRead(Received.Of(0x5016, 0, 14, 5, 8), out var slot, out var plus, out var total));
        Assert.Equal((14, 5, 8), (slot, plus, total));
        Assert.False(ItemPlusProtocol.TryRead(Received.Of(0x5016, 1, 14, 5, 8), out _, out _, out _));
        Assert.True(ClimateProtocol.TryRead(Received.Of(0xAA28, 25, 1), out var option, out var value) && (option, value) == (25, 1));

        // The length 10 covers the trailing space, which is trimmed from the link. Below, another
        // first byte or a length one beyond the data is refused.
        Assert.True(WebPageProtocol.TryRead(Received.Of(0xAA23, [1, 10, 0, .. "http://ab "u8]), out var link));
        Assert.Equal("http://ab", link);
        Assert.False(WebPageProtocol.TryRead(Received.Of(0xAA23, [2, 10, 0, .. "http://ab "u8]), out _));
        Assert.False(WebPageProtocol.TryRead(Received.Of(0xAA23, [1, 11, 0, .. "http://ab "u8]), out _));

        Assert.True(ReEnterProtocol.TryRead(Received.Of(0xAAB0, 2, 0), out var eventId, out var reason));
        Assert.Equal(("Battle Arena Re-Enter", true), (ReEnterProtocol.Box(eventId, reason)!.Value.Title, ReEnterProtocol.Box(eventId, reason)!.Value.YesNo));
        Assert.Null(ReEnterProtocol.Box(2, 2));
        Assert.Null(ReEnterProtocol.Box(3, 0));
        Assert.Equal((0x74DB, 1), (ReEnterProtocol.Answer(2, true).Opcode, ReEnterProtocol.Answer(2, true).GetBytes()[0]));
    }

    /// <summary>
    /// With plus up to the total, the elixir's share is the difference: 8 - 5 = 3. With plus above
    /// the total, the share known before is kept and taken off the total: 7 - 2 = 5, and 1 - 2
    /// stops at 0.
    /// </summary>
    [Theory]
    [InlineData(5, 8, 0, 5, 3)]
    [InlineData(9, 7, 2, 5, 2)]
    [InlineData(9, 1, 2, 0, 2)]
    [InlineData(4, 4, 2, 4, 0)]
    public void AnItemsPlusIsSharedWithItsElixir(byte plus, byte total, byte elixirBefore, byte own, byte elixir)
    {
        var bag = new Inventory(new() { InventorySize = 45 });
        var item = bag.Slots[20] = new() { RefItemId = 1, Plus = 3, StoreBlock = true };
        // With no binding beforehand, the first row shows that Apply makes the elixir's share
        // itself.
        if (elixirBefore > 0)
            item.Bindings.Add(new(ItemBinding.AdvancedElixir, 0, 77, elixirBefore));
        Assert.True(ItemPlusProtocol.Apply(bag, 20, plus, total));
        Assert.Equal((own, elixir, false), (item.Plus, item.AdvancedElixirPlus, item.StoreBlock));
        Assert.False(ItemPlusProtocol.Apply(bag, 21, plus, total));
    }

    [Fact]
    public void TheServerChoosesWhereStallsStand()
    {
        // -1 matches any number. The whitelist admits only places with a first number of 1, and
        // the blacklist then takes 25000 out of them. Were the commented row read, (1, 24999)
        // would be refused as well.
        var table = "//stall_blacklist\tx\tx\t1\t-1\r\nstall_whitelist\tx\tx\t1\t-1\r\nstall_blacklist\tx\tx\t-1\t25000\r\nother\t\t\t1\t1";
        // The same table must give the same rows as single bytes and as UTF-16 behind its byte
        // order mark.
        foreach (var file in new[] { Encoding.Latin1.GetBytes(table), [0xFF, 0xFE, .. Encoding.Unicode.GetBytes(table)] })
        {
            var rows = RegionConfigRows.Read(file);
            Assert.Equal([true, false, false], new[] { (1, 24999), (2, 24999), (1, 25000) }.Select(place => rows.StallAllowed(place.Item1, place.Item2)));
        }
        Assert.True(RegionConfigRows.Read(null).StallAllowed(1, 25000));
    }

    [Fact]
    public void TheThrottleHoldsBack()
    {
        var throttle = new SendThrottle(0.3);
        // 1.35 is 0.35 after the last send allowed, at 1; the refusal at 1.2 doesn't restart the
        // wait. A time that runs backwards, 0.5, is let through, so a clock that was reset can't
        // block sending.
        Assert.Equal([true, false, true, true], new[] { 1, 1.2, 1.35, 0.5 }.Select(throttle.May));
    }
}
