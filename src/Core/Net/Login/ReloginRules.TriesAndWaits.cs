namespace ZyrMobile.Net;

// After a lost connection: how often and how long the game tries to log in again before it goes back to the title.
public static partial class ReloginRules
{
    /// <summary>How long a run of tries lasts, and how long each may wait for a network or a server.</summary>
    public const double WindowSeconds = 120, NetworkWaitSeconds = 300;

    /// <summary>Before logging in again where the server has just refused it.</summary>
    public const double RefusalWaitSeconds = 5;

    /// <summary>So many lost sessions in so many seconds are logged in again; then it is the player's turn.</summary>
    public const int MaxRelogins = 3;
    public const double BudgetSeconds = 600;
}

/// <summary>Spaces reconnects: the first at once, the others every few seconds, each a little later by chance.</summary>
public sealed class ReconnectSchedule
{
    /// <summary>Between two tries to reach a server that is away, and the most that chance adds.</summary>
    public const double EverySeconds = 2, MaxJitterSeconds = 1;

    public int Tries { get; private set; }

    /// <summary>Seconds to wait before the next try.</summary>
    public double Next(double random)
    {
        var wait = (Tries == 0 ? 0 : EverySeconds) + Jitter(random);
        Tries = Math.Min(Tries, int.MaxValue - 1) + 1;
        return wait;
    }

    public static double Jitter(double fraction) => fraction >= 0 ? Math.Min(fraction, MaxJitterSeconds) : 0;

    public void Reset() => Tries = 0;
}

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

/// <summary>Stops a session that keeps dropping from being logged in again for ever.</summary>
public sealed class ReloginBudget
{
    readonly List<double> taken = new(ReloginRules.MaxRelogins);

    public int Count => taken.Count;

    /// <param name="now">Seconds.</param>
    public bool TryTake(double now)
    {
        if (double.IsNaN(now))
            return false;
        taken.RemoveAll(at => !(now - at < ReloginRules.BudgetSeconds));
        if (taken.Count == ReloginRules.MaxRelogins)
            return false;
        taken.Add(now);
        return true;
    }
}
