using System.Diagnostics;
using ZyrMobile.Release;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Install;

public sealed class ManifestTests
{
    static readonly string Hash = new('a', 64);

    static string Valid => $"# note\r\n\nformat 1\r\nzip Media 820 {Hash} 2 700\nversion 188\nfile Media 300 {Hash} a/b.ddj\nfile Media 400 {Hash} a/my back.ddj";

    [Fact]
    public void APublishedGameHasPackedAndLooseFiles()
    {
        var home = Directory.CreateTempSubdirectory("kestrava-pack").FullName;
        new PackWriter().Add(@"Dir\Both.txt", [1]).Add("packed.txt", [1, 2]).Save(Path.Combine(home, "DATA.pk2"), enciphered: true);
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(home, "data", "dir")).FullName, "both.TXT"), "loose");
        var manifest = GamePack.Write(home, Path.Combine(home, "mirror"), 3);
        Assert.Equal([("Data/dir/both.txt", 5L), ("Data/packed.txt", 2L)], manifest.Files.Select(static file => (file.Key, file.Size)));
        Assert.Equal(manifest.Zips, GameManifest.Parse(manifest.Write()).Zips);
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void ReadsWhatItWrites()
    {
        var manifest = GameManifest.Parse(Valid);
        Assert.Equal((188u, 1, 2), (manifest.Version, manifest.Zips.Count, manifest.Files.Count));
        Assert.Equal("Media/a/my back.ddj", manifest.Files[1].Key);
        var again = GameManifest.Parse(manifest.Write());
        Assert.Equal(manifest.Files, again.Files);
        Assert.Equal(manifest.Zips, again.Zips);
    }

    [Theory]
    [InlineData("format 1", "format 2", "manifest line 3: expected \"format 1\"")]
    [InlineData("version 188", "version +188", "manifest line 5: ")]
    [InlineData("version 188", "version 99999999999", "manifest line 5: ")]
    [InlineData("version 188", "", "manifest: no version line")]
    [InlineData("2 700", "2 700 ", "manifest line 4: zip needs 5 fields")]
    [InlineData("2 700", "2 701", "manifest: Media says 2 files / 701 bytes, the file lines add up to 2 / 700")]
    [InlineData("2 700", "2000001 700", "manifest line 4: too many files")]
    [InlineData("zip Media", "zip media", "manifest line 4: unknown archive \"media\"")]
    [InlineData("file Media 300", "file Map 300", "manifest: files of Map without its zip line")]
    [InlineData("300 a", "300 A", "manifest line 6: hash is not lower-case hex")]
    [InlineData("300 a", "300 ", "manifest line 6: hash is not 64 hex digits")]
    [InlineData("a/my back.ddj", "a/b.ddj", "manifest line 7: second line for Media/a/b.ddj")]
    [InlineData("a/my back.ddj", "a/../b.ddj", "manifest line 7: unsafe path \"a/../b.ddj\"")]
    [InlineData("Media 400", "Media 2147483648", "manifest line 7: file too big")]
    public void AnyFaultRefusesItWhole(string part, string with, string message)
    {
        var fault = Assert.Throws<FormatException>(() => GameManifest.Parse(Valid.Replace(part, with)));
        Assert.StartsWith(message, fault.Message);
    }

    [Fact]
    public void AManifestOfAHugeGameIsReadInSeconds()
    {
        const int files = 300_000;
        var manifest = new GameManifest { Zips = { new("Data", 1, Hash, files, files) } };
        for (var i = 0; i < files; i++)
            manifest.Files.Add(new("Data", 1, Hash, $"folder{i % 500}/file{i}.ddj"));
        var text = manifest.Write();
        var began = WorkSeconds();
        Assert.Equal(files, GameManifest.Parse(text).Files.Count);
        // Whatever grows with the square of the files takes minutes.
        Assert.InRange(WorkSeconds() - began, 0, 20);

        // Others use the machine, too: where the system tells it, only what this thread did counts.
        static double WorkSeconds() => File.Exists("/proc/thread-self/schedstat")
            ? double.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0]) / 1e9
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
    }

    [Theory]
    [InlineData(" a/b c.txt", true)]
    [InlineData("é.txt", true)]
    [InlineData("A.txt", false)]
    [InlineData("a//b", false)]
    [InlineData("a/./b", false)]
    [InlineData("a/b.", false)]
    [InlineData("a /b", false)]
    [InlineData("a:b", false)]
    [InlineData("/a", false)]
    [InlineData("", false)]
    public void PathsStayInTheirFolder(string path, bool safe) => Assert.Equal(safe, GameManifest.IsSafePath(path));

    [Theory]
    [InlineData("/g/Data/textdata/a.txt", null)]
    [InlineData("/g/data/a.txt", null)]
    [InlineData("/g/.install/Data.ok", null)]
    [InlineData("/g/../g/Data/a.txt", "a \"..\" in the path")]
    [InlineData("/gx/Data/a.txt", "outside the game folder")]
    [InlineData("/g", "outside the game folder")]
    [InlineData("/g/a.txt", "a file directly in the game folder")]
    [InlineData("/g/Other/a.txt", "\"Other\" is neither an archive folder nor the updater's own")]
    [InlineData("/g/Data/X.PK2. ", "a .pk2 (\"X.PK2. \"): the pk2 files are never written")]
    [InlineData("/g/Media.pk2/a", "a .pk2 (\"Media.pk2\"): the pk2 files are never written")]
    [InlineData("/g/Data/a:b", "a ':' in \"a:b\"")]
    public void WritesStayWhereTheUpdaterBelongs(string path, string? reason)
    {
        if (OperatingSystem.IsWindows())
            return; // The same rules with other full paths.
        Assert.Equal(reason, GameFolderGuard.WhyRefused("/g/", path, out var full));
        Assert.Equal(reason == null ? path : "", full);
    }
}
