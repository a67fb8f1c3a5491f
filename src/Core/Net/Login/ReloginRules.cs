namespace ZyrMobile.Net;

/// <summary>When a lost session is logged in again by itself, and what a try's end means. Times are in seconds.</summary>
public static class ReloginRules
{
    /// <summary>How long a run of tries lasts, and how long each may wait for a network or a server.</summary>
    public const double WindowSeconds = 120, NetworkWaitSeconds = 300;

    /// <summary>Before logging in again where the server has just refused it.</summary>
    public const double RefusalWaitSeconds = 5;

    /// <summary>So many lost sessions in so many seconds are logged in again; then it is the player's turn.</summary>
    public const int MaxRelogins = 3;
    public const double BudgetSeconds = 600;

    /// <summary>A line that drops so soon after a notice was cut by the server.</summary>
    public const double KickNoticeSeconds = 15;

    /// <summary>Notices that come just before the server puts the player out.</summary>
    public static readonly IReadOnlyList<string> KickCodes =
    [
        "PC_LIMIT_ERROR", "IP_LIMIT_ERROR", "JOB_PC_LIMIT_ERROR", "JOB_IP_LIMIT_ERROR",
        "REGION_PC_LIMIT_ERROR", "REGION_IP_LIMIT_ERROR", "REGION_JOB_PC_LIMIT_ERROR", "REGION_JOB_IP_LIMIT_ERROR",
        "REGION_AFK_DC_ERROR", "BOT_DETECTION_DISCONNECT_ON_DETECT_MESSAGE",
        "BOT_DETECTION_DISCONNECT_ON_ENTER_REGION", "BOT_DETECTION_DISCONNECT_ON_JOB_MESSAGE",
    ];

    public static bool IsKickNotice(string? code) =>
        !string.IsNullOrEmpty(code) && KickCodes.Contains(code, StringComparer.OrdinalIgnoreCase);

    /// <param name="reason">Null when the player chose to leave.</param>
    /// <param name="sinceKickNotice">Negative when none came.</param>
    public static LeaveKind Classify(string? reason, bool socketEnded, double sinceKickNotice)
    {
        if (reason is null)
            return LeaveKind.Player;
        if (!socketEnded)
            return LeaveKind.Error;
        return sinceKickNotice is >= 0 and <= KickNoticeSeconds ? LeaveKind.ServerSentOut : LeaveKind.Dropped;
    }

    public static bool ShouldRelogin(LeaveKind kind) => kind is LeaveKind.Dropped or LeaveKind.Error;

    public static ReloginOutcome OfLogin(LoginResult? result, bool passcodeAsked, bool offlineStallAsked) => result switch
    {
        null => ReloginOutcome.NoAnswer,
        { Success: true } => ReloginOutcome.LoggedIn,
        _ when passcodeAsked || offlineStallAsked => ReloginOutcome.NeedsPlayer,
        { ErrorCode: (byte)LoginRefusal.AlreadyConnected } => ReloginOutcome.OldSessionOpen,
        { ErrorCode: (byte)LoginRefusal.IpLimit } => ReloginOutcome.Limit,
        _ => ReloginOutcome.Refused,
    };

    public static ReloginOutcome OfFailure(Exception? failure, bool sessionLost)
    {
        if (failure is AggregateException { InnerExceptions.Count: > 0 } aggregate)
            failure = aggregate.GetBaseException();
        switch (failure)
        {
            case null:
                return ReloginOutcome.NoAnswer;
            case ReloginNeedsPlayerException:
                return ReloginOutcome.NeedsPlayer;
            case ZyrPatchException:
                return ReloginOutcome.Refused;
            case ZyrLoginException { AgentError: (int)AgentRefusal.AlreadyConnected }:
                return ReloginOutcome.OldSessionOpen;
            case ZyrLoginException { AgentError: (int)AgentRefusal.IpLimit }:
                return ReloginOutcome.Limit;
            case ZyrLoginException login when login.AgentError >= 0 || login.Refused || login.Unreadable || login.ErrorCode != 0:
                return ReloginOutcome.Refused;
            case ZyrLoginException { Unreachable: true }:
                return ReloginOutcome.NoAnswer;
        }
        if (NetworkFailure.IsBehind(failure))
            return ReloginOutcome.NoAnswer;
        return sessionLost && failure is ZyrLoginException ? ReloginOutcome.NoAnswer : ReloginOutcome.Refused;
    }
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

/// <summary>Why the player left the world.</summary>
public enum LeaveKind
{
    Player,
    ServerSentOut,
    Dropped,
    Error,
}

/// <summary>How one try to log in again ended.</summary>
public enum ReloginOutcome
{
    LoggedIn,
    OldSessionOpen,
    Limit,
    NoAnswer,
    NeedsPlayer,
    Refused,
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

    public void Clear() => taken.Clear();
}

/// <summary>Logging in again needs the player, such as for an image code.</summary>
public sealed class ReloginNeedsPlayerException(string message) : ZyrLoginException(message);
