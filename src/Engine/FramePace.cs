using System.Diagnostics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine;

/// <summary>Holds frames back to the wanted rate, in step with the display where there is one.</summary>
sealed class FramePace
{
    long due, shown;

    /// <summary>Waits until the picture of this frame may be shown.</summary>
    public void Wait(Window window, int rate, int hiddenRate, bool draws)
    {
        if (window.IsHidden && hiddenRate > 0)
            rate = rate == 0 ? hiddenRate : Math.Min(rate, hiddenRate);
        else if (!window.IsHidden && window.FollowsDisplay && draws && (rate == 0 || rate >= window.RefreshRate))
            return; // Showing the picture waits by itself.
        else if (rate == 0 && !window.IsHeadless)
            rate = window.RefreshRate;
        if (rate == 0)
            return;

        var step = Stopwatch.Frequency / rate;
        var now = Stopwatch.GetTimestamp();
        // A late frame moves the rhythm instead of hurrying the next ones.
        due = Math.Max(due + step, now);
        // The display takes the picture at its next turn: be there half a turn early, never just too late.
        var early = window.FollowsDisplay && draws && !window.IsHidden ? Stopwatch.Frequency / window.RefreshRate / 2 : 0;
        if (due - early > now)
            Window.Wait(Stopwatch.GetElapsedTime(now, due - early));
    }

    /// <summary>The picture was shown: a display sets the rhythm from here.</summary>
    /// <param name="waits">Not sooner than the display can show the next one: drivers can be set not to wait for it, whatever they are asked.</param>
    public void Shown(Window window, bool waits)
    {
        if (!window.FollowsDisplay)
            return;
        var early = shown + Stopwatch.Frequency * 9 / 10 / window.RefreshRate - Stopwatch.GetTimestamp();
        if (waits && early > 0)
            Window.Wait(TimeSpan.FromSeconds((double)early / Stopwatch.Frequency));
        due = shown = Stopwatch.GetTimestamp();
    }
}
