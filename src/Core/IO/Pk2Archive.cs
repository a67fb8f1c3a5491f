using System.Buffers.Binary;
using Microsoft.Win32.SafeHandles;
using ZyrMobile.Crypto;

namespace ZyrMobile.IO;

/// <summary>
/// One pack archive: a folder tree of files in a single file, with an index of fixed blocks. The whole
/// index is read when the archive is opened; files are then read from any thread at once. Entries that
/// point outside are left out, and lost links between a folder's blocks are searched for and mended.
/// </summary>
public sealed class Pk2Archive : IDisposable
{
    public const int HeaderSize = 256, BlockSize = 2560, EntrySize = 128;
    /// <summary>How far behind the known data a lost index block is searched.</summary>
    public const int RecoverySpan = 1_048_576;
    public const int MaxDepth = 64;

    /// <summary>After so many searches in vain (some 25 ms each) the archive is taken as it is.</summary>
    const int MostVainSearches = 40;

    public const string Signature = "Velmor File Manager!";
    /// <summary>Place of the header's byte that is 1 when the index is enciphered.</summary>
    public const int CipherFlagAt = 34;
    /// <summary>The same for every archive of a game: it keeps nothing secret.</summary>
    public static byte[] IndexKey { get; set; } = [.. "Velmor"u8];

    // Within an entry.
    const int NameAt = 1, NameLength = 81, PositionAt = 106, SizeAt = 114, NextBlockAt = 118;
    const int Entries = BlockSize / EntrySize;
    // A block that continues a folder shows at least so many proper entries.
    const int LeastEntriesOfContinuation = 3;

    readonly SafeFileHandle file;
    readonly long length;
    readonly Blowfish? cipher;
    readonly Dictionary<string, Entry> files = new(StringComparer.OrdinalIgnoreCase);

    readonly record struct Entry(long Position, int Size);

    enum EntryType : byte
    {
        Empty, Folder, File,
    }

    Pk2Archive(string path)
    {
        Path = path;
        file = File.OpenHandle(path, share: FileShare.ReadWrite, options: FileOptions.RandomAccess);
        try
        {
            length = RandomAccess.GetLength(file);
            var header = ReadRaw(0, HeaderSize);
            if (!header.AsSpan().StartsWith(System.Text.Encoding.ASCII.GetBytes(Signature)))
                throw new FormatException($"{path} is not a PK2 archive");
            if (header[CipherFlagAt] == 1)
                cipher = new Blowfish(IndexKey);
            Walk(HeaderSize, "", [], 0);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    public string Path { get; }
    public int FileCount => files.Count;
    /// <summary>The paths of all files, lower-case with backslashes.</summary>
    public IReadOnlyCollection<string> Files => files.Keys;
    /// <summary>Links between index blocks that were mended.</summary>
    public int RecoveredChains { get; private set; }
    /// <summary>Folders whose rest wasn't found behind a damaged link.</summary>
    public int LostChains { get; private set; }
    /// <summary>Files left out because their data lies outside the archive.</summary>
    public int BrokenFiles { get; private set; }

    public static Pk2Archive Open(string path) => new(path);

    public static string NormalizePath(string path) => path.Replace('/', '\\').Trim('\\').ToLowerInvariant();

    public bool Exists(string path) => files.ContainsKey(NormalizePath(path));

    public byte[]? Read(string path)
    {
        byte[]? bytes = null;
        return ReadInto(path, ref bytes, static length => new byte[length]) < 0 ? null : bytes;
    }

    /// <summary>Reads a file to the buffer's start; -1 when there is none.</summary>
    public int ReadInto(string path, ref byte[]? buffer, Func<int, byte[]> grow)
    {
        if (!files.TryGetValue(NormalizePath(path), out var entry))
            return -1;
        if (buffer is null || buffer.Length < entry.Size)
            buffer = grow(entry.Size);
        ReadRaw(entry.Position, buffer.AsSpan(0, entry.Size));
        return entry.Size;
    }

    public void Dispose() => file.Dispose();

    void Walk(long at, string folder, HashSet<long> visited, int depth)
    {
        while (at != 0 && visited.Add(at))
        {
            var (block, next) = (ReadBlock(at), at + BlockSize);
            var lastName = "";
            var dataEnd = at + BlockSize;
            for (var i = 0; i < Entries; i++)
            {
                var entry = block.AsSpan(i * EntrySize, EntrySize);
                var type = (EntryType)entry[0];
                if (type == EntryType.Empty)
                    continue;
                var name = Name(entry);
                var isProper = name is not ("." or "..");
                if (isProper)
                    lastName = name;
                var (position, size) = Place(entry);
                if (Holds(position, size))
                    dataEnd = Math.Max(dataEnd, position + size);

                if (type == EntryType.File)
                {
                    if (size <= int.MaxValue && Holds(position, size))
                        files[folder + name.ToLowerInvariant()] = new(position, (int)size);
                    else
                        BrokenFiles++;
                }
                else if (type == EntryType.Folder && isProper)
                {
                    if (position < 1 || !Holds(position, BlockSize))
                        throw new FormatException($"invalid PK2 folder {folder}{name} at {position}");
                    if (depth >= MaxDepth)
                        throw new FormatException($"PK2 folders nested deeper than {MaxDepth} at {folder}");
                    Walk(position, $"{folder}{name.ToLowerInvariant()}\\", visited, depth + 1);
                }
            }

            at = BinaryPrimitives.ReadInt64LittleEndian(block.AsSpan((Entries - 1) * EntrySize + NextBlockAt));
            if (at == 0 || Holds(at, BlockSize))
                continue;
            // A freshly packed archive has a folder's blocks side by side, before all data.
            at = Holds(next, BlockSize) && IsContinuation(ReadBlock(next), lastName) ? next
                : LostChains < MostVainSearches ? FindContinuation(dataEnd, lastName) : 0;
            if (at != 0)
                RecoveredChains++;
            else
                LostChains++;
        }
    }

    /// <summary>The first place from a start on that looks like the folder's next block, or 0.</summary>
    long FindContinuation(long start, string lastName)
    {
        // Blocks may lie at any offset, so each of the cipher's eight alignments is deciphered on its own.
        const int Piece = 65_536;
        var last = Math.Min(length - BlockSize, start + RecoverySpan);
        for (var from = start; from <= last; from += Piece)
        {
            var raw = ReadRaw(from, (int)Math.Min(Piece + BlockSize, length - from));
            var plain = new byte[Unit][];
            for (var shift = 0; shift < Unit; shift++)
                plain[shift] = Decipher(raw, shift, Math.Max(0, raw.Length - shift) / Unit * Unit);
            for (var i = 0; i < Piece && from + i <= last; i++)
            {
                var block = plain[i % Unit].AsSpan(i / Unit * Unit);
                if (StartsEntry(block) && IsContinuation(block[..BlockSize], lastName))
                    return from + i;
            }
        }
        return 0;
    }

    const int Unit = 8;

    static bool StartsEntry(ReadOnlySpan<byte> block) => (EntryType)block[0] switch
    {
        EntryType.Empty => block[1..Unit].IndexOfAnyExcept((byte)0) < 0,
        EntryType.Folder or EntryType.File => IsPrintable(block[NameAt]),
        _ => false,
    };

    bool IsContinuation(ReadOnlySpan<byte> block, string lastName)
    {
        var count = 0;
        var firstName = "";
        for (var i = 0; i < Entries; i++)
        {
            var entry = block.Slice(i * EntrySize, EntrySize);
            if (entry[0] == (byte)EntryType.Empty)
                continue;
            var name = Name(entry);
            var (position, size) = Place(entry);
            if (entry[0] > (byte)EntryType.File || name is "" or "." or ".." || !name.All(static letter => IsPrintable((byte)letter)) || !Holds(position, size))
                return false;
            if (count++ == 0)
                firstName = name;
        }
        return count >= LeastEntriesOfContinuation &&
            (lastName == "" || string.Compare(firstName, lastName, StringComparison.OrdinalIgnoreCase) > 0);
    }

    static bool IsPrintable(byte letter) => letter is >= 32 and <= 126;

    static string Name(ReadOnlySpan<byte> entry)
    {
        var name = entry.Slice(NameAt, NameLength);
        var end = name.IndexOf((byte)0);
        return ZyrText.Latin1.GetString(end < 0 ? name : name[..end]);
    }

    static (long Position, uint Size) Place(ReadOnlySpan<byte> entry) =>
        (BinaryPrimitives.ReadInt64LittleEndian(entry[PositionAt..]), BinaryPrimitives.ReadUInt32LittleEndian(entry[SizeAt..]));

    bool Holds(long position, long size) => position >= 0 && position <= length && size <= length - position;

    byte[] ReadBlock(long at) => Holds(at, BlockSize)
        ? Decipher(ReadRaw(at, BlockSize), 0, BlockSize)
        : throw new IOException("block outside the archive");

    byte[] Decipher(byte[] data, int offset, int count) =>
        cipher?.Decode(data, offset, count) ?? (offset == 0 && count == data.Length ? data : data.AsSpan(offset, count).ToArray());

    byte[] ReadRaw(long at, int size)
    {
        var bytes = new byte[size];
        ReadRaw(at, bytes.AsSpan());
        return bytes;
    }

    void ReadRaw(long at, Span<byte> into)
    {
        while (into.Length > 0)
        {
            var read = RandomAccess.Read(file, into, at);
            if (read == 0)
                throw new EndOfStreamException($"PK2 truncated at {at}");
            at += read;
            into = into[read..];
        }
    }
}
