using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// Game files of another make would leave a world without people, skills or pictures, and nobody would know why. A look at
/// one file of each kind tells whether this game can read them at all.
/// </summary>
public static class GameFileCheck
{
    /// <summary>So many of a kind are tried: one may be damaged by itself.</summary>
    const int MostTries = 5;

    static readonly (string Extension, Func<byte[], object> Read)[] kinds =
    [
        (".bsr", Bsr.Parse), (".bms", Bms.Parse), (".bmt", Bmt.Parse), (".bsk", Bsk.Parse), (".ban", Ban.Parse),
        (".efp", EffFile.Parse),
        (".ddj", Ddj.Decode),
        (".m", MapFormats.ParseTerrain), (".t", MapFormats.ParseTerrainShadowDds), (".o2", MapFormats.ParseObjects2),
        (".nvm", NavMeshRegion.Parse), (".dof", static bytes => DofFile.Parse(bytes, expectedRegionId: 1)),
        (".2dt", Ui2dt.Parse),
    ];

    /// <summary>Looks for what no start can do without: people, things and skills, somebody's model and a picture.</summary>
    /// <exception cref="UnreadableFileException">Names the file.</exception>
    public static void Start(GameFileSystem files, GameData data)
    {
        NeedRows(files, "characterdata.txt", data.Characters?.Count);
        NeedRows(files, "itemdata.txt", data.Items?.Count);
        NeedRows(files, SkillDataCrypto.ListFile, data.Skills?.Count);
        var body = First(files, In("Data", data.Characters!.All.Select(static row => row.ModelPath), @"res\"), Bsr.Parse);
        First(files, In("Data", body?.Meshes.Select(static mesh => mesh.Path) ?? []), Bms.Parse);
        First(files, In("Media", data.Items!.All.Select(static row => row.IconPath), @"icon\"), Ddj.Decode);
    }

    /// <summary>Reads one file of each kind that there is.</summary>
    /// <returns>What can't be read, a line for each kind.</returns>
    public static IEnumerable<string> Kinds(GameFileSystem files)
    {
        var all = GameFileSystem.ArchiveNames.SelectMany(archive => In(archive, files.AllFiles(archive))).ToLookup(static file => Path.GetExtension(file.Path), StringComparer.OrdinalIgnoreCase);
        foreach (var (extension, read) in kinds)
        {
            string problem;
            try
            {
                First(files, all[extension], read);
                continue;
            }
            catch (UnreadableFileException failure)
            {
                problem = failure.Message;
            }
            yield return problem;
        }
    }

    static void NeedRows(GameFileSystem files, string list, int? count)
    {
        if (count is null or 0)
            throw Unreadable(files, "Media", RefObjectTable.TextDataDir + (RefObjectTable.ListedFiles(files, list).FirstOrDefault() ?? list), new FormatException("it has no rows"));
    }

    static IEnumerable<(string Archive, string Path)> In(string archive, IEnumerable<string?> paths, string folder = "") =>
        paths.OfType<string>().Select(path => (archive, folder + path.TrimStart('\\')));

    /// <returns>The first that can be read; null where none is there.</returns>
    static T? First<T>(GameFileSystem files, IEnumerable<(string Archive, string Path)> some, Func<byte[], T> read) where T : class
    {
        UnreadableFileException? problem = null;
        foreach (var (archive, path) in some.Distinct().Where(file => files.Exists(file.Archive, file.Path)).Take(MostTries))
            try
            {
                return read(files.Read(archive, path)!);
            }
            catch (Exception failure)
            {
                problem ??= Unreadable(files, archive, path, failure);
            }
        return problem == null ? null : throw problem;
    }

    static UnreadableFileException Unreadable(GameFileSystem files, string archive, string path, Exception why) =>
        new(files.LoosePath(archive, path) ?? $@"{archive}\{path}", why);
}
