using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;

namespace ZyrMobile.Stage;

/// <summary>One way to read the game files for everyone.</summary>
public static partial class ClientFiles
{
    static readonly ConcurrentDictionary<string, bool> missingTables = new(StringComparer.OrdinalIgnoreCase);

    static GameFileSystem? files;
    static long readBytes;
    static int reads;

    /// <summary>The shared files, opened when first asked for. Work for other threads takes them on the main thread.</summary>
    public static GameFileSystem Files => files ?? Keep(Open());

    /// <summary>Files read so far by the methods below, and their bytes.</summary>
    public static int Reads => Volatile.Read(ref reads);
    public static long ReadBytes => Interlocked.Read(ref readBytes);

    /// <summary>Told when the files are others than before: what was missing may be there now.</summary>
    public static event Action? Reloaded;

    /// <summary>Looks for the folder anew at the next use.</summary>
    public static void Reload()
    {
        files?.Dispose();
        files = null;
        Reloaded?.Invoke();
    }

    /// <summary>Lets a cache ask again for files that were missing when the files are others than before.</summary>
    public static void ForgetMissing<T>(IDictionary<string, T?> cache) where T : class => Reloaded += () =>
    {
        foreach (var path in cache.Where(static entry => entry.Value == null).Select(static entry => entry.Key).ToArray())
            cache.Remove(path);
    };

    /// <summary>Reads a table of the game, or takes an empty one and tells the log why.</summary>
    /// <param name="what">What the log calls it.</param>
    public static T Table<T>(string what, Func<T> read, Func<T> empty)
    {
        try
        {
            return read();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or FormatException)
        {
            Log.Warning($"[ZyrMobile] {what}: {failure.Message}");
            return empty();
        }
    }

    public static byte[]? ReadMedia(string path) => OldUiMedia.Read(path) ?? Read("Media", path);

    /// <summary>The game's own file, also where the server wants an older window.</summary>
    public static byte[]? ReadOwnMedia(string path) => Read("Media", path);
    public static byte[]? ReadData(string path) => Read("Data", path);
    public static byte[]? ReadMap(string path) => Read("Map", path);

    /// <summary>Reads a picture of the Media archive as it is stored, and lets a decoder see it at once; false when there is none.</summary>
    public static bool DecodeMedia<T>(string path, Func<byte[], int, T> decode, [MaybeNullWhen(false)] out T result)
    {
        if (OldUiMedia.Read(path) is { } old)
        {
            result = decode(old, old.Length);
            return true;
        }
        return ThreadReadBuffer.TryParse(Files, "Media", Normalize(path), (bytes, length) =>
        {
            CountRead(length);
            return decode(bytes, length);
        }, out result, asStored: true);
    }

    /// <summary>A path as the archives write it: backslashes, none in front.</summary>
    public static string Normalize(string relative)
    {
        var path = relative.Contains('/') ? relative.Replace('/', '\\') : relative;
        return path.StartsWith('\\') ? path.TrimStart('\\') : path;
    }

    /// <summary>The folder of a path with its last backslash, or nothing.</summary>
    public static string DirectoryOf(string relative)
    {
        var path = Normalize(relative);
        return path[..(path.LastIndexOf('\\') + 1)];
    }

    static GameFileSystem Open()
    {
        var opened = GameFileSystem.Open(Root, foldersOnly: FoldersOnly);
        opened.Damaged = static what => Log.Warning($"[ZyrMobile] {what}");
        opened.Missing = TellMissing;
        // Only development runs read pack archives, and textures there lack levels that take long to make.
        if (!FoldersOnly)
            opened.BakedTextures = new(Path.Combine(Device.CacheFolder, "textures"));
        return opened;
    }

    /// <summary>Several threads may have opened them at the same moment: all get the first.</summary>
    static GameFileSystem Keep(GameFileSystem opened)
    {
        if (Interlocked.CompareExchange(ref files, opened, null) is not { } first)
            return opened;
        opened.Dispose();
        return first;
    }

    /// <summary>What an absent table is for stays away without a word, so that the log names it, once.</summary>
    static void TellMissing(string archive, string path)
    {
        if (path.StartsWith(RefObjectTable.TextDataDir, StringComparison.OrdinalIgnoreCase) && missingTables.TryAdd(path, true))
            Log.Info($"[ZyrMobile] the table {archive}\\{path} is missing or empty");
    }

    static byte[]? Read(string archive, string path)
    {
        var bytes = Files.Read(archive, Normalize(path));
        if (bytes == null)
            return null;
        CountRead(bytes.Length);
        return bytes;
    }

    static void CountRead(int length)
    {
        Interlocked.Increment(ref reads);
        Interlocked.Add(ref readBytes, length);
    }
}
