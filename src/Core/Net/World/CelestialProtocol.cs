/*
 * Reads the game's clock from a packet and turns it into a running count of game seconds. TryRead
 * gives day, hour and minute, StartSeconds makes seconds of them, and SecondsAt adds the real time
 * gone by since. Day and TimeOfDay split that count again.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The world's clock. <see cref="DayHours"/> knows how fast it runs.</summary>
public static class CelestialProtocol
{
    public const ushort UniqueIdAndClock = 0x3020, Clock = 0x3027;
    public const int MsPerGameSecond = DayHours.MsPerGameSecond;

    const long SecondsPerHour = 3600, SecondsPerDay = 24 * SecondsPerHour;
    const int ClockBytes = 4, UniqueIdBytes = 4;

    public static bool TryRead(Packet? packet, bool withUniqueId, out uint uniqueId, out ushort day, out byte hour, out byte minute)
    {
        (uniqueId, day, hour, minute) = (0, 0, 0, 0);
        // The length is checked before the first read, so a short packet stays unread and gives
        // zeros.
        if (packet == null || packet.RemainingRead() < (withUniqueId ? UniqueIdBytes : 0) + ClockBytes)
            return false;
        if (withUniqueId)
            uniqueId = packet.ReadUInt32();
        (day, hour, minute) = (packet.ReadUInt16(), packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    /// <summary>
    /// Day 1 at 2:30 is (1440 + 120 + 30) * 60 = 95400.
    /// </summary>
    public static long StartSeconds(ushort day, byte hour, byte minute) => (day * 1440L + hour * 60 + minute) * 60;

    /// <summary>
    /// 1000 ms add 50 game seconds; negative time adds none.
    /// </summary>
    public static long SecondsAt(long startSeconds, long elapsedMs) => startSeconds + Math.Max(0, elapsedMs) / MsPerGameSecond;

    public static int Day(long gameSeconds) => (int)(Math.Max(0, gameSeconds) / SecondsPerDay);

    /// <summary>The part of the day that one sees, 0 at midnight.</summary>
    public static float TimeOfDay(long gameSeconds) =>
        (float)(DayHours.Shown(Math.Max(0, gameSeconds) % SecondsPerDay / (double)SecondsPerHour) / DayHours.InDay);
}
