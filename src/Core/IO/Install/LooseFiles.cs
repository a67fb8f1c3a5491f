namespace ZyrMobile.IO;

/// <summary>
/// Places of loose game files on disk. The game finds names whatever their case, so a file that is written again
/// keeps the case of the one that is there; else the older one would hide it.
/// </summary>
public sealed class LooseFiles(string root)
{
    const int LongestHoldMs = 2000, LookAgainMs = 50;

    // As Windows, Linux and macOS name a file that another program holds.
    const int SharingViolation = unchecked((int)0x80070020), LinuxHeld = 11, MacHeld = 35;

    readonly Lock gate = new();
    readonly Dictionary<string, (HashSet<string> Exact, Dictionary<string, string> AnyCase)> listings = new(StringComparer.Ordinal);

    public string Root { get; } = root;

    /// <summary>The file to read or write for a path with slashes inside an archive's folder.</summary>
    public string Of(string archive, string path) => Of(archive, path.Split('/'));

    public string Of(string archive, IReadOnlyList<string> parts)
    {
        lock (gate)
        {
            var place = ExistingOrNew(Root, archive);
            foreach (var part in parts)
                place = ExistingOrNew(place, part);
            return place;
        }
    }

    /// <summary>0 for a file that isn't there.</summary>
    public static long LengthOf(string path) => new FileInfo(path) is { Exists: true, Length: var length } ? length : 0;

    public static bool IsHeld(Exception failure) => failure is IOException { HResult: SharingViolation or LinuxHeld or MacHeld };

    /// <summary>Puts a finished file in its place. Virus scanners hold for a moment what was just written.</summary>
    public static void Put(string part, string target)
    {
        for (var end = Environment.TickCount64 + LongestHoldMs; ; Thread.Sleep(LookAgainMs))
            try
            {
                File.Move(part, target, overwrite: true);
                return;
            }
            catch (Exception held) when (held is IOException or UnauthorizedAccessException && File.Exists(part) && Environment.TickCount64 < end)
            {
            }
    }

    /// <summary>Changes or deletes what was just written, which virus scanners may still hold. Not for the main thread: it waits.</summary>
    public static void WhenFree(Action change) => WhenFree(() =>
    {
        change();
        return true;
    });

    public static T WhenFree<T>(Func<T> open)
    {
        for (var end = Environment.TickCount64 + LongestHoldMs; ; Thread.Sleep(LookAgainMs))
            try
            {
                return open();
            }
            catch (IOException held) when (IsHeld(held) && Environment.TickCount64 < end)
            {
            }
    }

    public static void TryDelete(string path) => Try(() => File.Delete(path));

    public static void TryDeleteFolder(string path) => Try(() =>
    {
        if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
    });

    /// <summary>Game files that were copied from a disc or a backup are often read-only.</summary>
    public static void TryMakeWritable(string path) => Try(() =>
    {
        if (new FileInfo(path) is { Exists: true, IsReadOnly: true } file)
            file.IsReadOnly = false;
        if (OperatingSystem.IsWindows())
            return;
        // Elsewhere their folders are, too, and take no new file.
        var folder = new FileInfo(path).Directory;
        while (folder is { Exists: false })
            folder = folder.Parent;
        if (folder?.UnixFileMode.HasFlag(UnixFileMode.UserWrite) == false)
            folder.UnixFileMode |= UnixFileMode.UserWrite;
    });

    /// <summary>
    /// The same for what the program itself keeps in a folder and those directly in it: else nothing could be remembered,
    /// and no turn be taken to replace a game file.
    /// </summary>
    public static void TryMakeOwnWritable(string folder) => Try(() =>
    {
        // Folders count, too: a game fresh from a disc has no file beside them.
        foreach (var entry in Directory.EnumerateFileSystemEntries(folder, "*", new EnumerationOptions { AttributesToSkip = FileAttributes.ReparsePoint, RecurseSubdirectories = true, MaxRecursionDepth = 1 }))
            TryMakeWritable(entry);
    });

    /// <summary>A short text of a small marker file, or null when there is none to read.</summary>
    public static string? ReadMarker(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllText(path).Trim() : null;
        }
        catch (IOException)
        {
            return null;
        }
    }

    public static bool MeansOffline(Exception failure) =>
        failure is NetworkUnavailableException || failure.InnerException is NetworkUnavailableException;

    string ExistingOrNew(string parent, string name)
    {
        if (!listings.TryGetValue(parent, out var there))
        {
            var names = Directory.Exists(parent) ? Directory.EnumerateFileSystemEntries(parent).Select(entry => Path.GetFileName(entry)!) : [];
            there = ([], new(StringComparer.OrdinalIgnoreCase));
            foreach (var entry in names)
            {
                there.Exact.Add(entry);
                there.AnyCase.TryAdd(entry, entry);
            }
            listings[parent] = there;
        }
        if (!there.Exact.Contains(name))
            name = there.AnyCase.GetValueOrDefault(name, name);
        return Path.Combine(parent, name);
    }

    static void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // What stays is overwritten or asked about again; a write that fails tells it.
        }
    }
}
