using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace ZyrMobile.Crypto;

/// <summary>
/// The published Blowfish, keyed, with one difference: the halves of a block are little-endian words.
/// Each start deciphers the indexes of all archives, many megabytes: four blocks at a time take a third of the time.
/// </summary>
sealed unsafe class BlowfishKey
{
    public const int BlockSize = 8;

    const int PSize = BlowfishTables.Rounds + 2;

    readonly uint[] boxes = new uint[4 * BlowfishTables.BoxSize];
    readonly uint[] forward = new uint[PSize];
    readonly uint[] backward = new uint[PSize]; // deciphering is enciphering with the words in reverse

    public static int PaddedLength(int length) => (length + BlockSize - 1) & ~(BlockSize - 1);

    public void Set(ReadOnlySpan<byte> key)
    {
        if (key.IsEmpty)
            throw new ArgumentException("A cipher key needs at least one byte", nameof(key));
        BlowfishTables.P.CopyTo(forward);
        BlowfishTables.S.CopyTo(boxes);
        var next = 0;
        for (var i = 0; i < PSize; i++)
        {
            uint word = 0;
            for (var k = 0; k < 4; k++, next++)
                word = word << 8 | key[next % key.Length];
            forward[i] ^= word;
        }

        ulong chain = 0;
        Chain(forward, ref chain);
        Chain(boxes, ref chain);
        forward.CopyTo(backward);
        Array.Reverse(backward);
    }

    /// <summary>Enciphers whole blocks in place.</summary>
    /// <exception cref="ArgumentException">The last block is incomplete and would leave as it is.</exception>
    public void Encipher(Span<byte> blocks)
    {
        if (blocks.Length % BlockSize != 0)
            throw new ArgumentException($"{blocks.Length} bytes are no whole blocks", nameof(blocks));
        Run(blocks, forward);
    }

    /// <summary>Deciphers whole blocks in place.</summary>
    public void Decipher(Span<byte> blocks) => Run(blocks, backward);

    void Chain(uint[] table, ref ulong chain)
    {
        for (var i = 0; i < table.Length; i += 2)
        {
            Encipher(MemoryMarshal.AsBytes(new Span<ulong>(ref chain)));
            table[i] = (uint)chain;
            table[i + 1] = (uint)(chain >> 32);
        }
    }

    void Run(Span<byte> bytes, uint[] words)
    {
        var blocks = MemoryMarshal.Cast<byte, ulong>(bytes);
        fixed (uint* s = boxes, p = words)
        fixed (ulong* first = blocks)
        {
            var block = first;
            var end = first + blocks.Length;
            for (; end - block >= 4; block += 4)
                RunFour(block, p, s);
            for (; block < end; block++)
                RunOne(block, p, s);
        }
    }

    static void RunOne(ulong* block, uint* p, uint* s)
    {
        var (l, r) = ((uint)*block, (uint)(*block >> 32));
        for (var i = 0; i < BlowfishTables.Rounds; i += 2)
        {
            l ^= p[i];
            r ^= F(l, s) ^ p[i + 1];
            l ^= F(r, s);
        }
        *block = (ulong)(l ^ p[PSize - 2]) << 32 | r ^ p[PSize - 1];
    }

    // The rounds of one block wait for each other; those of four fill the gaps.
    static void RunFour(ulong* block, uint* p, uint* s)
    {
        var (l0, r0) = ((uint)block[0], (uint)(block[0] >> 32));
        var (l1, r1) = ((uint)block[1], (uint)(block[1] >> 32));
        var (l2, r2) = ((uint)block[2], (uint)(block[2] >> 32));
        var (l3, r3) = ((uint)block[3], (uint)(block[3] >> 32));
        for (var i = 0; i < BlowfishTables.Rounds; i += 2)
        {
            var word = p[i];
            l0 ^= word;
            l1 ^= word;
            l2 ^= word;
            l3 ^= word;
            word = p[i + 1];
            r0 ^= F(l0, s) ^ word;
            r1 ^= F(l1, s) ^ word;
            r2 ^= F(l2, s) ^ word;
            r3 ^= F(l3, s) ^ word;
            l0 ^= F(r0, s);
            l1 ^= F(r1, s);
            l2 ^= F(r2, s);
            l3 ^= F(r3, s);
        }
        var (lastL, lastR) = (p[PSize - 2], p[PSize - 1]);
        block[0] = (ulong)(l0 ^ lastL) << 32 | r0 ^ lastR;
        block[1] = (ulong)(l1 ^ lastL) << 32 | r1 ^ lastR;
        block[2] = (ulong)(l2 ^ lastL) << 32 | r2 ^ lastR;
        block[3] = (ulong)(l3 ^ lastL) << 32 | r3 ^ lastR;
    }

    // Unsigned indices behind a fixed offset: each look-up is then a single instruction.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint F(uint x, uint* s) =>
        ((s[x >> 24] + (s + 256)[(nuint)(byte)(x >> 16)]) ^ (s + 512)[(nuint)(byte)(x >> 8)]) + (s + 768)[(nuint)(byte)x];
}
