/*
 * Turns the bytes of a WAV file into float samples. Parse checks the RIFF and WAVE marks, then
 * walks the chunks: a format chunk fills the local values, and the data chunk ends the walk. Only
 * then are the values checked and the data handed to Decode, so the format has to stand before the
 * data. The constructor is private, so an instance comes only from a file that passed those
 * checks.
 */
using System.Buffers.Binary;

namespace ZyrMobile.IO;

/// <summary>A decoded WAV file.</summary>
public sealed class WavSound
{
    const int Pcm = 1;
    const int FirstChunk = 12, ChunkHeader = 8, ShortestFile = 44, ShortestFormat = 16;

    WavSound(int channels, int sampleRate, float[] samples) => (Channels, SampleRate, Samples) = (channels, sampleRate, samples);

    public int Channels { get; }
    public int SampleRate { get; }
    /// <summary>From -1 to just below 1, interleaved by channel.</summary>
    public float[] Samples { get; }
    /// <summary>Samples of one channel.</summary>
    public int Frames => Channels == 0 ? 0 : Samples.Length / Channels;

    public static WavSound Parse(byte[] bytes)
    {
        ReadOnlySpan<byte> file = bytes;
        if (file.Length < ShortestFile || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new FormatException("Not a WAV file");

        int tag = 0, channels = 0, rate = 0, bits = 0;
        ReadOnlySpan<byte> data = default;
        var found = false;
        // The place is a long, so adding a chunk size near the int limit can't wrap round; the
        // loop condition keeps the cast to int below in range.
        for (long at = FirstChunk; at <= file.Length - ChunkHeader;)
        {
            var header = file[(int)at..];
            var size = BinaryPrimitives.ReadInt32LittleEndian(header[4..]);
            var body = header[ChunkHeader..];
            if (header.StartsWith("data"u8))
            {
                // A size beyond the end of the file is cut to the bytes that are there, and a
                // negative one gives no samples.
                data = body[..Math.Clamp(size, 0, body.Length)];
                found = true;
                break;
            }
            if (header.StartsWith("fmt "u8))
            {
                if (body.Length < ShortestFormat)
                    throw new FormatException("WAV ends in its format");
                tag = BinaryPrimitives.ReadUInt16LittleEndian(body);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(body[14..]);
            }
            if (size < 0)
                break;
            at += ChunkHeader + (long)size + (size & 1); // chunks start at even places
        }

        // The tag is still 0 when no format chunk came before the data, so such a file is refused
        // here.
        if (tag != Pcm)
            throw new NotSupportedException($"WAV format {tag}");
        if (!found || channels == 0 || rate <= 0)
            throw new FormatException("WAV without data");
        if (bits is < 8 or > 31)
            throw new NotSupportedException($"{bits}-bit WAV");
        return new(channels, rate, Decode(data, bits / 8, channels));
    }

    static float[] Decode(ReadOnlySpan<byte> data, int bytes, int channels)
    {
        // Only whole frames count: 11 bytes of 16-bit stereo hold 5 samples, hence 2 frames and 4
        // floats.
        var samples = new float[data.Length / bytes / channels * channels];
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = data.Slice(i * bytes, bytes);
            // One byte is unsigned with silence at 128; of three bytes the top one is cast to
            // sbyte to carry the sign, so FF FF FF becomes -1 before the division.
            samples[i] = bytes switch
            {
                1 => (sample[0] - 128) / 128f,
                2 => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32_768f,
                _ => (sample[0] | sample[1] << 8 | (sbyte)sample[2] << 16) / 8_388_608f,
            };
        }
        return samples;
    }
}
