namespace ZyrMobile.Net;

// How long the board shows.
public static partial class DamageCounterProtocol
{
    /// <summary>Unless the server tells how long the end of a fight is to show.</summary>
    public const uint LiveHideMs = 30_000;

    public static uint HideAfterMs(DamageCounterUpdate? update) => update is { Dead: true, ShowMs: > 0 } ? update.ShowMs : LiveHideMs;

    /// <summary>Whether that time begins anew.</summary>
    public static bool Restarts(DamageCounterUpdate update) => update is { Dead: true, ShowMs: > 0 };
}
