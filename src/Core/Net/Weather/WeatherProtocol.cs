using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the server says of the weather, and of events that change it.</summary>
public static class WeatherProtocol
{
    public const ushort Weather = 0x3809, EventState = 0x34BA;

    /// <param name="type">1 clear, 2 rain, 3 snow.</param>
    public static bool TryRead(Packet packet, out byte type, out byte intensity)
    {
        const int length = 2;
        var isWhole = packet.RemainingRead() >= length;
        (type, intensity) = isWhole ? (packet.ReadUInt8(), packet.ReadUInt8()) : default;
        return isWhole;
    }

    /// <param name="state">1 while the event runs, 0 after it.</param>
    public static bool TryReadEvent(Packet packet, out uint id, out byte state)
    {
        const int length = 5;
        var isWhole = packet.RemainingRead() >= length;
        (id, state) = isWhole ? (packet.ReadUInt32(), packet.ReadUInt8()) : default;
        return isWhole;
    }
}
