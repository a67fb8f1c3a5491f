using System.Buffers.Binary;
using ZyrMobile.Effects;

namespace ZyrMobile.Practice.Sounds;

/// <summary>A short sound that is laid together from noises and tones.</summary>
public sealed class Sketch
{
    public const int Rate = 22050;

    const int HeaderBytes = 44;
    const float Loudest = 0.85f;

    float[] samples;
    EffectRandom chance;

    public Sketch(int ms, int seed)
    {
        samples = new float[Rate * ms / 1000];
        chance = new(seed);
    }

    /// <summary>Noise around a pitch.</summary>
    /// <param name="fromMs">When it begins; it swells for a while and dies away.</param>
    /// <param name="pitch">Middle of the noise in Hz, by the part of its time that has passed.</param>
    /// <param name="width">From 0.1 for nearly a tone to 2 for a dull rush.</param>
    /// <param name="grains">How many of its moments are left out, 0 to 1: gravel crunches, wind doesn't.</param>
    public Sketch Noise(float fromMs, float swellMs, float fadeMs, Func<float, float> pitch, float width, float loud, float grains = 0)
    {
        float low = 0, band = 0, grain = 1;
        for (int i = 0, start = At(fromMs), count = At(swellMs + fadeMs); i < count && start + i < samples.Length; i++)
        {
            // A filter that lets one band through.
            var step = 2 * MathF.Sin(MathF.PI * Math.Min(pitch(i / (float)count), Rate / 7f) / Rate);
            low += step * band;
            band += step * (chance.Next() * 2 - 1 - low - width * band);
            if (i % (Rate / 700) == 0)
                grain = chance.Next() < grains ? 0.15f : 1;
            samples[start + i] += band * Course(i, swellMs, fadeMs) * loud * grain;
        }
        return this;
    }

    /// <summary>A tone that may sink, as of something that was struck.</summary>
    public Sketch Tone(float fromMs, float fadeMs, float pitch, float end, float loud)
    {
        var phase = 0f;
        for (int i = 0, start = At(fromMs), count = At(fadeMs); i < count && start + i < samples.Length; i++)
        {
            phase += (pitch + (end - pitch) * i / count) / Rate;
            samples[start + i] += MathF.Sin(phase * MathF.Tau) * Course(i, 1, fadeMs) * loud;
        }
        return this;
    }

    /// <summary>A throat: pulses that come as fast as the pitch, coloured by the two tones of a vowel.</summary>
    /// <param name="pitch">In Hz, by the part of its time that has passed.</param>
    /// <param name="rough">0 for a clear voice to 1 for a growl.</param>
    public Sketch Voice(float fromMs, float swellMs, float fadeMs, Func<float, float> pitch, float low, float high, float loud, float rough = 0.05f)
    {
        float phase = 0, pace = 1;
        Span<float> lows = stackalloc float[2], bands = stackalloc float[2];
        for (int i = 0, start = At(fromMs), count = At(swellMs + fadeMs); i < count && start + i < samples.Length; i++)
        {
            phase += pitch(i / (float)count) * pace / Rate;
            if (phase >= 1)
                (phase, pace) = (phase - 1, 1 + (chance.Next() - 0.5f) * rough);
            var pulse = MathF.Exp(-phase * 9) - 0.11f + (chance.Next() - 0.5f) * (0.06f + rough * 0.3f);
            for (var tone = 0; tone < 2; tone++)
            {
                var step = 2 * MathF.Sin(MathF.PI * (tone == 0 ? low : high) / Rate);
                lows[tone] += step * bands[tone];
                bands[tone] += step * (pulse - lows[tone] - 0.22f * bands[tone]);
            }
            samples[start + i] += (bands[0] + bands[1] * 0.6f) * Course(i, swellMs, fadeMs) * loud;
        }
        return this;
    }

    /// <summary>Lets it go round without a seam: its end fades into its beginning.</summary>
    public Sketch Round(int ms)
    {
        var seam = At(ms);
        var end = samples.Length - seam;
        for (var i = 0; i < seam; i++)
        {
            var part = i / (float)seam;
            samples[i] = samples[i] * MathF.Sqrt(part) + samples[end + i] * MathF.Sqrt(1 - part);
        }
        Array.Resize(ref samples, end);
        return this;
    }

    /// <summary>A WAV file, as loud as its volume allows.</summary>
    public byte[] ToWav(float volume = 1)
    {
        var scale = Loudest * volume / Math.Max(1e-6f, samples.Max(MathF.Abs)) * short.MaxValue;
        var written = new byte[samples.Length * 2];
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(written.AsSpan(i * 2), (short)(samples[i] * scale));
        return Wav(written, channels: 1, Rate);
    }

    /// <summary>A WAV file of samples of 16 bits.</summary>
    public static byte[] Wav(ReadOnlySpan<byte> samples, int channels, int rate)
    {
        var file = new byte[HeaderBytes + samples.Length];
        "RIFF"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), file.Length - 8);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        // Length of what follows, plain samples and their channels, rate, bytes a second, bytes and bits each.
        ReadOnlySpan<int> format = [16, 1 | channels << 16, rate, rate * channels * 2, channels * 2 | 16 << 16];
        for (var i = 0; i < format.Length; i++)
            BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16 + i * 4), format[i]);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), samples.Length);
        samples.CopyTo(file.AsSpan(HeaderBytes));
        return file;
    }

    static int At(float ms) => (int)(ms * Rate / 1000);

    static float Course(int i, float swellMs, float fadeMs)
    {
        var ms = i * 1000f / Rate;
        if (ms < swellMs)
            return ms / swellMs;
        var left = Math.Max(0, 1 - (ms - swellMs) / fadeMs);
        return left * left * left;
    }
}
