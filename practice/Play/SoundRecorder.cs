/*
 * Pauses the engine's sounds and mixes them itself each time the host raises Interacting, keeping
 * the samples in memory. Listen fills the one list that Length, LongestGap and Save read, so these
 * can be asked at any moment during a recording. Dispose stops the listening and lets the engine
 * play again.
 */
using ZyrMobile.Practice.Sounds;

namespace ZyrMobile.Practice.Play;

/// <summary>Takes the place of the loudspeakers and writes down what they would play, frame by frame.</summary>
public sealed class SoundRecorder : IDisposable
{
    const int Rate = 48000, Block = 480;

    readonly EngineHost host;
    readonly List<Vector2> heard = [];
    readonly Vector2[] block = new Vector2[Block];
    readonly List<SoundSource> sources = [];
    /// <summary>
    /// Samples owed but not mixed yet. The rest below one block carries over, so that uneven frames
    /// don't make the recording drift from the clock.
    /// </summary>
    double due;

    public SoundRecorder(EngineHost host)
    {
        this.host = host;
        Engine.Sounds.IsPaused = true;
        host.Interacting += Listen;
    }

    /// <summary>1 is full strength.</summary>
    public float Loudest { get; private set; }

    /// <summary>Seconds so far.</summary>
    public double Length => (double)heard.Count / Rate;

    /// <summary>Names of what played since the last look.</summary>
    public HashSet<string> Names { get; } = [];

    /// <summary>The longest time without any sound since a moment, in samples.</summary>
    public int LongestGap(double since)
    {
        // Only a sample with exactly zero on both sides counts as silent; any other starts the
        // count again.
        var (longest, gap) = (0, 0);
        foreach (var sample in heard.Skip((int)(since * Rate)))
        {
            gap = sample == default ? gap + 1 : 0;
            longest = Math.Max(longest, gap);
        }
        return longest;
    }

    public void Save(string path)
    {
        // Four bytes for each sample: 16 bits left, then 16 bits right. Clamping comes first
        // because a mix beyond full strength would overflow the short.
        var samples = new byte[heard.Count * 4];
        for (var i = 0; i < heard.Count; i++)
        {
            BitConverter.TryWriteBytes(samples.AsSpan(i * 4), (short)(Math.Clamp(heard[i].X, -1, 1) * short.MaxValue));
            BitConverter.TryWriteBytes(samples.AsSpan(i * 4 + 2), (short)(Math.Clamp(heard[i].Y, -1, 1) * short.MaxValue));
        }
        File.WriteAllBytes(path, Sketch.Wav(samples, channels: 2, Rate));
    }

    public void Dispose()
    {
        host.Interacting -= Listen;
        Engine.Sounds.IsPaused = false;
    }

    void Listen()
    {
        sources.Clear();
        Scene.Current.Collect(sources);
        foreach (var source in sources)
            if (source.IsPlaying)
                Names.Add(source.Clip!.Name);
        // A frame of 1/60 second owes 800 samples: one block of 480 is mixed and 320 remain. The
        // next frame makes that 1120, which gives two blocks and leaves 160.
        for (due += Clock.UnscaledDelta * (double)Rate; due >= Block; due -= Block)
        {
            Engine.Sounds.Mix(block, Rate);
            heard.AddRange(block);
            foreach (var sample in block)
                Loudest = Math.Max(Loudest, Math.Max(Math.Abs(sample.X), Math.Abs(sample.Y)));
        }
    }
}
