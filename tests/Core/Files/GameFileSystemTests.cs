/*
 * Checks how a game file system finds and reads files whose archives lie in a root folder as loose
 * folders, as packs or as both. Each test case gets a new temporary folder, since xUnit makes a
 * new object for it, and Dispose deletes the folder afterwards. A path that is missing or leads
 * outside gives null, false or a negative length; exceptions are expected only for a broken pack
 * and for options that exclude each other.
 */
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Files;

public sealed class GameFileSystemTests : IDisposable
{
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    [Theory]
    [InlineData(@"Icon\Sword.txt")]
    [InlineData(@"\icon/SWORD.TXT")]
    [InlineData(@"icon\sword.txt\")]
    public void NamesAreFoundInAnyLetterCaseAndNotation(string path)
    {
        // Folder, file and pack are spelled in other letter cases than the names asked for. Their
        // bytes differ, which tells the two sources apart.
        root.Write("media/Icon/Sword.txt", [1, 2]);
        new PackWriter().Add(@"Icon\Sword.txt", [3]).Save(Path.Combine(root.Path, "MUSIC.PK2"), enciphered: true);
        using var files = GameFileSystem.Open(Path.GetRelativePath(Environment.CurrentDirectory, root.Path));
        Assert.Equal([1, 2], files.Read("Media", path));
        Assert.Equal([3], files.Read("Music", path));
        Assert.Equal(("folder", "pk2", null), (files.SourceOf("Media"), files.SourceOf("Music"), files.SourceOf("Map")));
    }

    [Fact]
    public void NothingOutsideAnArchiveIsReached()
    {
        root.Write("secret.txt", [1]);
        root.Write("Media/a.txt", [2]);
        root.Write("Media2/b.txt", [3]);
        using var files = GameFileSystem.Open(root.Path);
        // The paths step out directly, through a folder x, or into Media2, whose name begins like
        // the archive's and would pass a plain comparison of prefixes. Absolute, empty and
        // malformed ones must give null as well, not throw.
        foreach (var path in new[] { @"..\secret.txt", "../Media2/b.txt", @"x\..\..\secret.txt", Path.Combine(root.Path, "secret.txt"), "", "a\0.txt", "..", @"C:\a.txt" })
        {
            Assert.Null(files.Read("Media", path));
            Assert.False(files.Exists("Media", path));
        }
        Assert.Empty(files.ListFiles("Media", ".."));
    }

    [Theory]
    [InlineData(false, "folder+pk2", 1)]
    [InlineData(true, "pk2+folder", 2)]
    public void BothSourcesServeAnArchiveInTheOrderOfPreference(bool preferPk2, string source, byte shared)
    {
        // Loose files hold 1 and packed ones 2, so the byte read tells its source. The preference
        // matters only for both.txt; the other files are found either way.
        root.Write("Media/dir/both.txt", [1]);
        root.Write("Media/dir/loose.txt", [1]);
        new PackWriter().Add(@"dir\both.txt", [2]).Add(@"dir\packed.txt", [2]).Add(@"dir\deep\x.txt", [2])
            .Save(Path.Combine(root.Path, "Media.pk2"), enciphered: false);
        using var files = GameFileSystem.Open(root.Path, preferPk2);
        Assert.Equal(source, files.SourceOf("media"));
        Assert.Equal([shared], files.Read("Media", @"dir\both.txt")!);
        Assert.Equal([1], files.Read("Media", @"dir\loose.txt"));
        Assert.Equal([2], files.Read("Media", @"dir\packed.txt"));
        Assert.Equal(preferPk2, files.LoosePath("Media", @"dir\both.txt") is null);
        // The file that both sources have is listed once, and the one in the folder deep is left
        // out, as the listing doesn't enter subfolders.
        Assert.Equal([@"dir\both.txt", @"dir\loose.txt", @"dir\packed.txt"], files.ListFiles("Media", "DIR/", ".txt").Order());
        // Packed files stay readable after this, and the using statement disposes a second time.
        files.Dispose();
        Assert.Equal([2], files.Read("Media", @"dir\packed.txt"));
    }

    [Fact]
    public void ABrokenPackFailsTheArchiveEachTime()
    {
        root.Write("Media/a.txt", [1]);
        root.Write("Media.pk2", new byte[300]);
        using var files = GameFileSystem.Open(root.Path);
        // The file lies loose in the folder, yet the broken pack fails the archive all the same.
        // The second round shows that the failure doesn't turn into a missing file.
        for (var i = 0; i < 2; i++)
            Assert.EndsWith("Media.pk2 is not a PK2 archive", Assert.Throws<FormatException>(() => files.Read("Media", "a.txt")).Message);
    }

    [Fact]
    public void ABufferGrowsOnlyWhenItMust()
    {
        root.Write("Data/a.bin", [1, 2, 3]);
        using var files = GameFileSystem.Open(root.Path);
        byte[]? buffer = null;
        var asked = new List<int>();
        byte[] Grow(int length)
        {
            asked.Add(length);
            // One byte more than asked, to show that the result is the file's length, 3, and not
            // the buffer's, 4.
            return new byte[length + 1];
        }

        Assert.Equal(3, files.ReadInto("Data", "a.bin", ref buffer, Grow));
        Assert.Equal(3, files.ReadInto("Data", "a.bin", ref buffer, Grow));
        Assert.Equal([1, 2, 3, 0], buffer);
        Assert.Equal([3], asked);
        Assert.True(files.ReadInto("Data", "none.bin", ref buffer, Grow) < 0);
    }

    [Fact]
    public void PngTexturesComeAsDds()
    {
        var image = new RgbaImage { Width = 2, Height = 2, Rgba = new byte[16] };
        root.Write("Media/a.DDJ", Ddj.Wrap(Png.Encode(image)));
        // With only its first 30 bytes the picture can't be decoded, and the read must hand it
        // back unchanged.
        root.Write("Media/broken.ddj", Ddj.Wrap(Png.Encode(image).AsSpan(0, 30)));
        using var files = GameFileSystem.Open(root.Path);
        var told = new List<(string, string, int)>();
        files.Reading = (archive, path, length) => told.Add((archive, path, length));
        var texture = files.Read("Media", "a.ddj")!;
        Assert.Equal("DDS "u8, texture.AsSpan(Ddj.HeaderBytes, 4));
        Assert.Equal([("Media", "a.ddj", texture.Length)], told);
        Assert.Equal(Ddj.HeaderBytes + 30, files.Read("Media", "broken.ddj")!.Length);
    }

    [Fact]
    public void AMissingGameFolderHasNothing()
    {
        // While the folder is missing, the two limits are accepted together; for an existing
        // folder the same pair throws.
        using var files = GameFileSystem.Open(Path.Combine(root.Path, "none"), foldersOnly: true, pk2Only: true);
        Assert.Null(files.Read("Media", "a.txt"));
        Assert.All(GameFileSystem.ArchiveNames, name => Assert.False(files.HasArchive(name)));
        Assert.Throws<ArgumentException>(() => GameFileSystem.Open(root.Path, foldersOnly: true, pk2Only: true));
    }

    [Fact]
    public void AddedFilesAreSeenAfterARefresh()
    {
        root.Write("Media/a.txt", [1]);
        using var files = GameFileSystem.Open(root.Path);
        Assert.False(files.Exists("Media", "B.txt"));
        root.Write("Media/b.txt", [1]);
        // The exact spelling reaches the new file at once, but another letter case stays unknown
        // until Refresh.
        Assert.True(files.Exists("Media", "b.txt"));
        Assert.False(files.Exists("Media", "B.txt"));
        files.Refresh();
        Assert.True(files.Exists("Media", "B.txt"));
    }
}
