using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>What the server tells of great monsters: which live, which died, and who killed them.</summary>
public static class UniqueHistoryProtocol
{
    public const ushort Opcode = 0xAA12;

    /// <summary>Kinds of answers, in their first byte.</summary>
    public const byte SubList = 0, SubSpawned = 1, SubKilled = 2, SubDamage = 3;
    public const byte StatusAlive = 1, StatusDead = 2;
    public const int MaxEntries = 64;

    /// <summary>Which monsters a list shows. The last two are the states that they name.</summary>
    public const int TabAll = 0, TabAlive = StatusAlive, TabDead = StatusDead;
    public const string TimeFallback = "{0}h {1}m ago";

    /// <summary>Words how long ago something was.</summary>
    /// <param name="format">Has the hours as {0} and the minutes as {1}.</param>
    public static string Since(string? format, double seconds)
    {
        const double most = 1e9;

        var minutes = seconds > 0 && double.IsFinite(seconds) ? (int)Math.Min(seconds / 60, most) : 0;
        return Put(Put(string.IsNullOrEmpty(format) ? TimeFallback : format, "{0}", minutes / 60), "{1}", minutes % 60);
    }

    static string Put(string format, string place, int number) => format.IndexOf(place, StringComparison.Ordinal) is >= 0 and var at
        ? string.Concat(format.AsSpan(0, at), number.ToString(CultureInfo.InvariantCulture), format.AsSpan(at + place.Length))
        : format;
}
