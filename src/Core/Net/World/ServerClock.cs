using System.Diagnostics;

namespace ZyrMobile.Net;

/// <summary>The server's wall clock: its last date, carried on by the time since.</summary>
/// <param name="mktime">The server's time to Unix seconds; without it, <see cref="UnixOf"/>.</param>
/// <param name="monotonic">Seconds of a clock that never jumps.</param>
public sealed class ServerClock(Func<DateTime, long>? mktime = null, Func<double>? monotonic = null)
{
    /// <summary>The server tells its date.</summary>
    public const ushort SyncOpcode = 0x34BE;

    const double LongestSpan = 4_294_967; // seconds; after that nothing is added

    // Time zones are so far from UTC, by steps of a quarter of an hour.
    const double MostBehindHours = -12, MostAheadHours = 14, StepMinutes = 15;

    readonly Func<double> monotonic = monotonic ?? Monotonic;
    DateTime date;
    double syncedAt = double.NaN;
    TimeSpan? zone;

    /// <summary>The one for the whole run, kept by the world.</summary>
    public static ServerClock Shared { get; } = new();

    public bool IsSet => !double.IsNaN(syncedAt);

    /// <summary>Seconds of a clock that never jumps.</summary>
    public static double Monotonic() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <param name="at">When the date arrived, on the monotonic clock; NaN for now.</param>
    public void Sync(uint packed, double at = double.NaN)
    {
        date = Unpack(packed);
        syncedAt = double.IsFinite(at) ? at : monotonic();
        // The date has no time zone, and the player may live in another one than the server.
        var ahead = TimeSpan.FromMinutes(Math.Round((date - DateTime.UtcNow).TotalMinutes / StepMinutes) * StepMinutes);
        zone = ahead.TotalHours is >= MostBehindHours and <= MostAheadHours ? ahead : null;
    }

    public void Clear() => syncedAt = double.NaN;

    /// <summary>Unix seconds, -1 before the first date.</summary>
    public long Now() => NowAt(monotonic());

    /// <param name="at">On the monotonic clock.</param>
    public long NowAt(double at)
    {
        if (!IsSet)
            return -1;
        var elapsed = at - syncedAt;
        return (mktime ?? UnixOf)(date.AddSeconds(elapsed is > 0 and < LongestSpan ? Math.Floor(elapsed) : 0));
    }

    /// <summary>Unix seconds of a date as the server writes it; where its zone can't be told, it counts as this device's.</summary>
    public long UnixOf(DateTime date) => zone is { } ahead ? (long)Math.Floor((date - ahead - DateTime.UnixEpoch).TotalSeconds) : LocalMkTime(date);

    /// <summary>
    /// From the lowest bit: years since 2000 (6 bits), month (4), day (5), hour (5), minute (6), second (6). What is past
    /// the end of one counts in the next.
    /// </summary>
    public static DateTime Unpack(uint packed)
    {
        return new DateTime(2000 + Take(6), 1, 1).AddMonths(Take(4) - 1).AddDays(Take(5) - 1)
            .AddHours(Take(5)).AddMinutes(Take(6)).AddSeconds(Take(6));

        int Take(int bits)
        {
            var field = (int)(packed & (1u << bits) - 1);
            packed >>= bits;
            return field;
        }
    }

    /// <summary>Unix seconds of a date in this device's time zone.</summary>
    public static long LocalMkTime(DateTime local) =>
        (long)Math.Floor((local - TimeZoneInfo.Local.GetUtcOffset(local) - DateTime.UnixEpoch).TotalSeconds);
}
