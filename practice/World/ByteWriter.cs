/*
 * Builds a binary file in memory by appending values one after another. The small typed methods
 * fix the width of a number and pass it to Value, which copies its bytes. Where a length or an
 * offset has to stand before content of unknown size, Sized and Sections first write that content
 * to a second writer.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace ZyrMobile.Practice;

/// <summary>Lays out game files: little-endian, packed, texts with their length in front.</summary>
public sealed class ByteWriter
{
    /// <summary>
    /// Only ever appended to, so its position is also the number of bytes written so far.
    /// </summary>
    readonly MemoryStream bytes = new();

    public int Position => (int)bytes.Position;

    public byte[] ToArray() => bytes.ToArray();

    /// <summary>A count and so many records.</summary>
    public void List<T>(IReadOnlyList<T> items, Action<T> write)
    {
        Count(items.Count);
        foreach (var item in items)
            write(item);
    }

    public void U8(int value) => bytes.WriteByte((byte)value);
    public void U8(bool value) => bytes.WriteByte(value ? (byte)1 : (byte)0);
    /// <summary>
    /// The cast chooses the width, here two bytes, and keeps only the low bits of a larger number:
    /// 70000 would be written as 4464.
    /// </summary>
    public void U16(int value) => Value((ushort)value);
    public void I16(int value) => Value((short)value);
    public void U32(uint value) => Value(value);
    public void I32(int value) => Value(value);
    public void F32(float value) => Value(value);
    public void Count(int value) => Value(value);

    /// <summary>
    /// Copies the value as it lies in memory, so T must have no padding and the byte order is that
    /// of the machine.
    /// </summary>
    public void Value<T>(T value) where T : unmanaged => bytes.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    public void Values<T>(ReadOnlySpan<T> values) where T : unmanaged => bytes.Write(MemoryMarshal.AsBytes(values));

    public void Signature(string text) => bytes.Write(Encoding.Latin1.GetBytes(text));

    public void String(string? text)
    {
        // Null is written like an empty text, as a bare count of 0. Latin-1 takes one byte a
        // character, so the count is also the text's length.
        var encoded = Encoding.Latin1.GetBytes(text ?? "");
        Count(encoded.Length);
        bytes.Write(encoded);
    }

    /// <summary>Writes something with its length in front.</summary>
    public void Sized(Action<ByteWriter> write)
    {
        var inner = new ByteWriter();
        write(inner);
        Count(inner.Position);
        bytes.Write(inner.ToArray());
    }

    /// <summary>A signature, the offsets of eight sections and those sections; null for one that is left out.</summary>
    public static byte[] Sections(string signature, params Action<ByteWriter>?[] sections)
    {
        const int count = 8;
        var content = new ByteWriter();
        var file = new ByteWriter();
        file.Signature(signature);
        // Offsets count from the start of the file, behind the signature and 8 * 4 bytes of table.
        // A signature of 12 characters puts the first section at 44; if that takes 10 bytes and
        // the second is null, the table begins 44, 0, 54.
        var start = file.Position + count * 4;
        for (var i = 0; i < count; i++)
        {
            var section = i < sections.Length ? sections[i] : null;
            // Has to come before the section is written, while the position still marks its
            // beginning.
            file.Count(section == null ? 0 : start + content.Position);
            section?.Invoke(content);
        }
        file.Values<byte>(content.ToArray());
        return file.ToArray();
    }
}
