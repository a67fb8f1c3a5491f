using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace ZyrMobile.Engine;

/// <summary>
/// Plays one clip after another. The main thread starts and steers it, the sound thread mixes it. Whoever started it
/// notes its <see cref="Run"/>: with another one it plays for somebody else.
/// </summary>
sealed class Voice
{
    SoundClip clip = null!;
    SampleFeed? feed;
    int at, count;
    Vector2 heard;
    volatile float left, right;
    volatile bool isStopping, hasEnded;

    public int SampleRate => clip.SampleRate;
    public bool Loops { get; set; }
    public bool HasEnded => hasEnded;
    public int Run { get; private set; }

    /// <summary>Only before it is mixed.</summary>
    public void Begin(SoundClip next, bool loops)
    {
        (clip, Loops, at, count, heard, isStopping, hasEnded) = (next, loops, 0, 0, new(float.NaN), false, false);
        Run++;
    }

    /// <summary>Lets go of the clip, once it isn't mixed any more.</summary>
    public void Rest() => (clip, feed) = (null!, null);

    public void SetVolume(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>Fades it out within the next block.</summary>
    public void Stop() => isStopping = true;

    /// <summary>Adds its next samples, at the clip's own rate.</summary>
    public void Mix(Span<Vector2> sums)
    {
        if (sums.IsEmpty)
            return;
        try
        {
            feed ??= clip.Feed();
            Add(sums);
        }
        catch (Exception damage)
        {
            Log.Warning($"The sound \"{clip.Name}\" can't be played on: {damage.Message}");
            hasEnded = true;
        }
        if (hasEnded)
            feed?.Dispose();
    }

    void Add(Span<Vector2> sums)
    {
        var stopping = isStopping;
        var wanted = stopping ? Vector2.Zero : new Vector2(left, right);
        // Volumes glide over the block, since a leap is heard as a click. The first sample comes as loud as it is.
        if (float.IsNaN(heard.X))
            heard = wanted;
        var glide = (wanted - heard) / sums.Length;
        while (!sums.IsEmpty && (at < count || Refill()))
        {
            var part = sums[..Math.Min(sums.Length, count - at)];
            var samples = feed!.Block.AsSpan(at * feed.Channels, part.Length * feed.Channels);
            if (feed.Channels == 1)
                AddMono(part, samples, heard, glide);
            else
                for (var i = 0; i < part.Length; i++)
                    part[i] += (heard + glide * i) * new Vector2(samples[i * feed.Channels], samples[i * feed.Channels + 1]);
            heard += glide * part.Length;
            at += part.Length;
            sums = sums[part.Length..];
        }
        heard = wanted;
        hasEnded = stopping || !sums.IsEmpty;
    }

    /// <summary>The way of most sounds, four samples at once.</summary>
    static void AddMono(Span<Vector2> sums, ReadOnlySpan<float> samples, Vector2 volume, Vector2 glide)
    {
        var sides = MemoryMarshal.Cast<Vector2, Vector128<float>>(sums);
        var fours = MemoryMarshal.Cast<float, Vector128<float>>(samples);
        var now = Vector128.Create(volume.X, volume.Y, volume.X + glide.X, volume.Y + glide.Y);
        var on = Vector128.Create(glide.X, glide.Y, glide.X, glide.Y) * 2;
        for (var i = 0; i < fours.Length; i++)
        {
            sides[i * 2] += now * Vector128.Shuffle(fours[i], Vector128.Create(0, 0, 1, 1));
            sides[i * 2 + 1] += (now + on) * Vector128.Shuffle(fours[i], Vector128.Create(2, 2, 3, 3));
            now += on * 2;
        }
        for (var i = fours.Length * 4; i < samples.Length; i++)
            sums[i] += (volume + glide * i) * samples[i];
    }

    bool Refill()
    {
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
