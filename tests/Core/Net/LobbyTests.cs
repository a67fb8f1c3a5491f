/*
 * Checks the lobby's messages and the small rules around them: the character list, requests, error
 * texts, name filters, pages, gauges, merged servers and the title's version. Character and List
 * write a list packet field by field, in the order the reader expects, so a change to the packet's
 * layout must be made in both. Most other tests compare a few inputs with their results, chosen at
 * the edges of a rule.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class LobbyTests
{
    /// <summary>
    /// Writes one entry of the character list. The optional parts are what the reader must tell
    /// apart: the minutes until deletion, the number of items, and the six bytes of the info style
    /// at the end.
    /// </summary>
    static void Character(Packet packet, string name, bool deleting = false, int equipment = 1, bool infoStyle = false)
    {
        packet.WriteUInt32(1907);
        packet.WriteAscii(name);
        packet.WriteUInt8(0x22);
        packet.WriteUInt8(5);
        packet.WriteUInt64(1234);
        packet.WriteUInt16Array<int>([20, 21, 3]);
        packet.WriteUInt32Array<int>([200, 210]);
        // The minutes follow only when this flag is 1, so a reader that missed it would misplace
        // all later fields.
        packet.WriteUInt8(deleting ? 1 : 0);
        if (deleting)
            packet.WriteUInt32(10080);
        // The 5, 0 is the length of "Old@1".
        packet.WriteUInt8Array((byte[])[0, 1, 5, 0, .. "Old@1"u8, 0]);
        packet.WriteUInt8(equipment);
        for (var i = 0; i < equipment; i++)
            packet.WriteUInt8Array((byte[])[7, 0, 0, 0, 3]);
        packet.WriteUInt8(0);
        // The last two bytes are the region, little-endian: 0x60A8.
        if (infoStyle)
            packet.WriteUInt8Array((byte[])[9, 0, 0, 0, 0xA8, 0x60]);
    }

    static Packet List(params Action<Packet>[] characters) => Received.Of(0xB007, packet =>
    {
        packet.WriteUInt8Array((byte[])[2, 1, (byte)characters.Length]);
        foreach (var write in characters)
            write(packet);
    });

    /// <summary>
    /// The style expected is a hint. Whichever is sent, the reader must find it out, so all four
    /// combinations give the same characters.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void ReadsTheListInWhicheverStyleItComes(bool sent, bool expected)
    {
        var packet = List(p => Character(p, "Rowan", infoStyle: sent), p => Character(p, "Linnet", deleting: true, infoStyle: sent));
        Assert.True(LobbyProtocol.TryRead(packet, out var answer, expected), answer.Malformed);
        Assert.Equal(["Rowan", "Linnet"], answer.Characters.Select(c => c.Name));
        var (first, second) = (answer.Characters[0], answer.Characters[1]);
        Assert.Equal((1907u, 5, 1234ul, 20, 21, 200u, 210u), (first.RefObjId, first.Level, first.Exp, first.Strength, first.Intellect, first.Hp, first.Mp));
        Assert.Equal([new LobbyItem(7, 3)], first.Equipment);
        Assert.Equal((false, true, 10080u), (first.IsDeleting, second.IsDeleting, second.DeleteMinutes));
        Assert.Equal((sent, sent ? 0x60A8 : 0), (second.HasInfoStyle, second.RegionId));
        // Nothing may be left over, which shows that the right style was found.
        Assert.Equal(0, answer.TrailingBytes);
    }

    [Fact]
    public void ADamagedListIsRefusedWhole()
    {
        // A damaged list must give its reason and no characters, even where an earlier entry was
        // good, as with the second character's ten items below.
        void Fails(string reason, Packet packet)
        {
            Assert.False(LobbyProtocol.TryRead(packet, out var answer, infoStyle: false));
            Assert.Equal(reason, answer.Malformed);
            Assert.Empty(answer.Characters);
        }

        // The count is checked before any character is read; none follows here.
        Fails("17 characters (at most 16)", Received.Of(0xB007, 2, 1, 17));
        Fails("character 1: 10 equipment (at most 9)", List(p => Character(p, "Rowan"), p => Character(p, "Linnet", equipment: 10)));
        Fails("character 0: string of 65 bytes", List(p => Character(p, new string('x', 65))));
        Fails("character 0: empty name", List(p => Character(p, "")));
        Fails("shorter than action and result", Received.Of(0xB007, 2));
        // A refusal without an error code still counts as read, with code 0.
        Assert.True(LobbyProtocol.TryRead(Received.Of(0xB007, 1, 2), out var refusal, false));
        Assert.Equal((false, 0), (refusal.Success, refusal.ErrorCode));
        Assert.StartsWith("Malformed 0xB007: ", Assert.Throws<FormatException>(() => AgentProtocol.ReadCharacterList(Received.Of(0xB007))).Message);
    }

    [Fact]
    public void RequestsAreWrittenAndTheirNamesChecked()
    {
        Assert.Equal([2], LobbyProtocol.List(null).Bytes());
        // The scale packs two values into a byte. The 9 is limited to 4 in the low half and the 3
        // goes into the high half, giving 0x34.
        Assert.Equal([1, 2, 0, .. "Al"u8, 1, 0, 0, 0, 0x34, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0, 5, 0, 0, 0],
            LobbyProtocol.Create("Al", 1, LobbyProtocol.MakeScale(9, 3), 2, 3, 4, 5).Bytes());
        Assert.Equal([3, 1, 0, .. "A"u8], LobbyProtocol.Delete("A").Bytes());
        // One letter is too short for a new name, although the delete request above takes it.
        Assert.Throws<ArgumentException>("name", () => LobbyProtocol.CheckName("A"));
        // The semicolon in the new name is sent as a blank.
        Assert.Equal([1, 3, 0, .. "A@1"u8, 3, 0, .. "B C"u8], LobbyUnity.Rename(1, "A@1", "B;C").Bytes());
        Assert.Throws<ArgumentOutOfRangeException>("action", () => LobbyUnity.Rename(3, "A", "B"));
    }

    /// <summary>
    /// Code 1025 has no message. A text found by key loses its markup, and some texts get the code
    /// added or %d filled with 4. With no text for its key, 1040 falls back to "Error", and an
    /// unknown code shows its number alone.
    /// </summary>
    [Theory]
    [InlineData(1025, null)]
    [InlineData(1027, "Invalid(S1027)")]
    [InlineData(1029, "At most 4")]
    [InlineData(1040, "Error")]
    [InlineData(9999, "(S9999)")]
    public void RefusalsAreToldInWords(ushort code, string? message) => Assert.Equal(message, LobbyProtocol.ErrorText(code, key => key switch
    {
        "UIO_SMERR_INVALID_CHARGEN_INFO" => "<font color=1>Invalid</font>",
        "UIO_MSG_ERROR_CHARACTER_OVER_3" => "At most %d",
        _ => null,
    }));

    /// <summary>
    /// Breaks in any case and a written-out \n become line breaks, and sml2 and font tags go. Other
    /// tags and a lone "&lt;" stay as they are.
    /// </summary>
    [Theory]
    [InlineData("a<BR />b<br>c\\nd", "a\nb\nc\nd")]
    [InlineData("<sml2><font size=1>x</font></sml2>", "x")]
    [InlineData("<b>x</b> < y", "<b>x</b> < y")]
    [InlineData(null, "")]
    public void CleansMarkup(string? text, string clean) => Assert.Equal(clean, LobbyText.Clean(text));

    /// <summary>
    /// The range ends 4 before the maximum: 10 gives 0 to 6. With a maximum of 2 that would be -2,
    /// so the range runs from -2 up to 0 and starts at -2.
    /// </summary>
    [Theory]
    [InlineData(0, 10, 0, 6, 0)]
    [InlineData(0, 2, -2, 0, -2)]
    public void TheSliderOfTheMergedServersEndsBeforeItsText(int min, int max, int low, int high, int first)
    {
        LobbyUnity.TitleSliderRange(min, max, out var from, out var to, out var value);
        Assert.Equal((low, high, first), (from, to, value));
        // A position past the end is held at the end, for the frame and for the slider.
        Assert.Equal((high, high), (LobbyUnity.TitleSliderFrame(max, from, to, min, max, out var slider), slider));
    }

    /// <summary>
    /// Width, precision and length are skipped over, so %05.2ld gives a plain 7. An unknown %q
    /// stays and uses up no argument, and so do a %d with no argument left and an unfinished %12.
    /// </summary>
    [Theory]
    [InlineData("100%% %05.2ld %s", "100% 7 b")]
    [InlineData("%q %d %s %d", "%q 7 b %d")]
    [InlineData("%d %12", "7 %12")]
    public void FillsFormats(string format, string text) => Assert.Equal(text, LobbyText.Format(format, 7, "b"));

    [Fact]
    public void NamesAreFilteredByLettersAndWords()
    {
        // The 24 tabs put the first cell in column 24, where the filter looks for its words.
        static string Row(params string[] cells) => string.Concat(Enumerable.Repeat("\t", 24)) + string.Join('\t', cells);
        // Ranges are hexadecimal with or without 0x, and the one up to 10000 goes beyond 16 bits
        // and is dropped. "King" bars the whole name, "rude" any name containing it, both in any
        // case. The "chat" row doesn't count here.
        var filter = LobbyNameFilter.Parse(
            [Row("#ALLOW_ID_TABLE", "0x61", "7A"), Row("#ALLOW_ID_TABLE", "AC00", "D7A3"), Row("#ALLOW_ID_TABLE", "0", "10000"),
                Row("King", "1"), Row("rude", "2"), Row("chat", "0", "2")], 4);
        Assert.Equal((2, 1, 1), (filter.RangeCount, filter.WordCount, filter.PartCount));
        Assert.Equal([true, false, false, true, false, true],
            new[] { "Rowan", "Rowan1", "king", "kingly", "xRUDEx", "chat" }.Select(filter.IsAllowed));
        // The letters are allowed, but the server would get question marks for them.
        Assert.True(filter.IsAllowedCharacters("\uac00\uac01"));
        Assert.False(filter.IsAllowed("\uac00\uac01"));

        // Without any ranges, letters, digits and the underscore are allowed, but no blank.
        Assert.Equal([true, false], new[] { "Row_an1", "Row an" }.Select(LobbyNameFilter.Parse([], 4).IsAllowed));
        // Thirteen letters are too long under mode 1 but pass under mode 2.
        Assert.Equal("UIO_MSG_ERROR_CHARACTER_NAME", LobbyUnity.CheckNewName(1, new string('x', 13), null));
        Assert.Equal("UIO_MSG_ERROR_CHARACTER_WRONGSTRING", LobbyUnity.CheckNewName(1, "a b", null));
        Assert.Null(LobbyUnity.CheckNewName(2, new string('x', 13), null));
    }

    [Fact]
    public void CharactersStandInPagesOfFourHighestFirst()
    {
        LobbyCharacter Of(string name, byte level, ulong exp) => new() { Name = name, Level = level, Exp = exp };
        // Level decides, then experience. a and c tie on both, and c, which was given later, comes
        // first; the null is left out.
        var order = LobbyPages.Order([Of("a", 9, 5), Of("b", 10, 1), Of("c", 9, 5), null, Of("d", 9, 40)]);
        Assert.Equal("bdca", string.Concat(order.Select(c => c.Name)));

        Assert.Equal([0, 1, 1, 2], new[] { 0, 1, 4, 5 }.Select(LobbyPages.PageCount));
        // The first number is the page, the second the count of characters: page 1 of 5 holds the
        // one left over.
        Assert.Equal((4, 1, 4, 0), (LobbyPages.PlacedLabels(0, 5), LobbyPages.PlacedLabels(1, 5), LobbyPages.PlacedLabels(1, 8), LobbyPages.PlacedLabels(0, 0)));
        // A single page leads back to itself, and 255 is the answer when there are no pages.
        Assert.Equal((0, 1, 255), (LobbyPages.Next(0, 1), LobbyPages.Next(0, 3), LobbyPages.Next(0, 0)));
        Assert.Equal("[ 2 / 3 ]", LobbyPages.PageText(1, 3));
    }

    [Fact]
    public void CardsShowTimesAndGauges()
    {
        // 3000 minutes are 2 × 1440 + 2 × 60. When the time has run out, one minute is still
        // shown.
        LobbyProtocol.DeleteTimeLeft(3000, 0, out var days, out var hours, out var minutes);
        Assert.Equal((2, 2, 0), (days, hours, minutes));
        LobbyProtocol.DeleteTimeLeft(100, 100, out days, out hours, out minutes);
        Assert.Equal((0, 0, 1), (days, hours, minutes));
        // A second value of 0 gives a full gauge. At 10080 minutes, seven days, the deletion gauge
        // stands at 0.
        Assert.Equal((1f, 0.5f, 0f), (LobbyProtocol.VitalGauge(500, 0), LobbyProtocol.VitalGauge(50, 10), LobbyProtocol.DeleteGauge(10080)));

        string State(int online, int capacity, int mode) => LobbyProtocol.ShardStatusKey(
            new() { IsOperating = true, Online = (ushort)online, Capacity = (ushort)capacity }, 0.5, 0.8, mode, out _);
        // Reaching a limit counts: 5 of 10 is already crowded at 0.5. A capacity of 0 must not be
        // divided by, and there the mode decides between the two texts for full.
        Assert.Equal(["UIO_STT_EXCELLENT", "UIO_STT_CROWDEDNESS", "UIO_STT_SERVER_FULL", "UIO_STT_SERVER_MAX_FULL", "UIO_STT_SERVER_FULL"],
            [State(4, 10, 0), State(5, 10, 0), State(9, 10, 0), State(0, 0, 0), State(0, 0, 5)]);
        Assert.Equal("UIO_STT_SERVER_TEST", LobbyProtocol.ShardStatusKey(null, 1, 1, out _));
    }

    /// <summary>
    /// A missing file means not merged, while an empty one, or one without Open, means merged.
    /// After Open, "0" says no and "1" says yes, and an Open without a value says no.
    /// </summary>
    [Theory]
    [InlineData(null, false)]
    [InlineData("", true)]
    [InlineData("Close \"0\"", true)]
    [InlineData("{\r\n  Open \"0\"\r\n}", false)]
    [InlineData("Open, \"1\"", true)]
    [InlineData("Open", false)]
    public void AFileTellsWhetherServersMerged(string? text, bool merged) => Assert.Equal(merged,
        LobbyUnity.IsUnityServer(text is null ? null : System.Text.Encoding.Unicode.GetBytes(text.Length == 0 ? "" : "\uFEFF" + text)));

    [Fact]
    public void RenamesAndPushesAreRecognised()
    {
        var character = new LobbyCharacter { Name = "A@1", GuildRenameName = "G@1" };
        // An @ in the character's own name comes first. Once that name is clean, the guild's name
        // is up for renaming, as mode 2.
        Assert.Equal((1, "A@1"), (LobbyUnity.RenameMode(character), LobbyUnity.OldName(character, 1)));
        character.Name = "A";
        Assert.Equal((2, "G@1"), (LobbyUnity.RenameMode(character), LobbyUnity.OldName(character, 2)));

        // Action 6 comes unasked, whereas 2 is the ordinary answer to a list request. A message of
        // 4097 bytes is too long to be taken for a push.
        Assert.True(LobbyUnity.IsPush(0xB007, [6]));
        Assert.False(LobbyUnity.IsPush(0xB007, [2, 1]));
        Assert.False(LobbyUnity.IsPush(0x6902, new byte[4097]));
        // The code 16, 4 is little-endian: 4 × 256 + 16 = 1040.
        Assert.True(LobbyUnity.TryReadRelist(Received.Of(0xB007, 6, 2, 16, 4), out var success, out var code));
        Assert.Equal((false, 1040), (success, code));
        Assert.True(LobbyUnity.TryReadNotice(Received.Of(0x6902, 1, 1, 7, 0, 0, 0), out var notice));
        // Seven seconds after the epoch the clock part is 0 0 7. The words missing from the table
        // are empty, which leaves just the blanks between the numbers.
        Assert.Equal("until 1970year 1 1 0 0 7", LobbyUnity.NoticeText(notice,
            key => key switch { "PARAM_YEAR" => "year", "UIBT_BILLINGINFO_EXPIRATION_DATE" => "until %s", _ => "" },
            seconds => DateTime.UnixEpoch.AddSeconds(seconds)));
    }

    [Fact]
    public void TheTitleShowsTheVersionInRows()
    {
        // The text shows the version plus 1000 as thousands and rest, so 188 gives 1.188. The last
        // value is 1000 below 2^32 and wraps round to 0.
        Assert.Equal(["Ver 1.188", "Ver 2.234", "Ver 0.000"], new[] { 188u, 1234u, 4_294_966_296u }.Select(v => TitleVersion.Rows(TitleVersion.Text(v))[0]));
        Assert.Equal(3, TitleVersion.Rows(TitleVersion.Text(0)).Length);
        // The offset is 10 less 7 for each row, and a negative count is taken as 0.
        Assert.Equal([10, 3, -4, -11], new[] { -5, 1, 2, 3 }.Select(TitleVersion.TopOffset));
    }
}
