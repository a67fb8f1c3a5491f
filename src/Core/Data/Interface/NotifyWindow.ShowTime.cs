namespace ZyrMobile.Data;

// How long a banner in the middle of the screen stays.
public static partial class NotifyWindow
{
    /// <summary>Milliseconds that a line shows, and of these the last ones in which it fades.</summary>
    public const int ShowMs = 7000, FadeMs = 2000;

    /// <summary>How far a line with so many milliseconds left has faded, 0 to 255.</summary>
    public static int Alpha(int leftMs) => leftMs < 1 ? 0 : leftMs > FadeMs ? Opaque : leftMs * Opaque / FadeMs;
}
