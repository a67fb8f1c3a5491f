using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>Rules for the lights of lamps and windows.</summary>
public static class LightEffect
{
    const uint NightOnlyBit = 1;
    const float NightFrom = 0.75f, NightTo = 0.25f;

    /// <param name="dayFraction">0 at midnight.</param>
    public static bool Night(float dayFraction) => dayFraction - MathF.Floor(dayFraction) is >= NightFrom or < NightTo;

    public static bool NightOnly(uint probeFlags) => (probeFlags & NightOnlyBit) != 0;

    /// <summary>The point before a light that must be in sight for the light to be seen.</summary>
    /// <param name="probe">Its distance from the light, and 1 more.</param>
    public static Vector3 ProbePoint(byte probe, Vector3 light, Vector3 eye)
    {
        var way = eye - light;
        var distance = way.Length();
        return distance > 1e-6f ? light + way / distance * (probe - 1) : light;
    }
}

/// <summary>Lets a light glow up while it is seen and fade when something hides it.</summary>
public sealed class LightEffectFade(int frame)
{
    const float PerMs = 1.5f;

    float alpha;
    int lastFrame = frame;

    public byte Alpha => (byte)alpha;
    public bool Seen { get; private set; }

    /// <returns>False when the light was out of use for a while and starts from darkness.</returns>
    public bool Step(bool seen, int frame, int frameMs)
    {
        var step = Math.Max(0, frameMs) * PerMs;
        if (seen)
            alpha = Math.Min(byte.MaxValue, alpha + step);
        else if (frame == lastFrame + 1)
            alpha = Math.Max(0, alpha - step);
        else
        {
            (alpha, Seen) = (0, false);
            return false;
        }
        (lastFrame, Seen) = (frame, seen);
        return true;
    }
}

/// <summary>Tells when lights are looked for: about twice a second.</summary>
public sealed class LightEffectClock
{
    const int PeriodMs = 500;

    long gathered;

    public bool Frame(int frameMs)
    {
        gathered += Math.Max(0, frameMs);
        if (gathered <= PeriodMs)
            return false;
        gathered %= PeriodMs;
        return true;
    }
}
