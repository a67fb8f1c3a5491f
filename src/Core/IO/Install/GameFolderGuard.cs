namespace ZyrMobile.IO;

/// <summary>
/// The one gate of everything that installing, updating and repairing write: only below the game folder, only in
/// its archives' folders or the updater's own, and never a pack archive.
/// </summary>
public static class GameFolderGuard
{
    public static readonly IReadOnlyList<string> OwnFolders = [GamePatcher.StateDir, GameInstaller.InstallDir, GameInstaller.DownloadDir];

    static readonly char[] Separators = ['/', '\\'];

    static readonly StringComparison NameCase =
        Path.DirectorySeparatorChar == '\\' ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;

    /// <returns>The full path to write to.</returns>
    /// <exception cref="UnsafeWriteException">The path must not be written.</exception>
    public static string Check(string? root, string? path, Action<string>? log = null)
    {
        if (WhyRefused(root, path, out var full) is not { } reason)
        {
            LooseFiles.TryMakeWritable(full);
            return full;
        }
        var shown = path ?? "(null)";
        log?.Invoke($"REFUSED write {shown}: {reason} (root {root})");
        throw new UnsafeWriteException($"refused to write {shown}: {reason}");
    }

    /// <summary>Null when the write is allowed.</summary>
    public static string? WhyRefused(string? root, string? path, out string full)
    {
        full = "";
        if (string.IsNullOrEmpty(root) || string.IsNullOrEmpty(path))
            return "no path";
        // Refused even where it would lead back inside.
        if (path.Split(Separators).Contains(".."))
            return "a \"..\" in the path";

        string whole;
        try
        {
            root = Path.GetFullPath(root).TrimEnd(Separators);
            whole = Path.GetFullPath(path);
        }
        catch (Exception fault) when (fault is ArgumentException or NotSupportedException or PathTooLongException or UnauthorizedAccessException)
        {
            return $"not a valid path ({fault.Message})";
        }
        if (root.Length == 0)
            return "no root";
        if (whole.Length <= root.Length + 1 || !whole.StartsWith(root, NameCase) ||
            whole[root.Length] != Path.DirectorySeparatorChar && whole[root.Length] != Path.AltDirectorySeparatorChar)
            return "outside the game folder";

        var parts = whole[(root.Length + 1)..].Split(Separators, StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0)
            return "the game folder itself";
        foreach (var part in parts)
        {
            if (part.Contains(':'))
                return $"a ':' in \"{part}\"";
            if (IsPk2Name(part))
                return $"a .pk2 (\"{part}\"): the pk2 files are never written";
        }
        if (parts.Length == 1)
            return "a file directly in the game folder";
        if (!IsArchiveOrOwnFolder(parts[0]))
            return $"\"{parts[0]}\" is neither an archive folder nor the updater's own";
        full = whole;
        return null;
    }

    /// <summary>A pack archive's name, also with the dots and spaces behind it that some systems drop.</summary>
    public static bool IsPk2Name(string? name) =>
        name != null && name.TrimEnd('.', ' ').EndsWith(".pk2", StringComparison.OrdinalIgnoreCase);

    public static bool IsArchiveOrOwnFolder(string name) =>
        GameFileSystem.ArchiveNames.Contains(name, StringComparer.OrdinalIgnoreCase) ||
        OwnFolders.Any(own => own.Equals(name, NameCase));
}

/// <summary>Something asked for a write outside of what the updater may touch.</summary>
public sealed class UnsafeWriteException(string message) : IOException(message);

/// <summary>The network or a server can't be reached, or a transfer stalls; never a cancellation.</summary>
public sealed class NetworkUnavailableException(string message, Exception? cause = null) : IOException(message, cause);
