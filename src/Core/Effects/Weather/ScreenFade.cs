using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>
/// A colour over the whole screen that rises, and falls back by itself. Channels go from 0 to 255; at rest it can't be seen.
/// </summary>
public sealed class ScreenFade
{
    const float ShortestFade = 0.001f;

    static readonly Vector4 Rest = new(255, 255, 255, 0);

    Vector4 from = Rest, to = Rest;
    float progress, rate = 1;

    /// <summary>Red, green, blue and alpha.</summary>
    public Vector4 Color { get; private set; } = Rest;
    public bool Done { get; private set; } = true;
    /// <summary>Seconds that the next fall takes; 0 for as long as the rise.</summary>
    public float PendingDown { get; private set; }

    /// <param name="up">Seconds until the colour is reached.</param>
    /// <param name="down">Seconds until it is gone again.</param>
    public void Start(Vector4 color, float up, float down)
    {
        PendingDown = down;
        To(color, up);
    }

    public void To(Vector4 color, float seconds)
    {
        rate = RateOf(seconds);
        FadeTo(color);
    }

    /// <summary>As fast as the last one.</summary>
    public void FadeTo(Vector4 color) => (from, to, progress, Done) = (Color, color, 0, false);

    public void Step(float seconds)
    {
        if (Done)
            return;
        progress += rate * seconds;
        if (progress < 1)
        {
            Color = from + (to - from) * progress;
            return;
        }
        (Color, progress, Done) = (to, 1, true);
        if (to.W == 0)
            return;
        if (PendingDown > 0)
            (rate, PendingDown) = (RateOf(PendingDown), 0);
        FadeTo(Rest);
    }

    static float RateOf(float seconds) => seconds >= ShortestFade ? 1 / seconds : 1;
}
