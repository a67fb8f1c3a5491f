using ZyrMobile.Formats;

namespace ZyrMobile.IO;

/// <summary>
/// The one reader of the installed game files. Each archive is a loose folder under the game folder, a
/// pack archive, or both. Names are matched without regard to case, and nothing outside the archive's
/// folder is ever opened. Reads may come from any thread.
/// </summary>
public sealed class GameFileSystem : IDisposable
{
    public static readonly IReadOnlyList<string> ArchiveNames = ["Data", "Media", "Map", "Music", "Particles"];

    // Virus scanners look at new files. Whoever reads in a frame can't wait for long, but else a shirt would be missing for the whole run.
    const int LongestHoldMs = 100, LookAgainMs = 5;

    static readonly char[] InvalidPathChars = Path.GetInvalidPathChars();

    readonly bool preferPk2;
    readonly Dictionary<string, string> folders = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<string, string> packs = new(StringComparer.OrdinalIgnoreCase);
    // Opened at their first use; the map is its own lock.
    readonly Dictionary<string, Pk2Archive> openPacks = new(StringComparer.OrdinalIgnoreCase);
    // Folder path to its entries by name. A stored listing never changes; the map is its own lock.
    readonly Dictionary<string, Dictionary<string, string>> listings = new(StringComparer.Ordinal);

    GameFileSystem(string root, bool preferPk2) => (Root, this.preferPk2) = (root, preferPk2);

    public string Root { get; }

    /// <summary>Told what is wrong with a pack archive when it is opened, on the reading thread.</summary>
    public Action<string>? Damaged { get; set; }

    /// <summary>Told archive, path and length after every read, on the reading thread.</summary>
    public Action<string, string, int>? Reading { get; set; }

    /// <summary>Told archive and path of what was asked for and isn't there or is empty, on the reading thread.</summary>
    public Action<string, string>? Missing { get; set; }

    /// <summary>Keeps textures of pack archives whose levels must be remade.</summary>
    public BakedTextureCache? BakedTextures { get; set; }

    public static GameFileSystem Open(string clientRoot, bool preferPk2 = false, bool foldersOnly = false, bool pk2Only = false)
    {
        var files = new GameFileSystem(clientRoot, preferPk2);
        if (!Directory.Exists(clientRoot))
            return files;
        if (foldersOnly && pk2Only)
            throw new ArgumentException("foldersOnly and pk2Only exclude each other");
        var root = Path.GetFullPath(clientRoot);
        foreach (var archive in ArchiveNames)
        {
            if (!pk2Only && files.FindEntry(root, archive, wantFolder: true) is { } folder)
                files.folders[archive] = folder;
            if (!foldersOnly && files.FindEntry(root, archive + ".pk2", wantFolder: false) is { } pack)
                files.packs[archive] = pack;
        }
        return files;
    }

    /// <summary>What an archive consists of, the source that is asked first standing first; null for nothing.</summary>
    public string? SourceOf(string archive) => (folders.ContainsKey(archive), packs.ContainsKey(archive)) switch
    {
        (true, true) => preferPk2 ? "pk2+folder" : "folder+pk2",
        (true, false) => "folder",
        (false, true) => "pk2",
        _ => null,
    };

    public bool HasArchive(string archive) => SourceOf(archive) is not null;

    /// <summary>A whole file, or null when there is none. Textures that hold a PNG picture come as DDS.</summary>
    public byte[]? Read(string archive, string relativePath)
    {
        byte[]? bytes = null;
        var length = ReadInto(archive, relativePath, ref bytes, static length => new byte[length]);
        if (length < 0)
            return null;
        Array.Resize(ref bytes, length); // a converted texture may be shorter
        return bytes;
    }

    /// <summary>
    /// The same into a buffer that only grows through the caller.
    /// </summary>
    /// <param name="asStored">Leaves textures that hold a PNG picture as they are.</param>
    /// <returns>The file's length, or a negative value when there is none.</returns>
    public int ReadInto(string archive, string relativePath, ref byte[]? buffer, Func<int, byte[]> grow, bool asStored = false)
    {
        ArgumentNullException.ThrowIfNull(grow);
        var length = ReadStored(archive, relativePath, ref buffer, grow);
        if (length <= 0)
            Missing?.Invoke(archive, relativePath);
        if (length < 0)
            return length;
        if (!asStored && relativePath.EndsWith(".ddj", StringComparison.OrdinalIgnoreCase) && PngAsDds(buffer!, length) is { } converted)
        {
            if (buffer!.Length < converted.Length)
                buffer = grow(converted.Length);
            converted.CopyTo(buffer, 0);
            length = converted.Length;
        }
        Reading?.Invoke(archive, relativePath, length);
        return length;
    }

    public bool Exists(string archive, string relativePath) =>
        FolderPath(archive, relativePath) is not null || Pack(archive)?.Exists(relativePath) == true;

    /// <summary>Where a file lies on disk, or null when reads don't take it from there.</summary>
    public string? LoosePath(string archive, string relativePath) =>
        preferPk2 && Pack(archive)?.Exists(relativePath) == true ? null : FolderPath(archive, relativePath);

    /// <summary>The files directly inside a folder, as lower-case paths with backslashes, loose ones first.</summary>
    public IEnumerable<string> ListFiles(string archive, string directory, string? extension = null)
    {
        var prefix = Pk2Archive.NormalizePath(directory);
        if (prefix != "")
            prefix += '\\';
        var given = new HashSet<string>();
        if (folders.TryGetValue(archive, out var top) && Resolve(top, directory, wantFolder: true) is { } folder)
            foreach (var path in Directory.EnumerateFiles(folder))
                if (HasExtension(path) && prefix + Path.GetFileName(path).ToLowerInvariant() is var name && given.Add(name))
                    yield return name;
        foreach (var path in Pack(archive)?.Files ?? [])
            if (path.StartsWith(prefix, StringComparison.Ordinal) && path.IndexOf('\\', prefix.Length) < 0 && HasExtension(path) && given.Add(path))
                yield return path;

        bool HasExtension(string path) => extension is null || path.EndsWith(extension, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Every file of an archive once, loose ones as they are written: only so is each found among folders that differ in their letters' case.</summary>
    public IEnumerable<string> AllFiles(string archive)
    {
        var packed = Pack(archive)?.Files ?? [];
        return folders.TryGetValue(archive, out var top)
            ? Directory.EnumerateFiles(top, "*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(top, path).Replace('/', '\\'))
                .Union(packed, StringComparer.OrdinalIgnoreCase)
            : packed;
    }

    /// <summary>Forgets folder listings, so that files added or removed since are seen.</summary>
    public void Refresh()
    {
        lock (listings)
            listings.Clear();
    }

    /// <summary>Closes the pack archives; a later read opens them again.</summary>
    public void Dispose()
    {
        lock (openPacks)
        {
            foreach (var pack in openPacks.Values)
                pack.Dispose();
            openPacks.Clear();
        }
    }

    int ReadStored(string archive, string relativePath, ref byte[]? buffer, Func<int, byte[]> grow)
    {
        // A pack archive that cannot be opened fails every read, rather than half of the game's files.
        var pack = Pack(archive);
        if (preferPk2 && pack is not null && ReadPacked(pack, archive, relativePath, ref buffer, grow) is >= 0 and var preferred)
            return preferred;
        if (FolderPath(archive, relativePath) is { } path)
            for (var end = Environment.TickCount64 + LongestHoldMs; ; Thread.Sleep(LookAgainMs))
                try
                {
                    return ReadLoose(path, ref buffer, grow);
                }
                catch (Exception failure) when (failure is UnauthorizedAccessException or IOException and not (FileNotFoundException or DirectoryNotFoundException))
                {
                    if (!LooseFiles.IsHeld(failure) || Environment.TickCount64 >= end)
                        throw new UnreadableFileException(path, failure);
                }
        return preferPk2 || pack is null ? -1 : ReadPacked(pack, archive, relativePath, ref buffer, grow);
    }

    int ReadPacked(Pk2Archive pack, string archive, string relativePath, ref byte[]? buffer, Func<int, byte[]> grow) =>
        BakedTextures?.ReadInto(pack, archive, relativePath, ref buffer, grow) ?? pack.ReadInto(relativePath, ref buffer, grow);

    Pk2Archive? Pack(string archive)
    {
        if (!packs.TryGetValue(archive, out var path))
            return null;
        lock (openPacks)
        {
            if (!openPacks.TryGetValue(archive, out var pack))
            {
                openPacks[archive] = pack = Pk2Archive.Open(path);
                if (pack.RecoveredChains + pack.LostChains + pack.BrokenFiles > 0)
                    Damaged?.Invoke($"{path} is damaged: {pack.RecoveredChains} lost links mended, {pack.LostChains} folders cut short, {pack.BrokenFiles} files left out");
            }
            return pack;
        }
    }

    string? FolderPath(string archive, string relativePath) =>
        folders.TryGetValue(archive, out var folder) ? Resolve(folder, relativePath, wantFolder: false) : null;

    static byte[]? PngAsDds(byte[] bytes, int length)
    {
        try
        {
            return Ddj.PngAsDds(bytes, length);
        }
        catch (FormatException)
        {
            return null; // a picture that cannot be read is for its own reader to report
        }
    }

    string? Resolve(string folder, string relativePath, bool wantFolder)
    {
        var separator = Path.DirectorySeparatorChar;
        var relative = relativePath.Replace('\\', separator).Replace('/', separator).Trim(separator);
        if (relative == "")
            return wantFolder ? folder : null;
        if (relative.AsSpan().IndexOfAny(InvalidPathChars) >= 0)
            return null;

        var full = Path.GetFullPath(Path.Combine(folder, relative));
        if (!full.StartsWith(folder + separator, StringComparison.Ordinal))
            return null;
        if (Exists(full, wantFolder))
            return full;

        // Another letter case: look each name up in its folder's listing. The full path has no doubled separators and no ".." left.
        var at = folder;
        foreach (var part in full[(folder.Length + 1)..].Split(separator))
            if (Listing(at).TryGetValue(part, out var next))
                at = next;
            else
                return null;
        return Exists(at, wantFolder) ? at : null;
    }

    string? FindEntry(string folder, string name, bool wantFolder) =>
        Listing(folder).TryGetValue(name, out var found) && Exists(found, wantFolder) ? found : null;

    Dictionary<string, string> Listing(string folder)
    {
        lock (listings)
        {
            if (!listings.TryGetValue(folder, out var listing))
            {
                listing = new(StringComparer.OrdinalIgnoreCase);
                if (Directory.Exists(folder))
                    foreach (var path in Directory.EnumerateFileSystemEntries(folder))
                        listing[Path.GetFileName(path)] = path;
                listings[folder] = listing;
            }
            return listing;
        }
    }

    static bool Exists(string path, bool wantFolder) => wantFolder ? Directory.Exists(path) : File.Exists(path);

    static int ReadLoose(string path, ref byte[]? buffer, Func<int, byte[]> grow)
    {
        using var file = File.OpenHandle(path, options: FileOptions.SequentialScan);
        var size = RandomAccess.GetLength(file);
        if (size > int.MaxValue)
            throw new IOException($"{path} is too big to read");
        var length = (int)size;
        if (buffer is null || buffer.Length < length)
            buffer = grow(length);
        for (var at = 0; at < length;)
        {
            var read = RandomAccess.Read(file, buffer.AsSpan(at, length - at), at);
            if (read == 0)
                throw new EndOfStreamException($"{path} ended at {at} of {length} bytes");
            at += read;
        }
        return length;
    }
}
