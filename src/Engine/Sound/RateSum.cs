using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// All sounds of one sample rate. They are added up as they are, so that only their sum has to be brought to the
/// device's rate. Left and right go through everything side by side.
/// </summary>
sealed class RateSum(int sampleRate)
{
    /// <summary>What is heard lies between the middle two of so many samples.</summary>
    const int Neighbours = 4;

    // Begins with the last neighbours of the block before.
    Vector2[] sums = new Vector2[Neighbours];
    int count;
    double step, between;

    public int SampleRate { get; } = sampleRate;

    /// <summary>Something was added since the last <see cref="Begin"/>.</summary>
    public bool IsUsed { get; private set; }

    /// <summary>Makes room for as many samples as so many moments at the device's rate take.</summary>
    public void Begin(int moments, int rate)
    {
        IsUsed = false;
        step = (double)SampleRate / rate;
        count = (int)(between + moments * step);
        if (sums.Length < count + Neighbours)
            Array.Resize(ref sums, count + Neighbours);
        sums.AsSpan(Neighbours, count).Clear();
    }

    public void Add(Voice voice)
    {
        IsUsed = true;
        voice.Mix(sums.AsSpan(Neighbours, count));
    }

    public void AddTo(Span<Vector2> output)
    {
        for (var i = 0; i < output.Length; i++)
        {
            var place = between + i * step;
            var first = (int)place;
            output[i] += Between(sums.AsSpan(first, Neighbours), (float)(place - first));
        }
        between += output.Length * step - count;
        sums.AsSpan(count, Neighbours).CopyTo(sums);
    }

    /// <summary>The smooth curve through all four neighbours.</summary>
    static Vector2 Between(ReadOnlySpan<Vector2> near, float t)
    {
        var (a, b, c, d) = (near[0], near[1], near[2], near[3]);
        var slope = (c - a) / 2;
        var bend = a - 2.5f * b + 2 * c - d / 2;
        var twist = (d - a) / 2 + 1.5f * (b - c);
        return ((twist * t + bend) * t + slope) * t + b;
    }
}
