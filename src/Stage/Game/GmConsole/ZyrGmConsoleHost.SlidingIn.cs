using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// How it comes down from the screen's upper edge, and goes up again.
public sealed partial class ZyrGmConsoleHost
{
    const int SlidePixelsPerSecond = 400;

    /// <summary>How much of it shows, in desktop pixels.</summary>
    float shown;

    void Slide()
    {
        var target = IsOpen ? Height : 0;
        if (shown == target)
            return;
        var step = Clock.UnscaledDelta * SlidePixelsPerSecond;
        shown = IsOpen ? Math.Min(shown + step, Height) : Math.Max(shown - step, 0);
        PcLayoutBuilder.Move((UiRect)Transform, 0, MathF.Round(shown) - Height, Width, Height, scale);
        if (shown == 0)
            Owner.ActiveSelf = false;
    }
}
