using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the next tap on the map pings for: nobody, the party or the guild.</summary>
public sealed class WorldMapPingTool
{
    /// <summary>See <see cref="WorldMapPingProtocol.TypeParty"/>.</summary>
    public byte Mode { get; private set; }
    public bool Armed => Mode != WorldMapPingProtocol.TypeNone;

    /// <returns>Whether that changed something.</returns>
    public bool Press(byte allowed, in WorldMapPingSettings settings)
    {
        var before = Mode;
        Mode = WorldMapPingProtocol.NextMode(Mode, allowed, settings);
        return Mode != before;
    }

    /// <param name="request">Null for a place that can't be pinged.</param>
    /// <returns>Whether the tap was for the ping.</returns>
    public bool Tap(int region, float x, float z, in WorldMapPingSettings settings, out Packet? request)
    {
        request = null;
        if (!Armed || !settings.AnyFunction)
            return false;
        if (region is > 0 and <= ushort.MaxValue)
            request = WorldMapPingProtocol.Request(Mode, (ushort)region, x, z);
        Mode = WorldMapPingProtocol.TypeNone;
        return true;
    }

    /// <returns>Whether it was armed.</returns>
    public bool Disarm()
    {
        var was = Armed;
        Mode = WorldMapPingProtocol.TypeNone;
        return was;
    }
}
