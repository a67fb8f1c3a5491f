namespace ZyrMobile.Net;

// How long a ping shows, and how long the player waits for his next one, where the server says nothing.
public static partial class WorldMapPingProtocol
{
    public const int DefaultTimeoutMs = 30000, DefaultCooldownMs = 60000;
}
