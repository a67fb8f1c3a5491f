using System.Globalization;
using System.IO.Compression;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>What players install the game from.</summary>
static class GameFiles
{
    public static int Write(string game, string mirror, string number)
    {
        if (!uint.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var version) || version == 0)
            throw new InvalidDataException($"{number} is no version: the game files count up from 1");
        var manifest = GamePack.Write(game, mirror, version, CompressionLevel.Optimal);
        foreach (var zip in manifest.Zips)
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{zip.ZipName}: {zip.FileCount} files, {zip.Size / 1048576.0:0.0} MiB"));
        Console.WriteLine($"Version {version} is in {mirror}. Put that folder where the \"files\" or \"download\" link leads.");
        return 0;
    }
}
