using System.Buffers.Binary;

namespace ZyrMobile.Practice.Sounds;

/// <summary>
/// A piece of music that goes round without a seam: what rings on past its end is heard at the beginning. Beats count
/// from 0, notes are written as "D5" and lie in the air until they fade.
/// </summary>
public sealed class Score
{
    public const int Rate = 32_000;

    const float Loudest = 0.8f, Room = 0.22f;

    readonly float[] left, right;
    readonly float beatSeconds;
    readonly Random random = new(7);

    public Score(float beatsPerMinute, int beats)
    {
        beatSeconds = 60 / beatsPerMinute;
        left = new float[(int)(beats * beatSeconds * Rate)];
        right = new float[left.Length];
    }

    /// <summary>How an instrument sounds at a moment: its pitch in Hz, seconds since the note began, how long it is held.</summary>
    public delegate float Instrument(float pitch, float seconds, float held);

    /// <summary>Notes one after the other: "D5:1 -:0.5 A4:1.5", each with its beats; "-" is a rest.</summary>
    public Score Melody(float beat, string notes, Instrument instrument, float loud, float pan = 0, int octave = 0)
    {
        foreach (var note in notes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = note.Split(':');
            var beats = float.Parse(parts[1], System.Globalization.CultureInfo.InvariantCulture);
            if (parts[0] != "-")
                Note(beat, beats, Pitch(parts[0]) * MathF.Pow(2, octave), instrument, loud, pan);
            beat += beats;
        }
        return this;
    }

    /// <summary>All notes at once, as "D3 A3 F4".</summary>
    public Score Chord(float beat, float beats, string notes, Instrument instrument, float loud)
    {
        var each = notes.Split(' ');
        for (var i = 0; i < each.Length; i++)
            Note(beat, beats, Pitch(each[i]), instrument, loud, (i - (each.Length - 1) / 2f) * 0.35f);
        return this;
    }

    public void Note(float beat, float beats, float pitch, Instrument instrument, float loud, float pan = 0)
    {
        // Players are never quite together.
        var start = (int)((beat * beatSeconds + random.NextSingle() * 0.012f) * Rate);
        var held = beats * beatSeconds;
        for (var i = 0; i < (held + 3) * Rate; i++)
        {
            var sample = instrument(pitch, (float)i / Rate, held) * loud;
            var at = (start + i) % left.Length;
            left[at] += sample * Math.Min(1, 1 - pan);
            right[at] += sample * Math.Min(1, 1 + pan);
        }
    }

    public byte[] ToWav()
    {
        Echo(left, 1557, 1617, 1491, 1422);
        Echo(right, 1580, 1640, 1514, 1445);
        var scale = Loudest * short.MaxValue / Math.Max(left.Max(MathF.Abs), right.Max(MathF.Abs));
        var samples = new byte[left.Length * 4];
        for (var i = 0; i < left.Length; i++)
        {
            BinaryPrimitives.WriteInt16LittleEndian(samples.AsSpan(i * 4), (short)(left[i] * scale));
            BinaryPrimitives.WriteInt16LittleEndian(samples.AsSpan(i * 4 + 2), (short)(right[i] * scale));
        }
        return Sketch.Wav(samples, channels: 2, Rate);
    }

    // Plucked, blown, bowed, struck.
    public static float Harp(float pitch, float t, float held)
    {
        var sum = 0f;
        for (var n = 1; n <= 7; n++)
            sum += MathF.Sin(MathF.Tau * pitch * n * t) / n * MathF.Exp(-t * (1.1f + 0.9f * n));
        return sum * Math.Min(t * 400, 1);
    }

    public static float Flute(float pitch, float t, float held)
    {
        var phase = MathF.Tau * pitch * t + 0.10f * MathF.Min(1, t * 2) * MathF.Sin(MathF.Tau * 5.2f * t) * pitch / 440;
        return (MathF.Sin(phase) + 0.28f * MathF.Sin(phase * 2) + 0.10f * MathF.Sin(phase * 3)) * Held(t, held, 0.07f, 0.14f);
    }

    public static float Strings(float pitch, float t, float held)
    {
        var sum = 0f;
        for (var n = 1; n <= 8; n++)
            sum += (MathF.Sin(MathF.Tau * pitch * n * t * 0.9985f) + MathF.Sin(MathF.Tau * pitch * n * t * 1.0016f + n)) / (n * MathF.Sqrt(n));
        return sum * 0.5f * Held(t, held, Math.Min(0.45f, held * 0.3f), 0.5f);
    }

    public static float Bell(float pitch, float t, float held) => Math.Min(t * 600, 1) *
        (MathF.Sin(MathF.Tau * pitch * t) * MathF.Exp(-t * 1.6f) + 0.35f * MathF.Sin(MathF.Tau * pitch * 2.76f * t) * MathF.Exp(-t * 4) +
        0.15f * MathF.Sin(MathF.Tau * pitch * 5.4f * t) * MathF.Exp(-t * 9));

    public static float Drum(float pitch, float t, float held) =>
        MathF.Sin(MathF.Tau * (pitch * t + pitch * 0.05f * (1 - MathF.Exp(-t * 30)))) * MathF.Exp(-t * 7) + 0.25f * MathF.Sin(t * 9000 * (1 + t)) * MathF.Exp(-t * 90);

    static float Held(float t, float held, float rise, float fall) =>
        t < rise ? t / rise : t < held ? 1 : Math.Max(0, 1 - (t - held) / fall);

    static float Pitch(string note)
    {
        var step = "C-D-EF-G-A-B".IndexOf(note[0]) + (note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0);
        return 440 * MathF.Pow(2, (step - 9) / 12f + note[^1] - '4');
    }

    /// <summary>A room around the players. It is run through twice, so that the beginning hears the end.</summary>
    static void Echo(float[] samples, params ReadOnlySpan<int> delays)
    {
        var room = new float[samples.Length];
        foreach (var delay in delays)
        {
            var line = new float[delay * Rate / 44_100];
            var soft = 0f;
            for (int i = 0, at = 0; i < samples.Length * 2; i++, at = (at + 1) % line.Length)
            {
                soft += (line[at] - soft) * 0.7f;
                if (i >= samples.Length)
                    room[i - samples.Length] += line[at];
                line[at] = samples[i % samples.Length] + soft * 0.82f;
            }
        }
        for (var i = 0; i < samples.Length; i++)
            samples[i] += room[i] * Room / delays.Length;
    }
}
