/*
 * Reads notices of the server and checks the lines they turn into, along with the small clocks and
 * tables behind them. Most tests build a body with Of, hand it to a reader that appends to the
 * shared list, and then compare through Taken, which also empties the list for the next step. A
 * reader returns false for a body it cannot read, and true without a line for one that calls for
 * none, so both the result and the list are checked. The texts are stubs that show the key and its
 * arguments instead of real wording.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class SystemLinesTests
{
    /// <summary>
    /// Shared by the steps of one test but not between tests, since xUnit makes a new instance of
    /// the class for each of them. That is also why a test may replace texts.Text.
    /// </summary>
    readonly List<NoticeLine> lines = [];

    // Texts are their keys and the arguments, so that both can be seen.
    readonly NoticeTexts texts = new()
    {
        Text = static key => key.StartsWith("UIIT_MSG") ? key + " %s %s %s" : key,
        ObjectNameKey = static id => $"OBJECT{id}",
        FortressNameKey = static id => $"FORT{id}",
    };

    [Fact]
    public void SafeTrade()
    {
        Assert.True(SystemLines.ReadSafeTrade(Of(1, 80, 2, 5), texts, lines, hasBegun: false));
        Assert.Equal([NoticeLine.ToBar(NotifyKind.Warning, "UIIT_MSG_SAFETRADE_PROGRESS 2 5 ")], Taken());
        // The same notice is read again and still returns true, but gives no line once the trade
        // has begun.
        Assert.True(SystemLines.ReadSafeTrade(Of(1, 80, 2, 5), texts, lines, hasBegun: true));
        Assert.Empty(lines);
        // Three answers are possible: 1 means running, 0 with a further byte means over, and null
        // means that the body does not tell.
        Assert.Equal([true, false, null, null], new[] { Of(1), Of(0, 65), Of(0), Of(2, 1) }.Select(SystemLines.SafeTradeRuns));
    }

    [Fact]
    public void StructuresFall()
    {
        RefObject tower = new() { NameStrId = "TOWER" }, headquarters = new() { NameStrId = "CAMP", Type = new(0, 1, 1, 2, 5, 5) };
        // The last four bytes are zone 3, by which the reader asks for the structure; the second
        // call answers only for that number.
        byte[] notice = [11, 0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0];

        Assert.True(SystemLines.ReadStructureState(Of([.. notice, 1, 0]), texts, lines, _ => tower));
        Both("UIIT_MSG_FORT_STRUCTURE_STATUS_DESTROY TOWER  ");
        // A headquarters carries its guild after the state, here a 16-bit length of 1 and the
        // letter A. Without that part the body is refused, while the same bytes are complete for a
        // tower.
        Assert.True(SystemLines.ReadStructureState(Of([.. notice, 0, 0, 1, 0, 65]), texts, lines, zone => zone == 3 ? headquarters : null));
        Both("UIIT_MSG_FORT_CAMP_STATUS_DESTROY A CAMP ");
        Assert.True(SystemLines.ReadStructureState(Of([.. notice, 0, 0]), texts, lines, _ => tower)); // stands
        Assert.False(SystemLines.ReadStructureState(Of([.. notice, 0, 0]), texts, lines, _ => headquarters)); // without its guild
        Assert.Empty(lines);
    }

    [Fact]
    public void ConquestsAreAnnouncedOneByOne()
    {
        // The fortress comes first in the body and the guild second, but the line names the guild
        // first.
        Assert.Equal("UIIT_MSG_FORT_WAR_CONQUER Larks FORT2 ", SystemLines.ReadConquest(Of([8, 2, 0, 0, 0, 5, 0, .. "Larks"u8]), texts));

        var queue = new ConquestQueue();
        foreach (var text in new[] { "a", "b", "c" })
            queue.Push(text);
        // Time adds up over the calls, also over those that return nothing. 4.9 is too early; with
        // 5.2 it is 10.1, enough for two lines five seconds apart, so "b" comes without more time
        // and "c" has to wait.
        Assert.False(queue.TryTake(4.9f, out _));
        Assert.True(queue.TryTake(5.2f, out var first) && first == "a");
        Assert.True(queue.TryTake(0, out var second) && second == "b");
        Assert.False(queue.TryTake(0, out _));
        // "c" is still waiting, so this pushes more than the queue holds; the count stops at the
        // limit.
        for (var i = 0; i <= ConquestQueue.MaxLines; i++)
            queue.Push("more");
        Assert.Equal(ConquestQueue.MaxLines, queue.Count);
    }

    [Fact]
    public void RevivalCountsSeconds()
    {
        var countdown = new ReviveCountdown();
        countdown.Start();
        // Tick returns true only when the shown second changes. 0.9 is not enough, 1.1 in all
        // takes the count from 15 to 14, and one long step ends at 0 rather than below it.
        Assert.False(countdown.Tick(0.9f));
        Assert.True(countdown.Tick(0.2f) && countdown.Seconds == 14);
        Assert.True(countdown.Tick(20) && countdown is { Seconds: 0, Running: false });
        Assert.False(countdown.Tick(5));
    }

    [Fact]
    public void RewardsOfMissions()
    {
        HashSet<uint> known = [];
        // A list of two, of which one runs; then the end of that one.
        Assert.True(SystemLines.ReadKnownRewards(Of([7, 2, 0, 0, 0, 0, 0, 0, 0, 5, 0, 0, 0, 1, .. new byte[16], 0, 0, 0, 0, 6, 0, 0, 0, 2]), known));
        Assert.Equal([5u], known);
        // The first byte chooses the kind: 7 fills the set from a list, 8 takes the one named at
        // its end out again.
        Assert.True(SystemLines.ReadKnownRewards(Of(8, 0, 0, 0, 0, 5, 0, 0, 0), known));
        Assert.Empty(known);
        Assert.False(SystemLines.ReadKnownRewards(Of(1), known));

        // The bytes 0, 0, 0, 0x3F are the float 0.5 in little-endian order, shown as 50 in the
        // line; 120 is shown as 2.
        byte[] experience = [1, 9, 0, 0, 0, 0, 1, 0, 0, 0, 0, 5, 0, 0, 0, 1, 120, 0, 0, 0, 0, 0, 0, 0x3F, 0, 0, 0, 0];
        Assert.False(SystemLines.ReadMissionReward(Of(experience[..^1]), out _));
        Assert.True(SystemLines.ReadMissionReward(Of(experience), out var reward));
        Assert.Equal(new(9, null, 5, SystemLines.RewardExpUp, 120, 0.5f, 0, 0), reward);
        Assert.Equal("UIIT_MSG_SERVER_EVENT_CLEAR SN_SERVER_EVENT_MISSION_9 2 UIIT_STT_JOBEXP 50", Line(isNew: true));
        Assert.Null(Line(isNew: false));

        Assert.True(SystemLines.ReadMissionReward(Of([1, 9, 0, 0, 0, 2, 4, 0, .. "Wren"u8, 0, 5, 0, 0, 0, 2, 7, 0, 0, 0]), out reward));
        // The skill's parameters come in pairs of a code and a value. The duration of 180,000
        // milliseconds is shown as 3 minutes.
        Assert.Equal("UIIT_MSG_SERVER_EVENT_WINER Wren SN_SERVER_EVENT_MISSION_9 3", Line());
        texts.Text = static key => key.EndsWith("WINER") ? "%s %s %d %s" : key;
        // Only with a fourth place in the text does the effect appear. The check looks at the end
        // alone, so it says nothing of the "hste" pair before it.
        Assert.EndsWith("3 PARAM_LUCK 20", Line());

        // Reads reward when called, not when declared, so each call describes the notice read
        // last.
        string? Line(bool isNew = false) => SystemLines.MissionRewardLine(reward, texts, static _ =>
            [SkillParams.Code("dura"), 180_000, SkillParams.Code("hste"), 10, SkillParams.Code("luck"), 20], isNew, out _);
    }

    [Fact]
    public void Tables()
    {
        // The first row for a number wins, and rows without a number are passed over without an
        // error.
        Assert.Equal([(5, "INS_PHARAOH_EXPERT")], SystemLines.ParseWorldCodes(["5\tINS_PHARAOH_EXPERT\t1", "5\tOTHER", "x\ty", ""]).Select(static row => ((int)row.Key, row.Value)));
        Assert.Equal([1u, 12u], SystemLines.ParseEvents([" 1 \tA", "", "12", "no"]));
        Assert.True(SystemLines.ReadTombRefusal(Of(0x1B, 12, 5, 0), texts, lines, static world => world == 5 ? "INS_PHARAOH_EXPERT" : null));
        Assert.Equal("UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_04 SN_ZONE_21836_11  ", Assert.Single(lines).Text);
    }

    [Fact]
    public void AcademyMembersGetBuffs()
    {
        var academy = new Academy { Exists = true };
        academy.Members.AddRange([new() { Id = 1, Name = "Wren" }, new() { Id = 2, Name = "Linnet", Role = AcademyProtocol.RoleGuardian, Level = byte.MaxValue }]);
        academy.NoteGuardian(academy.Members[1]);
        // After the count of 2 come two entries of 12 bytes, with the member's id in the middle of
        // each.
        byte[] two = [0, 2, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0];
        Assert.True(SystemLines.ReadAcademyBuff(Of(two), texts, lines, academy));
        // Both members are listed in the body, yet only Wren gets a line, not the guardian.
        Assert.Equal("UIIT_MSG_TC_RECIEVE_BUFF Wren  ", Assert.Single(Taken()).Text);
        Assert.False(SystemLines.ReadAcademyBuff(Of(two[..^1]), texts, lines, academy));
        // The first entry was whole, but a body cut at the end leaves no line at all, so nothing
        // is announced by halves.
        Assert.Empty(lines);
    }

    void Both(string text) => Assert.Equal([NoticeLine.ToSystem(0, text), NoticeLine.ToBar(NotifyKind.Warning, text)], Taken());

    /// <summary>
    /// Returns a copy, because clearing the shared list would otherwise empty the result as well.
    /// </summary>
    List<NoticeLine> Taken()
    {
        List<NoticeLine> taken = [.. lines];
        lines.Clear();
        return taken;
    }

    static Packet Of(params byte[] body) => Received.Of(ServerEventProtocol.Update, body);
}
