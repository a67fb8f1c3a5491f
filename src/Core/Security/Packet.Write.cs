/*
 * Appends fields to a packet's payload until it is locked. Every write ends in Put, which makes
 * room at the current position, moves the position on and returns the span to fill. Texts go
 * through PutText, which puts a 16-bit count in front, while arrays write their elements one after
 * another with no count for the whole. Numbers are converted through IConvertible and the
 * invariant culture, so the machine's language has no effect on the bytes.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using ZyrMobile.IO;

namespace KestravaSecurityApi;

// Writing fields. A number of any type goes out as the low bytes of its 64-bit value, so enumerations need no cast.
public sealed partial class Packet
{
    /// <summary>
    /// The least size of the buffer once it has to grow, so that a packet of a few small fields
    /// allocates just once.
    /// </summary>
    const int FirstCapacity = 32;

    /// <summary>
    /// The cast keeps the low byte: 300 is 0x12C and goes out as 0x2C. The wider integer writers
    /// cut their values in the same way.
    /// </summary>
    public void WriteUInt8<T>(T value) where T : IConvertible => Put(1)[0] = (byte)Unsigned(value);
    public void WriteInt8<T>(T value) where T : IConvertible => Put(1)[0] = (byte)Signed(value);
    public void WriteUInt16<T>(T value) where T : IConvertible => BinaryPrimitives.WriteUInt16LittleEndian(Put(2), (ushort)Unsigned(value));
    public void WriteInt16<T>(T value) where T : IConvertible => BinaryPrimitives.WriteInt16LittleEndian(Put(2), (short)Signed(value));
    public void WriteUInt32<T>(T value) where T : IConvertible => BinaryPrimitives.WriteUInt32LittleEndian(Put(4), (uint)Unsigned(value));
    public void WriteInt32<T>(T value) where T : IConvertible => BinaryPrimitives.WriteInt32LittleEndian(Put(4), (int)Signed(value));
    public void WriteUInt64<T>(T value) where T : IConvertible => BinaryPrimitives.WriteUInt64LittleEndian(Put(8), Unsigned(value));
    public void WriteInt64<T>(T value) where T : IConvertible => BinaryPrimitives.WriteInt64LittleEndian(Put(8), Signed(value));
    /// <summary>
    /// Converted straight to a float and not by way of a 64-bit integer, so that fractions survive.
    /// </summary>
    public void WriteSingle<T>(T value) where T : IConvertible => BinaryPrimitives.WriteSingleLittleEndian(Put(4), value.ToSingle(CultureInfo.InvariantCulture));
    public void WriteDouble<T>(T value) where T : IConvertible => BinaryPrimitives.WriteDoubleLittleEndian(Put(8), value.ToDouble(CultureInfo.InvariantCulture));

    /// <summary>Text, or anything's text form, behind a 16-bit count of its bytes.</summary>
    public void WriteAscii(object value, int codePage = ZyrText.PlayerTextCodePage)
    {
        var text = TextOf(value);
        var encoding = ZyrText.CodePage(codePage);
        // The size must be known before anything is written, because the count stands in front of
        // the text. The text is then encoded right into the payload, without an array in between.
        var size = encoding.GetByteCount(text);
        encoding.GetBytes(text, PutText(size, size));
    }

    /// <summary>What a player typed, cut to the longest beginning that needs at most so many bytes.</summary>
    public void WritePlayerText(string value, int maxBytes)
    {
        // The limit is also held to 65535, the most that the 16-bit count can tell, however large
        // maxBytes is.
        var text = ZyrText.FitPlayerText(value, Math.Min(maxBytes, ushort.MaxValue));
        var encoded = ZyrText.EncodePlayerText(text, ZyrText.PlayerTextCodePage);
        encoded.CopyTo(PutText(encoded.Length, encoded.Length));
    }

    /// <summary>Text, or anything's text form, behind a 16-bit count of its UTF-16 units.</summary>
    public void WriteUnicode(object value)
    {
        var text = TextOf(value);
        // The string's UTF-16 units are copied as they lie in memory, which is the wire's order on
        // a little-endian machine. "ab" gives the count 2 and then the four bytes 61 00 62 00.
        MemoryMarshal.AsBytes(text.AsSpan()).CopyTo(PutText(text.Length, text.Length * 2));
    }

    // Arrays go out without a count.
    [OverloadResolutionPriority(1)]
    public void WriteUInt8Array(ReadOnlySpan<byte> values) => values.CopyTo(Put(values.Length));
    public void WriteUInt8Array(byte[] values, int index, int count) => WriteUInt8Array(Range(values, index, count));

    /// <summary>
    /// Converts and writes element by element. Plain bytes take the overload above, which has the
    /// higher priority and copies them in one go.
    /// </summary>
    public void WriteUInt8Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteUInt8(value); }
    public void WriteInt8Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteInt8(value); }
    public void WriteUInt16Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteUInt16(value); }
    public void WriteInt16Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteInt16(value); }
    public void WriteUInt32Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteUInt32(value); }
    public void WriteInt32Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteInt32(value); }
    public void WriteUInt64Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteUInt64(value); }
    public void WriteInt64Array<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteInt64(value); }
    public void WriteSingleArray<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteSingle(value); }
    public void WriteDoubleArray<T>(ReadOnlySpan<T> values) where T : IConvertible { foreach (var value in values) WriteDouble(value); }
    /// <summary>
    /// Here each text carries its own count; only the number of texts is left out, and the reader
    /// must learn it from another field.
    /// </summary>
    public void WriteAsciiArray<T>(ReadOnlySpan<T> values, int codePage = ZyrText.PlayerTextCodePage) where T : notnull { foreach (var value in values) WriteAscii(value, codePage); }
    public void WriteUnicodeArray<T>(ReadOnlySpan<T> values) where T : notnull { foreach (var value in values) WriteUnicode(value); }

    /// <summary>
    /// These overloads cut out a part of an array and leave the writing to the span versions.
    /// </summary>
    public void WriteUInt8Array<T>(T[] values, int index, int count) where T : IConvertible => WriteUInt8Array(Range(values, index, count));
    public void WriteInt8Array<T>(T[] values, int index, int count) where T : IConvertible => WriteInt8Array(Range(values, index, count));
    public void WriteUInt16Array<T>(T[] values, int index, int count) where T : IConvertible => WriteUInt16Array(Range(values, index, count));
    public void WriteInt16Array<T>(T[] values, int index, int count) where T : IConvertible => WriteInt16Array(Range(values, index, count));
    public void WriteUInt32Array<T>(T[] values, int index, int count) where T : IConvertible => WriteUInt32Array(Range(values, index, count));
    public void WriteInt32Array<T>(T[] values, int index, int count) where T : IConvertible => WriteInt32Array(Range(values, index, count));
    public void WriteUInt64Array<T>(T[] values, int index, int count) where T : IConvertible => WriteUInt64Array(Range(values, index, count));
    public void WriteInt64Array<T>(T[] values, int index, int count) where T : IConvertible => WriteInt64Array(Range(values, index, count));
    public void WriteSingleArray<T>(T[] values, int index, int count) where T : IConvertible => WriteSingleArray(Range(values, index, count));
    public void WriteDoubleArray<T>(T[] values, int index, int count) where T : IConvertible => WriteDoubleArray(Range(values, index, count));
    public void WriteAsciiArray<T>(T[] values, int index, int count, int codePage = ZyrText.PlayerTextCodePage) where T : notnull => WriteAsciiArray(Range(values, index, count), codePage);
    public void WriteUnicodeArray<T>(T[] values, int index, int count) where T : notnull => WriteUnicodeArray(Range(values, index, count));

    /// <summary>
    /// ToUInt64 throws an OverflowException for a negative number, so those belong in the signed
    /// writers.
    /// </summary>
    static ulong Unsigned<T>(T value) where T : IConvertible => value.ToUInt64(CultureInfo.InvariantCulture);
    /// <summary>
    /// Likewise, an unsigned value above long.MaxValue overflows here.
    /// </summary>
    static long Signed<T>(T value) where T : IConvertible => value.ToInt64(CultureInfo.InvariantCulture);
    /// <summary>
    /// A null becomes an empty text, which is written as a count of 0. Numbers get their invariant
    /// form, such as 1.5 with a point.
    /// </summary>
    static string TextOf(object value) => value as string ?? Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    /// <summary>
    /// With a count of zero or less neither the array nor the index is looked at, so even null
    /// passes. Otherwise AsSpan throws if the part reaches beyond the array.
    /// </summary>
    static ReadOnlySpan<T> Range<T>(T[] values, int index, int count) => count <= 0 ? [] : values.AsSpan(index, count);

    /// <summary>
    /// The count is what the reader sees, in units, and size is the bytes to reserve: 2 and 4 for
    /// "ab" in UTF-16.
    /// </summary>
    Span<byte> PutText(int count, int size)
    {
        // Checked before the first write, so a text that is too long leaves the packet as it was.
        if (count > ushort.MaxValue)
            throw new ArgumentException($"A text of {count} units does not fit its 16-bit count");
        WriteUInt16(count);
        return Put(size);
    }

    /// <summary>
    /// Fill the returned span before the next Put: that call may move the payload to a larger
    /// array, and the old span would then point at the abandoned one.
    /// </summary>
    Span<byte> Put(int count)
    {
        if (locked)
            throw new InvalidOperationException("Cannot Write to a locked Packet.");
        // An overflow throws here, before position or length has changed.
        var end = checked(position + count);
        // Doubling keeps the copying rare: with 32 bytes full, a 4-byte field ends at 36 and the
        // buffer grows to 64. New bytes are zero, which is what fills a gap left by seeking past
        // the end.
        if (end > bytes.Length)
            Array.Resize(ref bytes, (int)Math.Min(Math.Max(Math.Max(end, bytes.Length * 2L), FirstCapacity), Array.MaxLength));
        var field = bytes.AsSpan(position, count);
        position = end;
        // After seeking back, a write replaces bytes without cutting off the rest: 4 bytes at
        // position 2 of a 10-byte payload leave the length at 10.
        length = Math.Max(length, end);
        return field;
    }
}
