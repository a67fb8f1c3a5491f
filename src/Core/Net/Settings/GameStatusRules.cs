namespace ZyrMobile.Net;

/// <summary>Colours (ARGB) of the answer time and frame rate that a server has shown.</summary>
public static class GameStatusRules
{
    const uint Good = 0xFF2CB528, Fair = 0xFFFF9B00, Bad = 0xFFFF5369;

    public static uint PingColor(int ms) => ms switch { <= 200 => Good, < 1000 => Fair, _ => Bad };
    public static uint FpsColor(int framesPerSecond) => framesPerSecond < 30 ? Fair : Good;
}
