using System.Text;
using ZyrMobile.IO;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.InterfaceArt;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Practice.Sounds;
using ZyrMobile.Practice.Lobby;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice;

/// <summary>
/// The game folder of the practice world: loose files, written by one class per group of content. It
/// is written again only when this program changed since.
/// </summary>
public sealed class PracticeFolder
{
    const string VersionFile = "practice-version.txt";

    /// <summary>Everything that writes files; the groups run side by side.</summary>
    static readonly Action<PracticeFolder>[] Groups =
    [
        ArtWriter.Write,
        EffectArt.Write,
        IconArt.Write,
        InterfacePictures.Write,
        ObjectTables.Write,
        SkillEffectTable.Write,
        ShopTables.Write,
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

    /// <summary>Makes the folder, or leaves it when it is up to date.</summary>
    /// <returns>Whether anything was written.</returns>
    public static bool Make(string root)
    {
        root = Path.GetFullPath(root);
        var versionPath = Path.Combine(root, VersionFile);
        if (File.Exists(versionPath))
        {
            if (File.ReadAllText(versionPath) == Version)
                return false;
            File.WriteAllText(versionPath, "unfinished");
        }
        else if (Directory.Exists(root) && Directory.EnumerateFileSystemEntries(root).Any())
            throw new IOException($"{root} holds other files: name an empty or new folder");

        Directory.CreateDirectory(root);
        File.WriteAllText(versionPath, "unfinished");
        foreach (var archive in GameFileSystem.ArchiveNames)
        {
            var folder = Path.Combine(root, archive);
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
        }
        var practice = new PracticeFolder(root);
        Parallel.ForEach(Groups, group => group(practice));
        File.WriteAllText(versionPath, Version);
        return true;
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
