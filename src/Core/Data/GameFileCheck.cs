using ZyrMobile.Client;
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
    /// <summary>Without these there is no game: a folder that lacks one counts as incomplete at every start.</summary>
    public static readonly IReadOnlyList<string> RequiredArchives = ["Data", "Map", "Media"];

    /// <summary>So many of a kind are tried: one may be damaged by itself.</summary>
    const int MostTries = 5;

    /// <summary>Every large game lacks a file here and there. A folder that was copied by half lacks more than one in so many.</summary>
    const int RarelyMissing = 50;

    /// <summary>A copy that broke off lacks whole folders. Nobody can play without these kinds of file, and these parts of Media.</summary>
    static readonly string[] vital = [".bsr", ".bms", ".bmt", ".bsk", ".ban", ".ddj", ".m", ".nvm"], vitalMedia = [@"icon\", @"interface\", @"resinfo\", ClientInfo.VersionFile];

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
        var all = ByKind(files);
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

    /// <summary>Finds what a folder that was copied by half lacks.</summary>
    /// <returns>A text for each kind of gap, and whether no game can be whole with it.</returns>
    public static IEnumerable<(string Text, bool IsGrave)> Gaps(GameFileSystem files)
    {
        foreach (var archive in GameFileSystem.ArchiveNames.Where(archive => !files.AllFiles(archive).Any()))
            yield return ($"{archive} is missing", RequiredArchives.Contains(archive));
        foreach (var part in vitalMedia)
            if (!files.AllFiles("Media").Any(path => path.StartsWith(part, StringComparison.OrdinalIgnoreCase)))
                yield return ($@"Media\{part} is missing", true);
        var all = ByKind(files);
        foreach (var (extension, _) in kinds)
            if (!all.Contains(extension))
                yield return ($"there is no {extension} file", vital.Contains(extension));
            else if (Gap($"{extension} files are empty", all[extension], file => files.LoosePath(file.Archive, file.Path) is { } path && new FileInfo(path).Length == 0) is { } empty)
                yield return (empty.Text, empty.IsGrave && vital.Contains(extension));
        var regions = NavMeshRegion.List(files).Select(static id => ("Map", $@"{MapConstants.RegionY(id)}\{MapConstants.RegionX(id)}.m"));
        if (Gap("regions have no ground", regions, file => !files.Exists(file.Archive, file.Path)) is { } land)
            yield return land;
        if (Gap("meshes of models are missing", all[".bsr"].SelectMany(file => Meshes(files, file)).Distinct(), file => !files.Exists(file.Archive, file.Path)) is { } meshes)
            yield return meshes;
    }

    static (string Text, bool IsGrave)? Gap(string what, IEnumerable<(string Archive, string Path)> some, Func<(string Archive, string Path), bool> lacks)
    {
        var all = some.ToList();
        var lacking = all.FindAll(file => lacks(file));
        return lacking.Count == 0 ? null
            : ($@"{lacking.Count} of {all.Count} {what}, such as {lacking[0].Archive}\{lacking[0].Path}", lacking.Count * RarelyMissing > all.Count);
    }

    static IEnumerable<(string Archive, string Path)> Meshes(GameFileSystem files, (string Archive, string Path) model)
    {
        try
        {
            return In("Data", Bsr.Parse(files.Read(model.Archive, model.Path)!).Meshes.Select(static mesh => mesh.Path));
        }
        catch (Exception)
        {
            // Whether models can be read at all is asked before.
            return [];
        }
    }

    static ILookup<string, (string Archive, string Path)> ByKind(GameFileSystem files) =>
        GameFileSystem.ArchiveNames.SelectMany(archive => In(archive, files.AllFiles(archive)))
            // The file with the game's version only has the ending of a map's.
            .Where(static file => !file.Path.Equals(ClientInfo.VersionFile, StringComparison.OrdinalIgnoreCase))
            .ToLookup(static file => Path.GetExtension(file.Path), StringComparer.OrdinalIgnoreCase);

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
