using System.Diagnostics;

namespace ZyrMobile.Net;

/// <summary>The server's wall clock, in Unix seconds.</summary>
/// <param name="mktime">Turns local time into Unix seconds.</param>
/// <param name="monotonic">Seconds that only rise.</param>
public sealed class ServerClock(Func<DateTime, long>? mktime = null, Func<double>? monotonic = null)
{
    readonly Func<DateTime, long> mktime = mktime ?? LocalMkTime;
    readonly Func<double> monotonic = monotonic ?? Monotonic;
    long seconds;
    double readAt = double.NaN;

    /// <summary>The one that everybody asks.</summary>
    public static ServerClock Shared { get; } = new();

    public bool IsSet => !double.IsNaN(readAt);

    /// <summary>-1 before the first <see cref="Sync"/>.</summary>
    public long Now() => NowAt(monotonic());

    /// <param name="at">A reading of <see cref="Monotonic"/>.</param>
    public long NowAt(double at) => IsSet ? seconds + (long)(at - readAt) : -1;

    /// <param name="packed">The date as the server packs it.</param>
    /// <param name="at">When it was read; NaN is now.</param>
    public void Sync(uint packed, double at = double.NaN) =>
        (seconds, readAt) = (mktime(Unpack(packed)), double.IsNaN(at) ? monotonic() : at);

    public void Clear() => (seconds, readAt) = (0, double.NaN);

    public static DateTime Unpack(uint packed) => DateTime.UnixEpoch;

    public static long LocalMkTime(DateTime local) =>
        new DateTimeOffset(DateTime.SpecifyKind(local, DateTimeKind.Local)).ToUnixTimeSeconds();

    public static double Monotonic() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
}
