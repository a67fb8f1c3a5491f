using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game.Updater;

// A new try by itself, once a lost connection is back.
public abstract partial class UpdaterScreen
{
    /// <summary>It comes so long after the last one at the soonest.</summary>
    public const double AutoRetrySeconds = 5;

    Func<Task>? retry;
    double failedAt;
    bool waitsForNetwork;

    void RetryOnceOnline()
    {
        if (!waitsForNetwork || busy || Device.Reachability == Reachability.None || Clock.Real - failedAt <= AutoRetrySeconds)
            return;
        UpdateLog?.Write("there is a network again: trying again by itself");
        failedAt = Clock.Real;
        Start(retry!);
    }
}
