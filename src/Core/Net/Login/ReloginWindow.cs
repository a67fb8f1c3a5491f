namespace ZyrMobile.Net;

/// <summary>What follows a try to log in again.</summary>
public readonly record struct ReloginStep(bool Retry, double WaitSeconds, bool TimedOut)
{
    public static ReloginStep Stop(bool timedOut) => new(false, 0, timedOut);
}

/// <summary>One run of tries to log in again.</summary>
/// <param name="start">Seconds on the clock that later calls use too.</param>
public sealed class ReloginWindow(double start)
{
    readonly ReconnectSchedule schedule = new();

    public double Start { get; } = start;
    public int Tries { get; private set; }

    public int Begin() => Tries = Math.Min(Tries, int.MaxValue - 1) + 1;

    /// <param name="random">From 0 to 1, so that many clients don't return at once.</param>
    public ReloginStep Decide(ReloginOutcome outcome, double now, double random)
    {
        double wait;
        if (outcome is ReloginOutcome.OldSessionOpen or ReloginOutcome.Limit)
            wait = ReloginRules.RefusalWaitSeconds;
        else if (outcome == ReloginOutcome.NoAnswer)
            wait = schedule.Next(random);
        else
            return ReloginStep.Stop(timedOut: false);
        return wait + (now - Start) <= ReloginRules.WindowSeconds
            ? new(true, wait, false)
            : ReloginStep.Stop(timedOut: true);
    }
}
