namespace ZyrMobile.Net;

/// <summary>
/// Decides when a server has stopped answering: nothing at all was heard for the time-out after a request.
/// Times are UTC ticks; 0 means never. Any thread may call any member.
/// </summary>
public sealed class ReplyWatchdog
{
    /// <summary>Without any sign of life for so long after a request, the connection counts as lost.</summary>
    public static readonly TimeSpan DefaultTimeout = TimeSpan.FromSeconds(45);

    /// <summary>Checks further apart than this mean that the program itself stood still; the wait starts over.</summary>
    public static readonly TimeSpan StallGap = TimeSpan.FromSeconds(5);

    long armedAt; // the oldest unanswered request
    long lastReceive;
    long lastCheck;

    public ReplyWatchdog() : this(DefaultTimeout)
    {
    }

    public ReplyWatchdog(TimeSpan timeout)
    {
        ArgumentOutOfRangeException.ThrowIfLessThanOrEqual(timeout, TimeSpan.Zero);
        Timeout = timeout;
    }

    public TimeSpan Timeout { get; }
    public bool Armed => Interlocked.Read(ref armedAt) != 0;
    public long LastReceive => Interlocked.Read(ref lastReceive);

    /// <summary>The request sent at that time expects an answer.</summary>
    public void Arm(long sentAt)
    {
        sentAt = Math.Max(sentAt, 1);
        if (LastReceive < sentAt)
            Interlocked.CompareExchange(ref armedAt, sentAt, 0);
    }

    public void Received(long now)
    {
        Interlocked.Exchange(ref lastReceive, now);
        Interlocked.Exchange(ref armedAt, 0);
    }

    /// <summary>Whether the wait has run out; to be asked about once a second.</summary>
    public bool Expired(long now)
    {
        var previous = Interlocked.Exchange(ref lastCheck, now);
        var armed = Interlocked.Read(ref armedAt);
        if (armed == 0)
            return false;
        if (previous != 0 && now - previous > StallGap.Ticks)
        {
            Interlocked.CompareExchange(ref armedAt, now, armed);
            return false;
        }
        return LastReceive < armed && now - armed > Timeout.Ticks;
    }
}
