using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the card beside a chosen character tells.
public static partial class LobbyProtocol
{
    /// <summary>Digits of the experience's percentage.</summary>
    public const string ExpFormat = "0.00";

    const int VitalPerStat = 10;
    const double TopExpPercent = 99.99;

    /// <summary>How far a level is done; it never shows as finished.</summary>
    public static double ExpPercent(LevelTable? levels, int level, ulong exp) =>
        levels?.ExpToNext(level) is > 0 and var needed ? Math.Min(exp * 100.0 / needed, TopExpPercent) : 0;

    public static float VitalGauge(uint value, ushort stat) =>
        stat == 0 ? (value != 0 ? 1 : 0) : (float)Math.Min(value / ((double)stat * VitalPerStat), 1);
}
