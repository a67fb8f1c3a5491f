/*
 * Builds a pack archive in memory. Add collects files in a tree of folders, and Write turns the
 * tree into bytes in two passes: Place gives each folder the position of its index blocks, then
 * WriteFolder writes entries that point to these positions. The passes can't be swapped, since an
 * entry needs the position of a child or parent folder. Only the index is enciphered; the header
 * and the files' bytes stay plain.
 */
using System.Buffers.Binary;
using ZyrMobile.Crypto;

namespace ZyrMobile.Tests.Core.Files;

/// <summary>Writes pack archives: all index blocks first, the files' bytes behind them.</summary>
public sealed class PackWriter
{
    const int EntriesPerBlock = Pk2Archive.BlockSize / Pk2Archive.EntrySize;
    const byte FolderType = 1, FileType = 2;

    readonly Folder root = new();

    /// <summary>
    /// Blocks rounds up: with 20 entries to a block, 18 files and the two dots fill one block, and
    /// 19 files need (2 + 19 + 19) / 20 = 2.
    /// </summary>
    sealed class Folder
    {
        /// <summary>
        /// Names that differ only in letter case are one folder, and sorting makes the order of
        /// entries independent of the order of Add calls.
        /// </summary>
        public readonly SortedDictionary<string, Folder> Folders = new(StringComparer.OrdinalIgnoreCase);
        public readonly SortedDictionary<string, byte[]> Files = new(StringComparer.OrdinalIgnoreCase);
        public long At;

        // "." and ".." stand before the folder's own entries.
        public int Blocks => (2 + Folders.Count + Files.Count + EntriesPerBlock - 1) / EntriesPerBlock;
    }

    public PackWriter Add(string path, byte[] bytes)
    {
        var names = path.Split('\\', '/');
        var folder = root;
        foreach (var name in names[..^1])
        {
            if (!folder.Folders.TryGetValue(name, out var next))
                folder.Folders[name] = next = new();
            folder = next;
        }
        // A second file of the same name replaces the first. The array is kept, not copied.
        folder.Files[names[^1]] = bytes;
        return this;
    }

    public void Save(string path, bool enciphered) => File.WriteAllBytes(path, Write(enciphered));

    public byte[] Write(bool enciphered)
    {
        var pack = new MemoryStream();
        var header = new byte[Pk2Archive.HeaderSize];
        System.Text.Encoding.ASCII.GetBytes(Pk2Archive.Signature, header);
        header[Pk2Archive.CipherFlagAt] = enciphered ? (byte)1 : (byte)0;
        pack.Write(header);

        var end = Place(root, Pk2Archive.HeaderSize);
        // Sets the index area aside, so that pack.Length is the place for the first file's bytes.
        pack.SetLength(end);
        WriteFolder(pack, root, root, enciphered ? new Blowfish(Pk2Archive.IndexKey) : null);
        return pack.ToArray();
    }

    static long Place(Folder folder, long at)
    {
        folder.At = at;
        at += folder.Blocks * Pk2Archive.BlockSize;
        foreach (var child in folder.Folders.Values)
            at = Place(child, at);
        return at;
    }

    static void WriteFolder(MemoryStream pack, Folder folder, Folder parent, Blowfish? cipher)
    {
        var index = new byte[folder.Blocks * Pk2Archive.BlockSize];
        var count = 0;
        Entry(".", FolderType, folder.At, 0);
        Entry("..", FolderType, parent.At, 0);
        foreach (var (name, child) in folder.Folders)
            Entry(name, FolderType, child.At, 0);
        foreach (var (name, bytes) in folder.Files)
        {
            // The position is taken before the write moves the end. The seek is needed because
            // writing an index leaves the stream in the middle of the pack.
            Entry(name, FileType, pack.Length, bytes.Length);
            pack.Seek(0, SeekOrigin.End);
            pack.Write(bytes);
        }
        // Each block but the last names its successor. For a folder at 256 with blocks of 2560
        // bytes, the first block gets 2816 at its byte 2550.
        for (var block = 1; block < folder.Blocks; block++)
            BinaryPrimitives.WriteInt64LittleEndian(index.AsSpan(block * Pk2Archive.BlockSize - 10), folder.At + block * Pk2Archive.BlockSize);

        pack.Position = folder.At;
        pack.Write(cipher?.Encode(index, 0, index.Length) ?? index);
        foreach (var child in folder.Folders.Values)
            WriteFolder(pack, child, folder, cipher);

        void Entry(string name, byte type, long position, int size)
        {
            // The count runs on over the folder's blocks, so with 20 entries to a block entry 20
            // opens the second one.
            var entry = index.AsSpan(count++ * Pk2Archive.EntrySize);
            entry[0] = type;
            ZyrText.Latin1.GetBytes(name, entry.Slice(1, 81));
            BinaryPrimitives.WriteInt64LittleEndian(entry[106..], position);
            BinaryPrimitives.WriteInt32LittleEndian(entry[114..], size);
        }
    }
}
