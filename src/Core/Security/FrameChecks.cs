namespace KestravaSecurityApi;

/// <summary>
/// The count byte and the check byte of the frames that a client sends: a lost, repeated, moved or changed frame
/// no longer fits what the server expects next.
/// </summary>
sealed class FrameChecks
{
    readonly uint[] table = new uint[256]; // of the CRC over the seed's polynomial
    readonly byte step, factor;
    byte last;

    public FrameChecks(uint countSeed, uint checkSeed)
    {
        if (checkSeed >= WireSettings.CheckPolynomials)
            throw new InvalidDataException($"There is no check table {checkSeed}");
        var polynomial = WireSettings.CheckPolynomial((int)checkSeed);
        for (uint i = 0; i < table.Length; i++)
        {
            var sum = i;
            for (var bit = 0; bit < 8; bit++)
                sum = sum >> 1 ^ ((sum & 1) != 0 ? polynomial : 0);
            table[i] = sum;
        }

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
        var sums = table;
        foreach (var value in frame)
            sum = sums[(byte)(sum ^ value)] ^ sum >> 8;
        return (byte)(sum + (sum >> 8) + (sum >> 16) + (sum >> 24));
    }

    static byte NonZeroByte(uint value) => (byte)value is var low and not 0 ? low : (byte)1;

    static uint Mix(ref uint state)
    {
        for (var i = 0; i < 32; i++)
        {
            var parity = (uint)System.Numerics.BitOperations.PopCount(state & WireSettings.CountTaps) & 1;
            state = System.Numerics.BitOperations.RotateRight(state, 1) & ~1u | parity;
        }
        return state;
    }
}
