using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Notices that someone has put game files into the folder, and that the copying has come to rest. It looks at the two
/// upper levels only, so that a large game costs as little as a small one.
/// </summary>
sealed class GameFolderWatch(string root)
{
    int known = Look(root), last;

    /// <summary>The files are others than before, and the same as at the last call. Call it about once a second.</summary>
    public bool HasSettled()
    {
        var now = Look(root);
        var settled = now == last && now != known;
        last = now;
        if (settled)
            known = now;
        return settled;
    }

    static int Look(string root)
    {
        var seen = new HashCode();
        try
        {
            foreach (var entry in Entries(root))
            {
                if (!GameFileSystem.ArchiveNames.Contains(Path.GetFileNameWithoutExtension(entry.Name), StringComparer.OrdinalIgnoreCase))
                    continue;
                Add(entry);
                if (entry is DirectoryInfo)
                    foreach (var below in Entries(entry.FullName))
                        Add(below);
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // What can't be seen now may be at the next look.
        }
        return seen.ToHashCode();

        void Add(FileSystemInfo entry)
        {
            seen.Add(entry.Name);
            seen.Add(entry.LastWriteTimeUtc);
            seen.Add((entry as FileInfo)?.Length);
        }
    }

    static IEnumerable<FileSystemInfo> Entries(string folder) =>
        new DirectoryInfo(folder).EnumerateFileSystemInfos().OrderBy(static entry => entry.Name, StringComparer.Ordinal);
}
