namespace ZyrMobile.Net;

/// <summary>Counts down the seconds until a logout takes effect; the server says how many.</summary>
public sealed class LogoutCountdown
{
    /// <summary>Where the game has no texts of its own.</summary>
    public const string RemainText = "It will take %d seconds to close the game.", CancelledText = "Logout countdown has been canceled.";

    int gatheredMs;

    /// <summary>The kind of leave; 0 when none was asked for.</summary>
    public byte Kind { get; private set; }
    public int Seconds { get; set; } = int.MaxValue;
    public bool Running { get; private set; }

    /// <summary>He will be gone soon.</summary>
    public bool IsLeaving => Kind != 0;

    public void Start(byte kind, int seconds)
    {
        Kind = kind;
        Seconds = seconds;
        Running = true;
        gatheredMs = 0;
    }

    /// <summary>The last second reached above 0, or -1; <see cref="Running"/> tells the end.</summary>
    public int Tick(int deltaMs)
    {
        if (deltaMs <= 0 || !Running)
            return -1;
        var reached = -1;
        var total = (long)gatheredMs + deltaMs;
        while (Running && total >= LogoutProtocol.TickMs)
        {
            total -= LogoutProtocol.TickMs;
            if (Seconds > 0)
                Seconds--;
            if (Seconds == 0)
                Running = false;
            else if (Seconds > 0)
                reached = Seconds;
        }
        gatheredMs = (int)Math.Min(total, int.MaxValue);
        return reached;
    }

    public void Reset()
    {
        Running = false;
        gatheredMs = 0;
        Seconds = int.MaxValue;
        Kind = 0;
    }
}
