/*
 * Feeds hand-made packets and table rows to the quest readers and checks what the game makes of
 * them, without any server. Packets go through Received.Of into QuestProtocol, and what it reads
 * goes on to QuestBook or QuestNpcMarks, which keep state from one update to the next; the order
 * of updates within a test therefore matters. Table rows go through QuestData.Parse, and rewards
 * on to QuestRewardChoice. The timer gets its time as an argument, so no test waits.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Quests as the server tells them, and as the tables have them.</summary>
public sealed class QuestTests
{
    /// <summary>
    /// The same id stands as 7, 0, 0, 0 in the updates below, low byte first.
    /// </summary>
    const uint Wolves = 7;

    // Kind, quest, one of two parts, no party, everything sent; two minutes five; running; one task "a" with the number 2; one NPC.
    static readonly byte[] Added = [1, 7, 0, 0, 0, 0x21, 0, 0x5C, 0, 0, 0x20, 0x14, 1, 1, 1, 1, 1, 0, (byte)'a', 1, 2, 0, 0, 0, 1, 9, 0, 0, 0];

    [Fact]
    public void TheBookFollowsTheServer()
    {
        var book = new QuestBook();
        // Cuts the update off at every length from nothing to one byte short; none of these may be
        // taken for a whole one.
        for (var length = 0; length < Added.Length; length++)
            Assert.Null(QuestProtocol.TryReadUpdate(Received.Of(0x30D5, Added[..length])));
        Assert.True(Take(Added));
        var quest = book.Find(Wolves)!;
        Assert.Equal((1, 2, "0:2:5", true, 9u), (quest.PartsDone, quest.PartsNeeded, QuestTime.Clock(quest.RemainingTime), quest.CanAbandon, quest.Npcs[0]));

        // Only a task comes; all else stays, also whom it concerns.
        Assert.True(Take([2, 7, 0, 0, 0, 0x21, 0, 0x10, 1, 1, 1, 1, 0, (byte)'a', 1, 3, 0, 0, 0]));
        // The older quest keeps its values after the update, and the notice below comes from
        // comparing the two: 2 before, 3 now.
        var now = book.Find(Wolves)!;
        Assert.Equal((quest.RemainingTime, quest.Status, 9u, 3u), (now.RemainingTime, now.Status, now.Npcs[0], now.Tasks[0].Values[0]));
        var notices = new List<string>();
        QuestProtocol.TaskChangeNotices(quest, now, static _ => "Wolves: %d of 3", notices);
        Assert.Equal(["Wolves: 3 of 3"], notices);

        Assert.True(Take([4, 7, 0, 0, 0]));
        // Kind 4 does not count as completion; that comes with kind 3, after which no quest is
        // active.
        Assert.False(book.IsCompleted(Wolves));
        Assert.True(Take([3, 7, 0, 0, 0]));
        Assert.Equal((true, 0), (book.IsCompleted(Wolves), book.Active.Count));

        bool Take(byte[] update) => book.Apply(QuestProtocol.TryReadUpdate(Received.Of(0x30D5, update)));
    }

    [Fact]
    public void MarksStandAboveHeadsUntilTheyAreTakenBack()
    {
        var marks = new QuestNpcMarks();
        byte[] mark = [5, 0, 0, 0, 2, 3, 0, 0, .. new byte[12], 77, 0, 0, 0];
        Assert.True(marks.Add(QuestProtocol.TryReadMark(Received.Of(0x30D6, mark))));
        Assert.True(marks.Add(new(4, QuestNpcMarks.FlagCharacter, 2, 0, [], 77)));
        // Both marks belong to 77. The later one shows its kind 2; once it is taken back, the 3 of
        // the first appears again, so a covered mark must be kept.
        Assert.True(marks.TryGetKind(77, out var kind) && kind == 2);
        Assert.True(marks.Remove(4) && marks.TryGetKind(77, out kind) && kind == 3);
        Assert.True(marks.Remove(5) && !marks.TryGetKind(77, out _));
    }

    [Fact]
    public void TalksOfferQuestsByHowHardTheyAre()
    {
        // Levels 20 and 5 lie on either side of the 15 given to OptionColor, so the two quests
        // have to get different colours.
        var quests = QuestData.Parse([Row(1, "QNO_A_B_1", 20), Row(2, "QNO_A_B_2", 5)], null, null, null, null);
        var talk = QuestProtocol.TryReadTalk(Received.Of(0x30D4, packet =>
        {
            packet.WriteUInt8(4);
            packet.WriteAscii("HELLO");
            packet.WriteUInt8(4);
            foreach (var key in new[] { "SN_QNO_A_B_1", "SN_QNO_A_B_2", QuestProtocol.MaxQuestKey, "SN_NEVER" })
                packet.WriteAscii(key);
        }))!;
        var options = QuestProtocol.Options(talk);
        // Four keys give two quests and the end of the talk; neither MaxQuestKey nor the key
        // behind it becomes a quest.
        Assert.Equal([(5, "QNO_A_B_1", 0xFFFF4A4A), (6, "QNO_A_B_2", 0xFF65AFA2), (0, null, 0xFFEFDAA4)],
            options.Select(option => ((int)option.Id, option.QuestCode, QuestProtocol.OptionColor(option, quests, 15))));
        Assert.Equal(TalkOptionKind.EndConversation, options[2].Kind);
    }

    [Fact]
    public void ClocksEndWithTheServersHoweverLongFramesTake()
    {
        const uint instance = 5;
        var timer = new QuestSlotTimer();
        timer.Start(QuestTime.Pack(90), now: 1000);
        var told = new List<long>();
        // Frames last a second, but a tenth between 1020 and 1035. At 1030 there are 60 seconds
        // left, and though the timer is asked many times within that second, 60 may be told just
        // once.
        for (var now = 1000.0; now < 1100; now += now is > 1020 and < 1035 ? 0.1 : 1)
        {
            if (timer.Announce(now, instance) is >= 0 and var seconds)
                told.Add(seconds);
            // A task was done meanwhile; with that the server says again how long there is.
            if (QuestTime.TotalSeconds(timer.Time(now)) == 31)
                timer.Start(QuestTime.Pack(31), now);
        }
        // Every ten seconds from 60 on, then every second from 10. The restart at 31 must neither
        // repeat a number nor lose the 30.
        Assert.Equal([60, 50, 40, 30, 20, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0], told);
        Assert.Equal("0:0:0", QuestTime.Clock(timer.Time(5000)));
        // Hours run on past 24, as there is no place for days.
        Assert.Equal("26:5:3", QuestTime.Clock(QuestTime.Pack(26 * 3600 + 5 * 60 + 3)));
        timer.Start(QuestTime.NoLimit, 1000);
        // Without a limit the time never runs down, and -1 means that there is nothing to
        // announce.
        Assert.Equal((QuestTime.NoLimit, -1), (timer.Time(2000), timer.Announce(2000, instance)));
    }

    [Fact]
    public void TablesNameQuestsRewardsAndWhatComesAfter()
    {
        var data = QuestData.Parse(
            [Row(1, "Q_ONE", 1), Row(2, "Q_TWO", 2), "0\t3\tQ_OFF\t1\t0\t0\t0\t0\t0\t0\t0", "1\tx\tQ_BAD\t1\t0\t0\t0\t0\t0\t0\t0", Row(2, "Q_LAST", 9)],
            ["Q_ONE\t0\t300\tQ_LAST,Q_NONE\t1\t0\t0\t0\t0\t0\t0\t0\t0\t1", "Q_LAST\t0\t1\txxx"],
            ["1\t0\t1\t1\t1\t257\t0\t0\t0\t0\t100\t20\t0\t0\t0", "9\t0\t1\t1\t1\t0\t0\t0\t0\t0\t0\t0\t0\t0\t0"],
            ["1\t0\t0\tITEM_A\t0\t0\t0\t70000", "2\t0\t0\tITEM_B\t0\t0\t0\t1"], ["1\tHELLO\tHi"]);
        // Q_OFF with its leading 0 and Q_BAD with its unreadable id are dropped. The other three
        // stay in file order, but two share id 2, where the later Q_LAST wins.
        Assert.Equal((2, 3, "Q_LAST"), (data.QuestCount, data.InFileOrder.Count, data.Get(2)!.CodeName));
        // The table's 257 is held to 255, as the 70000 pieces further down are to 65,535.
        Assert.Equal((true, true, 255, 100u), (data.Get(1)!.Retakable, data.Get(1)!.NoLimitIsZero, data.Get(1)!.Country, data.Get(1)!.Reward!.Gold));
        // The table names what follows Q_ONE; Parse turns that round into what Q_LAST needs, and
        // passes over the unknown Q_NONE. Find does not mind capitals.
        Assert.Equal([1u], data.Find("q_last")!.Prerequisites);
        // The reward row is for quest 9, so quest 2 has no reward of its own, yet its item is
        // kept.
        Assert.Equal((false, 1), (data.Get(2)!.Reward!.HasReward, data.Get(2)!.Reward!.Items.Count));
        Assert.Equal(1, QuestAlarm.Available(data, 1, 255, null, []));
        Assert.Equal(0, QuestAlarm.Available(data, 1, 0, null, []));

        var choice = QuestRewardChoice.Build(data.Get(1)!.Reward, static code => new() { Id = 5, CodeName = code }, 0, 0);
        Assert.Equal((QuestRewardCheck.NothingPicked, 65_535), (choice.Check(), choice.Items[0].Count));
        // Quest 1 has one item, so row 1 is outside the list and is refused.
        Assert.True(choice.Tap(0, out _) && !choice.Tap(1, out _));
        Assert.Equal((QuestRewardCheck.Ready, 5u), (choice.Check(), choice.PickedIds.Single()));
    }

    [Fact]
    public void TwoOfThreeThingsCanBePicked()
    {
        var reward = new QuestReward { HasReward = true, HasItemChoice = true, ChoiceFlag = 2, Choice0 = 1, Choice1 = 1 };
        reward.Items.AddRange([new("0", 1), new("0", 1), new("1", 1), new("0", 1), new("none", 1)]);
        // The codes stand for countries here. Of the five, "1" is of another country and "none" is
        // not found, which leaves three.
        var choice = QuestRewardChoice.Build(reward, static code => byte.TryParse(code, out var country) ? new() { Id = country, Country = country } : null, 0, -1);
        Assert.Equal(3, choice.Items.Count);
        Assert.True(choice.Tap(0, out _) && choice.Tap(2, out _));
        Assert.False(choice.Tap(1, out var refusal));
        Assert.Equal("UIIT_STT_QUESTREWARD_MSG03", refusal);
        Assert.True(choice.Tap(0, out _));
        // The second tap on row 0 takes the pick back. Row 2 remains, counted among the three on
        // offer; in reward.Items it is at 3.
        Assert.Equal((QuestRewardCheck.TooFew, 2), (choice.Check(), choice.PickedRows[0]));
    }

    /// <summary>
    /// CH leaves out the EU smith, while ALL takes the smiths of both. Where the code finds nobody
    /// the giver's name decides, whatever its capitals and word order; Wulf alone fits two people
    /// and finds none.
    /// </summary>
    [Theory]
    [InlineData("QNO_CH_SMITH_1", null, "1")]
    [InlineData("QNO_ALL_SMITH_4", null, "1,2,3")]
    [InlineData("QNO_CH_NOBODY_1", "oswin, the smith", "1")]
    [InlineData("QNO_CH_NOBODY_1", "Smith Oswin", "1")]
    [InlineData("QNO_CH_NOBODY_1", "Wulf", "")]
    public void GiversAreFoundByTheirNames(string quest, string? giver, string found)
    {
        string[] codes = ["", "NPC_CH_SMITH", "NPC_CH_SMITH_2", "NPC_EU_SMITH", "NPC_SHORT", "STORE_CH_GATE"], names = ["", "Smith Oswin", "Edda Wulf", "Rolf Wulf", "X", "Y"];
        // Id 1 is given twice and must still be found once.
        var givers = QuestGivers.Build([1, 1, 2, 3, 4, 5], id => codes[id], id => names[id]);
        var ids = new List<uint>();
        givers.Of(quest, giver, ids);
        Assert.Equal(found, string.Join(',', ids));
    }

    /// <summary>
    /// The leading 1 keeps the row in the data; a 0 there would have it dropped.
    /// </summary>
    static string Row(int id, string code, int level) => $"1\t{id}\t{code}\t{level}\t0\tSN_{code}\t0\t0\t0\t0\t0";
}
