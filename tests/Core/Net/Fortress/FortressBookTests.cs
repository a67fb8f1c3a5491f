/*
 * Feeds packets to a FortressBook and checks what it then knows of owners, countdowns, war states,
 * defenders and structures. Read joins loose parts into one packet whose first byte picks the kind
 * of notice, while Entry and Wait build the repeated pieces of an owner list. Order matters within
 * a test, since a notice works on what earlier ones left; xUnit makes a new instance, and so a new
 * book, for each test. The last two tests check FortressCountdown, which needs no book.
 */
using static ZyrMobile.Tests.Core.Net.GuildTests;

namespace ZyrMobile.Tests.Core.Net.Fortress;

public class FortressBookTests
{
    const uint East = 3, West = 1;

    readonly FortressBook book = new();

    bool Read(params object[] parts) => book.Read(Received.Of(FortressBook.Opcode, Bytes(parts)), out _);

    static byte[] Entry(uint id, string owner, uint? enter = null, uint? heart = null) =>
        Bytes(id, owner, 9u, owner + "'s master", "Come in", 1u, 2u, 3u, Wait(enter), Wait(heart));

    /// <summary>
    /// A known wait is a 1 and four bytes of seconds, an unknown one a single 0, so entries differ
    /// in length.
    /// </summary>
    static byte[] Wait(uint? seconds) => seconds is { } known ? Bytes(1, known) : [0];

    [Fact]
    public void TheListTellsWhoHoldsWhatAndWhenItOpens()
    {
        var list = Bytes(0, 2, Entry(East, "Larks", 90, 2), Entry(West, "Larks"), FortressBook.RequestPeriod, East);
        // One byte short, the list is refused as a whole: not even its complete entries leave an
        // owner behind.
        Assert.False(Read(list[..^1]));
        Assert.Equal(0, book.OwnerCount);
        Assert.True(Read(list));

        Assert.Equal(("Larks", "Larks's master", "Come in"), (book.OwnerOf(East), book.MasterOf(East), book.NoteOf(East)));
        // Guild names are compared with case, and 0 means that no fortress was found.
        Assert.Equal((West, 0u, 0u), (book.FortressOfGuild("Larks"), book.FortressOfGuild("larks"), book.FortressOfGuild("")));
        Assert.Equal((FortressBook.RequestPeriod, East), (book.StateOf(West), book.MyGuildWarFortress));
        Assert.Equal((90u, 2u, 0u), (book.FirstValueOf(East), book.SecondValueOf(East), book.FirstValueOf(West)));

        Assert.True(book.CountDown() && book.CountDown());
        Assert.Equal((88u, 0u), (book.FirstValueOf(East), book.SecondValueOf(East)));

        // One that the next list leaves out has no owner any more.
        Assert.True(Read(0, 1, Entry(East, "Owls"), 0, 0u));
        Assert.Equal((null, "Owls", 0u), (book.OwnerOf(West), book.OwnerOf(East), book.FortressOfGuild("Larks")));
    }

    [Fact]
    public void AWarChangesStatesOwnersAndDefenders()
    {
        Read(FortressBook.WarBegins);
        // The list brings a state of its own, here 0, which replaces the war begun before it; the
        // notices after it add their flags instead.
        Read(0, 1, Entry(East, "Larks"), 0, East);
        Assert.False(book.IsWarRunning(East));
        Read(FortressBook.WarBegins);
        Read(FortressBook.RequestsBegin);
        Assert.Equal(FortressBook.War | FortressBook.RequestPeriod, book.StateOf(East));

        // Guild 0 is not counted, which leaves 5 and 7. The next notice promises three guilds,
        // brings two and changes nothing.
        Assert.True(Read(FortressBook.Defenders, 0u, 3, 0u, 5u, 7u));
        Assert.False(Read(FortressBook.Defenders, 0u, 3, 1u, 2u));
        Assert.Equal((2, true, false), (book.DefenderCount, book.IsDefender(7), book.IsDefender(0)));

        Read(FortressBook.SealsReleased, East);
        Assert.Equal(FortressBook.HeartSeconds, book.SecondValueOf(East));
        Read(FortressBook.Conquered, East, "Owls", "Ben", "Ours", 0u, 0u, 0u, 0u);
        // West is in no list, so its conquest sets a master but no owner.
        Read(FortressBook.Conquered, West, "Owls", "Ben", "Ours", 0u, 0u, 0u, 0u);
        Assert.Equal(("Owls", null, "Ben"), (book.OwnerOf(East), book.OwnerOf(West), book.MasterOf(West)));

        Read(FortressBook.StructureChanged, 0u, 1u, 40u, 3, 0);
        // A structure's state is a ushort (2, 0), and the flag after it tells whether a guild name
        // follows.
        Read(FortressBook.Structures, 0u, 2, 41u, 9u, 100u, 2, 0, 1, "Larks", 42u, 9u, 100u, 1, 0, 0);
        Assert.Equal((3, 2, 1), (book.ZoneState(40), book.ZoneState(41), book.ZoneState(42)));

        Read(FortressBook.WarEnds);
        Assert.Equal((false, 0u, 0u), (book.IsWarRunning(East), book.SecondValueOf(East), book.MyGuildWarFortress));
    }

    [Fact]
    public void TheOwnRankIsReadWhole()
    {
        byte[] told = Bytes(FortressBook.MyGrade, 1u, 12u, 4u);
        Assert.True(FortressCountdown.ReadGrade(Received.Of(FortressBook.Opcode, told), out var kills, out var deaths));
        Assert.Equal((12u, 4u), (kills, deaths));
        Assert.False(FortressCountdown.ReadGrade(Received.Of(FortressBook.Opcode, told[..^1]), out kills, out _));
        Assert.Equal(0u, kills);
    }

    [Fact]
    public void ThePlayerIsToldHowLongItTakes()
    {
        Assert.Equal([true, true, true, false, false, false], from seconds in (uint[])[120, 90, 30, 31, 61, 0] select FortressCountdown.NoticeDue(seconds));
        Assert.Equal("It is allowed to attack Fortress Heart after 90 seconds.", FortressCountdown.Notice(null, heart: true, 90));
        // 125 seconds become 2 minutes and 5 seconds, while 45 gets no minute part.
        Assert.Equal("Fortress name : Hill\nOccupying guild : Larks\nPeriod available of entering the fortress : 2Minute 5Second \nPeriod available of attacking the heart : 45Second ",
            FortressCountdown.FortressTooltip(null, "Hill", "Larks", 125, 45));
        Assert.Equal("Centurion\nCurrent PK number: 12\nCurrent number subject to PK: 4",
            FortressCountdown.GradeTooltip(static key => key == "SN_SKILL_CENTURION" ? "Centurion" : null, 3, 12, 4));
    }
}
