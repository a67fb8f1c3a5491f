namespace ZyrMobile.Effects;

/// <summary>
/// The weather that shows: the server's, or snow as long as the snow event runs. There is one for the whole program.
/// </summary>
public static class WeatherEvents
{
    public const uint SnowEvent = 1;
    public const byte SnowType = WeatherDrops.TypeSnow, SnowIntensity = 20;

    static int snowState;

    /// <summary>What the server last sent.</summary>
    public static byte PacketType { get; private set; } = WeatherDrops.TypeClear;
    public static byte PacketIntensity { get; private set; }

    public static bool Snowing => (snowState & 1) != 0;

    /// <summary>The server sends weather.</summary>
    public static void Packet(byte type, byte intensity, out byte worldType, out byte worldIntensity)
    {
        (PacketType, PacketIntensity) = (type is WeatherDrops.TypeRain or WeatherDrops.TypeSnow ? type : WeatherDrops.TypeClear, intensity);
        (worldType, worldIntensity) = Snowing ? (SnowType, SnowIntensity) : (PacketType, PacketIntensity);
    }

    /// <summary>An event changes its state; true when that changes the weather.</summary>
    public static bool State(uint id, int state, out byte worldType, out byte worldIntensity)
    {
        (worldType, worldIntensity) = (PacketType, PacketIntensity);
        if (id != SnowEvent)
            return false;
        snowState = state;
        if (state == 1)
            (worldType, worldIntensity) = (SnowType, SnowIntensity);
        return state is 0 or 1;
    }

    /// <summary>An event runs already when the character enters; true when it is the snow.</summary>
    public static bool Running(uint id, out byte worldType, out byte worldIntensity)
    {
        (worldType, worldIntensity) = (SnowType, SnowIntensity);
        if (id != SnowEvent)
            return false;
        snowState = 1;
        return true;
    }

    public static void WorldClosed() => snowState = 0;

    public static void Reset() => (snowState, PacketType, PacketIntensity) = (0, WeatherDrops.TypeClear, 0);
}
