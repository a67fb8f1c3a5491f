using System.Buffers.Binary;
using System.IO.Compression;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>The picture of characters that the gateway may ask the player to type.</summary>
public static class ImageCode
{
    public const ushort Challenge = 0x2322, Answer = 0x6323, Result = 0xA323;
    public const string DisableRow = "CLIENT_DISABLE_CAPTCHA";

    /// <summary>Letters that the player can type, and codes that one login may ask for.</summary>
    public const int LongestAnswer = 16, MostRounds = 16;

    const int MaxSide = 1024, HeaderBytes = 11, ZlibHeaderBytes = 2, BytesPerPixel = 4;
    const byte ZlibMark = 0x78;

    static ReadOnlySpan<byte> JpegStart => [0xFF, 0xD8, 0xFF];
    static ReadOnlySpan<byte> JpegEnd => [0xFF, 0xD9];

    /// <summary>A picture that cannot be read is told by <see cref="ImageCodeChallenge.Format"/>.</summary>
    public static ImageCodeChallenge Read(byte[] payload)
    {
        var start = payload.AsSpan().IndexOf(JpegStart);
        if (start >= 0)
        {
            var end = payload.AsSpan().LastIndexOf(JpegEnd);
            return new(payload, "jpeg") { Jpeg = end > start ? payload[start..(end + JpegEnd.Length)] : payload[start..] };
        }
        try
        {
            return new(payload, "zlib-1bit") { Bitmap = DecodeBitPacked(payload) };
        }
        catch (Exception failure) when (failure is FormatException or InvalidDataException or IOException)
        {
            return new(payload, $"unknown ({failure.Message})");
        }
    }

    /// <summary>Unpacks a picture of one bit a pixel, white where it is set.</summary>
    public static RgbaImage DecodeBitPacked(byte[] payload)
    {
        if (payload.Length < HeaderBytes)
            throw new FormatException($"the header is cut short at {payload.Length} bytes");
        int Field(int at) => BinaryPrimitives.ReadUInt16LittleEndian(payload.AsSpan(at));
        int packed = Field(3), unpacked = Field(5), width = Field(7), height = Field(9);
        if (width is 0 or > MaxSide || height is 0 or > MaxSide)
            throw new FormatException($"implausible size {width}x{height}");
        packed = Math.Min(packed, payload.Length - HeaderBytes);
        if (packed < ZlibHeaderBytes || payload[HeaderBytes] != ZlibMark)
            throw new FormatException("no zlib header");

        var bits = new byte[unpacked];
        using var stream = new DeflateStream(
            new MemoryStream(payload, HeaderBytes + ZlibHeaderBytes, packed - ZlibHeaderBytes), CompressionMode.Decompress);
        stream.ReadAtLeast(bits, unpacked, throwOnEndOfStream: false);

        // Bits come in whole 32-bit words; pixels beyond the last one stay transparent.
        var rgba = new byte[width * height * BytesPerPixel];
        var pixels = Math.Min(width * height, unpacked / sizeof(uint) * 32);
        for (var i = 0; i < pixels; i++)
        {
            var shade = (bits[i / 8] >> (i % 8) & 1) != 0 ? byte.MaxValue : (byte)0;
            rgba.AsSpan(i * BytesPerPixel, 3).Fill(shade);
            rgba[i * BytesPerPixel + 3] = byte.MaxValue;
        }
        return new() { Width = width, Height = height, Rgba = rgba };
    }

    public static Packet MakeAnswer(string code)
    {
        var packet = new Packet(Answer);
        packet.WriteAscii(code);
        return packet;
    }

    /// <summary>Whether the typed code was accepted; the counts may be missing.</summary>
    public static bool ReadResult(Packet packet, out uint limit, out uint used)
    {
        (limit, used) = (0, 0);
        var result = packet.ReadUInt8();
        if (packet.RemainingRead() >= 2 * sizeof(uint))
        {
            limit = packet.ReadUInt32();
            used = packet.ReadUInt32();
        }
        return result == 1;
    }

    /// <summary>Whether the client answers with an empty code instead of asking the player.</summary>
    public static bool AnswerItself(ClientSettings? settings) => BrenxSwitches.Flag(settings, DisableRow, missing: true);
}

/// <summary>An image code as received: a JPEG file, a decoded bitmap, or neither when it could not be read.</summary>
public sealed class ImageCodeChallenge(byte[] raw, string format)
{
    public byte[] Raw { get; } = raw;

    /// <summary>"jpeg", "zlib-1bit", or "unknown" and the reason.</summary>
    public string Format { get; } = format;
    public byte[]? Jpeg { get; init; }
    public RgbaImage? Bitmap { get; init; }
}
