/*
 * Checks all that concerns parties: the packets about members, the board on which parties are
 * looked for, and the rules for the small party window. Packets are written as hex text and turned
 * to bytes by the helpers at the end, with numbers low byte first. Readers fill or change a Party,
 * a list or a PartyMatchState, and many tests go on with the same one, so their steps depend on
 * each other. Packets that cannot be true must fail before they change a party.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public class PartyTests
{
    /// <summary>
    /// All eight flags set, so the record carries each part that a member can have.
    /// </summary>
    const byte Everything = 0xFF;

    [Fact]
    public void AMembersRecordIsReadByteByByte()
    {
        // Flags, id, name, look, level, vitals, region with three short places, world, guild, one unknown byte, two masteries.
        var packet = Packet(
            "FF 07000000 0300 416461 75070000 2A 8A A861 6400 FEFF 2C01 01000100 0200 4F6B 99 01010000 02010000");
        var member = new PartyMember();
        Assert.Equal((PartyFields)Everything, PartyProtocol.ReadMember(packet, member));
        Assert.Equal((7u, "Ada", 0x775u, 42, "Ok", 257u, 258u), (member.Id, member.Name, member.RefObjId, member.Level, member.Guild, member.Mastery1, member.Mastery2));
        Assert.Equal((25000, 100f, -2f, 300f, 65537u), (member.Region, member.X, member.Y, member.Z, member.WorldId));
        // The vitals byte 8A holds two values: the low half A, 10 of 10, is the HP, and the high
        // half 8 is the MP, 0.8.
        Assert.Equal((1f, 0.8f, false), (member.HpFraction, member.MpFraction, member.Dead));
        // Nothing may be left over. In a list the next member starts right here, so a miscounted
        // byte would spoil all that follow.
        Assert.Equal(0, packet.RemainingRead());

        // In dungeons the places are longer.
        packet = Packet("20 0180 A0860100 00000000 60E71600 01000000");
        // The region 0x8001 has its top bit set, so each coordinate takes four bytes instead of
        // two. The flag 20 brings the place alone, which is why the name read before stays.
        PartyProtocol.ReadMember(packet, member);
        Assert.Equal((100000f, 1501024f, "Ada"), (member.X, member.Z, member.Name));
    }

    /// <summary>
    /// Only the low half of the byte tells of life: 0 is dead, even with a full high half, while 1
    /// is alive with an empty bar and 10 is full.
    /// </summary>
    [Theory]
    [InlineData(0xA0, true, 0f)]
    [InlineData(0x01, false, 0f)]
    [InlineData(0x0A, false, 1f)]
    public void AChangeTellsTheDeadFromTheWeak(byte vitals, bool dead, float hp)
    {
        var party = PartyOf(1);
        PartyProtocol.Apply(PartyProtocol.ReadUpdate(Packet($"06 01000000 04 {vitals:X2}")), party, "me");
        // The level is still the 1 from PartyOf, since the flag 04 touches nothing but the vitals.
        Assert.Equal((dead, hp, 1), (party.Members[0].Dead, party.Members[0].HpFraction, party.Members[0].Level));
    }

    [Fact]
    public void ALookAtAPartyTellsItsMembers()
    {
        Assert.Equal([3, 0, .. "Ada"u8], PartyMatchMembersProtocol.Request("Ada").Bytes());
        Assert.Null(PartyMatchMembersProtocol.Request(new string('a', 65)));
        var members = new List<PartyMatchMembersProtocol.Member>();
        // Two are whole, the third is cut short.
        Assert.True(PartyMatchMembersProtocol.Read(Packet("0C 0300 416461 01 2A 01010000 02020000 0000 00 01 00000000 00000000 0300 4164"), members));
        // The third name claims three bytes and has two. It is dropped and the read still succeeds
        // with the members before it.
        Assert.Equal([new("Ada", 1, 42, 257, 514), new("", 0, 1, 0, 0)], members);
        Assert.False(PartyMatchMembersProtocol.Read(Packet(""), members));
        Assert.Empty(members);
    }

    [Fact]
    public void AWholeDescriptionReplacesThePartyAndAPartialOneMeetsIt()
    {
        var party = PartyOf(1, 2);
        // The leading 03 marks a whole description, with leader and settings, so members 1 and 2
        // go. Of the settings byte FD only the low bits are kept, which gives 5.
        Assert.True(PartyProtocol.ReadInfo(Packet("03 09000000 05000000 FD 02 10 05000000 10 06000000"), party));
        Assert.Equal((9u, 5u, 5), (party.Number, party.LeaderId, party.Settings));
        Assert.Equal([5u, 6u], party.Members.Select(member => member.Id));

        // A partial one starts with 02 and has no leader or settings, so those stay. Member 5 is
        // named again and moves behind 6, then 7 is added.
        Assert.False(PartyProtocol.ReadInfo(Packet("02 09000000 02 10 05000000 10 07000000"), party));
        Assert.Equal([6u, 5u, 7u], party.Members.Select(member => member.Id));
        Assert.Equal(5u, party.LeaderId);
    }

    /// <summary>
    /// The third row names only four members, but with the five already there that makes nine. The
    /// last two fail in a name: one is too long to be believed, the other longer than the bytes
    /// left.
    /// </summary>
    [Theory]
    [InlineData("02 09000000 09", "0x3065 lists 9 party members")]
    [InlineData("02 09000000 02 10 05000000 10 05000000", "0x3065 lists member 5 twice")]
    [InlineData("02 09000000 04 10 0A000000 10 0B000000 10 0C000000 10 0D000000", "0x3065 makes more than 8 party members")]
    [InlineData("03 09000000 05000000 07 01 11 05000000 FF00", "party member name of 255 bytes")]
    [InlineData("03 09000000 05000000 07 01 11 05000000 0500 41", "party member name runs past the packet")]
    public void AnImpossibleDescriptionChangesNothing(string bytes, string complaint)
    {
        var party = PartyOf(1, 2, 3, 4, 5);
        Assert.Equal(complaint, Assert.Throws<FormatException>(() => PartyProtocol.ReadInfo(Packet(bytes), party)).Message);
        // The number is still 0 though the packets say 9, so all of a description has to be read
        // and checked before any of it is taken over.
        Assert.Equal((5, 0u), (party.Members.Count, party.Number));
    }

    [Fact]
    public void MembersComeLeadAndGo()
    {
        var party = PartyOf(1, 2);
        Assert.Equal("Ada", Change("02 11 03000000 0300 416461 75070000")!.Name);
        Change("09 03000000");
        Assert.Equal("Ada", party.Leader!.Name);
        // The member who left is handed back, so his name can still be told after he is off the
        // list.
        Assert.Equal("Ada", Change("03 03000000 02")!.Name);
        Assert.Equal(2, party.Members.Count);

        // Without an id of mine my name tells who I am.
        Change("03 01000000 04");
        Assert.False(party.Exists);

        // Somebody else may write it in other letters.
        party = PartyOf(1, 2);
        Change("02 11 04000000 0700 504C4159455231 75070000");
        Change("03 01000000 04");
        // Now member 4 carries my name letter for letter and goes before Player1, so the leaving
        // of member 1 is somebody else's.
        Assert.True(party.Exists);
        Change("03 04000000 04");
        Assert.False(party.Exists);

        party = PartyOf(1, 2, 3, 4, 5, 6, 7, 8);
        // A ninth member is refused, while number 8 below is in the party already and takes no new
        // place.
        Assert.Throws<FormatException>(() => Change("02 10 09000000"));
        Change("02 10 08000000");
        Assert.Equal(8, party.Members.Count);
        Change("01 0000");
        Assert.False(party.Exists);

        // It works on the variable party itself, so after each new assignment above the changes go
        // to the new party.
        PartyMember? Change(string bytes) => PartyProtocol.Apply(PartyProtocol.ReadUpdate(Packet(bytes)), party, "PLAYER1");
    }

    [Fact]
    public void RequestsHaveTheirBytes()
    {
        Assert.Equal("04-03-02-01-07", Bytes(PartyProtocol.Create(0x01020304, 7)));
        Assert.Equal("01-01", Bytes(PartyProtocol.AnswerParty(PartyProtocol.QuestionJoinParty, accept: true)));
        // A refusal carries its reason in two bytes, and the reason differs by question: 0x2C17
        // for joining a party, 0x2C0C for a new one.
        Assert.Equal("02-17-2C", Bytes(PartyProtocol.AnswerParty(PartyProtocol.QuestionJoinParty, accept: false)));
        Assert.Equal("02-0C-2C", Bytes(PartyProtocol.AnswerParty(PartyProtocol.QuestionNewParty, accept: false)));
        Assert.Equal("01-00", Bytes(PartyProtocol.AnswerOther(accept: false)));
        var entry = new PartyMatchEntry { Number = 9, Settings = 3, Purpose = 1, MinLevel = 10, MaxLevel = 20, Title = "a\nb" };
        // The line break in the title goes out as a space, 20, so the length stays 3.
        Assert.Equal("09-00-00-00-00-00-00-00-03-01-0A-14-03-00-61-20-62", Bytes(PartyProtocol.MatchRegister(entry, modify: true)));
        // A new entry has no number yet, so 0 is sent in place of the 9. The first 11 characters
        // are four bytes with their dashes.
        Assert.Equal("00-00-00-00", Bytes(PartyProtocol.MatchRegister(entry, modify: false))[..11]);
        Assert.Equal("01-00-00-00-02-00-00-00-02", Bytes(PartyProtocol.MatchJoinAnswer(1, 2, PartyProtocol.AnswerNoReply)));
    }

    [Fact]
    public void APageOfPartiesShowsMineApart()
    {
        const string mine = "07000000 00000000 0200 4D65 01 02 03 00 01 14 0000", other = "08000000 00000000 0300 416461 00 05 04 03 05 0A 0400 486F0A21";
        var page = PartyProtocol.ReadMatchPage(Packet($"01 03 02 03 {mine} {other} {mine}"), out _)!;
        var state = new PartyMatchState();
        state.Take(page, "Me");
        Assert.Equal((3, 2, 7u), (state.PageCount, state.Page, state.Mine!.Number));
        // The page lists my entry twice; neither copy may show up among the others.
        var foreign = Assert.Single(state.Others);
        // A line break would cover the rows below.
        Assert.Equal(("Ada", "Ho !", 4, true), (foreign.Leader, foreign.Title, foreign.MaxMembers, foreign.IsJobPurpose));

        // The last 13 characters of the entry, its title and length, are replaced by a title of
        // 300 bytes, 2C01.
        var endless = $"{other[..^13]}2C01 {string.Concat(Enumerable.Repeat("61", 300))}";
        var titles = PartyProtocol.ReadMatchPage(Packet($"01 03 02 02 {endless} {other}"), out _)!.Entries.Select(static entry => entry.Title).ToArray();
        // The long title is cut, but all its 300 bytes are still passed over, or the next entry
        // would be read from the wrong place.
        Assert.Equal((PartyProtocol.MaxTitleBytes, "Ho !"), (titles[0].Length, titles[1]));

        // Whoever asks him needs his name as the server wrote it.
        var written = new Packet(1);
        written.WriteAscii(PartyProtocol.ReadMatchPage(Packet($"01 03 02 01 {other.Replace("416461", "418161", StringComparison.Ordinal)}"), out _)!.Entries[0].Leader);
        // The byte 81 must come through reading and writing unchanged, or the server would not
        // find the name.
        Assert.Equal([3, 0, 0x41, 0x81, 0x61], written.GetBytes());

        // Until the next page is there, whoever keeps my entry up needs no second one.
        state.Asked();
        Assert.Equal((null, 7u), (state.Mine, state.MyNumber));
        state.Take(new(1, 0, [page.Entries[1], page.Entries[0]]), "Me");
        // This page has the entry led by "Me" in second place, and there it counts as one of the
        // others: two of them, and no number of mine.
        Assert.Equal((null, 0u, 2), (state.Mine, state.MyNumber, state.Others.Count));

        Assert.Null(PartyProtocol.ReadMatchPage(Packet("02 1C2C"), out var refused));
        Assert.Equal("UIIT_MSG_PARTYERR_CANT_FIND_PARTY", PartyProtocol.ErrorKey(refused));
        // Five entries are promised, but one without name and title takes 18 bytes, so 80 bytes
        // end within the fifth. Unlike the list of members, a page cut short is refused as a
        // whole.
        Assert.Throws<FormatException>(() => PartyProtocol.ReadMatchPage(Packet("01 01 00 05 " + string.Concat(Enumerable.Repeat("00", 80))), out _));
    }

    /// <summary>
    /// Ranges need only overlap: 35 to 50 finds the party of 30 to 40 and the one of 1 to 110.
    /// Purpose 4 asks for any, and empty texts set no limit. A lowest level above the highest makes
    /// the search fail, written here as -1.
    /// </summary>
    [Theory]
    [InlineData("", "", 4, 3)]
    [InlineData("35", "50", 4, 2)]
    [InlineData("41", "50", 4, 1)]
    [InlineData("0", "256", 1, 1)]
    [InlineData("50", "40", 4, -1)]
    public void PartiesAreFoundByLevelAndPurpose(string min, string max, byte purpose, int found)
    {
        PartyMatchEntry[] rows =
        [
            new() { MinLevel = 30, MaxLevel = 40 }, new() { MinLevel = 1, MaxLevel = 20, Purpose = 1 }, new() { MinLevel = 1, MaxLevel = 110, Purpose = 2 },
        ];
        List<PartyMatchEntry> result = [];
        Assert.Equal(found >= 0, PartyMatchRules.Search(rows, "", purpose, min, max, result));
        Assert.Equal(Math.Max(found, 0), result.Count);
    }

    [Fact]
    public void PartiesAreAskedOneAfterTheOther()
    {
        var rows = Enumerable.Range(1, 15).Select(i => new PartyMatchEntry { Number = (uint)i, Race = (byte)(i % 2), Settings = 3, MinLevel = 5, MaxLevel = 9 }).ToArray();
        List<uint> numbers = [];
        PartyMatchRules.AutoCandidates(rows, 0, PartyMatchRules.RaceAny, 3, 9, numbers);
        // All 15 fit, but no more than ten are taken.
        Assert.Equal(10, numbers.Count);
        PartyMatchRules.AutoCandidates(rows, 0, 1, 3, 9, numbers);
        // The odd numbers from 1 to 15 are eight. The list is filled anew by each call, or the ten
        // from before would still be in it.
        Assert.Equal(8, numbers.Count);
        PartyMatchRules.AutoCandidates(rows, 0, 1, 3, 10, numbers);
        Assert.Empty(numbers);

        var state = new PartyMatchState();
        Assert.True(state.StartAuto([4, 5]));
        // The parts are worked out from left to right. The search is still active after the last
        // number was given, and ends only when the next call finds none and returns 0.
        Assert.Equal((4u, 5u, true, 0u, false), (state.NextAuto(), state.NextAuto(), state.AutoActive, state.NextAuto(), state.AutoActive));
    }

    [Fact]
    public void OnlyADefaultTitleFollowsThePurpose()
    {
        string[] defaults = ["Hunt", "Quest", "Trade"];
        Assert.Equal("Quest", PartyMatchRules.FollowDefaultTitle("Hunt", defaults, 1));
        Assert.Equal("Trade", PartyMatchRules.FollowDefaultTitle("", defaults, 2));
        // A title that is not one of the defaults was typed by the player and must not be
        // overwritten.
        Assert.Equal("Mine", PartyMatchRules.FollowDefaultTitle("Mine", defaults, 1));
        // Reading skips leading spaces and stops at the first character that is no digit; a number
        // too big is held at the largest int.
        Assert.Equal((-12, int.MaxValue), (PartyMatchRules.Wtol("  -12ab"), PartyMatchRules.Wtol("99999999999")));
    }

    /// <summary>
    /// The distance comes squared, so 360,000 stands for 600 and 810,000 for 900. Level 5 is the
    /// highest, even at infinity, and a distance that is not a number counts as near. Without
    /// sharing there is nothing to lose, so the level is 0.
    /// </summary>
    [Theory]
    [InlineData(359_999, true, 0)]
    [InlineData(360_000, true, 1)]
    [InlineData(810_000, true, 4)]
    [InlineData(float.PositiveInfinity, true, 5)]
    [InlineData(float.NaN, true, 0)]
    [InlineData(2_000_000, false, 0)]
    public void WhoIsTooFarSharesNothing(float distanceSquared, bool shared, int level) =>
        Assert.Equal(level, QuickPartyRules.FarLevel(distanceSquared, shared));

    [Fact]
    public void TheBoardHasItsPlaces()
    {
        QuickPartyRules.ViewerCell(7, lower: true, 8, out var x, out var y);
        Assert.Equal((15, 47), (x, y));
        Assert.True(QuickPartyRules.Cell(7, out var column, out var row));
        // There are four cells to a row, so 7 is column 3 of row 1, and 8 is the first number off
        // the board.
        Assert.Equal((3, 1), (column, row));
        Assert.False(QuickPartyRules.Cell(8, out _, out _));
        Assert.Equal((227, 198), (QuickPartyRules.WindowHeight(buffs: true), QuickPartyRules.WindowHeight(buffs: false)));
        // The window is kept on the screen: 600 − 227 = 373 is the lowest its top may be, and 10
        // the highest.
        Assert.Equal((373f, 10f), (QuickPartyRules.WindowTop(500, 227, 600, 10), QuickPartyRules.WindowTop(5, 227, 600, 10)));
        Assert.Equal(129.6f, QuickPartyRules.CollapsedPillTop(buffs: true), 3);

        QuickPartyRules.Orbit(0, 0.2f, 0, 6.5f, out var offset, out var up);
        Assert.Equal((-6.5f * MathF.Sin(0.2f), -6.5f * MathF.Cos(0.2f)), (offset.X, offset.Z));
        Assert.Equal(System.Numerics.Vector3.UnitY, up);

        var party = PartyOf(1, 2, 3);
        Assert.False(QuickPartyRules.Swap(party, 1, 1) || QuickPartyRules.Swap(party, 1, 9));
        Assert.True(QuickPartyRules.Swap(party, 1, 3));
        // The two members trade places and the one between stays. The same id twice, or one not in
        // the party, changes nothing.
        Assert.Equal([3u, 2u, 1u], party.Members.Select(member => member.Id));
    }

    /// <summary>
    /// The level repeats the id, and the names follow one pattern; tests above rely on both, such
    /// as Player1 against PLAYER1.
    /// </summary>
    static Party PartyOf(params uint[] ids)
    {
        var party = new Party();
        party.Members.AddRange(ids.Select(id => new PartyMember { Id = id, Name = $"Player{id}", Level = (byte)id }));
        return party;
    }

    /// <summary>
    /// Spaces only part the fields for the eye. The opcode is the same for updates, pages and
    /// member lists too, so these tests say nothing about opcodes.
    /// </summary>
    static Packet Packet(string hex) => Received.Of(PartyProtocol.Info, Convert.FromHexString(hex.Replace(" ", "")));

    static string Bytes(Packet packet) => BitConverter.ToString(packet.Bytes());
}
