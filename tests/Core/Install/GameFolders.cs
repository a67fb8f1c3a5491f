using ZyrMobile.Practice.Servers;
using ZyrMobile.Release;

namespace ZyrMobile.Tests.Core.Install;

/// <summary>A small game on a practice mirror and an empty folder to bring it to.</summary>
public sealed class GameFolders : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("kestrava-install").FullName;

    public GameFolders(uint version = 188)
    {
        Put("Data", "textdata/a.txt", Bytes(200_000, 1));
        Put("Data", "textdata/My List.txt", Bytes(5_000, 2));
        Put("Map", "x/y#1.ddj", Bytes(70_000, 3));
        Put("Media", "SV.T", Bytes(8, 4));
        Manifest = GamePack.Write(Path.Combine(home, "source"), Path.Combine(home, "mirror"), version);
        Mirror = new(Path.Combine(home, "mirror"));
        Root = Directory.CreateDirectory(Path.Combine(home, "game")).FullName;
    }

    public GameManifest Manifest { get; }
    public MirrorServer Mirror { get; }
    public string Root { get; }
    public List<string> Log { get; } = [];

    /// <summary>The same files as a later release.</summary>
    public GameManifest PackAgain(uint version) => GamePack.Write(Path.Combine(home, "source"), Path.Combine(home, "mirror"), version);

    /// <summary>Writes the manifest as it is now, after a test has changed it.</summary>
    public void Publish() => File.WriteAllText(Path.Combine(home, "mirror", "download", GameManifest.FileName), Manifest.Write());

    public string Of(string path) => Path.Combine(Root, path);
    public GameInstaller Installer() => new(Root, Mirror.Url, new HttpRangeDownloader(), Log.Add);
    public GameRepairer Repairer() => new(Root, Mirror.Url, new HttpRangeDownloader(), Log.Add);

    public async Task Install()
    {
        var installer = Installer();
        Assert.True(await installer.InstallAsync((await installer.CheckAsync())!), installer.Now.Error);
    }

    public void CheckGame()
    {
        foreach (var file in Manifest.Files)
            Assert.Equal(file.Sha256, GameRepairer.Hash(new LooseFiles(Root).Of(file.Archive, file.Path), new byte[4096], null));
    }

    public void Dispose()
    {
        Mirror.Dispose();
        Directory.Delete(home, recursive: true);
    }

    void Put(string archive, string path, byte[] bytes)
    {
        var full = Path.Combine(home, "source", archive, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllBytes(full, bytes);
    }

    static byte[] Bytes(int count, int seed)
    {
        var bytes = new byte[count];
        new Random(seed).NextBytes(bytes);
        return bytes;
    }
}
