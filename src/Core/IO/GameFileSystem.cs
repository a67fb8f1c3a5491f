namespace ZyrMobile.IO;

/// <summary>
/// The one reader of the installed game files. Each archive is a loose folder under the game folder;
/// names are matched without regard to case, and nothing outside the archive's folder is ever opened.
/// </summary>
public sealed class GameFileSystem : IDisposable
{
    public static readonly IReadOnlyList<string> ArchiveNames = ["Data", "Media", "Map", "Music", "Particles"];

    static readonly char[] InvalidPathChars = Path.GetInvalidPathChars();

    readonly Dictionary<string, string> folders = new(StringComparer.OrdinalIgnoreCase);
    // Folder path to its entries by name. A stored listing never changes; the map is its own lock.
    readonly Dictionary<string, Dictionary<string, string>> listings = new(StringComparer.Ordinal);

    GameFileSystem(string root) => Root = root;

    public string Root { get; }

    /// <summary>Told archive, path and length after every read, on the reading thread.</summary>
    public Action<string, string, int>? Reading { get; set; }

    public static GameFileSystem Open(string clientRoot, bool preferPk2 = false, bool foldersOnly = false, bool pk2Only = false)
    {
        var files = new GameFileSystem(clientRoot);
        if (!Directory.Exists(clientRoot))
            return files;
        if (foldersOnly && pk2Only)
            throw new ArgumentException("foldersOnly and pk2Only exclude each other");
        foreach (var archive in ArchiveNames)
            if (!pk2Only && files.FindEntry(clientRoot, archive, wantFolder: true) is { } folder)
                files.folders[archive] = folder;
        return files;
    }

    public string? SourceOf(string archive) => folders.ContainsKey(archive) ? "folder" : null;

    public bool HasArchive(string archive) => SourceOf(archive) is not null;

    /// <summary>A whole file, or null when there is none.</summary>
    public byte[]? Read(string archive, string relativePath)
    {
        byte[]? bytes = null;
        return ReadInto(archive, relativePath, ref bytes, static length => new byte[length]) < 0 ? null : bytes;
    }

    /// <summary>
    /// Reads a file into a buffer that only grows through the caller.
    /// </summary>
    /// <returns>The file's length, or a negative value when there is none.</returns>
    public int ReadInto(string archive, string relativePath, ref byte[]? buffer, Func<int, byte[]> grow)
    {
        ArgumentNullException.ThrowIfNull(grow);
        if (LoosePath(archive, relativePath) is not { } path)
            return -1;
        var length = ReadLoose(path, ref buffer, grow);
        Reading?.Invoke(archive, relativePath, length);
        return length;
    }

    public bool Exists(string archive, string relativePath) => LoosePath(archive, relativePath) is not null;

    /// <summary>Where a file lies on disk, or null when reads don't take it from there.</summary>
    public string? LoosePath(string archive, string relativePath) =>
        folders.TryGetValue(archive, out var folder) ? Resolve(folder, relativePath, wantFolder: false) : null;

    /// <summary>The files directly inside a folder, as lower-case paths with backslashes.</summary>
    public IEnumerable<string> ListFiles(string archive, string directory, string? extension = null)
    {
        var prefix = directory.Replace('/', '\\').Trim('\\').ToLowerInvariant();
        if (prefix != "")
            prefix += '\\';
        if (!folders.TryGetValue(archive, out var top) || Resolve(top, directory, wantFolder: true) is not { } folder)
            yield break;
        var given = new HashSet<string>();
        foreach (var path in Directory.EnumerateFiles(folder))
            if ((extension is null || path.EndsWith(extension, StringComparison.OrdinalIgnoreCase)) &&
                prefix + Path.GetFileName(path).ToLowerInvariant() is var name && given.Add(name))
                yield return name;
    }

    /// <summary>Forgets folder listings, so that files added or removed since are seen.</summary>
    public void Refresh()
    {
        lock (listings)
            listings.Clear();
    }

    public void Dispose()
    {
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

        // Another letter case: look each name up in its folder's listing.
        var at = folder;
        var parts = relative.Split(separator);
        for (var i = 0; i < parts.Length; i++)
        {
            if (FindEntry(at, parts[i], wantFolder || i < parts.Length - 1) is not { } next)
                return null;
            at = next;
        }
        return at;
    }

    string? FindEntry(string folder, string name, bool wantFolder)
    {
        Dictionary<string, string>? listing;
        lock (listings)
            if (!listings.TryGetValue(folder, out listing))
            {
                listing = new(StringComparer.OrdinalIgnoreCase);
                if (Directory.Exists(folder))
                    foreach (var path in Directory.EnumerateFileSystemEntries(folder))
                        listing[Path.GetFileName(path)] = path;
                listings[folder] = listing;
            }
        return listing.TryGetValue(name, out var found) && Exists(found, wantFolder) ? found : null;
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
