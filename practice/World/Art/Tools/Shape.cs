using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>A cross-section of a body, limb or pot.</summary>
/// <param name="Width">Half width.</param>
/// <param name="Front">Reach to the front.</param>
/// <param name="Back">Reach to the back; NaN for the same as the front.</param>
/// <param name="Square">2 is an ellipse, more is boxier.</param>
public readonly record struct Ring(
    Vector3 Centre, float Width, float Front, float Back = float.NaN, float Square = 2)
{
    public static Ring Round(float x, float y, float z, float radius) => new(new(x, y, z), radius, radius);

    public static Ring Round(Vector3 centre, float radius) => new(centre, radius, radius);

    public float BackReach => float.IsNaN(Back) ? Front : Back;
}

/// <summary>Makes the pieces that models are built of.</summary>
public static class Shape
{
    /// <summary>
    /// A skin drawn over cross-sections. Its first column runs along the back.
    /// </summary>
    /// <param name="front">Where the front of the cross-sections points.</param>
    /// <param name="even">Cross-sections lie across the way to the next one; otherwise they stay level.</param>
    public static Patch Loft(IReadOnlyList<Ring> rings, Vector3 front, int columns, int rows, bool even = true)
    {
        var level = Vector3.Normalize(rings[^1].Centre - rings[0].Centre);
        return Patch.Of(columns + 1, rows + 1, (u, v) =>
        {
            var ring = Along(rings, v);
            var way = even
                ? Vector3.Normalize(Along(rings, Math.Min(1, v + 0.02f)).Centre - Along(rings, Math.Max(0, v - 0.02f)).Centre)
                : level;
            var ahead = Vector3.Normalize(front - way * Vector3.Dot(front, way));
            var side = Vector3.Cross(way, ahead);
            var (sin, cos) = MathF.SinCos(MathF.Tau * u);
            var power = 2 / ring.Square;
            var x = MathF.Sign(sin) * MathF.Pow(Math.Abs(sin), power) * ring.Width;
            var z = -MathF.Sign(cos) * MathF.Pow(Math.Abs(cos), power) * (cos < 0 ? ring.Front : ring.BackReach);
            return ring.Centre + side * x + ahead * z;
        });
    }

    /// <summary>A round bar from one point to another, closed at both ends.</summary>
    public static Patch Bar(Vector3 from, Vector3 to, float radius, int columns = 8)
    {
        var way = Vector3.Normalize(to - from);
        var front = Math.Abs(way.Y) > 0.9f ? -Vector3.UnitZ : Vector3.UnitY;
        var tiny = way * 0.001f;
        Ring[] rings =
        [
            Ring.Round(from - tiny, 0.001f), Ring.Round(from, radius), Ring.Round(to, radius), Ring.Round(to + tiny, 0.001f),
        ];
        return Stacked(rings, front, columns);
    }

    /// <summary>A skin with a hard edge at every cross-section, for turned and carved things.</summary>
    public static Patch Stacked(IReadOnlyList<Ring> rings, Vector3 front, int columns)
    {
        var way = Vector3.Normalize(rings[^1].Centre - rings[0].Centre);
        var ahead = Vector3.Normalize(front - way * Vector3.Dot(front, way));
        var side = Vector3.Cross(way, ahead);
        return Patch.Of(columns + 1, rings.Count, (u, v) =>
        {
            var ring = rings[(int)MathF.Round(v * (rings.Count - 1))];
            var (sin, cos) = MathF.SinCos(MathF.Tau * u);
            var power = 2 / ring.Square;
            return ring.Centre
                + side * (MathF.Sign(sin) * MathF.Pow(Math.Abs(sin), power) * ring.Width)
                - ahead * (MathF.Sign(cos) * MathF.Pow(Math.Abs(cos), power) * (cos < 0 ? ring.Front : ring.BackReach));
        });
    }

    public static Patch Ball(Vector3 centre, Vector3 radius, int columns = 12, int rows = 8) =>
        Patch.Of(columns + 1, rows + 1, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * u);
            var (across, up) = MathF.SinCos(MathF.PI * Math.Clamp(v, 0.002f, 0.998f));
            return centre + new Vector3(-sin * across, -up, cos * across) * radius;
        });

    /// <summary>A flat piece: its lower corners and then its upper ones, each from left to right as seen from its front.</summary>
    public static Patch Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Patch.Of(2, 2, (u, v) => Vector3.Lerp(Vector3.Lerp(a, b, u), Vector3.Lerp(c, d, u), v));

    /// <summary>The cross-section at a part of the way, on a smooth line through all of them.</summary>
    public static Ring Along(IReadOnlyList<Ring> rings, float v)
    {
        var at = Math.Clamp(v, 0, 1) * (rings.Count - 1);
        var i = Math.Min((int)at, rings.Count - 2);
        var t = at - i;
        Ring a = rings[Math.Max(0, i - 1)], b = rings[i], c = rings[i + 1], d = rings[Math.Min(rings.Count - 1, i + 2)];
        return new(
            new(Curve(a.Centre.X, b.Centre.X, c.Centre.X, d.Centre.X, t),
                Curve(a.Centre.Y, b.Centre.Y, c.Centre.Y, d.Centre.Y, t),
                Curve(a.Centre.Z, b.Centre.Z, c.Centre.Z, d.Centre.Z, t)),
            Math.Max(0.001f, Curve(a.Width, b.Width, c.Width, d.Width, t)),
            Math.Max(0.001f, Curve(a.Front, b.Front, c.Front, d.Front, t)),
            Math.Max(0.001f, Curve(a.BackReach, b.BackReach, c.BackReach, d.BackReach, t)),
            Brush.Mix(b.Square, c.Square, t));
    }

    /// <summary>A curve through b and c that heeds their neighbours.</summary>
    public static float Curve(float a, float b, float c, float d, float t) =>
        b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}
