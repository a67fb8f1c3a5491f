/*
 * Checks how achievement and title packets are read, and how the player's book changes when their
 * updates are applied. Raw bytes go through ReadAchievements and ReadTitles in the first test. The
 * other book tests build update objects by hand and pass them through the two Apply helpers, which
 * add the shared reference tables. Those tables are parsed once from small tab-separated rows,
 * while the book is new for each test, so the order of updates matters only within one test.
 */
using System.Text;
using static ZyrMobile.Net.AchievementProtocol;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the server counts for a player, and the titles that come of it.</summary>
public sealed class AchievementTests
{
    /// <summary>
    /// A leading 0 puts a row out of service, as with achievement 7 and its step 60. The sixth
    /// column is the group that DoneShare counts by: 1 for achievement 5, 5 for achievement 6. The
    /// row for 8 breaks off after its id.
    /// </summary>
    static readonly AchievementRefs refs = AchievementRefs.Parse(
        Table("1\t5\t\tWOLVES\tREWARD\t1\t\t\t", "1\t6\t\tFAIR\tREWARD\t5\t\t\t", "0\t7\t\tOLD\t\t1\t\t\t", "1\t8"),
        Table("50\t5\t\tBITE\t\t\t10", "51\t5\t\tHOWL\t\t\t3", "60\t7\t\tOLD\t\t\t1"),
        Table("1\t1\t\tOWN\t1\t0", "1\t2\t\tHUNTER\t3\t5"));

    readonly AchievementBook book = new();

    [Fact]
    public void ListsKeepWhatIsWhole()
    {
        // Seventeen bytes: id 5, done, not active, one step, then step id 50, count 4 and its done
        // flag. The packet promises three entries; the second lacks its last byte and stays
        // without its step, and the third is dropped.
        byte[] entry = [5, 0, 0, 0, 1, 0, 1, 0, 50, 0, 0, 0, 4, 0, 0, 0, 1];
        var update = ReadAchievements(Received.Of(Achievements, [0, 0, 3, 0, 0, 0, .. entry, .. entry[..^1]]))!;
        Assert.Equal([(5u, true, false, 1), (5u, true, false, 0)], update.List.Select(static each => (each.Id, each.Done, each.Active, each.Quests.Count)));
        Assert.Equal(new Quest(50, 4, true), update.List[0].Quests[0]);
        Assert.Empty(ReadAchievements(Received.Of(Achievements, 0, 0))!.List);
        Assert.Null(ReadAchievements(Received.Of(Achievements, 1, 0, 5, 0, 0, 0, 1)));
        // More steps than count are read over.
        byte[] many = [5, 0, 0, 0, 1, 1, 70, 0, .. new byte[70 * 9]];
        update = ReadAchievements(Received.Of(Achievements, [0, 0, 2, 0, 0, 0, .. many, .. entry]))!;
        Assert.Equal([MaxQuests, 1], update.List.Select(static each => each.Quests.Count));

        // Only the first title has a text.
        var titles = ReadTitles(Received.Of(Titles, 0, 0, 9, 0, 0, 0, 2, 0, 0, 0, 1, 1, 0, 0, 0, 0, 2, 0, (byte)'H', 0xE9, 1, 0))!;
        Assert.Equal([new Title(2, true, ""), new Title(1, false, "Hé")], titles.List);
        Assert.Null(ReadTitles(Received.Of(Titles, 0, 0)));
        // A text length of 129 is refused although all its bytes are there.
        Assert.Null(ReadTitles(Received.Of(Titles, [4, 0, 129, 0, .. new byte[129]])));
    }

    [Fact]
    public void DoneAchievementsAndStepsAreToldOnce()
    {
        Assert.Equal(default, Apply(new AchievementUpdate(OpOne) { Id = 5, Done = false, Active = true }));
        // The update carried no steps, so the book took them from the reference table.
        Assert.Equal([50u, 51u], book.Find(5)!.Quests.Select(static quest => quest.Id));
        var step = new Quest(50, 4, false);
        Assert.Equal((5u, step), Apply(new AchievementUpdate(OpQuest) { Id = 5, Quest = step }).Progress);
        Assert.Null(Apply(new AchievementUpdate(OpQuest) { Id = 5, Quest = step with { Id = 99 } }).Progress);
        Assert.Equal(5u, Apply(new AchievementUpdate(OpOne) { Id = 5, Done = true }).CompletedId);
        // One that comes as done was so before; unknown ones and those out of service don't come at all.
        Assert.Equal(0u, Apply(new AchievementUpdate(OpOne) { Id = 6, Done = true }).CompletedId);
        Apply(new AchievementUpdate(OpOne) { Id = 7 });
        Assert.Equal(2, book.Entries.Count);
        // Group 0 counts all entries, group 5 holds only achievement 6, and an empty group gives 0
        // of 0.
        Assert.Equal(((2, 2), (1, 1), (0, 0)), (book.DoneShare(refs, 0), book.DoneShare(refs, 5), book.DoneShare(refs, 3)));
        Apply(new AchievementUpdate(OpRemoved) { Id = 5 });
        Assert.Null(book.Find(5));
    }

    [Fact]
    public void ThePlayerWearsOneTitleOrNone()
    {
        Apply(new TitleUpdate(OpList) { List = { new(1, false, "Queen"), new(2, true, ""), new(3, true, "") } });
        Assert.Equal("hunter", Worn());
        Apply(new TitleUpdate(OpTitleActive) { Id = 1 });
        Apply(new TitleUpdate(OpTag) { Tag = "King" });
        Assert.Equal(("King", false), (Worn(), book.FindTitle(2)!.Value.Active));
        // Without an id the update takes off whatever title is worn.
        Apply(new TitleUpdate(OpTitleActive));
        Assert.Equal("none", Worn());
        Apply(new TitleUpdate(OpOne) { One = new(2, true, "") });
        Apply(new TitleUpdate(OpOne) { One = new(2, false, "") });
        Assert.Equal("none", Worn());
        var places = new List<int>();
        // Title 2 is the one in group 3, and 1 is its place in the list, not its id.
        book.Filtered(refs, ofTitles: true, 3, places);
        Assert.Equal([1], places);
        // A fresh achievement list empties the titles too.
        Apply(new AchievementUpdate(OpList));
        Assert.Empty(book.Titles);

        string Worn() => book.CurrentText(refs, static key => key.ToLowerInvariant(), "none");
    }

    [Fact]
    public void ProgressNamesTheStep() => Assert.Equal("Hunter - Wolves: (3/1,000)", ProgressLine("%s - %s: (%d/%d)", "Hunter", "Wolves", 3, 1000));

    AchievementBook.Effect Apply(AchievementUpdate update) => book.Apply(refs, update);
    void Apply(TitleUpdate update) => book.Apply(refs, update);
    static byte[] Table(params string[] lines) => Encoding.ASCII.GetBytes(string.Join('\n', lines));
}
