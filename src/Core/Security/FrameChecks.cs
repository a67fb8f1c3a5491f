using System.Buffers.Binary;
using System.Numerics;

namespace KestravaSecurityApi;

/// <summary>
/// The count byte and the check byte of the frames that a client sends: a lost, repeated, moved or changed frame
/// no longer fits what the server expects next.
/// </summary>
sealed class FrameChecks
{
    const int Slices = 8; // bytes that are summed in one step

    // Of the CRC over the seed's polynomial: a byte's part in the sum, then the same with one to seven zeros behind it.
    readonly uint[] tables = new uint[Slices * 256];
    readonly byte step, factor;
    byte last;

    public FrameChecks(uint countSeed, uint checkSeed)
    {
        if (checkSeed >= WireSettings.CheckPolynomials)
            throw new InvalidDataException($"There is no check table {checkSeed}");
        var polynomial = WireSettings.CheckPolynomial((int)checkSeed);
        for (uint i = 0; i < 256; i++)
        {
            var sum = i;
            for (var bit = 0; bit < 8; bit++)
                sum = sum >> 1 ^ ((sum & 1) != 0 ? polynomial : 0);
            tables[i] = sum;
        }
        for (var i = 256; i < tables.Length; i++)
            tables[i] = tables[(byte)tables[i - 256]] ^ tables[i - 256] >> 8;

        var state = countSeed == 0 ? WireSettings.DefaultCountSeed : countSeed;
        step = NonZeroByte(Mix(ref state) ^ Mix(ref state));
        factor = NonZeroByte(Mix(ref state) ^ Mix(ref state));
        last = (byte)(step ^ factor);
    }

    public byte NextCount()
    {
        var value = (byte)((step + WireSettings.CountAddend - last) * factor);
        return last = (byte)(value ^ value >> WireSettings.CountShift);
    }

    public byte CheckOf(ReadOnlySpan<byte> frame)
    {
        var sum = uint.MaxValue;
        ReadOnlySpan<uint> t = tables;
        for (; frame.Length >= Slices; frame = frame[Slices..])
        {
            var low = BinaryPrimitives.ReadUInt32LittleEndian(frame) ^ sum;
            var high = BinaryPrimitives.ReadUInt32LittleEndian(frame[4..]);
            sum = t[0x700 + (byte)low] ^ t[0x600 + (byte)(low >> 8)] ^ t[0x500 + (byte)(low >> 16)] ^ t[0x400 + (int)(low >> 24)] ^
                t[0x300 + (byte)high] ^ t[0x200 + (byte)(high >> 8)] ^ t[0x100 + (byte)(high >> 16)] ^ t[(int)(high >> 24)];
        }
        foreach (var value in frame)
            sum = t[(byte)(sum ^ value)] ^ sum >> 8;
        return (byte)(sum + (sum >> 8) + (sum >> 16) + (sum >> 24));
    }

    static byte NonZeroByte(uint value) => (byte)value is var low and not 0 ? low : (byte)1;

    static uint Mix(ref uint state)
    {
        for (var i = 0; i < 32; i++)
        {
            var parity = (uint)BitOperations.PopCount(state & WireSettings.CountTaps) & 1;
            state = BitOperations.RotateRight(state, 1) & ~1u | parity;
        }
        return state;
    }
}
