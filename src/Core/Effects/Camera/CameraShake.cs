using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>
/// Shakes the point that the camera looks at, less and less. Times are seconds of the game. How heavy blows shake it,
/// <see cref="Net.BerserkRules.HitShake"/> knows.
/// </summary>
public sealed class CameraShake
{
    /// <summary>In hundredths of a unit.</summary>
    public const int MaxAmplitude = 10000;

    readonly Random random = new(0);
    int amplitude, left, lengthMs, stepMs;
    double until, next, last;
    Vector3 offset;

    public void Start(int amplitude, int lengthMs, int stepMs, double now)
    {
        if (amplitude < 1 || lengthMs < 1 || stepMs < 1)
            return;
        this.amplitude = left = Math.Min(amplitude, MaxAmplitude);
        (this.lengthMs, this.stepMs) = (lengthMs, stepMs);
        (until, next, last, offset) = (now + lengthMs / 1000.0, now + stepMs / 1000.0, now, default);
    }

    public void Stop() => (amplitude, left, offset) = (0, 0, default);

    /// <summary>How far the view is off at a time.</summary>
    public Vector3 At(double now)
    {
        if (amplitude == 0 || now < next && now < until)
            return offset;
        if (now >= until)
        {
            Stop();
            return default;
        }
        var passedMs = Math.Max(0, Math.Round((now - last) * 1000));
        (next, last) = (now + stepMs / 1000.0, now);
        left = Math.Max(1, left - (int)(passedMs / lengthMs * amplitude));
        return offset = new Vector3(Draw(), Draw(), 0) / 100;

        float Draw() => random.Next(2 * left) - left;
    }
}
