using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>A point that a camera looks at, at a time of its path.</summary>
/// <param name="Time">Seconds from the path's start.</param>
/// <param name="X">This and the next two lie in the region.</param>
/// <param name="Pitch">This and the next two are radians.</param>
/// <param name="Distance">From the camera to the point.</param>
public readonly record struct LobbyCameraKey(
    float Time, byte RegionX, byte RegionZ, float X, float Y, float Z, float Pitch, float Yaw, float Roll, float Distance);

/// <summary>A camera's way past its keys, as a smooth curve. All places are relative to the last key's region.</summary>
public sealed class LobbyCameraPath
{
    /// <summary>x, y, z, pitch, yaw, roll and distance.</summary>
    public const int Values = 7;

    const int Yaw = 4;
    const float LeastSegment = 0.0001f;

    readonly float[] times;
    readonly float[] values;

    /// <param name="shortestYaw">Turn the short way between keys.</param>
    public LobbyCameraPath(IReadOnlyList<LobbyCameraKey>? keys, bool shortestYaw)
    {
        Count = keys?.Count ?? 0;
        (times, values) = (new float[Count], new float[Count * Values]);
        if (Count == 0)
            return;
        (OriginX, OriginZ) = (keys![^1].RegionX, keys[^1].RegionZ);
        for (var i = 0; i < Count; i++)
        {
            var key = keys[i];
            var at = i * Values;
            times[i] = i == 0 ? key.Time : Math.Max(key.Time, times[i - 1]);
            ReadOnlySpan<float> value =
            [
                key.X + (key.RegionX - OriginX) * MapConstants.RegionSize, key.Y, key.Z + (key.RegionZ - OriginZ) * MapConstants.RegionSize,
                key.Pitch, key.Yaw, key.Roll, key.Distance,
            ];
            value.CopyTo(values.AsSpan(at));
            if (shortestYaw && i > 0 && float.IsFinite(key.Yaw))
                values[at + Yaw] = values[at - Values + Yaw] + DeltaAngle(values[at - Values + Yaw], key.Yaw);
        }
    }

    public int Count { get; }

    /// <summary>Seconds.</summary>
    public float Duration => Count == 0 ? 0 : times[^1];
    public int OriginX { get; }
    public int OriginZ { get; }

    /// <summary>Writes the values at a time; nothing where there is no path or too little room.</summary>
    public void Sample(float time, Span<float> into)
    {
        if (Count == 0 || into.Length < Values)
            return;
        if (Count == 1 || time <= times[0])
        {
            Key(0).CopyTo(into);
            return;
        }
        if (!(time < times[^1]))
        {
            Key(Count - 1).CopyTo(into);
            return;
        }
        var i = 0;
        while (times[i + 1] <= time)
            i++;
        var length = times[i + 1] - times[i];
        var u = length > LeastSegment ? (time - times[i]) / length : 0;
        ReadOnlySpan<float> before = Key(Math.Max(i - 1, 0)), from = Key(i), to = Key(i + 1), after = Key(Math.Min(i + 2, Count - 1));
        for (var value = 0; value < Values; value++)
            into[value] = CatmullRom(before[value], from[value], to[value], after[value], u);
    }

    /// <summary>The turn from one angle to another, the short way.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = ((double)to - from) % (2 * Math.PI);
        return (float)(delta > Math.PI ? delta - 2 * Math.PI : delta <= -Math.PI ? delta + 2 * Math.PI : delta);
    }

    /// <summary>The curve from p1 (u = 0) to p2 (u = 1).</summary>
    public static float CatmullRom(float p0, float p1, float p2, float p3, float u) =>
        0.5f * (2 * p1 + (p2 - p0) * u + (2 * p0 - 5 * p1 + 4 * p2 - p3) * u * u + (3 * p1 - p0 - 3 * p2 + p3) * u * u * u);

    ReadOnlySpan<float> Key(int index) => values.AsSpan(index * Values, Values);
}
