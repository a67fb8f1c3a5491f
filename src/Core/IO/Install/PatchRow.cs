using ZyrMobile.Net;

namespace ZyrMobile.IO;

/// <summary>One row of an update list and where it belongs in the game folder.</summary>
sealed class PatchRow
{
    public PatchRow(int index, PatchFile file)
    {
        (Index, File) = (index, file);
        Skip = Place();
    }

    /// <summary>Place in the list; names the row on disk and in the log.</summary>
    public int Index { get; }
    public PatchFile File { get; }
    public string Archive { get; private set; } = "";
    /// <summary>Lower-case parts below the archive's folder, the file's name last.</summary>
    public IReadOnlyList<string> Parts { get; private set; } = [];
    /// <summary>Why the row is not written; null when it is.</summary>
    public string? Skip { get; }

    string? Place()
    {
        if (!File.ToPk2)
            return "not a pk2 file";
        var parts = (File.Path ?? "").Split(['\\', '/'], StringSplitOptions.RemoveEmptyEntries).Where(static part => part != ".").ToList();
        if (parts.Count == 0)
            return "no archive in the path";
        if (GameFileSystem.ArchiveNames.FirstOrDefault(name => name.Equals(parts[0], StringComparison.OrdinalIgnoreCase)) is not { } archive)
            return $"\"{parts[0]}\" is not an archive the app has";
        parts = [.. parts.Skip(1).Append(File.Name ?? "").Select(static part => part.ToLowerInvariant())];
        if (parts.Exists(GameFolderGuard.IsPk2Name))
            return "a .pk2 name: the pk2 files are never written";
        if (!GameManifest.IsSafePath(string.Join('/', parts)))
            return "an unsafe path";
        // Written in its turn, it would hide from the gateway that rows after it are still to come.
        if (archive == VersionFile.Archive && parts is [VersionFile.Name])
            return "the version is written last";
        (Archive, Parts) = (archive, parts);
        return null;
    }
}
