using System.Globalization;
using System.IO.Compression;
using ZyrMobile.Data;
using ZyrMobile.IO;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>What players install the game from.</summary>
static class GameFiles
{
    public static int Write(string game, string mirror, string number)
    {
        if (!uint.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var version) || version == 0)
            throw new InvalidDataException($"{number} is no version: the game files count up from 1");
        Pk2Archive.IndexKey = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName)).ArchiveKey ?? Pk2Archive.IndexKey;
        using (var files = GameFileSystem.Open(game))
        {
            var problems = GameFileCheck.Kinds(files).ToList();
            if (files.HasArchive("Media") && problems.Count == 0)
                GameFileCheck.Start(files, GameData.Load(files));
            if (problems.Count > 0)
                throw new InvalidDataException($"No player could use these files; docs/FORMATS.md tells where each kind is read.\n  {string.Join("\n  ", problems)}");
        }
        var manifest = GamePack.Write(game, mirror, version, CompressionLevel.Optimal);
        foreach (var zip in manifest.Zips)
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{zip.ZipName}: {zip.FileCount} files, {zip.Size / 1048576.0:0.0} MiB"));
        Console.WriteLine($"Version {version} is in {mirror}. Put that folder where the \"files\" or \"download\" link leads.");
        return 0;
    }
}
