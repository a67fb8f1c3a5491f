/*
 * Compares the engine's mixer with a plain sum over the same clips. Run makes one sine clip for
 * each source, starts them all as looping sounds in a host without a window, and lets Ours and
 * Peer each fill the same output block again and again. Peer takes one sample of the clip for each
 * of the output, without converting the rate or panning.
 */
using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Bench;

/// <summary>What the loudspeakers' thread does in a crowded fight, beside adding up the same samples.</summary>
static class Sound
{
    /// <summary>All voices, all loops and the music.</summary>
    const int Sources = 49;
    const int Rate = 48000, ClipRate = 22050, Block = 480, Blocks = 400;

    public static void Run()
    {
        using var host = new EngineHost(new("sound", 64, 64, Headless: true));
        Sounds.IsPaused = true;
        // One second of sound each. At 0.02 a clip, 49 of them add up to at most 0.98, which stays
        // below full scale.
        var clips = Enumerable.Range(0, Sources)
            .Select(static i => Enumerable.Range(0, ClipRate).Select(at => MathF.Sin(at * (0.01f + i * 0.002f)) * 0.02f).ToArray()).ToArray();
        for (var i = 0; i < Sources; i++)
        {
            var source = new SceneObject($"source {i}").Add<SoundSource>();
            (source.Clip, source.Loops, source.Pan) = (new($"wave {i}", clips[i], 1, ClipRate), true, i % 3 * 0.3f - 0.3f);
            source.Play();
        }

        var output = new Vector2[Block];
        var at = 0;
        Measure.Compare($"mixing {Sources} sounds for {Blocks * Block / Rate} s", Ours, Peer);

        void Ours()
        {
            for (var i = 0; i < Blocks; i++)
                Sounds.Mix(output, Rate);
        }

        void Peer()
        {
            for (var i = 0; i < Blocks; i++)
            {
                output.AsSpan().Clear();
                foreach (var clip in clips)
                {
                    var samples = clip.AsSpan(at, Block);
                    for (var sample = 0; sample < samples.Length; sample++)
                        output[sample] += new Vector2(samples[sample]);
                }
                // Starts over before a block could reach past the clip: at stays below 21570, and
                // 21569 + 480 is still within 22050.
                at = (at + Block) % (ClipRate - Block);
            }
        }
    }
}
