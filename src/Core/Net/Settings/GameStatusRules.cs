using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Answer time and frame rate that a server has shown: when to ask for them, and their colours (ARGB).</summary>
public static class GameStatusRules
{
    public const ushort PingRequest = 0x74FC, PingAnswer = 0xAA76;
    public const string Setting = "USER_INTERFACE_ENABLE_PING_FPS";

    public const double PingEverySeconds = 15, FirstPingSeconds = 2;
    public const int GoodFps = 30;

    const int GoodMs = 200, BadMs = 1000;
    const uint Green = 0xFF2CB528, Orange = 0xFFFF9B00, Red = 0xFFFF5369;

    public static uint PingColor(int ms) => ms switch { <= GoodMs => Green, < BadMs => Orange, _ => Red };
    public static uint FpsColor(int framesPerSecond) => framesPerSecond < GoodFps ? Orange : Green;

    public static Packet Request() => new(PingRequest);
}
