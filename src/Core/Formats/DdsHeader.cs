/*
 * Parses, checks and writes the fixed header of a DDS picture, and computes how many bytes its
 * levels take. Read checks signature, sides and kind, lets ReadFormat fill in the pixel format,
 * limits the level count and finally compares the needed bytes with those present. Code that
 * slices levels out of the data relies on that last check. LevelBytes is the one place where sizes
 * are worked out, for reading and writing alike.
 */
using System.Buffers.Binary;

namespace ZyrMobile.Formats;

/// <summary>
/// The DXT values equal the digit in the format's four-letter code; Write builds the code from
/// them.
/// </summary>
enum DdsFormat
{
    /// <summary>Plain pixels whose channels are given by bit masks.</summary>
    Masks = 0,
    Dxt1 = 1,
    Dxt3 = 3,
    Dxt5 = 5,
}

/// <summary>What a DDS picture's 128-byte header tells. Reading it also proves that all its levels are there.</summary>
readonly record struct DdsHeader(
    int Width, int Height, int Levels, DdsFormat Format, int BitsPerPixel = 0,
    uint Red = 0, uint Green = 0, uint Blue = 0, uint Alpha = 0)
{
    public const int Bytes = 128;

    const uint Magic = 0x20534444, HasLevels = 0x20000;
    /// <summary>
    /// These flags belong to the pixel format field at offset 80. Luminance has the same value as
    /// HasLevels, which is tested in the field at offset 8.
    /// </summary>
    const uint AlphaPixels = 0x1, AlphaOnly = 0x2, FourCc = 0x4, Rgb = 0x40, Luminance = 0x20000;
    const uint CubeMap = 0x200, Volume = 0x200000;
    const int LargestSide = 32768;

    public bool IsDxt => Format != DdsFormat.Masks;

    /// <summary>
    /// The masks apply to a little-endian 32-bit number, so the bytes lie in memory as blue, green,
    /// red, alpha.
    /// </summary>
    public static DdsHeader Bgra(int width, int height, int levels) =>
        new(width, height, levels, DdsFormat.Masks, 32, 0xFF0000, 0xFF00, 0xFF, 0xFF000000);

    /// <summary>
    /// The length is tested first, so that shorter input gives false instead of a failed read.
    /// </summary>
    public static bool IsDds(ReadOnlySpan<byte> dds) => dds.Length >= Bytes && U32(dds, 0) == Magic;

    public static DdsHeader Read(ReadOnlySpan<byte> dds)
    {
        if (!IsDds(dds))
            throw new FormatException($"No DDS header in {dds.Length} bytes");
        uint height = U32(dds, 12), width = U32(dds, 16);
        if (width is 0 or > LargestSide || height is 0 or > LargestSide)
            throw new FormatException($"DDS size {width}×{height} is out of range");
        if ((U32(dds, 112) & (CubeMap | Volume)) != 0)
            throw new NotSupportedException("DDS cube maps and volumes are not supported");

        // ReadFormat leaves sides and levels at 0; they are filled in before anything computes a
        // size.
        var header = ReadFormat(dds) with { Width = (int)width, Height = (int)height };
        // Without the flag, or with a stored count of 0, there is one level. The cap at a full
        // chain also keeps a huge stored count from overflowing the cast or drawing out the loop
        // in DataBytes.
        var levels = (U32(dds, 8) & HasLevels) != 0 ? Math.Max(1, U32(dds, 28)) : 1;
        header = header with { Levels = (int)Math.Min(levels, (uint)MipChain.FullLevels(header.Width, header.Height)) };
        // Once this long sum is known to fit the span, callers can cast level sizes and offsets to
        // int.
        var needed = Bytes + header.DataBytes();
        return needed <= dds.Length
            ? header
            : throw new FormatException(
                $"DDS {width}×{height} with {header.Levels} levels needs {needed} bytes, has {dds.Length}");
    }

    static DdsHeader ReadFormat(ReadOnlySpan<byte> dds)
    {
        var flags = U32(dds, 80);
        // A four-letter code takes precedence: bit count and masks are then not looked at.
        if ((flags & FourCc) != 0)
            return new(0, 0, 0, U32(dds, 84) switch
            {
                0x31545844 => DdsFormat.Dxt1,
                0x33545844 => DdsFormat.Dxt3,
                0x35545844 => DdsFormat.Dxt5,
                var code => throw new NotSupportedException($"DDS format 0x{code:X8} is not supported"),
            });

        var bits = U32(dds, 88);
        if (bits is not (8 or 16 or 24 or 32) || (flags & (Rgb | Luminance | AlphaOnly)) == 0)
            throw new NotSupportedException($"DDS pixels of {bits} bits with flags 0x{flags:X} are not supported");
        // A mask counts only when its flag is set, otherwise it is 0. Luminance uses the red mask
        // for all three colours, which gives grey.
        var red = (flags & (Rgb | Luminance)) != 0 ? U32(dds, 92) : 0;
        var alpha = (flags & (AlphaPixels | AlphaOnly)) != 0 ? U32(dds, 104) : 0;
        return (flags & Luminance) != 0
            ? new(0, 0, 0, DdsFormat.Masks, (int)bits, red, red, red, alpha)
            : new(0, 0, 0, DdsFormat.Masks, (int)bits, red, U32(dds, 96), U32(dds, 100), alpha);
    }

    /// <summary>Writes a header of 32-bit or DXT pixels.</summary>
    public void Write(Span<byte> target)
    {
        // Fields not set below must read as 0, whatever the target held before.
        target[..Bytes].Clear();
        Put(target, 0, Magic);
        Put(target, 4, 124);
        Put(target, 8, 0x1007 | (IsDxt ? 0x80000u : 8) | (Levels > 1 ? HasLevels : 0));
        Put(target, 12, (uint)Height);
        Put(target, 16, (uint)Width);
        // For DXT the bytes of the whole largest level, for plain pixels those of one row.
        Put(target, 20, (uint)(IsDxt ? LevelBytes(0) : Width * 4L));
        // A single level is stored as 0 with the flag left out, which Read turns back into 1.
        Put(target, 28, (uint)(Levels > 1 ? Levels : 0));
        Put(target, 76, 32);
        if (IsDxt)
        {
            Put(target, 80, FourCc);
            // For Dxt5 the digit is 0x35, giving 0x35545844, the number ReadFormat looks for.
            Put(target, 84, 0x00545844 | (uint)('0' + (int)Format) << 24);
        }
        else
        {
            Put(target, 80, Rgb | AlphaPixels);
            Put(target, 88, (uint)BitsPerPixel);
            Put(target, 92, Red);
            Put(target, 96, Green);
            Put(target, 100, Blue);
            Put(target, 104, Alpha);
        }
        Put(target, 108, Levels > 1 ? 0x401008u : 0x1000);
    }

    public long DataBytes()
    {
        long sum = 0;
        for (var level = 0; level < Levels; level++)
            sum += LevelBytes(level);
        return sum;
    }

    public long LevelBytes(int level)
    {
        // Sides stop at 1 and DXT blocks round up: a 5 × 5 level of DXT1 takes 2 × 2 blocks of 8
        // bytes, 32 in all, and a 1 × 1 level still takes 8.
        long width = Math.Max(1, Width >> level), height = Math.Max(1, Height >> level);
        return Format switch
        {
            DdsFormat.Masks => width * height * (BitsPerPixel / 8),
            DdsFormat.Dxt1 => (width + 3) / 4 * ((height + 3) / 4) * 8,
            _ => (width + 3) / 4 * ((height + 3) / 4) * 16,
        };
    }

    static uint U32(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt32LittleEndian(bytes[at..]);

    static void Put(Span<byte> bytes, int at, uint value) => BinaryPrimitives.WriteUInt32LittleEndian(bytes[at..], value);
}
