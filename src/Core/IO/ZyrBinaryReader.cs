using System.Buffers.Binary;
using System.Text;

namespace ZyrMobile.IO;

/// <summary>
/// Bounded little-endian reader of every binary game file. A short or damaged file ends in a
/// <see cref="FormatException"/> that names the place and the sizes, never in a read past the data.
/// </summary>
public sealed class ZyrBinaryReader
{
    /// <summary>The most items accepted when nothing is known of an item's size.</summary>
    public const int MaxBareCount = 1_048_576;

    const int SignatureLength = 12;

    readonly byte[] data;
    readonly int length;
    int end;

    public ZyrBinaryReader(byte[] data) : this(data, (data ?? throw new ArgumentNullException(nameof(data))).Length)
    {
    }

    /// <param name="length">How many bytes of a buffer, which may be longer, hold the file.</param>
    public ZyrBinaryReader(byte[] data, int length)
    {
        ArgumentNullException.ThrowIfNull(data);
        if (length < 0 || length > data.Length)
            throw new ArgumentOutOfRangeException(nameof(length));
        this.data = data;
        (this.length, end) = (length, length);
    }

    public int Position { get; set; }
    public int Length => length;
    public int Remaining => end - Position;

    /// <summary>Where reading ends for now: a block that tells its length is read no further than that.</summary>
    public int End
    {
        get => end;
        set => end = Math.Clamp(value, 0, length);
    }

    public byte[] Buffer => data;

    public void Seek(int offset) => Position = offset;

    public byte U8() => data[Take(1)];
    public ushort U16() => BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(Take(2)));
    public short I16() => BinaryPrimitives.ReadInt16LittleEndian(data.AsSpan(Take(2)));
    public uint U32() => BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(Take(4)));
    public int I32() => BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(Take(4)));
    public ulong U64() => BinaryPrimitives.ReadUInt64LittleEndian(data.AsSpan(Take(8)));
    public float F32() => BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(Take(4)));
    public Vec3 Vec3() => new(F32(), F32(), F32());
    public Color4 Color4() => new(F32(), F32(), F32(), F32());

    public byte[] Bytes(int count) => data.AsSpan(Take(count), count).ToArray();

    /// <summary>The next bytes in place; valid as long as the buffer is.</summary>
    public ReadOnlySpan<byte> Span(int count) => data.AsSpan(Take(count), count);

    public void Skip(int count) => Take(count);

    /// <summary>Text of a fixed field: one character a byte, up to the first zero.</summary>
    public string FixedString(int length) => Text(length, Encoding.Latin1);

    public string String() => FixedString(Length32(U32()));

    public string KoreanString() => Text(Length32(U32()), ZyrText.Korean);

    public string CheckSignature(string expected)
    {
        var found = FixedString(SignatureLength);
        return found.StartsWith(expected, StringComparison.Ordinal)
            ? found
            : throw new FormatException($"Unexpected signature \"{found}\" (expected \"{expected}\")");
    }

    public void Ensure(int count)
    {
        if (count < 0 || Position < 0 || Position > end || end - Position < count)
            throw new FormatException($"Read of {count} bytes at {Position} exceeds buffer of {end}");
    }

    /// <summary>Turns a length that was just read into a signed one.</summary>
    public int Length32(uint length) => length <= int.MaxValue
        ? (int)length
        : throw new FormatException($"Length {length} at {Position - 4} exceeds buffer of {this.length}");

    /// <summary>Accepts a count only if the bytes left can hold that many items.</summary>
    public int CheckedCount(long count, int minBytesPerItem)
    {
        var most = minBytesPerItem >= 1 ? Remaining / minBytesPerItem : MaxBareCount;
        if (count < 0 || minBytesPerItem < 0 || count > most)
            throw new FormatException(
                $"Count {count} (at least {minBytesPerItem} bytes each) at {Position} exceeds the {Remaining} bytes left");
        return (int)count;
    }

    public int CountU32(int minBytesPerItem) => CheckedCount(U32(), minBytesPerItem);

    string Text(int count, Encoding encoding)
    {
        var field = data.AsSpan(Take(count), count);
        var end = field.IndexOf((byte)0);
        return encoding.GetString(end < 0 ? field : field[..end]);
    }

    int Take(int count)
    {
        Ensure(count);
        var at = Position;
        Position = at + count;
        return at;
    }
}
