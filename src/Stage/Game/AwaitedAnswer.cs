namespace ZyrMobile.Stage.Game;

/// <summary>
/// Remembers that the server was asked something, until it answers or has been silent for too long: whatever waits for an
/// answer waits here, so that no lost one holds the player for ever.
/// </summary>
/// <param name="patience">Seconds.</param>
public sealed class AwaitedAnswer(double patience = 5)
{
    /// <summary>On <see cref="Clock.Real"/>; null when nothing is awaited.</summary>
    double? askedAt;

    /// <summary>The answer may still come: the same isn't asked again.</summary>
    public bool IsPending => Clock.Real - askedAt <= patience;

    /// <summary>Nobody has answered in time.</summary>
    public bool IsOverdue => Clock.Real - askedAt > patience;

    /// <summary>Who asks twice waits no longer for it.</summary>
    public void Asked()
    {
        if (!IsPending)
            askedAt = Clock.Real;
    }

    public void Answered() => askedAt = null;
}
