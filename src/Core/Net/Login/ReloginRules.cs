namespace ZyrMobile.Net;

/// <summary>Whether a lost session is logged in again by itself, and what a try's end means. Times are in seconds.</summary>
public static partial class ReloginRules
{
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
        if (NetworkFailure.IsBehind(failure, orClosed: true))
            return ReloginOutcome.NoAnswer;
        return sessionLost && failure is ZyrLoginException ? ReloginOutcome.NoAnswer : ReloginOutcome.Refused;
    }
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

/// <summary>Logging in again needs the player, such as for an image code.</summary>
public sealed class ReloginNeedsPlayerException(string message) : ZyrLoginException(message);
