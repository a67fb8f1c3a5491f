using System.Text;

namespace ZyrMobile.Tests.Core.Net;

public class ArenaTests
{
    const byte DragonTeam = ArenaRankRow.DragonTeam, ScoreRule = 1;

    readonly ArenaState state = new();
    readonly List<string> lines = [];
    TimerAction timer;
    uint timerMs;

    [Fact]
    public void AFightShowsItsScoresAndItsResultUntilItEnds()
    {
        Assert.True(Apply(4, 0, ScoreRule));
        Assert.Equal((true, true, false, true, false, TimerAction.Hide), (state.Exists, state.ScoreExists, state.ScoreShown, state.RankExists, state.RankShown, timer));
        Apply(8, 0xE8, 3, 0, 0);
        Assert.Equal((true, true, TimerAction.Run, 1000u), (state.ScoreShown, state.RankShown, timer, timerMs));

        Apply([255, 65, 7, 0, 0, 0, 9, 0, 0, 0, 2, .. Row(DragonTeam, "Ada", 6), .. Row(2, "Bo", 4)]);
        Assert.Equal((7u, 9u), (state.ScoreTiger, state.ScoreDragon));
        Assert.Equal(new ArenaRankRow(2, "Bo", 4), state.DrawnRow(1));
        Assert.Null(state.DrawnRow(2));
        Apply(255, 136, 8, 0, 0, 0, 10, 0, 0, 0);

        Apply(9, 0, ArenaState.ResultWin, 3, 200, 0, 0, 0);
        Assert.Equal((true, ArenaState.ResultWin, 10u, 8u, 3, 200u), (state.ResultExists, state.ResultPicture, state.ResultDragon, state.ResultTiger, state.Coins, state.SkillExp));
        // Whoever has closed it has read it.
        state.CloseResult();
        Apply(9, 0, ArenaState.ResultLose, 3, 200, 0, 0, 0);
        Assert.False(state.ResultExists);

        Apply(5, 0);
        Assert.Equal((false, false, false, TimerAction.Hide), (state.Exists, state.ScoreExists, state.RankExists, timer));
        var version = state.Version;
        Assert.True(Apply(5, 0));
        Assert.Equal((version, TimerAction.None), (state.Version, timer));
    }

    [Fact]
    public void RanksKeepFivePlacesAndEndWhereNobodyHasPoints()
    {
        Apply(4, 0, ScoreRule);
        byte[] seven = [.. Enumerable.Range(0, 7).SelectMany(static i => Row(1, $"P{i}", (byte)(20 - i)))];
        Assert.True(Apply([255, 65, 0, 0, 0, 0, 0, 0, 0, 0, 7, .. seven]));
        Assert.Equal("P4", state.DrawnRow(4)?.Name);
        Apply([255, 65, 0, 0, 0, 0, 0, 0, 0, 0, 3, .. Row(1, "New", 30), .. Row(1, "None", 0), .. Row(1, "Hidden", 1)]);
        Assert.Equal(["New", "P1", "P2", "P3", "P4"], Enumerable.Range(0, 5).Select(row => state.DrawnRow(row)?.Name));
    }

    [Fact]
    public void WhoeverFightsForTheFlagHasNoRanksAndASecondBeginningIsTold()
    {
        Apply(4, 3, ArenaState.FlagRule);
        Assert.Equal((true, false), (state.ScoreExists, state.RankExists));
        Apply(4, 3, ArenaState.FlagRule);
        Assert.Equal([ArenaState.ScoreAssert], lines);
    }

    [Fact]
    public void WhoeverComesLateSeesWhatIsLeft()
    {
        Apply(255, 240, 0x10, 0x27, 0, 0, 0x88, 0x13, 0, 0, 1, ScoreRule);
        Assert.Equal((true, true, TimerAction.Run, 5000u), (state.ScoreShown, state.RankShown, timer, timerMs));
        // A fight that should have ended runs no longer.
        Apply(255, 240, 1, 0, 0, 0, 0x88, 0x13, 0, 0, 1, ScoreRule);
        Assert.Equal(0u, timerMs);
    }

    [Theory]
    [InlineData()]
    [InlineData(4, 1)]
    [InlineData(8, 1, 0, 0)]
    [InlineData(9, 0, 1, 3, 200, 0, 0)]
    [InlineData(255, 65, 7, 0, 0, 0, 9, 0, 0, 0, 1, 1, 1, 16)] // a name of 4097 bytes
    [InlineData(255, 65, 7, 0, 0, 0, 9, 0, 0, 0, 2, 1, 1, 0, 65, 5, 0, 0, 0)]
    public void AShortPacketChangesNothing(params int[] bytes)
    {
        Apply(4, 0, ScoreRule);
        var version = state.Version;
        Assert.False(Apply([.. bytes.Select(static each => (byte)each)]));
        Assert.Equal((version, TimerAction.None, 0u), (state.Version, timer, state.ScoreTiger));
    }

    [Fact]
    public void EventsShowTheirScoresWithoutAFight()
    {
        state.ShowLog(true);
        Assert.Equal((true, true, true), (state.LogOurs, state.ScoreShown, state.RankShown));
        state.SetLog(new() { Left = 9, Right = 7, Count = 2, Rows = [new(DragonTeam, "Ada", 6), new(2, "Bo", 4), new(2, "Past the end", 3), default, default] });
        Assert.Equal((9u, 7u, 2, "Bo"), (state.ScoreDragon, state.ScoreTiger, state.RowsShown, state.DrawnRow(1)?.Name));
        state.ShowLog(false);
        Assert.Equal((false, false, false), (state.LogOurs, state.ScoreShown, state.Exists));

        // They are no fight's.
        Apply(4, 0, ScoreRule);
        Assert.Equal((true, 0u, null), (state.Exists, state.ScoreDragon, state.DrawnRow(0)));
        Assert.Empty(lines);
        state.Leave();
        Assert.False(state.ScoreExists);
    }

    [Theory]
    [InlineData(720, 1, 0.8f)]
    [InlineData(300, 0.5f, 0.4f)]
    [InlineData(2880, 3, 2.4f)]
    [InlineData(float.NaN, 1, 0.8f)]
    public void WindowsFollowTheScreensHeight(float height, float share, float scale)
    {
        Assert.Equal((share, scale), (ArenaLayout.PcShare(height), ArenaLayout.Scale(height)));
    }

    [Fact]
    public void AGuildSendsSixteenAtMost()
    {
        var pick = new ArenaGuildPick();
        pick.Load(Enumerable.Range(1, 20).Reverse().Select(static id => new ArenaGuildMember((uint)id, 30, $"M{id}")));
        Assert.Equal(1u, pick.Shown(right: false, 0)!.Id);
        Assert.False(pick.MoveRight());

        // The last rows stay in sight, and the arrow goes on with whoever comes to stand in the chosen row.
        pick.LeftScroll = 12;
        Assert.True(pick.Pick(right: false, 5));
        Assert.True(pick.MoveRight());
        Assert.Equal((11, 18u), (pick.LeftScroll, pick.ChosenIds.Single()));
        pick.Pick(right: false, 0);
        while (pick.MoveRight())
        {
        }
        Assert.Equal((4, 16, 0), (pick.Left.Count, pick.Right.Count, pick.LeftScroll));
        Assert.False(pick.Pick(right: false, 5));
        Assert.True(pick.Pick(right: true, 0) && pick.MoveLeft());
        Assert.Equal(18u, pick.Left[^1].Id);
    }

    bool Apply(params byte[] packet) => state.Apply(Received.Of(0x34D2, packet), lines, out timer, out timerMs);

    static byte[] Row(byte team, string name, byte score) => [team, (byte)name.Length, 0, .. Encoding.Latin1.GetBytes(name), score, 0, 0, 0];
}
