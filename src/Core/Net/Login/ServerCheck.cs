namespace ZyrMobile.Net;

/// <summary>What a finished check of the region calls for.</summary>
public enum ServerCheckMove
{
    None,
    ShowBox,
    CloseAndReconnect,
}

/// <summary>What comes before a login that the player asked for.</summary>
public enum LoginCheckMove
{
    /// <summary>Log in now.</summary>
    Go,
    /// <summary>The session may be dead: open a new one, then log in.</summary>
    ReconnectFirst,
    /// <summary>The region takes no connections; a box is about to say so.</summary>
    ShowBox,
}

/// <summary>
/// Remembers how the checks went whether the chosen region takes connections. Times are in seconds; one that is not a
/// number is a broken clock and changes nothing.
/// </summary>
public sealed class ServerCheck
{
    public const double EverySeconds = ReconnectSchedule.EverySeconds;

    // Not a number: at once.
    double nextAt = double.NaN;

    /// <summary>The region took no connections when last asked.</summary>
    public bool Down { get; private set; }
    public double LastFailAt { get; private set; } = double.NegativeInfinity;

    /// <summary>When the player was last told.</summary>
    public double BoxAt { get; private set; } = double.NegativeInfinity;

    public bool Due(double now) => !double.IsNaN(now) && !(nextAt > now);

    public void Started(double now) => nextAt = now + EverySeconds;

    public ServerCheckMove Ended(bool answered, double now)
    {
        if (!answered)
        {
            Failed(now);
            return ServerCheckMove.ShowBox;
        }
        var wasDown = Down;
        Down = false;
        return wasDown ? ServerCheckMove.CloseAndReconnect : ServerCheckMove.None;
    }

    /// <param name="sessionAt">When the session with the gateway was begun.</param>
    /// <param name="heardAt">When the gateway was last heard.</param>
    public LoginCheckMove BeforeLogin(bool answered, double now, double sessionAt, double heardAt)
    {
        if (!answered)
        {
            Failed(now);
            return LoginCheckMove.ShowBox;
        }
        var wasDown = Down;
        Down = false;
        return wasDown || sessionAt <= BoxAt || heardAt < LastFailAt ? LoginCheckMove.ReconnectFirst : LoginCheckMove.Go;
    }

    public void BoxShown(double now)
    {
        if (!double.IsNaN(now))
            BoxAt = now;
    }

    public void ProbeNow() => nextAt = double.NaN;

    /// <summary>Without a network nothing is known of the region.</summary>
    public void Offline()
    {
        Down = false;
        ProbeNow();
    }

    public void Reset()
    {
        Offline();
        LastFailAt = BoxAt = double.NegativeInfinity;
    }

    public static string NotAnsweringLine(string? region) =>
        (string.IsNullOrWhiteSpace(region) ? "The server" : region.Trim()) + LoginErrors.NotAnswering;

    void Failed(double now)
    {
        Down = true;
        if (!double.IsNaN(now))
            LastFailAt = now;
    }
}
