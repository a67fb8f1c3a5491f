using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using ZyrMobile.IO;

namespace KestravaSecurityApi;

// Reading fields. A number past the payload's end is an EndOfStreamException; a text gives what is left of it.
public sealed partial class Packet
{
    public byte ReadUInt8() => Take(1)[0];
    public sbyte ReadInt8() => (sbyte)Take(1)[0];
    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));
    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));
    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));
    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));
    public ulong ReadUInt64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));
    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));
    public float ReadSingle() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    /// <summary>Text behind a 16-bit count of its bytes.</summary>
    public string ReadAscii(int codepage = ZyrText.PlayerTextCodePage) => ZyrText.CodePage(codepage).GetString(TakeText(1));

    /// <summary>What a player typed, in whichever encoding the sender's program writes.</summary>
    public string ReadPlayerText() => ZyrText.DecodePlayerText(TakeText(1), ZyrText.PlayerTextCodePage);

    /// <summary>Text behind a 16-bit count of its UTF-16 units.</summary>
    public string ReadUnicode() => Encoding.Unicode.GetString(TakeText(2));

    // Arrays have no count of their own: it stands in a field before them.
    public byte[] ReadUInt8Array(int count) => TakeArray<byte>(count);
    public sbyte[] ReadInt8Array(int count) => TakeArray<sbyte>(count);
    public ushort[] ReadUInt16Array(int count) => TakeArray<ushort>(count);
    public short[] ReadInt16Array(int count) => TakeArray<short>(count);
    public uint[] ReadUInt32Array(int count) => TakeArray<uint>(count);
    public int[] ReadInt32Array(int count) => TakeArray<int>(count);
    public ulong[] ReadUInt64Array(int count) => TakeArray<ulong>(count);
    public long[] ReadInt64Array(int count) => TakeArray<long>(count);
    public float[] ReadSingleArray(int count) => TakeArray<float>(count);
    public double[] ReadDoubleArray(int count) => TakeArray<double>(count);

    public string[] ReadAsciiArray(int count) => ReadAsciiArray(ZyrText.PlayerTextCodePage, count);

    public string[] ReadAsciiArray(int codepage, int count)
    {
        var texts = new string[CheckedCount(count, 2)];
        for (var i = 0; i < count; i++)
            texts[i] = ReadAscii(codepage);
        return texts;
    }

    public string[] ReadUnicodeArray(int count)
    {
        var texts = new string[CheckedCount(count, 2)];
        for (var i = 0; i < count; i++)
            texts[i] = ReadUnicode();
        return texts;
    }

    ReadOnlySpan<byte> Take(int count)
    {
        RequireRead();
        if (length - position < count)
            throw Ended($"{count} bytes");
        var field = bytes.AsSpan(position, count);
        position += count;
        return field;
    }

    ReadOnlySpan<byte> TakeText(int bytesPerUnit)
    {
        var count = ReadUInt16() * bytesPerUnit;
        return Take(Math.Min(count, length - position));
    }

    // The elements lie in memory as on the wire: every machine that .NET runs this on is little-endian.
    T[] TakeArray<T>(int count) where T : unmanaged
    {
        var values = new T[CheckedCount(count, Unsafe.SizeOf<T>())];
        var target = MemoryMarshal.AsBytes(values.AsSpan());
        Take(target.Length).CopyTo(target);
        return values;
    }

    // A count from a damaged packet must not reserve memory that its payload cannot fill.
    int CheckedCount(int count, int leastSize)
    {
        RequireRead();
        var left = Math.Max(length - position, 0);
        return (uint)count <= left / leastSize
            ? count
            : throw Ended($"{count} items");
    }

    // Nothing is left to read after a failure: what follows a missing field would be taken for another one.
    EndOfStreamException Ended(string missing)
    {
        var at = position;
        position = Math.Max(position, length);
        return new($"Packet 0x{Opcode:X4} ends at {length}: no {missing} at {at}");
    }

    void RequireRead()
    {
        if (!locked)
            throw new InvalidOperationException("Cannot Read from an unlocked Packet.");
    }
}
