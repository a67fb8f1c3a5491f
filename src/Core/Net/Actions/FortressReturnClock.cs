using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How long the player waits until he can return to his guild's fortress again. Times are real seconds.</summary>
public sealed class FortressReturnClock
{
    /// <summary>From here on the button shows how the wait goes on.</summary>
    public const int SweepSeconds = 600;

    const int MaxSeconds = 86400;

    double until;

    /// <summary>Left, as of the last <see cref="Tick"/>.</summary>
    public int Seconds { get; private set; }

    /// <summary>The part of the button that is covered.</summary>
    public float Sweep => Math.Min(1, Seconds / (float)SweepSeconds);

    public void Set(int seconds, double now)
    {
        if (seconds < 1)
            return;
        Seconds = Math.Min(seconds, MaxSeconds);
        until = now + Seconds;
    }

    /// <returns>Whether a second has passed.</returns>
    public bool Tick(double now)
    {
        if (Seconds == 0)
            return false;
        var before = Seconds;
        Seconds = (int)Math.Clamp(Math.Ceiling(until - now), 0, before);
        return Seconds != before;
    }

    public void Clear() => Seconds = 0;

    /// <summary>The line for the tooltip; null while nobody waits.</summary>
    /// <param name="text">The game's text of a key.</param>
    public string? ReuseLine(Func<string, string?> text)
    {
        if (Seconds == 0 || text("UIIT_STT_FORT_PORTALACTION_REMAINTIME") is not { Length: > 0 } format)
            return null;
        var left = GameTextFormat.Fill(format, [Seconds / 60, Seconds % 60]);
        return text("UIIT_STT_ITEM_FORMAT_COOLTIME") is { Length: > 0 } prefix ? $"{prefix}: {left}" : left;
    }
}
