using ZyrMobile.Formats;

namespace ZyrMobile.Data;

public enum AutoPathFailAction { RetryWider, WalkPartialThenEnd, Reroute, End }

/// <summary>What to do when no way was found.</summary>
public static class AutoPathPolicy
{
    public const string NotInJobSuit = "Auto path cannot be used in job mode.";

    /// <param name="error">The plan itself broke.</param>
    /// <param name="hasPartial">A part of the way leads nearer.</param>
    public static AutoPathFailAction OnFail(NavPlanFail fail, bool error, bool isStageToGoal, bool hasPartial, bool triedWiderArea) =>
        error || fail is not (NavPlanFail.Unreachable or NavPlanFail.Budget) ? AutoPathFailAction.End
        : !triedWiderArea ? AutoPathFailAction.RetryWider
        : isStageToGoal && hasPartial ? AutoPathFailAction.WalkPartialThenEnd
        : AutoPathFailAction.Reroute;
}
