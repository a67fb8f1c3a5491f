using System.Text;
using ZyrMobile.Crypto;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Release;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// What a player's start finds on the net: the signed configuration with a key of its own, a mirror with the whole
/// game, and an update for last month's.
/// </summary>
public sealed class PracticePublisher : IDisposable
{
    public const uint OldVersion = 187, NewVersion = 188;

    const string News = "This line came with an update.";

    readonly string singleFiles;

    public PracticePublisher(string files, string mirrorFolder, PracticeServers servers)
    {
        singleFiles = Path.Combine(mirrorFolder, "repair");
        ManifestPath = Path.Combine(mirrorFolder, "download", GameManifest.FileName);
        if (!File.Exists(ManifestPath))
            GamePack.Write(files, mirrorFolder, NewVersion);
        Ed25519.GenerateKeyPair(out var seed, out var key);
        File.WriteAllText(Path.Combine(mirrorFolder, ZyrServerConfigGate.FileName), SignedServerConfig.Sign(
            $"serial={(int)(DateTimeOffset.UtcNow.ToUnixTimeSeconds() / 60)}\nexpires=4102444800\nlocale=22\nport={servers.Gateway.Port}\ngateway={PacketServer.Host}\n", seed));
        Mirror = new(mirrorFolder);
        ZyrServerConfigGate.PublicKeysB64 = [Convert.ToBase64String(key)];
        ZyrServerConfigGate.Sources = [new("practice", Mirror.Url + ZyrServerConfigGate.FileName)];
        UpdateServer.BaseUrl = Mirror.Url;

        Updates.Server.Lag = servers.Lag;
        Updates.Update.Version = NewVersion;
        Updates.Add("Data", "news.txt", Encoding.UTF8.GetBytes(News));
        // It does not pack, so that it takes its time on the way.
        var picture = new byte[3 << 20];
        new Random(1).NextBytes(picture);
        Updates.Add("Map", "news.bin", picture);
        servers.Update = Updates.Update;
    }

    public string ManifestPath { get; }
    public MirrorServer Mirror { get; }
    public DownloadServer Updates { get; } = new();

    /// <summary>Fails unless a folder holds every file of the game as it is published.</summary>
    public async Task Check(string folder)
    {
        Mirror.Pause = default;
        var repairer = new GameRepairer(folder, Mirror.Url, new HttpRangeDownloader());
        if (!await repairer.CheckAsync())
            throw new InvalidOperationException(repairer.Now.Error);
        if (repairer.Bad.Count > 0)
            throw new InvalidDataException($"{repairer.Bad.Count} files are missing or damaged, {repairer.Bad[0].Key} first");
    }

    /// <summary>Puts last month's game into a folder.</summary>
    public void InstallOld(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(singleFiles, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(folder, Path.GetRelativePath(singleFiles, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target, overwrite: true);
        }
        File.WriteAllBytes(Path.Combine(folder, "Media", "sv.t"), Client.ClientInfo.EncodeVersion(OldVersion));
    }

    public void Dispose()
    {
        Mirror.Dispose();
        Updates.Dispose();
    }
}
