using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class SoundTests : IDisposable
{
    const int Rate = 48000;

    readonly EngineHost host = new(new("sounds", 64, 64, Headless: true));
    readonly SoundSource source = new SceneObject("speaker").Add<SoundSource>();

    static byte[] Tone => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Sounds", "tone.ogg"));

    public void Dispose()
    {
        Sounds.IsPaused = false;
        host.Dispose();
    }

    [Fact]
    public void VolumeAndPanWeighTheSides()
    {
        Sounds.IsPaused = true; // The test takes the place of the device.
        source.Clip = new("steady", [.. Enumerable.Repeat(0.5f, 24000)], 1, 24000);
        (source.Volume, source.Pan) = (0.8f, 0.25f);
        source.Play();
        Assert.Equal((0.3f, 0.4f), Level(Hear(0.1f)[^1]));
        source.Pan = -1;
        Assert.Equal((0.4f, 0), Level(Hear(0.1f)[^1]));
        Assert.Equal(0, Hear(0.9f)[^1].X);
        Assert.False(source.IsPlaying);

        source.Loops = true;
        source.Play();
        Assert.All(Hear(2.5f)[100..], static sample => Assert.Equal((0.4f, 0), Level(sample)));
        source.Stop();
        Assert.Equal(default, Hear(0.1f)[^1]);

        static (float, float) Level(Vector2 sample) => (MathF.Round(sample.X, 4), MathF.Round(sample.Y, 4));
    }

    [Fact]
    public void ManyTogetherStayWithinFullStrength()
    {
        Sounds.IsPaused = true;
        var shouts = Enumerable.Range(0, 20).Select(static i =>
            new SceneObject($"shout {i}").Add<SoundSource>(each => each.Clip = new("wave", [.. Enumerable.Range(0, Rate).Select(at => MathF.Sin(at * (0.02f + i * 0.003f)))], 1, Rate))).ToList();
        shouts.ForEach(static shout => shout.Play());
        var heard = Hear(0.5f);
        Assert.All(heard, static sample => Assert.InRange(sample.X, -1.0001f, 1.0001f));
        Assert.True(heard.Max(static sample => sample.X) > 0.9f);

        // What is left comes back to its own volume.
        shouts.ForEach(static shout => shout.Stop());
        source.Clip = new("steady", [.. Enumerable.Repeat(0.5f, Rate)], 1, Rate);
        source.Play();
        Assert.Equal(0.5f, Hear(0.9f)[^1].X, 0.01f);
    }

    [Fact]
    public void AVorbisFileGoesRoundWithoutASeam()
    {
        Sounds.IsPaused = true;
        source.Clip = SoundClip.OpenVorbis("tone.ogg", Tone);
        source.Loops = true;
        source.Play();
        // Half a second of a wave of 440 Hz, the right side half as loud.
        var heard = Hear(1.7f);
        for (var i = 100; i < heard.Length; i++)
        {
            var wave = MathF.Sin(i * 2 * MathF.PI * 440 / Rate - Shift(heard));
            Assert.Equal(0.488f * wave, heard[i].X, 0.06f);
            Assert.Equal(0.244f * wave, heard[i].Y, 0.06f);
        }

        // Where the wave first rises through zero.
        static float Shift(Vector2[] heard)
        {
            var rise = 100;
            while (!(heard[rise].X <= 0 && heard[rise + 1].X > 0))
                rise++;
            return (rise + heard[rise].X / (heard[rise].X - heard[rise + 1].X)) * 2 * MathF.PI * 440 / Rate;
        }
    }

    [Fact]
    public void DamageIsToldOnceAndOnlySilencesThatSound()
    {
        var whole = Tone;
        Assert.Contains("tone.ogg", Assert.Throws<FormatException>(() => SoundClip.OpenVorbis("tone.ogg", whole[..100])).Message);
        Sounds.IsPaused = true;
        source.Clip = SoundClip.OpenVorbis("tone.ogg", whole[..^900]);
        source.Play();
        Hear(1);
        Assert.False(source.IsPlaying);

        // The decoder may search for ever in a damaged page, so it never sees one.
        var third = whole.AsSpan().LastIndexOf("OggS"u8);
        whole[third + 500] ^= 1;
        source.Clip = SoundClip.OpenVorbis("tone.ogg", whole);
        source.Play();
        Assert.All(Hear(0.3f), static sample => Assert.Equal(default, sample));
    }

    [Fact]
    public void TimePassesWithoutADeviceUnlessPaused()
    {
        source.Clip = new("short", new float[12000], 1, 24000);
        source.Play();
        Sounds.IsPaused = true;
        Thread.Sleep(800);
        Assert.True(source.IsPlaying);
        Sounds.IsPaused = false;
        Assert.True(SpinWait.SpinUntil(() => !source.IsPlaying, TimeSpan.FromSeconds(10)));
    }

    static Vector2[] Hear(float seconds)
    {
        var heard = new Vector2[(int)(seconds * Rate)];
        for (var at = 0; at < heard.Length; at += 480)
            Sounds.Mix(heard.AsSpan(at, Math.Min(480, heard.Length - at)), Rate);
        return heard;
    }
}
