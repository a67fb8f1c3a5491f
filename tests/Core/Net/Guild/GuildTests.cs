/*
 * Checks how guild packets change one Guild object: the whole guild, its union, single updates
 * with the news they make, and votes; besides these, the storage answer, settings, keeper's menu
 * and name colours. Bytes builds the packet bodies, Info is a complete guild that tests read in
 * first, and Apply puts an update on top, with Rowan as the player. xUnit gives each test a fresh
 * guild and news, but within a test the steps build on each other, so their order matters.
 */
using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public class GuildTests
{
    const uint Rowan = 7, Ella = 8;

    readonly ZyrMobile.Net.Guild guild = new();
    readonly GuildNews news = new();

    // Laid out by hand: the parts in their order, numbers with the lowest byte first, texts behind their length.
    internal static byte[] Bytes(params object[] parts)
    {
        // The type picks the width: an int is cut to one byte and a uint takes four, so a
        // forgotten u shifts all that follows. A ushort throws; write its two bytes instead.
        var bytes = new List<byte>();
        foreach (var part in parts)
            bytes.AddRange(part switch
            {
                byte[] raw => raw,
                string text => [(byte)text.Length, 0, .. Encoding.Latin1.GetBytes(text)],
                uint number => BitConverter.GetBytes(number),
                int one => [(byte)one],
                byte one => [one],
                _ => throw new ArgumentException(part.GetType().Name),
            });
        return [.. bytes];
    }

    static byte[] Member(uint id, string name, int rank, int offline = 0) =>
        Bytes(id, name, rank, 40, 1200u, 3u, 300u, 2u, 1u, "Baker", 14717u, 4, offline);

    /// <summary>
    /// The third member repeats Rowan's id, and the tail behind the members is the running vote,
    /// number 33.
    /// </summary>
    static readonly byte[] Info =
        Bytes(5u, "Larks", 2, 700u, "Hello", "Meet at the mill", 9u, 0, 3, Member(Rowan, "Rowan", 0), Member(Ella, "Ella", 10, offline: 1),
            Member(Rowan, "Twin", 10), 1, 33u, 0, 60000u);

    static Packet Data(byte[] bytes) => Received.Of(GuildProtocol.InfoData, bytes);

    bool Apply(params object[] parts) => GuildProtocol.TryApplyUpdate(Received.Of(GuildProtocol.Update, Bytes(parts)), guild, "Rowan", news);

    [Fact]
    public void UsesOfPointsAreToldInBothSpellingsOfTheGamesTexts() =>
        Assert.Equal("Ada: 40 for Growth", GuildKeeperProtocol.GpRow("%S: %d for %s", new() { Name = "Ada", Gp = 40 }, "Growth"));

    [Fact]
    public void AWholeGuildIsRead()
    {
        Assert.True(GuildProtocol.TryReadInfo(Data(Info), guild));

        Assert.Equal((true, 5u, "Larks", 2, 700u, "Meet at the mill"), (guild.Exists, guild.Id, guild.Name, guild.Level, guild.GatheredSp, guild.NoticeText));
        // Twin has Rowan's id and is dropped; the first with an id stays.
        Assert.Equal(["Rowan", "Ella"], guild.Members.Select(member => member.Name));
        Assert.True(guild.IsMaster("ROWAN"));
        Assert.Equal((1200u, 300u, "Baker", 4, false), (guild.Find(Ella)!.Contribution, guild.Find(Ella)!.Record48, guild.Find(Ella)!.GrantName, guild.Find(Ella)!.SiegePosition, guild.Find(Ella)!.Online));
        Assert.Equal(33u, GuildKeeperProtocol.MasterVote(guild)!.Id);

        // Rowan's record runs from byte 47 to 93, so 100 bytes hold it whole and just 7 bytes of
        // Ella's. The read fails but keeps the member that was complete.
        Assert.False(GuildProtocol.TryReadInfo(Data(Info[..100]), guild));
        Assert.Equal(["Rowan"], guild.Members.Select(member => member.Name));
        // Without a name nothing was told.
        Assert.False(GuildProtocol.TryReadInfo(Data(Info[..5]), guild));
        Assert.Equal(("Larks", 1), (guild.Name, guild.Members.Count));
    }

    [Fact]
    public void TheUnionStaysWithItsGuild()
    {
        GuildProtocol.TryReadInfo(Data(Info), guild);
        Assert.True(GuildProtocol.TryReadUnion(Received.Of(GuildProtocol.UnionInfo,
            Bytes(2u, 1u, 5u, 2, 5u, "Larks", 2, "Rowan", 14717u, 3, 6u, "Owls", 3, "Ben", 14717u, 9)), guild));
        Assert.Equal(new UnionButtons(true, true, true), UnionProtocol.Buttons(guild, "Rowan"));
        Assert.Equal(default, UnionProtocol.Buttons(guild, "Ella"));

        // Reading the same guild again keeps its union. Below, the same bytes with id 77 in front
        // are another guild, which isn't in a union.
        GuildProtocol.TryReadInfo(Data(Info), guild);
        Assert.Equal(2, guild.Union.Count);
        Assert.True(Apply(14, 4, 6u, "Ann", 14718u));
        Assert.Equal(("Ann", 14718u), (guild.FindUnionGuild(6)!.MasterName, guild.FindUnionGuild(6)!.MasterRefObjId));
        // Guild 5 is the player's own, so the guild is out of the union, though UnionId still
        // holds 2.
        Assert.True(Apply(18, 1, 5u));
        Assert.False(guild.InUnion);
        Assert.Equal(2u, guild.UnionId);

        GuildProtocol.TryReadUnion(Received.Of(GuildProtocol.UnionInfo, Bytes(2u, 1u, 6u, 1, 6u, "Owls", 3, "Ben", 14717u, 9)), guild);
        GuildProtocol.TryReadInfo(Data(Bytes(77u, Info[4..])), guild);
        Assert.False(guild.InUnion);
    }

    [Fact]
    public void TellsWhatChanges()
    {
        GuildProtocol.TryReadInfo(Data(Info), guild);
        (object[] Update, string[] Told)[] cases =
        [
            ([2, Member(9, "Finn", 10, offline: 1)], []),
            ([6, 9u, 2, 0], ["[%s]has joined your guild. Finn"]),
            ([6, 9u, 2, 0], []),
            ([6, 9u, 2, 1], ["Guild member [%s]has logged off. Finn"]),
            ([22, 2, 2, 9u, 0, Ella, 0], ["Guild member [%s]has logged on. Finn", "Guild member [%s]has logged on. Ella"]),
            ([5, 20, 3, "New", "Text"], ["Guild level has been increased to %d. 3", "Guild notice has been refreshed. "]),
            ([20, 1, Ella, 31u], []),
            ([3, Ella, 2], ["[%s]has been banned from the guild Ella"]),
            ([50, 0, "Owls"], ["[%s]guild refused to participate in the war. Owls"]),
            ([99], []),
        ];
        // Each case starts from the guild the last one left, and news holds just what the latest
        // update told. Finn is added offline and silently; the first login counts as joining, the
        // same again tells nothing, and the one after the logoff is a login. Mask 20 is 4 + 16,
        // level and notice. Kind 99 is unknown and still counts as applied.
        foreach (var (update, told) in cases)
        {
            Assert.True(Apply(update));
            Assert.Equal(told, Enumerable.Range(0, news.Count).Select(i => $"{news[i].Fallback} {news[i].Arg1}"));
        }
        Assert.Equal((3, "New", "Rowan Finn"), (guild.Level, guild.NoticeTitle, string.Join(' ', guild.Members.Select(member => member.Name))));

        // Cut short, a change doesn't happen.
        Assert.False(Apply(5, 16, "Half"));
        Assert.False(Apply(20, 200, Ella, 31u));
        Assert.Equal("New", guild.NoticeTitle);

        Assert.True(Apply(3, Rowan, 2));
        Assert.True(news.LeftGuild);
        Assert.False(guild.Exists);
    }

    [Fact]
    public void LongTextsAndListsAreCutToWhatTheServerTakes()
    {
        var notice = GuildProtocol.SetNotice(new('t', 200), new('x', 2000)).GetBytes();
        // Title and text are cut to 127 and 1023 bytes, each behind a two-byte length. Below, 300
        // permissions are cut to 255, the most that a count of one byte can tell.
        Assert.Equal(2 + 127 + 2 + 1023, notice.Length);
        Assert.Equal(1 + (255 * 8), GuildProtocol.SetPermissions(new (uint, uint)[300]).GetBytes().Length);
        Assert.Equal([2, 0x16, 0x4C], GuildProtocol.AnswerInvite(false).GetBytes());
    }

    [Fact]
    public void TheServerSetsTheLimits()
    {
        static GuildSettings With(string key, string value) => GuildSettings.From(new([new(key, value)]));

        Assert.Equal([0, 15, 20, 25, 35, 50, 0], Enumerable.Range(0, 7).Select(GuildSettings.Stock.MaxMembers));
        // A value of 51 for level 3 isn't lowered to 50 but dropped, which leaves the stock 25.
        Assert.Equal(25, With("GUILD_LV3_MAX_MEMBER_COUNT", "51").MaxMembers(3));
        Assert.Equal(50, With("GUILD_LV3_MAX_MEMBER_COUNT", "50").MaxMembers(3));
        Assert.Equal(0, With("GUILD_ALLOWED_MEMBERS_FOR_UNION_CHAT_COUNT", "0").UnionChatHoldersLimit);
        Assert.All([" 1", "TRUE"], value => Assert.True(With("GUILD_ALLOW_MEMBER_TO_MODIFY_GRANTNAME", value).MembersOwnGrantName));
        Assert.All(["2", "yes", ""], value => Assert.False(With("GUILD_ALLOW_MEMBER_TO_MODIFY_GRANTNAME", value).MembersOwnGrantName));
    }

    [Fact]
    public void AKeeperOffersWhatTheMemberMayDo()
    {
        var options = new List<byte>();
        foreach (var (inGuild, master, voting, expected) in new (bool, bool, bool, byte[])[]
            { (false, false, false, [18]), (true, false, true, [28, 26, 29, 67]), (true, true, false, [23, 20, 24, 27, 25, 29, 67]) })
        {
            // The list is reused, so Options has to empty it first.
            GuildKeeperProtocol.Options(inGuild, master, voting, options);
            Assert.Equal(expected, options);
        }
    }

    [Fact]
    public void VotesAreCounted()
    {
        GuildProtocol.TryReadInfo(Data(Info), guild);
        var vote = GuildKeeperProtocol.MasterVote(guild)!;
        bool News(params object[] parts) => GuildKeeperProtocol.TryReadVoteNews(Received.Of(GuildKeeperProtocol.VoteNewsOp, Bytes(parts)), guild, out _);

        // No candidates are known yet, so this is accepted but counts for nobody.
        Assert.True(News(4, 33u, 255, 0, 0));
        Assert.True(GuildKeeperProtocol.TryReadVoteInfo(Received.Of(GuildKeeperProtocol.VoteInfoResponse, Bytes(1, 33u, 119999u, 2, Rowan, 0, Ella, 255)), guild, out var ok, out _, out _));
        Assert.True(ok);
        // 119999 is one short of two minutes at 60000 each and gives 1, so the rest is dropped.
        Assert.Equal(1u, GuildKeeperProtocol.MinutesLeft(vote.Value));
        // A vote moves from one place to another, and 255 or a place out of range stands for
        // nobody. Starting from 0 and 255, the first gives Rowan 1, the second takes it back and
        // leaves Ella at the cap of 255, and the third takes one from Ella: 0 and 254.
        Assert.True(News(4, 33u, 255, 0, 0));
        Assert.True(News(4, 33u, 0, 1, 0));
        Assert.True(News(4, 33u, 1, 9, 0));
        Assert.Equal([0, 254], vote.Candidates.Select(candidate => (int)candidate.Votes));
        Assert.False(GuildKeeperProtocol.TryReadVoteInfo(Received.Of(GuildKeeperProtocol.VoteInfoResponse, Bytes(1, 34u, 5u, 0)), guild, out _, out _, out _));
        Assert.True(News(3, 33u, 1, Ella));
        Assert.False(GuildKeeperProtocol.VoteRunning(guild));
    }

    [Fact]
    public void AStorageThatSomebodyUsesNamesHim()
    {
        static (bool, bool, ushort, string) Open(params object[] parts) =>
            (GuildKeeperProtocol.TryReadStorageOpen(Received.Of(GuildKeeperProtocol.StorageOpenResponse, Bytes(parts)), out var ok, out var error, out var user), ok, error, user);

        Assert.Equal((true, true, (ushort)0, ""), Open(1));
        // The code is 0x4C48, low byte first. A name has to follow it, so the same answer without
        // one fails below.
        Assert.Equal((true, false, GuildKeeperProtocol.ErrorStorageInUse, "Ella"), Open(2, 0x48, 0x4C, "Ella"));
        Assert.False(Open(2, 0x48, 0x4C).Item1);
    }

    [Fact]
    public void EveryGuildInSightHasOneColour()
    {
        var colors = new GuildNameColors { IsUnion = name => name == "Owls", IsAtWar = name => name == "Rats" };

        Assert.Equal(GuildNameColors.Union, colors.Set(1, "Owls", false));
        Assert.Equal(GuildNameColors.AtWar, colors.Set(2, "Rats", false));
        // Marks Larks as the player's own guild, so the next holder is Mine without the flag.
        Assert.Equal(GuildNameColors.Mine, colors.Set(3, "Larks", true));
        Assert.Equal(GuildNameColors.Mine, colors.Set(4, "Larks", false));
        colors.Set(4, "Rats", false);
        colors.Set(4, "Rats", false);
        colors.IsAtWar = null;
        // Colours are kept, not worked out on each call: with IsAtWar gone, Rats stays AtWar until
        // Recolor.
        Assert.Equal(GuildNameColors.AtWar, colors.ColorOf(4));
        colors.Recolor(3);
        Assert.Equal((GuildNameColors.Other, GuildNameColors.Mine), (colors.ColorOf(4), colors.ColorOf(3)));

        colors.HoldForFortress(1, "Rats");
        // Holders 1 and 3 stay, with Owls and Larks. Rats remains as the third entry only through
        // the fortress, and goes when that is released.
        colors.Prune(uid => uid is 1 or 3);
        Assert.Equal((3, 2), (colors.EntryCount, colors.HolderCount));
        colors.ReleaseFortresses();
        Assert.Equal((2, 0), (colors.EntryCount, colors.FortressHolderCount));
    }

    [Fact]
    public void FortressesNameTheirGuilds()
    {
        static bool Read(List<(uint, string)> into, params object[] parts) => GuildNameColors.ReadOccupiers(Received.Of(0x385F, Bytes(parts)), into, out _);

        var found = new List<(uint, string)>();
        // The 1 behind the twelve bytes brings one number, 9u, while the 0 at Rats brings none.
        // The last five bytes belong to the packet, so without them the read fails.
        object[] all = [0, 2, 3u, "Owls", 0u, "", "Ben", new byte[12], 1, 9u, 0, 4u, "Rats", 0u, "", "", new byte[12], 0, 0, new byte[5]];
        Assert.True(Read(found, all));
        Assert.False(Read(found, all[..^1]));
        Assert.True(Read(found, 8, 5u, "Larks", "", "", new byte[16]));
        Assert.False(Read(found, 1, 5u));
        // Reads add to the list, and the two that failed left nothing in it.
        Assert.Equal([(3u, "Owls"), (4u, "Rats"), (5u, "Larks")], found);
    }
}
