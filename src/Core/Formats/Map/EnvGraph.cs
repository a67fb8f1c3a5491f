namespace ZyrMobile.Formats;

/// <summary>A value, or a colour, over the hours of a day; key times run from 0 to 1.</summary>
public sealed class EnvGraph
{
    // Keys whose times fall would divide by nothing.
    const float LeastSpan = 0.000001f;

    public List<float> Times { get; } = [];
    /// <summary>One value a key, or red, green and blue.</summary>
    public List<float[]> Values { get; } = [];

    /// <summary>The values at a time, or none for an empty graph. They may be the stored ones: only read them.</summary>
    public float[]? Sample(float t)
    {
        if (Times.Count == 0)
            return null;
        var key = KeyAt(t, out var share);
        if (share == 0)
            return Values[key];
        var values = new float[Values[key].Length];
        for (var i = 0; i < values.Length; i++)
            values[i] = Blend(key, share, i);
        return values;
    }

    /// <summary>The same into the caller's own room; false, and nothing written, for an empty graph.</summary>
    public bool Sample(float t, Span<float> values)
    {
        if (Times.Count == 0)
            return false;
        var key = KeyAt(t, out var share);
        for (var i = 0; i < values.Length && i < Values[key].Length; i++)
            values[i] = Blend(key, share, i);
        return true;
    }

    public float SampleValue(float t, float fallback)
    {
        if (Times.Count == 0)
            return fallback;
        var key = KeyAt(t, out var share);
        return Blend(key, share, 0);
    }

    float Blend(int key, float share, int part) => share == 0
        ? Values[key][part]
        : Values[key][part] + share * (Values[key + 1][part] - Values[key][part]);

    // The key before a time, and the share of the way to the next.
    int KeyAt(float t, out float share)
    {
        share = 0;
        if (t <= Times[0])
            return 0;
        for (var i = 1; i < Times.Count; i++)
            if (Times[i] >= t)
            {
                share = (t - Times[i - 1]) / MathF.Max(Times[i] - Times[i - 1], LeastSpan);
                return i - 1;
            }
        return Times.Count - 1;
    }
}
