/*
 * Checks the decisions around logging in again after a lost session. ReloginBudget limits how
 * often it may start, ReloginWindow how long one run goes on, and ReloginRules turns exceptions
 * and error codes into the outcomes that ReloginWindow decides on. GatewayHealth judges whether
 * the gateway session still works. Times are passed in as plain seconds, so no test has to wait.
 */
using System.Net.Sockets;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ReloginTests
{
    [Fact]
    public void AtMostThreeReloginsInTenMinutes()
    {
        var budget = new ReloginBudget();
        // The cases run in order on one budget. At 599 three are taken; at 600 the one from 0 has
        // expired. The refusal at 599 was not counted, or 600 would fail too. A time that is not a
        // number is refused.
        Assert.Equal([true, true, true, false, true, false, false],
            new[] { 0, 10, 20, 599, 600, 601, double.NaN }.Select(budget.TryTake));
    }

    [Fact]
    public void ARunWaitsBetweenTriesAndEndsAfterTwoMinutes()
    {
        var run = new ReloginWindow(1000);
        Assert.Equal(new(true, 0.5, false), run.Decide(ReloginOutcome.NoAnswer, 1000, 0.5));
        // The wished wait of 7 seconds is cut to 3.
        Assert.Equal(new(true, 3, false), run.Decide(ReloginOutcome.NoAnswer, 1001, 7));
        // After Limit the wait is at least 5 seconds: 1115 + 5 just reaches the end at 1120, while
        // 1116 + 5 would pass it and stops the run.
        Assert.Equal(new(true, 5, false), run.Decide(ReloginOutcome.Limit, 1115, 0));
        Assert.Equal(ReloginStep.Stop(timedOut: true), run.Decide(ReloginOutcome.Limit, 1116, 0));
        Assert.Equal(ReloginStep.Stop(timedOut: true), run.Decide(ReloginOutcome.NoAnswer, double.NaN, 0));
        // A refusal stops the run at once, with time left, and so is no timeout.
        Assert.Equal(ReloginStep.Stop(timedOut: false), run.Decide(ReloginOutcome.Refused, 1001, 0));
    }

    [Theory]
    [InlineData(null, true, -1, LeaveKind.Player)]
    [InlineData("lost", true, 15, LeaveKind.ServerSentOut)]
    [InlineData("lost", true, 15.01, LeaveKind.Dropped)]
    [InlineData("lost", true, -1, LeaveKind.Dropped)]
    [InlineData("lost", false, 1, LeaveKind.Error)]
    public void TellsWhoEndedTheSession(string? reason, bool ended, double sinceKick, LeaveKind kind) =>
        Assert.Equal(kind, ReloginRules.Classify(reason, ended, sinceKick));

    /// <summary>
    /// The cause is also looked for inside wrapping exceptions. For a login error without a code or
    /// the unreachable mark, the lost session decides between NoAnswer and Refused; an AgentError
    /// of 0 is a code and stays Refused.
    /// </summary>
    public static TheoryData<Exception?, bool, ReloginOutcome> Failures => new()
    {
        { null, false, ReloginOutcome.NoAnswer },
        { new AggregateException(new SocketException()), false, ReloginOutcome.NoAnswer },
        { new AggregateException(new EndOfStreamException()), false, ReloginOutcome.Refused },
        { new ReloginNeedsPlayerException("code"), true, ReloginOutcome.NeedsPlayer },
        { new ZyrPatchException(new() { ErrorCode = 2 }, 1), true, ReloginOutcome.Refused },
        { new ZyrLoginException("") { AgentError = 2 }, false, ReloginOutcome.OldSessionOpen },
        { new ZyrLoginException("") { AgentError = 5 }, false, ReloginOutcome.Limit },
        { new ZyrLoginException("") { AgentError = 0 }, true, ReloginOutcome.Refused },
        { new ZyrLoginException("") { Unreachable = true }, false, ReloginOutcome.NoAnswer },
        { new ZyrLoginException(""), true, ReloginOutcome.NoAnswer },
        { new ZyrLoginException(""), false, ReloginOutcome.Refused },
        { new InvalidOperationException("", new ZyrConnectionException("")), false, ReloginOutcome.NoAnswer },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void TellsWhetherAnotherTryMakesSense(Exception? failure, bool sessionLost, ReloginOutcome outcome) =>
        Assert.Equal(outcome, ReloginRules.OfFailure(failure, sessionLost));

    [Theory]
    [InlineData(3, false, ReloginOutcome.OldSessionOpen)]
    [InlineData(11, false, ReloginOutcome.Limit)]
    [InlineData(3, true, ReloginOutcome.NeedsPlayer)]
    [InlineData(1, false, ReloginOutcome.Refused)]
    public void TellsWhatARefusedLoginMeans(byte code, bool passcode, ReloginOutcome outcome) =>
        Assert.Equal(outcome, ReloginRules.OfLogin(new() { ErrorCode = code }, passcode, false));

    [Theory]
    [InlineData(false, true, 3, 15, GatewayState.Waiting)]
    [InlineData(false, true, 3, 15.5, GatewayState.Broken)]
    [InlineData(false, true, 60, -1, GatewayState.Waiting)]
    [InlineData(false, true, 61, -1, GatewayState.Broken)]
    [InlineData(true, true, 99, 99, GatewayState.Working)]
    [InlineData(true, false, 1, 1, GatewayState.Broken)]
    public void TellsWhetherTheGatewaySessionWorks(bool done, bool connected, double start, double heard, GatewayState state) =>
        Assert.Equal(state, GatewayHealth.Judge(true, done, false, false, connected, start, heard));
}
