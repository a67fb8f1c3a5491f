using System.Buffers.Binary;

namespace ZyrMobile.Engine;

/// <summary>The pages of an Ogg file. The decoder may search for ever in one whose pages are damaged, so it gets only sound ones.</summary>
static class OggPages
{
    const int Header = 27, SerialAt = 14, ChecksumAt = 22, SegmentsAt = 26;

    static readonly uint[] Table = MakeTable();

    /// <summary>How many bytes at the file's beginning are undamaged pages of one sound.</summary>
    public static int SoundLength(ReadOnlySpan<byte> file)
    {
        var at = 0;
        while (PageLength(file[at..]) is > 0 and var length && file.Slice(at + SerialAt, sizeof(uint)).SequenceEqual(file.Slice(SerialAt, sizeof(uint))))
            at += length;
        return at;
    }

    /// <returns>0 when no whole page begins there.</returns>
    static int PageLength(ReadOnlySpan<byte> page)
    {
        if (page.Length < Header || !page.StartsWith("OggS"u8) || page.Length < Header + page[SegmentsAt])
            return 0;
        var length = Header + page[SegmentsAt];
        foreach (var segment in page.Slice(Header, page[SegmentsAt]))
            length += segment;
        return length <= page.Length && Checksum(page[..length]) == BinaryPrimitives.ReadUInt32LittleEndian(page[ChecksumAt..]) ? length : 0;
    }

    /// <summary>Over the whole page, with nothing in the checksum's own place.</summary>
    static uint Checksum(ReadOnlySpan<byte> page)
    {
        var sum = Add(0, page[..ChecksumAt]);
        sum = Add(sum, stackalloc byte[sizeof(uint)]);
        return Add(sum, page[(ChecksumAt + sizeof(uint))..]);
    }

    static uint Add(uint sum, ReadOnlySpan<byte> bytes)
    {
        foreach (var one in bytes)
            sum = sum << 8 ^ Table[sum >> 24 ^ one];
        return sum;
    }

    static uint[] MakeTable()
    {
        const uint polynomial = 0x04C11DB7;

        var table = new uint[256];
        for (var i = 0u; i < table.Length; i++)
        {
            var sum = i << 24;
            for (var bit = 0; bit < 8; bit++)
                sum = sum << 1 ^ (sum >> 31) * polynomial;
            table[i] = sum;
        }
        return table;
    }
}
