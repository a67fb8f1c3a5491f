using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>Quick chance that takes the same course from the same seed.</summary>
struct EffectRandom(int seed)
{
    // Spreads neighbouring seeds; the state must never be 0.
    uint state = (uint)seed * 0x9E3779B9 | 1;

    /// <summary>From 0 up to but not including 1.</summary>
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) * (1f / (1 << 24));
    }

    /// <summary>From −1 to 1.</summary>
    public float Around() => Next() * 2 - 1;

    public Vector3 Box() => new(Around(), Around(), Around());

    /// <summary>Evenly over all directions.</summary>
    public Vector3 Direction()
    {
        var y = Around();
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        var across = MathF.Sqrt(1 - y * y);
        return new(cos * across, y, sin * across);
    }
}
