namespace ZyrMobile.Data;

// How long an area's name stays on the screen.
public static partial class RegionBanner
{
    /// <summary>How long it stays before it fades.</summary>
    public const int HoldMs = 3000;
    public const float FadeSeconds = 0.5f;
}
