using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>The ribbon that two points of a weapon leave behind. It shrinks from its old end as its samples expire.</summary>
public sealed class WeaponTrail
{
    /// <summary>The newest samples, which are drawn.</summary>
    public const int Drawn = 20;
    public const int MaxSamples = 1024;

    readonly List<(Vector3 Start, Vector3 End, int LeftMs)> samples = [];

    public int Count => samples.Count;

    public void Clear() => samples.Clear();

    public void Step(int ms)
    {
        for (var i = 0; i < samples.Count; i++)
            samples[i] = samples[i] with { LeftMs = Math.Max(0, samples[i].LeftMs - ms) };
        var expired = samples.FindIndex(static sample => sample.LeftMs > 0);
        samples.RemoveRange(0, expired < 0 ? samples.Count : expired);
    }

    public void Add(Vector3 start, Vector3 end, int lifeMs)
    {
        samples.Add((start, end, lifeMs));
        if (samples.Count > MaxSamples)
            samples.RemoveAt(0);
    }

    /// <summary>Adds the ribbon to what was built before: a pair of points for each place, from the newest to the oldest.</summary>
    /// <param name="between">Places between two samples, on a curve through all of them.</param>
    public void Build(int between, List<Vector3> vertices, List<Vector2> uvs, List<int> indices)
    {
        var last = Math.Min(samples.Count, Drawn) - 1;
        if (last < 1)
            return;
        var places = last * (between + 1) + 1;
        var first = vertices.Count;
        for (var place = 0; place < places; place++)
        {
            var (segment, sub) = Math.DivRem(place, between + 1);
            var t = sub / (between + 1f);
            var (p0, p1, p2, p3) = (Newest(segment - 1, last), Newest(segment, last), Newest(segment + 1, last), Newest(segment + 2, last));
            vertices.Add(Curve(p0.Start, p1.Start, p2.Start, p3.Start, t));
            vertices.Add(Curve(p0.End, p1.End, p2.End, p3.End, t));
            var u = place == places - 1 ? 1 : place / (float)places;
            uvs.Add(new(u, 1));
            uvs.Add(new(u, 0));
            if (place == places - 1)
                break;
            var b = first + place * 2;
            indices.AddRange((ReadOnlySpan<int>)[b, b + 1, b + 2, b + 1, b + 3, b + 2]);
        }
    }

    (Vector3 Start, Vector3 End, int LeftMs) Newest(int back, int last) => samples[samples.Count - 1 - Math.Clamp(back, 0, last)];

    /// <summary>From p1 to p2, in the direction of their neighbours.</summary>
    static Vector3 Curve(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) =>
        0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * (t * t) + (3 * p1 - p0 - 3 * p2 + p3) * (t * t * t));
}
