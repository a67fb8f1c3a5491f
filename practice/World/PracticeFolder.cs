using System.Diagnostics;
using System.Text;
using ZyrMobile.IO;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.InterfaceArt;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Practice.Lobby;
using ZyrMobile.Practice.Sounds;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice;

/// <summary>
/// The game folder of the practice world: loose files, written by one class per group of content. They are
/// written once for each state of this program; games and tests change theirs, so that each has a copy.
/// </summary>
public sealed class PracticeFolder
{
    const string VersionFile = "practice-version.txt", Unfinished = "unfinished";

    // Of a folder that no program asks for any more.
    static readonly TimeSpan Kept = TimeSpan.FromDays(1), LongestWait = TimeSpan.FromMinutes(10);

    /// <summary>Everything that writes files; the groups run side by side.</summary>
    static readonly Action<PracticeFolder>[] Groups =
    [
        ArtWriter.Write,
        EffectArt.Write,
        IconArt.Write,
        InterfacePictures.Write,
        EmblemFiles.Write,
        ObjectTables.Write,
        SkillTables.Write,
        ItemEffectTable.Write,
        SkillEffectTable.Write,
        ShopTables.Write,
        MallTables.Write,
        TitleTables.Write,
        RankingFiles.Write,
        RegisterFiles.Write,
        GachaTables.Write,
        KeepsakeTables.Write,
        MapTables.Write,
        QuestTables.Write,
        GuideTables.Write,
        TextTables.Write,
        WorldTables.Write,
        ClientInfoFiles.Write,
        LandFiles.Write,
        LayoutFiles.Write,
        WorldSounds.Write,
        LobbyFiles.Write,
    ];

    /// <summary>A folder for groups that are written by themselves; <see cref="Make"/> writes them all.</summary>
    public PracticeFolder(string root) => Root = root;

    public string Root { get; }

    // Any change of code or tables gives a program another id.
    static string Version => $"{typeof(PracticeFolder).Module.ModuleVersionId} {typeof(GameFileSystem).Module.ModuleVersionId}";

    /// <summary>Makes a copy to play and change, or leaves it when it is up to date.</summary>
    /// <returns>Whether anything was written.</returns>
    public static bool Make(string root)
    {
        root = Path.GetFullPath(root);
        var versionPath = Path.Combine(root, VersionFile);
        if (File.Exists(versionPath))
        {
            if (File.ReadAllText(versionPath) == Version)
                return false;
            File.WriteAllText(versionPath, Unfinished);
        }
        else if (Directory.Exists(root) && Directory.EnumerateFileSystemEntries(root).Any())
            throw new IOException($"{root} holds other files: name an empty or new folder");

        Directory.CreateDirectory(root);
        File.WriteAllText(versionPath, Unfinished);
        var original = Original();
        foreach (var archive in GameFileSystem.ArchiveNames)
        {
            var (from, to) = (Path.Combine(original, archive), Path.Combine(root, archive));
            if (Directory.Exists(to))
                Directory.Delete(to, recursive: true);
            Directory.CreateDirectory(to);
            foreach (var folder in Directory.EnumerateDirectories(from, "*", SearchOption.AllDirectories))
                Directory.CreateDirectory(Path.Combine(to, Path.GetRelativePath(from, folder)));
            foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
                File.Copy(file, Path.Combine(to, Path.GetRelativePath(from, file)));
        }
        // What players put beside the archives themselves.
        foreach (var own in Directory.EnumerateFiles(original, "*.bmp"))
            File.Copy(own, Path.Combine(root, Path.GetFileName(own)), overwrite: true);
        File.WriteAllText(versionPath, Version);
        return true;
    }

    /// <summary>The folder that this user's programs of one version share, for those that only read; the first of them writes it.</summary>
    public static string Original()
    {
        var all = Directory.CreateDirectory(Path.Combine(
            System.Environment.GetFolderPath(System.Environment.SpecialFolder.LocalApplicationData, System.Environment.SpecialFolderOption.Create), "Kestrava practice"));
        var root = Path.Combine(all.FullName, Version);
        var versionPath = Path.Combine(root, VersionFile);
        // Only those that write wait for each other, or for the one who writes the same.
        using var turn = TakeTurn(Path.Combine(all.FullName, "held"), unless: versionPath);
        if (turn == null)
        {
            File.SetLastWriteTimeUtc(versionPath, DateTime.UtcNow);
            return root;
        }
        foreach (var folder in all.EnumerateDirectories())
            if (folder.Name != Version && DateTime.UtcNow - File.GetLastWriteTimeUtc(Path.Combine(folder.FullName, VersionFile)) > Kept)
                folder.Delete(recursive: true);

        if (Directory.Exists(root))
            Directory.Delete(root, recursive: true);
        foreach (var archive in GameFileSystem.ArchiveNames)
            Directory.CreateDirectory(Path.Combine(root, archive));
        var practice = new PracticeFolder(root);
        Parallel.ForEach(Groups, group => group(practice));
        // Its time tells when it was last asked for.
        File.WriteAllText(versionPath, Version);
        return root;
    }

    /// <param name="unless">A file that ends the wait as soon as it is there; then nobody's turn comes.</param>
    static FileStream? TakeTurn(string path, string unless)
    {
        for (var started = Stopwatch.GetTimestamp(); !File.Exists(unless);)
            try
            {
                var turn = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                if (!File.Exists(unless))
                    return turn;
                turn.Dispose();
            }
            catch (IOException) when (Stopwatch.GetElapsedTime(started) < LongestWait)
            {
                Thread.Sleep(50);
            }
        return null;
    }

    /// <summary>Writes one file; its path is relative to the archive, with backslashes.</summary>
    public void Write(string archive, string path, ReadOnlySpan<byte> bytes)
    {
        var full = Path.Combine(Root, archive, path.Replace('\\', Path.DirectorySeparatorChar));
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllBytes(full, bytes);
    }

    /// <summary>Writes a text as the game's own tables are stored: UTF-16 with its mark.</summary>
    public void WriteText(string archive, string path, string text) =>
        Write(archive, path, [.. Encoding.Unicode.GetPreamble(), .. Encoding.Unicode.GetBytes(text)]);

    /// <summary>Writes a text of one byte a letter, as the older tables are stored.</summary>
    public void WriteLatin(string archive, string path, string text) => Write(archive, path, ZyrText.Latin1.GetBytes(text));
}
