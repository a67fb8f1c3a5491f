/*
 * Opens pack archives with sound, damaged and impossible contents and checks which files are
 * found, which chains of index blocks are mended and which errors come. Pack and Link lay out
 * bytes by hand where a test needs exact places; elsewhere PackWriter builds a sound pack, which a
 * test may then damage. The root's block starts at 256, and a block takes 2560 bytes, 20 entries
 * of 128.
 */
using System.Buffers.Binary;

namespace ZyrMobile.Tests.Core.Files;

public sealed class Pk2ArchiveTests : IDisposable
{
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    Pk2Archive Open(byte[] pack) => Pk2Archive.Open(root.Write("a.pk2", pack));

    /// <summary>An archive laid out by hand: a plain header, and entries at given places.</summary>
    static byte[] Pack(int length, params (int At, byte Type, string Name, long Position, uint Size)[] entries)
    {
        // Bytes that aren't written stay zero, which leaves the archive plain and the other
        // entries empty.
        var pack = new byte[length];
        "Velmor File Manager!"u8.CopyTo(pack);
        foreach (var (at, type, name, position, size) in entries)
        {
            pack[at] = type;
            System.Text.Encoding.Latin1.GetBytes(name, pack.AsSpan(at + 1, 81));
            BinaryPrimitives.WriteInt64LittleEndian(pack.AsSpan(at + 106), position);
            BinaryPrimitives.WriteUInt32LittleEndian(pack.AsSpan(at + 114), size);
        }
        return pack;
    }

    /// <summary>
    /// The link stands at byte 118 of the block's last entry: 19 * 128 + 118 = 2550.
    /// </summary>
    static void Link(byte[] pack, int block, long next) => BinaryPrimitives.WriteInt64LittleEndian(pack.AsSpan(block + 2550), next);

    [Fact]
    public void ReadsFilesOfAHandLaidArchive()
    {
        var longName = new string('n', 81);
        // Sub's block lies right behind the root's, at 256 + 2560 = 2816. The long name fills its
        // field to the last byte, and huge claims more bytes than the archive has, so it counts as
        // broken and not as a file.
        var pack = Pack(8000, (256, 2, "Readme.TXT", 7000, 3), (384, 1, "Sub", 2816, 0), (2816, 2, longName, 7001, 1), (2944, 2, "huge", 7000, uint.MaxValue));
        (pack[7000], pack[7001], pack[7002]) = (5, 6, 7);
        using var archive = Open(pack);
        Assert.Equal([5, 6, 7], archive.Read("/readme.txt"));
        Assert.Equal([6], archive.Read(@"SUB\" + longName));
        Assert.Equal((2, 1), (archive.FileCount, archive.BrokenFiles));
        Assert.Null(archive.Read("huge"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FoldersContinueOverManyBlocks(bool enciphered)
    {
        var writer = new PackWriter();
        // With its two dots dir gets 202 entries, a chain of 11 blocks.
        for (var i = 0; i < 100; i++)
            writer.Add($@"dir\file{i:000}.bin", [(byte)i]).Add($@"dir\sub{i}\x", [(byte)i]);
        using var archive = Open(writer.Write(enciphered));
        Assert.Equal((200, 0, 0), (archive.FileCount, archive.BrokenFiles, archive.RecoveredChains));
        Assert.Equal([99], archive.Read(@"dir\file099.bin"));
        Assert.Equal([42], archive.Read(@"dir\sub42\x"));
        Parallel.For(0, 100, i => Assert.Equal([(byte)i], archive.Read($@"dir\file{i:000}.bin")!));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALostLinkIsMended(bool enciphered)
    {
        var writer = new PackWriter();
        // 50 files and the two dots take three blocks, with 20, 20 and 12 entries.
        for (var i = 0; i < 50; i++)
            writer.Add($"file{i:00}", [(byte)i]);
        var pack = writer.Write(enciphered: false);
        // The second block goes behind the data, at no multiple of the cipher's unit.
        const int First = 256, Second = First + 2560, Third = Second + 2560;
        var moved = pack.Length + 77;
        pack = [.. pack, .. new byte[77], .. pack[Second..Third]];
        // The moved copy still links to the third block, so finding the copy brings back both. Its
        // old place is emptied, and the first block no longer leads anywhere.
        pack.AsSpan(Second, 2560).Clear();
        Link(pack, First, -1);
        if (enciphered)
        {
            pack[34] = 1;
            // Enciphering comes last, since the blocks are moved and linked as plain bytes. Each
            // block is enciphered by itself.
            var cipher = new ZyrMobile.Crypto.Blowfish(Pk2Archive.IndexKey);
            foreach (var block in new[] { First, Third, moved })
                cipher.Encode(pack, block, 2560).CopyTo(pack, block);
        }
        using var archive = Open(pack);
        Assert.Equal((50, 1), (archive.FileCount, archive.RecoveredChains));
    }

    [Fact]
    public void LostLinksOfAFreshArchiveAreMended()
    {
        var writer = new PackWriter();
        for (var i = 0; i < 30; i++)
        {
            writer.Add($@"a\file{i:00}", [(byte)i]);
            writer.Add($@"b\file{i:00}", [(byte)i]);
        }
        var pack = writer.Write(enciphered: false);
        // A folder's blocks lie side by side, so a link to the very next block marks a folder that
        // goes on. This holds once for a and once for b, whose 32 entries take two blocks each;
        // hence two mended chains.
        for (var block = 256; block + 2560 <= pack.Length; block += 2560)
            if (BitConverter.ToInt64(pack, block + 19 * 128 + 118) == block + 2560)
                Link(pack, block, long.MaxValue);
        using var archive = Open(pack);
        Assert.Equal((60, 2), (archive.FileCount, archive.RecoveredChains));
    }

    [Fact]
    public void DamageNeverEndsInALoopOrWrongData()
    {
        // Two blocks that name each other, and a link to nowhere with nothing behind it.
        var loop = Pack(6000, (256, 2, "a", 0, 1), (2816, 2, "b", 0, 1));
        Link(loop, 256, 2816);
        Link(loop, 2816, 256);
        // The circle must end after each block was counted once.
        Assert.Equal(2, Open(loop).FileCount);
        Link(loop, 256, long.MaxValue);
        Assert.Equal(1, Open(loop).FileCount);
    }

    [Fact]
    public void ErrorsNameTheirPlace()
    {
        // Opening fails at one step after the other: 100 bytes are too few for the header, 300
        // zeros lack the signature, a right header has no root block behind it, and a folder entry
        // points past the end.
        Assert.Equal("PK2 truncated at 100", Assert.Throws<EndOfStreamException>(() => Open(new byte[100])).Message);
        Assert.EndsWith("a.pk2 is not a PK2 archive", Assert.Throws<FormatException>(() => Open(new byte[300])).Message);
        Assert.Equal("block outside the archive", Assert.Throws<IOException>(() => Open(Pack(300))).Message);
        Assert.Equal("invalid PK2 folder Out at 9000", Assert.Throws<FormatException>(() => Open(Pack(3000, (256, 1, "Out", 9000, 0)))).Message);

        // One folder in the other: the root is level 0, and level 64 may hold no further one.
        static byte[] Nested(int folders) => Pack(256 + (folders + 1) * 2560,
            [.. Enumerable.Range(0, folders).Select(level => (256 + level * 2560, (byte)1, "d", 256L + (level + 1) * 2560, 0u))]);
        // 64 folders make 65 blocks for levels 0 to 64, the deepest one empty. One folder more
        // would sit inside level 64 and is refused.
        Open(Nested(64)).Dispose();
        Assert.StartsWith("PK2 folders nested deeper than 64 at d\\", Assert.Throws<FormatException>(() => Open(Nested(65))).Message);
    }
}
