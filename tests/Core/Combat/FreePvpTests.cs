/*
 * Checks free PvP from the packets up to the window in which a player picks a team. The protocol
 * tests call static readers and mark rules, while the window tests drive one FreePvpState through
 * tap, beginning, ticks and answer. Each call returns a FreePvpStep that says what to send, show
 * or tell, and changes the state that the next call relies on. WindowCreated comes first in both
 * window tests, and a cape set before it shows as the checked team.
 */
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Combat;

/// <summary>Five teams that fight each other: what the server tells, and the window in which one joins them.</summary>
public sealed class FreePvpTests
{
    const byte Blue = 3;

    [Fact]
    public void ReadsWhoJoinsAndLeaves()
    {
        // An answer is read successfully even when it brings a refusal; the result tells the two
        // apart. The error 0x0B, 0x80 reads as 0x800B, and a missing team byte makes the reading
        // fail.
        Assert.True(FreePvpProtocol.ReadAnswer(Received.Of(0xB516, 1, 7, 0, 0, 0, Blue), out var result, out var player, out var team, out _));
        Assert.Equal((FreePvpProtocol.AnswerOk, 7u, Blue), (result, player, team));
        Assert.True(FreePvpProtocol.ReadAnswer(Received.Of(0xB516, 2, 0x0B, 0x80), out _, out _, out _, out var error));
        Assert.Equal("UIIT_MGS_ERR_FRPVP_CANCEL_CHANGE_TEAM", FreePvpProtocol.ErrorKey(error));
        Assert.False(FreePvpProtocol.ReadAnswer(Received.Of(0xB516, 1, 7, 0, 0, 0), out _, out _, out _, out _));

        Assert.True(FreePvpProtocol.ReadStateBegin(Received.Of(0x3041, 7, 0, 0, 0, 2, 1, 5), out _, out var kind, out var step, out var seconds));
        Assert.Equal((2, 1, 5), (kind, step, seconds));
        Assert.False(FreePvpProtocol.ReadStateBegin(Received.Of(0x3041, 7, 0, 0, 0, 2, 1), out _, out _, out _, out _));
        Assert.True(FreePvpProtocol.ReadFlagWorldBar(Received.Of(0x34B1, 10, 7, 0, 0, 0), out player) && player == 7);
        Assert.True(FreePvpProtocol.IsArenaMyBar(Received.Of(0x34D2, 255, 130)));
    }

    [Fact]
    public void TheHighestMarkShowsAndTheBarRunsOut()
    {
        // The bits pile up and the highest one decides the mark: the cape wins over the helper and
        // the guild war.
        var bits = FreePvpProtocol.NextMarkBits(FreePvpProtocol.MarkBitHelper, Blue, guildAtWar: true, noJob: true, fortressWarHere: false);
        Assert.Equal("SYSTEM_FREEPVP_BLUE", FreePvpProtocol.MarkSet(FreePvpProtocol.MarkOfBits(bits, Blue, false, out var act)));
        Assert.True(act);
        // The old bits go back in, so taking the cape off must clear its bit before the guild war
        // can show.
        bits = FreePvpProtocol.NextMarkBits(bits, FreePvpProtocol.NoCape, guildAtWar: true, noJob: true, fortressWarHere: false);
        Assert.Equal(FreePvpProtocol.GuildWarMark, FreePvpProtocol.MarkOfBits(bits, 255, false, out _));
        Assert.Equal(0u, FreePvpProtocol.MarkOfBits(0, 0, teamAsked: true, out act));
        Assert.False(act);
        // The full width is 24. After 1 of 5 seconds 19.2 would be left, which comes out as 20. -1
        // means no bar, for a time that is over as well as for one of 0 seconds.
        Assert.Equal([24f, 20, -1, -1],
            [FreePvpProtocol.BarWidth(5, 0), FreePvpProtocol.BarWidth(5, 1000), FreePvpProtocol.BarWidth(5, 5001), FreePvpProtocol.BarWidth(0, 0)]);
    }

    [Fact]
    public void JoiningATeamTakesARequestAWaitAndAnAnswer()
    {
        var window = new FreePvpState();
        window.WindowCreated();
        Assert.Equal(FreePvpStep.Ask(Blue), window.Tap(Blue, nowOn: true, alive: true));
        // Asking doesn't check the team yet, and the radios are locked so that no second wish can
        // overtake the first.
        Assert.True(window.IsAsked(Blue) && !window.IsChecked(Blue) && !window.RadiosEnabled);
        Assert.Equal(FreePvpProtocol.JoiningMark(Blue), window.Began(1, 5, 1000));

        // Its light goes on and off, and meanwhile nothing else can be asked for.
        Assert.Equal("UIIT_MGS_ERR_FRPVP_JOB_STATE", window.Tap(1, nowOn: true, alive: true).MessageKey);
        // The set gathers the states seen whenever Tick reports a change. Two entries mean that
        // the light was both on and off within 300 ms.
        var lights = new HashSet<bool>();
        for (var ms = 1000u; ms < 1300; ms += 5)
            if (window.Tick(ms))
                lights.Add(window.IsChecked(Blue));
        Assert.Equal(2, lights.Count);

        Assert.Equal(FreePvpStep.None with { Icon = FreePvpStep.Open }, window.AnswerForMe(Blue, windowFlag: true));
        Assert.True(window.IsChecked(Blue) && !window.IsBlinking(Blue) && window.RadiosEnabled && !window.IsForced(Blue));
        // The wait of 5 seconds began at 1000 and so ends at 6000; the tick at 6001 reports it and
        // clears the lock.
        Assert.True(window.Tick(6001) && window.Lock == 0);

        // A cape that he didn't ask for closes the window; one that is taken from him, too.
        Assert.Equal(FreePvpStep.None with { Icon = FreePvpStep.Closed, SyncWindow = true }, window.AnswerForMe(1, windowFlag: true));
        Assert.True(window.IsForced(1));
        // Team 0 stands for no cape, so afterwards nothing is checked or asked.
        Assert.Equal(FreePvpStep.None with { Icon = FreePvpStep.Closed, SyncWindow = true }, window.AnswerForMe(0, windowFlag: false));
        Assert.False(window.AnyCheckedOrAsked());
    }

    [Fact]
    public void TheDeadAskForNothingAndARefusalGivesTheOldTeamBack()
    {
        // The old cape is what a refusal or a teleport falls back to below.
        var window = new FreePvpState { Cape = Blue };
        window.WindowCreated();
        window.OpenedByAction();
        // Send is -1, so nothing goes out, and the check mark stays although the tap tried to
        // remove it.
        Assert.Equal(-1, window.Tap(Blue, nowOn: false, alive: false).Send);
        Assert.True(window.IsChecked(Blue));

        // Switching one's own team off is a request for team 0. The mark goes at once, before the
        // server has agreed.
        Assert.Equal(FreePvpStep.Ask(0), window.Tap(Blue, nowOn: false, alive: true));
        Assert.True(window is { LeaveSent: true, Request: FreePvpState.RequestLeave } && !window.IsChecked(Blue));
        window.SetLock(5, 0);
        // A refusal must undo all that the request changed: the mark comes back, and lock and
        // request are cleared.
        Assert.Equal("UIIT_MGS_ERR_FRPVP_CANCEL_CHANGE_TEAM", window.AnswerError(0x800B).MessageKey);
        Assert.True(window.IsChecked(Blue) && window is { Lock: 0, Request: 0, RadiosEnabled: true });

        // A teleport ends the change that runs.
        window.Tap(1, nowOn: true, alive: true);
        window.Began(1, 5, 0);
        window.PlayerReleased();
        // The wait would end at 5000, but the release has cancelled it, so the tick has nothing to
        // report.
        Assert.False(window.Tick(5000));
        Assert.True(window.IsChecked(Blue) && !window.IsChecked(1) && window is { Lock: 0, RadiosEnabled: true });
    }
}
