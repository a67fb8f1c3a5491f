/*
 * Turns a game folder into the zips of a download mirror, and then into the table of connected
 * places that later releases carry. Write checks the version, the mirror and the game's files
 * before it packs anything; a failed check throws, and Program prints the message and ends with 1.
 * The table comes last and may fail without spoiling the pack. ReleaseBuild finds it at Lands and
 * copies it into each build.
 */
using System.Globalization;
using System.IO.Compression;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>What players install the game from.</summary>
static class GameFiles
{
    /// <summary>Which places are connected: walks by themselves ask it. Each program that is released from then on carries it.</summary>
    public static readonly string Lands = Path.Combine("out", "landmass");

    /// <summary>Regions along the square that is held in memory at a time.</summary>
    const int Square = 4;

    public static int Write(string game, string mirror, string number)
    {
        // NumberStyles.None takes digits alone: "12" passes, while "+12", " 12", "1.2" and "0" are
        // refused.
        if (!uint.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var version) || version == 0)
            throw new InvalidDataException($"{number} is no version: the game files count up from 1");
        if (File.Exists(Path.Combine(mirror, "download", GameManifest.FileName)))
            throw new InvalidDataException($"{mirror} already has game files. Players who install from it meanwhile would get neither these nor the new ones: name a new folder.");
        // Set before the archives are opened below; settings without a key leave the present one
        // in place.
        Pk2Archive.IndexKey = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName)).ArchiveKey ?? Pk2Archive.IndexKey;
        using var files = GameFileSystem.Open(game);
        // A list, because the gaps are gone through more than once: grave ones stop the run, the
        // others are only told.
        var gaps = GameFileCheck.Gaps(files).ToList();
        if (gaps.Exists(static gap => gap.IsGrave))
            throw new InvalidDataException($"{game} isn't the whole game: copy it anew.\n  {string.Join("\n  ", gaps.Select(static gap => gap.Text))}");
        gaps.ForEach(static gap => Console.WriteLine($"Attention: {gap.Text}"));
        var problems = GameFileCheck.Kinds(files).ToList();
        if (problems.Count > 0)
            throw new InvalidDataException($"No player could use these files; docs/FORMATS.md tells where each kind is read.\n  {string.Join("\n  ", problems)}");
        // Stands before the packing, so that an exception from loading the data leaves the mirror
        // without a manifest.
        GameFileCheck.Start(files, GameData.Load(files));
        var manifest = GamePack.Write(game, mirror, version, CompressionLevel.Optimal);
        // 1048576 bytes are one MiB: a size of 1572864 is shown as 1.5.
        foreach (var zip in manifest.Zips)
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{zip.ZipName}: {zip.FileCount} files, {zip.Size / 1048576.0:0.0} MiB"));
        try
        {
            WriteLands(files);
        }
        catch (Exception failure) when (failure is IOException or FormatException)
        {
            // The game files are whole without it, and an earlier one is about other land.
            File.Delete(Lands);
            Console.WriteLine($"Attention: there is no table of connected lands, so walks by themselves may choose goals that can't be reached: {failure.Message}");
        }
        Console.WriteLine($"Version {version} is in {mirror}. Put that folder where the \"files\" or \"download\" link leads.");
        // Also 0 when the table of lands failed, since the mirror is complete without it.
        return 0;
    }

    static void WriteLands(GameFileSystem files)
    {
        var regions = NavMeshRegion.List(files);
        Console.WriteLine($"Finding which places of {regions.Count} regions are connected; a large world takes minutes ...");
        Directory.CreateDirectory(Path.GetDirectoryName(Lands)!);
        // The whole table is made in memory before the file is opened, so a failure while building
        // leaves the earlier table there, and the handler in Write deletes it. Square = 4 means 4
        // x 4 = 16 regions held at once.
        File.WriteAllBytes(Lands, NavLandmass.Build(files, new NavPlanFiles(files).MeshOf, regions, Square, null).Write());
        Console.WriteLine($"{Lands}: the next program that ./release builds carries it.");
    }
}
