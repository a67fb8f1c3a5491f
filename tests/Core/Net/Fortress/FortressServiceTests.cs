/*
 * Follows the talk with the people of a fortress from the offered line to the packet and back.
 * FortressTalk builds lines from the context, FortressClicks turns a chosen line into an action
 * and perhaps a FortressRequest, and FortressNpc.TryRead turns the server's answer into a
 * FortressAnswer. The remaining tests cover the texts, the war applications and the forge's work,
 * which are computed from their arguments. The context and the dungeon answer are shared by the
 * helpers and changed in the middle of tests, so the order of statements there matters.
 */
using static ZyrMobile.Tests.Core.Net.GuildTests;

namespace ZyrMobile.Tests.Core.Net.Fortress;

public class FortressServiceTests
{
    /// <summary>
    /// One row per table is enough here: fortress 3 with its clerk, buff 9 and a dungeon, both
    /// belonging to fortress 3.
    /// </summary>
    static readonly FortressNpcData data = FortressNpcData.Parse(
        [Row(1, 3, "FORT_HILL", 0, "SN_HILL", 0, 0, 0, 0, 0, 5, 7000, 0, "NPC_CLERK")], null, [Row(1, 9, 3, 77, 500, 20)], [Row(1, 3, 12, 2, 900, 30)], null, static _ => false);

    /// <summary>
    /// Starts as the most favoured case, a commander of the owning guild; tests take rights away
    /// from there.
    /// </summary>
    readonly FortressNpcContext context = new() { Fortress = 3, Owner = "Larks", HasGuild = true, MyGuild = "Larks", MyPost = FortressNpc.PostCommander, HasForge = true, SmithItems = 1 };
    readonly FortressAnswer dungeon = new();

    internal static string Row(params object[] cells) => string.Join('\t', cells);

    /// <summary>
    /// Gives null when the packet is refused, so a test can tell a cut answer from one that reports
    /// an error.
    /// </summary>
    static FortressAnswer? Answer(params object[] parts) => FortressNpc.TryRead(Received.Of(FortressNpc.Answer, Bytes(parts)), out var answer) ? answer : null;

    static byte[] Request(FortressRequest request) => request.ToPacket().GetBytes();

    List<FortressTalkEntry> Main(params byte[] modes)
    {
        var lines = new List<FortressTalkEntry>();
        FortressTalk.Main(modes, context, null, lines);
        return lines;
    }

    /// <summary>
    /// The context is read at the click and not only when the line was built, so a line made
    /// earlier can be refused later.
    /// </summary>
    FortressClick Click(FortressTalkEntry line, uint official = 0) => FortressClicks.Click(line, 70, context, official, data, dungeon, null, static skill => $"skill {skill}");

    [Fact]
    public void AnswersAreReadWholeOrNotAtAll()
    {
        // After kind and success come the fortress, the tax as a ushort (5, 0) and the gold as
        // eight bytes, written here as two uints.
        var tax = Answer(0, 1, 3u, 5, 0, 4000u, 0u)!;
        Assert.Equal((3u, 5, 4000ul), (tax.Fortress, tax.Tax, tax.Gold));
        // Only the upper half of the gold is missing, and still there is no answer at all.
        Assert.Null(Answer(0, 1, 3u, 5, 0, 4000u));
        // A 2 in place of the 1 means failure, and the two bytes after it are the error that picks
        // the text.
        Assert.Equal("UIIT_MSG_FORT_MANAGER_TAX_ERROR_01", FortressNpc.ErrorKey(Answer(0, 2, 8, 0x28)!.Error));

        // A schedule time takes five bytes: month, day, weekday, hour and minute.
        var schedule = Answer(5, 1, 12, 20, 0, 19, 30, 12, 27, 6, 19, 0, 1)!;
        Assert.Equal((new FortressTime(12, 20, 0, 19, 30), new FortressTime(12, 27, 6, 19, 0), 1), (schedule.Time0, schedule.Time1, schedule.Applied));
        // The war's four times come without a weekday, four bytes each, so the weekday of Time3 is
        // 0.
        var war = Answer(6, 1, 12, 27, 19, 0, 12, 27, 21, 0, 12, 21, 0, 0, 12, 26, 0, 0, 1, 3u, 1)!;
        Assert.Equal((new FortressTime(12, 26, 0, 0, 0), true, 3u, 1), (war.Time3, war.MyApplication, war.MyApplicationFortress, war.MyApplicationType));

        var making = Answer(13, 1, 3u, 1, 1201u, 5, 0, 0, 600u, 0u)!;
        Assert.Equal((true, 1201u, 5, false, 600ul), (making.Producing, making.Item, making.Count, making.Done, making.SecondsLeft));
        Assert.Equal([(40u, 15u)], Answer(24, 1, 3u, 1, 40u, 15u)!.Structures);
        // The count says three structures but two follow, so the answer is refused.
        Assert.Null(Answer(24, 1, 3u, 3, 40u, 15u, 41u, 15u));
        Assert.Equal(("Ben", 300u), Answer(27, 1, 1, 60u, "Ben", 300u, 7)!.History.ConvertAll(static row => (row.Name, row.Gp))[0]);
        Assert.Equal((0, 1), Answer(29, 1, 2, 0, 1) is { } cave ? (cave.DungeonInside, cave.DungeonFree) : default);
    }

    [Fact]
    public void RequestsHaveTheirPlacesOnTheWire()
    {
        // The fields are filled for many kinds at once, so a field written for the wrong kind
        // shows up as extra bytes.
        var request = new FortressRequest
        {
            Npc = 70, Fortress = 3, NewTax = -5, Levy = 4000, Hire = 2, ApplyType = 1, Value152 = 3, Item = 1201, Count = 500, MaxStack = 250, Zone = 40, Gate = 2, Text = "Hi", Buff = 9,
        };
        // Numbers are little-endian: -5 is FB FF and 500 is F4 01. Taking from the smith is capped
        // by MaxStack, so 500 becomes 250.
        foreach (var (kind, rest) in new (byte, object[])[]
        {
            (FortressNpc.KindTaxInfo, []),
            (FortressNpc.KindTaxChange, [0xFB, 0xFF]),
            (FortressNpc.KindTaxLevy, [4000u, 0u]),
            (FortressNpc.KindHire, [2]),
            (FortressNpc.KindWarApply, [1]),
            (FortressNpc.KindUpgrade, [40u, 3]),
            (FortressNpc.KindRepair, [40u]),
            (FortressNpc.KindSmithMake, [1201u, 0xF4, 1]),
            (FortressNpc.KindTrainerCancel, [1201u]),
            (FortressNpc.KindSmithTake, [1201u, 250, 0]),
            (FortressNpc.KindGate, [2, 0]),
            (FortressNpc.KindIntroduceChange, ["Hi"]),
            (FortressNpc.KindBuff, [9u]),
            (FortressNpc.KindDungeonExit, []),
        })
            Assert.Equal(Bytes([70u, (int)kind, 3u, .. rest]), Request(request with { Kind = kind }));

        // Who builds talks to nobody, and the war's times are those of all fortresses.
        Assert.Equal(Bytes(10, 3u, 40u), Request(request with { Kind = FortressNpc.KindBuild }));
        Assert.Equal(Bytes(70u, 6), Request(request with { Kind = FortressNpc.KindWarInfo }));
    }

    [Fact]
    public void PeopleOfferWhatTheGuildMayDo()
    {
        // The manager's seven lines come before the smith's two, although the smith's mode is
        // given first.
        Assert.Equal([1, 3, 2, 4, 5, 6, 7, 1, 2], Main(FortressNpc.ModeSmith, FortressNpc.ModeManager).ConvertAll(static line => line.Index));
        // An open gate offers only to be shut, and in state 1 it offers nothing.
        context.GateState = FortressTalk.GateOpen;
        Assert.Equal(FortressTalk.GateShut, Main(FortressNpc.ModeGate).Single().Index);
        context.GateState = 1;
        Assert.Empty(Main(FortressNpc.ModeGate));

        // Friends of the owner see that the hiring is not theirs; others only the official.
        (context.MyGuild, context.UnionGuilds) = ("Owls", ["Larks"]);
        // The owner is now only in the union: the hiring line, index 3, stays in second place but
        // turns red, and a click on it does nothing.
        var friend = Main(FortressNpc.ModeManager, FortressNpc.ModeSmith);
        Assert.Equal(3, friend.Single(static line => line.Color == FortressNpc.RedColor).Index);
        Assert.Equal(FortressAction.Nothing, Click(friend[1]).Action);
        context.UnionGuilds = [];
        Assert.Equal(FortressNpc.OptionOfficial, Main(FortressNpc.ModeManager, FortressNpc.ModeOfficial).Single().Option);
    }

    [Fact]
    public void AChosenLineAsksForItsService()
    {
        var manager = Main(FortressNpc.ModeManager);
        // The pattern falls back to default when there is no request, so the test fails on the
        // comparison and not on a null.
        Assert.Equal((FortressAction.Send, FortressNpc.KindTaxInfo, 70u, 3u), Click(manager[0]) is { Request: { } tax } first ? (first.Action, tax.Kind, tax.Npc, tax.Fortress) : default);

        // Whoever is hired already is shown in red and cannot be chosen, while the other line asks
        // before its request goes out.
        context.Hired = FortressNpc.HireBattleAide;
        var hire = FortressTalk.HirePage(context, null).Entries;
        Assert.Equal([FortressNpc.RedColor, FortressNpc.OptionColor], hire.Select(static line => line.Color));
        Assert.Equal((FortressAction.Nothing, FortressAction.Ask), (Click(hire[0]).Action, Click(hire[1]).Action));
        Assert.Equal(FortressNpc.HireSmith, Click(hire[1]).Request!.Hire);

        var buff = FortressTalk.BuffPage(data.Buffs(3), static _ => null, null).Entries.Single();
        Assert.Equal((FortressNpc.KindBuff, 9u), Click(buff).Request is { } bless ? (bless.Kind, bless.Buff) : default);

        // The dungeon is made once more today, then one may enter, and then not again.
        dungeon.DungeonMade = 1;
        Assert.Equal(FortressNpc.KindDungeonCreate, Click(Cave(0)).Request!.Kind);
        (dungeon.DungeonMade, dungeon.DungeonCreated) = (2, 1);
        // With a dungeon created but DungeonFree still 0, entering asks first; with DungeonFree at
        // 1 the request is sent at once.
        Assert.Equal((FortressAction.Nothing, FortressAction.Ask), (Click(Cave(0)).Action, Click(Cave(1)).Action));
        dungeon.DungeonFree = 1;
        Assert.Equal(FortressAction.Send, Click(Cave(1)).Action);
        dungeon.DungeonCreated = 0;
        Assert.Equal(FortressNpc.RedColor, Cave(0).Color);

        var official = Main(FortressNpc.ModeOfficial).Single();
        // An official's line needs the fortress passed with the click: 0 leaves it unhandled, and
        // 4 goes into the request in place of the context's 3.
        Assert.Equal((FortressAction.NotHandled, 4u), (Click(official).Action, Click(official, 4).Request!.Fortress));
        var smith = Main(FortressNpc.ModeSmith);
        // Post 8 may still repair at the smith but can no longer work the gate.
        context.MyPost = 8;
        Assert.Equal((FortressAction.SmithRepair, FortressAction.Nothing), (Click(smith[1]).Action, Click(Main(FortressNpc.ModeGate).Single()).Action));
        context.MyGuild = "Owls";
        Assert.Equal(FortressAction.NotOwner, Click(smith[0]).Action);

        // Builds the page anew on each call, so the lines follow the changes made to the dungeon
        // just before.
        FortressTalkEntry Cave(int line) => FortressTalk.DungeonPage(data.Dungeon(3)!, 30, dungeon, null).Entries[line];
    }

    [Fact]
    public void TextsAndTimesAreFilled()
    {
        // A missing value leaves nothing, as in 5/. The width counts the sign, so -5 in three
        // places is -05, and a percent sign without a known letter stays as it is.
        foreach (var (format, values, filled) in new (string, object?[], string)[]
        {
            ("%d/%d", [5], "5/"), ("%02d:%02d", [9, 5], "09:05"), ("%03d", [-5], "-05"), ("%5d", [42], "   42"), ("%I64d %S", [5_000_000_000ul, 17], "5000000000 17"),
            ("100%% of 50 %", [], "100% of 50 %"), ("", [1], ""),
        })
            Assert.Equal(filled, FortressText.Format(format, values));

        var words = new Dictionary<string, string>
        {
            ["UIIT_STT_REMAIN_TIME"] = "Left", ["PARAM_DAY"] = "d", ["UIIT_STT_HOUR"] = "h", ["UIIT_STT_MINUTE"] = "m", ["PARAM_SECOND"] = "s",
            [FortressText.WeekdayScheduleKey] = "%d/%d %s %02d:%02d", [FortressText.WeekdayKeys[6]] = "Sat", [FortressText.PeriodKey] = "%d/%d %d:%02d to %d/%d %d:%02d",
        };
        // Below an hour 60 seconds read as 2 m, while from an hour on the whole minutes are shown:
        // 90,061 is one day, one hour, one minute and a second that is dropped.
        Assert.Equal(["Left : 59 s", "Left : 2 m", "Left : 1h 0m ", "Left : 1d 1h 1m "],
            from seconds in (ulong[])[59, 60, 3600, 90_061] select FortressText.TimeLeft(seconds, words.GetValueOrDefault));
        // Weekday 9 has no name, so its place stays empty and two spaces meet; the rest of the
        // text is unaffected.
        var (saturday, nowhere) = (new FortressTime(12, 26, 6, 9, 0), new FortressTime(12, 27, 9, 21, 5));
        Assert.Equal(("12/26 Sat 09:00", "12/27  21:05"), (FortressText.Weekday(saturday, words.GetValueOrDefault), FortressText.Weekday(nowhere, words.GetValueOrDefault)));
        Assert.Equal("War : 12/26 9:00 to 12/27 21:05", FortressText.Period("War", saturday, nowhere, words.GetValueOrDefault));
    }

    [Fact]
    public void AGuildAppliesForOneFortress()
    {
        const uint free = 3, friends = 4;
        var told = new FortressAnswer();

        // A fortress held by a union member can only be joined in its defence, any other is one to
        // occupy.
        Assert.Equal([(FortressApplication.Occupy, true), (FortressApplication.Union, true)], Offers());
        // A guild that holds a fortress still sees the offer, but cannot choose it.
        Assert.Equal((FortressApplication.Occupy, false), Offer(free, holdsOne: true));
        (told.MyApplication, told.MyApplicationFortress) = (true, free);
        Assert.Equal([(FortressApplication.CancelOccupy, true), (FortressApplication.Union, false)], Offers());
        // The type of the application decides which one is cancelled: 0 was the occupation, 1 is
        // the union.
        told.MyApplicationType = 1;
        Assert.Equal((FortressApplication.CancelUnion, true), Offer(free));

        var request = FortressApplication.CancelUnion.Request(70, free);
        Assert.Equal((FortressNpc.KindWarCancel, 1), (request.Kind, request.ApplyType));

        (FortressApplication, bool)[] Offers() => [Offer(free), Offer(friends)];
        (FortressApplication, bool) Offer(uint fortress, bool holdsOne = false) =>
            FortressApplications.Of(fortress, told, fortress == friends ? "Herons" : "Magpies", "Larks", inMyUnion: fortress == friends, holdsOne);
    }

    [Fact]
    public void WorkGoesOnUntilItsTime()
    {
        var row = new FortressForgeRow(3, 11, Minutes: 12);
        // Five pieces of 12 minutes are 3,600 seconds, and being looked after cuts them to 85
        // percent, 3,060. With 765 left, 2,295 are done, which is 0.75.
        var work = FortressProduction.Of(11, 5, row, isLookedAfter: true, secondsLeft: 765, now: 100);
        Assert.Equal((3060.0, 0.75f, 765ul), (work.Total, work.Progress(100), work.SecondsLeft(100)));
        // The end is fixed at 100 + 765 = 865. Half a second before it the rest is rounded up to
        // 1, so 0 and done come together.
        Assert.Equal((1ul, false, 0ul, true), (work.SecondsLeft(864.5), work.IsDone(864.5), work.SecondsLeft(865), work.IsDone(865)));
        // Taking two of five leaves three, and taking all of them ends the work.
        Assert.Equal((3, false), (work.Take(2).Count, work.Take(5).IsThere));

        // The server may take longer than the tables say, or know more than they do.
        Assert.Equal(0, FortressProduction.Of(11, 1, row, false, 900, 0).Progress(0));
        // Without a row the time left at the start, 10, serves as the total. In the case before,
        // 900 left of 720 gives 0 and not a negative progress.
        Assert.Equal(0.5f, FortressProduction.Of(11, 1, null, false, 10, 0).Progress(5));
    }
}
