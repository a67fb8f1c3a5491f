using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// One playing of a clip. The main thread starts and steers it, the sound thread mixes it. Left and right go
/// through everything side by side.
/// </summary>
sealed class Voice(SoundClip clip, bool loops)
{
    /// <summary>Samples that are still in between after the last of the clip.</summary>
    const int Tail = 3;

    SampleFeed? feed;
    int at, count, after;

    // Four neighbours; what is heard lies between the middle two.
    Vector2 a, b, c, d;
    double between = 1;
    Vector2 heard = new(float.NaN);
    volatile float left, right;
    volatile bool isStopping, hasEnded;

    public bool Loops { get; set; } = loops;
    public bool HasEnded => hasEnded;

    public void SetVolume(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>Fades it out within the next block.</summary>
    public void Stop() => isStopping = true;

    /// <summary>Adds its next moments to a block of left and right samples.</summary>
    public void Mix(Span<Vector2> output, int rate)
    {
        try
        {
            feed ??= clip.Feed();
            Add(output, (double)clip.SampleRate / rate);
        }
        catch (Exception damage)
        {
            Log.Warning($"The sound \"{clip.Name}\" can't be played on: {damage.Message}");
            hasEnded = true;
        }
        if (hasEnded)
            feed?.Dispose();
    }

    void Add(Span<Vector2> output, double step)
    {
        var stopping = isStopping;
        var wanted = stopping ? Vector2.Zero : new Vector2(left, right);
        // Volumes glide over the block, since a leap is heard as a click. The first sample comes as loud as it is.
        if (float.IsNaN(heard.X))
            heard = wanted;
        var glide = (wanted - heard) / output.Length;
        var done = feed!.Channels == 1 ? AddInside(output, glide, step) : 0;
        foreach (ref var sample in output[done..])
        {
            for (; between >= 1; between--)
                (a, b, c, d) = (b, c, d, Take());
            heard += glide;
            sample += heard * Between((float)between);
            between += step;
        }
        heard = wanted;
        hasEnded = stopping || after > Tail;
    }

    /// <summary>The usual way of most sounds: one channel, and all four neighbours lie in the block.</summary>
    /// <returns>How many moments were added.</returns>
    int AddInside(Span<Vector2> output, Vector2 glide, double step)
    {
        const int neighbours = 4;
        if (at < neighbours || at >= count)
            return 0;
        var block = feed!.Block;
        var place = at - neighbours + between;
        // The last moments are left to the careful way.
        var most = Math.Min(output.Length, (int)((count - neighbours - 1 - place) / step));
        for (var i = 0; i < most; i++, place += step)
        {
            var first = (int)place;
            var t = (float)(place - first);
            var shares = ((new Vector4(-0.5f, 1.5f, -1.5f, 0.5f) * t + new Vector4(1, -2.5f, 2, -0.5f)) * t + new Vector4(-0.5f, 0, 0.5f, 0)) * t + Vector4.UnitY;
            heard += glide;
            output[i] += heard * Vector4.Dot(shares, new Vector4(block.AsSpan(first, neighbours)));
        }
        if (most <= 0)
            return 0;
        var next = (int)place;
        (at, between) = (next + neighbours, place - next);
        (a, b, c, d) = (new(block[next]), new(block[next + 1]), new(block[next + 2]), new(block[next + 3]));
        return most;
    }

    /// <summary>The smooth curve through all four neighbours.</summary>
    Vector2 Between(float t)
    {
        var slope = (c - a) / 2;
        var bend = a - 2.5f * b + 2 * c - d / 2;
        var twist = (d - a) / 2 + 1.5f * (b - c);
        return ((twist * t + bend) * t + slope) * t + b;
    }

    Vector2 Take()
    {
        if (at == count && !Refill())
        {
            after++;
            return Vector2.Zero;
        }
        var sample = at++ * feed!.Channels;
        var block = feed.Block;
        return new(block[sample], block[feed.Channels > 1 ? sample + 1 : sample]);
    }

    bool Refill()
    {
        if (after > 0)
            return false;
        at = 0;
        count = feed!.Next();
        if (count == 0 && Loops)
        {
            feed.Rewind();
            count = feed.Next();
        }
        return count > 0;
    }
}
