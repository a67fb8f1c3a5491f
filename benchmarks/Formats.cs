/*
 * Times the decoding of block-compressed textures and the mixing of motions into poses. Run has
 * one DXT1 and one DXT5 texture decoded, each handed to Measure.Compare together with the peer's
 * way, and then poses a crowd, which is measured without a peer. The input comes from generators
 * with fixed seeds, so every run works on the same bytes and the same motions.
 */
using BCnEncoder.Decoder;
using BCnEncoder.Shared;
using ZyrMobile.Formats;

namespace ZyrMobile.Bench;

/// <summary>Texture decoding beside another decoder, and posing a crowd.</summary>
static class Formats
{
    const int Side = 1024;

    public static void Run()
    {
        Decode("DXT1 1024×1024 to RGBA", 1, CompressionFormat.Bc1WithAlpha);
        Decode("DXT5 1024×1024 to RGBA", 5, CompressionFormat.Bc3);
        Pose(figures: 200, bones: 60);
    }

    static void Decode(string what, int kind, CompressionFormat format)
    {
        var random = new Random(1);
        // DXT1 packs 4 x 4 pixels into 8 bytes and DXT5 into 16, so the texture takes 524,288 or
        // 1,048,576 bytes.
        var blocks = new byte[Side * Side / (kind == 1 ? 2 : 1)];
        random.NextBytes(blocks);
        var dds = new byte[128 + blocks.Length];
        "DDS "u8.CopyTo(dds);
        // Each pair is a byte offset in the header and its value. The last is the format's name:
        // for kind 1 the digit 0x31 goes above the three letters, giving 0x31545844, which reads
        // DXT1 in little-endian order.
        foreach (var (at, value) in new[] { (4, 124), (8, 0x1007), (12, Side), (16, Side), (76, 32), (80, 4), (84, 0x00545844 | ('0' + kind) << 24) })
            BitConverter.TryWriteBytes(dds.AsSpan(at), value);
        blocks.CopyTo(dds, 128);
        var file = Ddj.Wrap(dds);
        var pixels = new byte[Side * Side * 4];
        // The peer's own way to spread work over cores is off: ours decodes each texture on one.
        var peer = new BcDecoder { Options = { IsParallel = false } };
        Measure.Compare(what,
            () => Ddj.DecodeInto(file, file.Length, pixels, false),
            () => peer.DecodeRaw(blocks, Side, Side, format));
    }

    static void Pose(int figures, int bones)
    {
        var names = Enumerable.Range(0, bones).Select(i => "bone " + i).ToArray();
        BanAnimation walk = Clip(names, 800, 1), run = Clip(names, 500, 2);
        var crowd = Enumerable.Range(0, figures).Select(i =>
        {
            var mixer = new AniMixer();
            mixer.PlayLoop(walk, 0.6f, 0, 1);
            mixer.PlayLoop(run, 0.4f, 0, 1);
            // Moves each figure 7 further than the one before, so the crowd isn't at one point of
            // its motions.
            mixer.Update(i * 7);
            return (Mixer: mixer, Pose: new AniPose(names));
        }).ToArray();

        void Step()
        {
            foreach (var (mixer, pose) in crowd)
            {
                mixer.Update(16);
                pose.Mix(mixer);
            }
        }

        var time = Measure.Ms(Step);
        // This counter covers the current thread only, and it is read after the timing, so that
        // work of the first calls stays out.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step();
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Console.WriteLine(FormattableString.Invariant(
            $"posing {figures} figures of {bones} bones, two motions each: {time:0.###} ms, {time * 1000 / figures:0.0} µs a figure, {allocated} bytes allocated"));
    }

    static BanAnimation Clip(string[] bones, uint duration, int seed)
    {
        var random = new Random(seed);
        const int keys = 20;
        // The last key falls exactly on the end: of 800 ms, key 1 gets 42 and key 19 gets 800.
        var clip = new BanAnimation
        {
            DurationMs = duration,
            KeyframeTimes = [.. Enumerable.Range(0, keys).Select(i => (uint)(i * duration / (keys - 1)))],
        };
        foreach (var bone in bones)
            clip.Bones.Add(new()
            {
                BoneName = bone,
                KeyframeCount = keys,
                Rotations = [.. Enumerable.Range(0, keys).SelectMany(_ =>
                {
                    // Sine and cosine of one angle give a quaternion of length 1, a turn about the
                    // x axis.
                    var angle = random.NextSingle();
                    return new[] { MathF.Sin(angle), 0, 0, MathF.Cos(angle) };
                })],
                Translations = [.. Enumerable.Range(0, keys * 3).Select(_ => random.NextSingle())],
            });
        return clip;
    }
}
