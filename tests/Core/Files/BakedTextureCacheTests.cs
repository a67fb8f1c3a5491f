/*
 * Checks that a texture without its smaller levels is completed when read from the "Data" pack,
 * and that the result is kept on disk for later reads. Open writes a real pack into a temporary
 * folder and gives the file system a cache beside it. The tests then spoil, age or block that
 * cache and look at what a read returns.
 */
namespace ZyrMobile.Tests.Core.Files;

public sealed class BakedTextureCacheTests : IDisposable
{
    const string Texture = @"prim\Stone.ddj";

    /// <summary>
    /// xUnit makes a new object for each test, so each has a folder of its own, which Dispose takes
    /// away.
    /// </summary>
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    string Cache => Path.Combine(root.Path, "cache");
    string[] Cached => Directory.Exists(Cache) ? [.. Directory.GetFiles(Cache, "*", SearchOption.AllDirectories).Order()] : [];

    /// <summary>A 4 × 4 picture of 32 bits a pixel whose smaller levels are missing.</summary>
    static byte[] OneLevel()
    {
        // A DDS header takes 128 bytes, and 4 × 4 pixels of 4 bytes take the other 64. No count of
        // levels is written.
        var dds = new byte[128 + 64];
        "DDS "u8.CopyTo(dds);
        foreach (var (at, value) in new[]
        {
            (4, 124u), (8, 0x100Fu), (12, 4u), (16, 4u), (20, 16u), (76, 32u), (80, 0x41u), (88, 32u),
            (92, 0xFF0000u), (96, 0xFF00u), (100, 0xFFu), (104, 0xFF000000u), (108, 0x1000u),
        })
            BitConverter.TryWriteBytes(dds.AsSpan(at), value);
        dds.AsSpan(128).Fill(0x80);
        return Ddj.Wrap(dds);
    }

    GameFileSystem Open(string name = "Data")
    {
        new PackWriter().Add(Texture, OneLevel()).Add("plain.txt", [1]).Save(Path.Combine(root.Path, name + ".pk2"), enciphered: false);
        var files = GameFileSystem.Open(root.Path);
        files.BakedTextures = new BakedTextureCache(Cache);
        return files;
    }

    [Fact]
    public void ATextureIsRemadeOnceAndThenReadBack()
    {
        using var files = Open();
        var baked = files.Read("Data", Texture)!;
        Assert.True(baked.Length > OneLevel().Length);
        var stored = Assert.Single(Cached);
        Assert.Equal(baked, File.ReadAllBytes(stored));

        // What lies there is trusted when it is whole, and made anew when it is not.
        var marked = baked.ToArray();
        // The changed byte marks the stored copy: if it turns up in a read, the texture came from
        // the cache and was not made again.
        marked[^1] ^= 0xFF;
        File.WriteAllBytes(stored, marked);
        byte[]? small = new byte[10];
        // The buffer of 10 bytes is too small, so ReadInto replaces it through the given function.
        Assert.Equal(marked.Length, files.ReadInto("Data", Texture, ref small, static length => new byte[length]));
        Assert.Equal(marked, small);
        // One byte short is enough to have the file made anew and written over.
        File.WriteAllBytes(stored, marked[..^1]);
        Assert.Equal(baked, files.Read("Data", Texture));
        Assert.Equal(baked, File.ReadAllBytes(stored));
        Assert.Equal([1], files.Read("Data", "plain.txt"));
    }

    [Fact]
    public void ANewPackFileDropsTheOldTextures()
    {
        Directory.CreateDirectory(Path.Combine(Cache, "v1", "Data-1-2"));
        Directory.CreateDirectory(Path.Combine(Cache, "v1", "Map-1-2"));
        using var files = Open();
        files.Read("Data", Texture);
        // Only the old folder of the pack that was read goes; the one for "Map" stays. The part
        // before the first dash names the pack.
        Assert.Equal(["Data", "Map"], Directory.GetDirectories(Path.Combine(Cache, "v1")).Select(folder => Path.GetFileName(folder).Split('-')[0]).Order());
        Assert.False(Directory.Exists(Path.Combine(Cache, "v1", "Data-1-2")));
    }

    [Fact]
    public void WithoutAUsableFolderReadsStillWork()
    {
        // A file with the folder's name stands in the way, so nothing can be stored there.
        root.Write("cache", [0]);
        using var files = Open();
        Assert.True(files.Read("Data", Texture)!.Length > OneLevel().Length);
        // The same texture in "Media" comes back just as it was packed.
        Assert.Equal(OneLevel(), Open("Media").Read("Media", Texture));
    }
}
