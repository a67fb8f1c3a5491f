using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>The ribbon that two points of a weapon leave behind. It shrinks from its old end as its samples expire.</summary>
public sealed class WeaponTrail
{
    /// <summary>Of so many samples, the newest ones, the ribbon is drawn.</summary>
    public const int Drawn = 20;
    public const int MaxSamples = 1024;

    readonly List<(Vector3 Start, Vector3 End, long Until)> samples = [];
    long nowMs;

    public int Count => samples.Count;

    public void Clear() => samples.Clear();

    public void Step(int ms)
    {
        nowMs += ms;
        var expired = 0;
        while (expired < samples.Count && samples[expired].Until <= nowMs)
            expired++;
        if (expired > 0)
            samples.RemoveRange(0, expired);
    }

    public void Add(Vector3 start, Vector3 end, int lifeMs)
    {
        samples.Add((start, end, nowMs + lifeMs));
        if (samples.Count > MaxSamples)
            samples.RemoveAt(0);
    }

    /// <summary>Writes the two ends at the newest samples, the latest first.</summary>
    /// <returns>How many samples; fewer than two make no ribbon.</returns>
    public int Write(Span<Vector4> ends)
    {
        var count = Math.Min(samples.Count, Drawn);
        for (var i = 0; i < count; i++)
        {
            var (start, end, _) = samples[^(i + 1)];
            (ends[i * 2], ends[i * 2 + 1]) = (new(start, 0), new(end, 0));
        }
        return count;
    }
}
