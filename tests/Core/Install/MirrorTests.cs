using System.Security.Cryptography;

namespace ZyrMobile.Tests.Core.Install;

public sealed class MirrorTests
{
    readonly DownloadMirrors mirrors = new(["https://a.example", "https://b.example//", "https://c.example", "http://no.example", "https://a.example/"], new(1));
    readonly List<string> log = [], asked = [];

    Task Serve(string link, params string[] working)
    {
        asked.Add(link);
        return working.Contains(link) ? Task.CompletedTask : throw new IOException($"down {link}");
    }

    [Fact]
    public async Task ARequestGoesOnToTheNextMirrorAndStaysThere()
    {
        Assert.Equal(["https://a.example/", "https://b.example/", "https://c.example/"], mirrors.All);
        mirrors.Use("https://b.example/");
        await mirrors.Run("zip", link => Serve(link, "https://a.example/"), log: log.Add);
        Assert.Equal(["https://b.example/", "https://c.example/", "https://a.example/"], asked);
        Assert.Equal("https://a.example/", mirrors.Current);
        Assert.Equal("zip: https://b.example/ failed (IOException: down https://b.example/), trying https://c.example/", log[0]);

        log.Clear();
        var fault = await Assert.ThrowsAsync<IOException>(() => mirrors.Run("zip", link => Serve(link), log: log.Add));
        Assert.Equal("down https://c.example/", fault.Message);
        Assert.Equal(2, log.Count);
    }

    [Fact]
    public async Task NothingIsTriedAfterACancellation()
    {
        using var cancel = new CancellationTokenSource();
        await Assert.ThrowsAsync<IOException>(() => mirrors.Run("zip", link =>
        {
            cancel.Cancel();
            return Serve(link);
        }, cancel.Token, log.Add));
        Assert.Single(asked);
        Assert.Empty(log);
    }

    [Fact]
    public async Task APinnedRequestLeavesOnlyForTheSameFile()
    {
        var served = await mirrors.RunPinned("zip", "https://a.example/", link => Serve(link, "https://b.example/", "https://c.example/"),
            link => Task.FromResult(link != "https://b.example/"), log: log.Add);
        Assert.Equal("https://c.example/", served);
        Assert.Equal(["https://a.example/", "https://c.example/"], asked);
        Assert.Contains("zip: https://b.example/ holds another version of it, not used", log);

        var fault = await Assert.ThrowsAsync<IOException>(() =>
            mirrors.RunPinned("zip", "https://b.example/", link => Serve(link), _ => Task.FromResult(true)));
        Assert.Equal("down https://b.example/", fault.Message);
    }

    [Theory]
    [InlineData(0, 5, 1)]
    [InlineData(5, 6, 2)]
    [InlineData(9, 7, 3)]
    public async Task AMirrorThatLagsBehindIsPassedOver(uint mustPass, uint found, int asked)
    {
        mirrors.Use("https://a.example/");
        var site = new Lagging();
        var plan = await new GameInstaller(Path.GetTempPath(), mirrors, site) { MustPass = mustPass }.CheckAsync();
        Assert.Equal((found, mirrors.All[asked - 1], asked), (plan!.Manifest.Version, plan.Mirror, site.Asked));
    }

    // Each mirror has the release after that of the one before.
    sealed class Lagging : IRangeDownloader
    {
        public int Asked { get; private set; }

        public Task<string> GetTextAsync(string url, CancellationToken cancel) =>
            Task.FromResult(new GameManifest { Version = (uint)(5 + Asked++) }.Write());

        public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel) => Task.CompletedTask;
    }

    [Fact]
    public async Task AMirrorThatIsAwayForAMomentCostsNothingThatCameFromIt()
    {
        using var game = new GameFolders();
        mirrors.Use("https://b.example/");
        var site = new Restarting();
        var installer = new GameInstaller(game.Root, mirrors, site);
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        Assert.True(await installer.CheckAsync() == null && installer.Now.Offline);
        // The player's own line breaks, too, and his tries go on to the next mirror.
        site.Away = "https://";
        for (var tries = 0; tries < 2; tries++)
            Assert.Null(await installer.CheckAsync());
        site.Away = null;
        Assert.Equal(60, (await installer.CheckAsync())!.DownloadBytes);
    }

    // One of the mirrors has another release than the rest, and goes away in the middle of a download.
    sealed class Restarting : IRangeDownloader
    {
        const string It = "https://b.";

        /// <summary>How the links begin that nobody reaches.</summary>
        public string? Away { get; set; }

        public Task<string> GetTextAsync(string url, CancellationToken cancel) => Away != null && url.StartsWith(Away) ? throw new NetworkUnavailableException("away")
            : Task.FromResult(new GameManifest { Version = 5, Zips = { new("Media", 100, new(url.StartsWith(It) ? 'b' : 'a', 64), 0, 0) } }.Write());

        public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel)
        {
            File.WriteAllBytes(file, new byte[40]);
            received!(40);
            Away = It;
            throw new NetworkUnavailableException("away");
        }
    }

    /// <summary>One zip is the same in two releases. Where the other mirror helps out with that, the rest still belongs to the first.</summary>
    [Fact]
    public async Task AMirrorThatHelpsOutDoesNotBringItsOwnRelease()
    {
        using var game = new GameFolders();
        mirrors.Use("https://a.example/");
        var installer = new GameInstaller(game.Root, mirrors, new Helping());
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        var plan = (await installer.CheckAsync())!;
        Assert.Equal((5u, 60), (plan.Manifest.Version, plan.DownloadBytes));
    }

    // The first mirror loses the second zip, and the player's line breaks while another one brings it.
    sealed class Helping : IRangeDownloader
    {
        public Task<string> GetTextAsync(string url, CancellationToken cancel)
        {
            var isFirst = url.StartsWith("https://a.");
            var media = new byte[isFirst ? 100 : 90];
            return Task.FromResult(new GameManifest
            {
                Version = isFirst ? 5u : 4u,
                Zips = { new("Media", media.Length, Convert.ToHexStringLower(SHA256.HashData(media)), 0, 0), new("Data", 100, new('d', 64), 0, 0) },
            }.Write());
        }

        public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel)
        {
            var isLost = url.Contains("Data");
            if (isLost && url.StartsWith("https://a."))
                throw new IOException("lost");
            var came = isLost ? 40 : expectedSize;
            File.WriteAllBytes(file, new byte[came]);
            received!(came);
            return isLost ? throw new NetworkUnavailableException("away") : Task.CompletedTask;
        }
    }

    [Fact]
    public async Task AMirrorThatHelpedOutIsNotTrustedWithTheNextFile()
    {
        using var game = new GameFolders();
        mirrors.Use("https://a.example/");
        var repairer = new GameRepairer(game.Root, mirrors, new Refusing());
        Assert.True(await repairer.CheckAsync() && await repairer.RepairAsync(), repairer.Now.Error);
        Assert.Equal("a", File.ReadAllText(game.Of("Data/own.txt")));
    }

    // The first mirror refuses the file that all have. The other is as long in each release, but not the same.
    sealed class Refusing : IRangeDownloader
    {
        public Task<string> GetTextAsync(string url, CancellationToken cancel) =>
            Task.FromResult(new GameManifest { Version = 5, Zips = { new("Data", 1, new('d', 64), 2, 2) }, Files = { Entry(url, "all.txt"), Entry(url, "own.txt") } }.Write());

        public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel) =>
            url == "https://a.example/repair/Data/all.txt" ? throw new IOException("refused") : File.WriteAllBytesAsync(file, Bytes(url, url), cancel);

        static GameManifest.Entry Entry(string url, string path) => new("Data", 1, Convert.ToHexStringLower(SHA256.HashData(Bytes(url, path))), path);

        // A release is told by the first letter of its mirror.
        static byte[] Bytes(string url, string path) => [path.EndsWith("all.txt") ? (byte)'*' : (byte)url["https://".Length]];
    }

    [Fact]
    public async Task AMirrorsManifestIsReadOnceUnlessItFailed()
    {
        var reads = 0;
        var zip = new GameManifest.Zip("Media", 5, new('a', 64), 0, 0);
        var manifests = new MirrorManifests(_ => ++reads == 1 ? throw new IOException("down") : Task.FromResult(new GameManifest { Zips = { zip } }));
        await Assert.ThrowsAsync<IOException>(() => manifests.SameZip("x", zip));
        Assert.True(await manifests.SameZip("x", zip));
        Assert.False(await manifests.SameZip("x", zip with { Size = 6 }));
        Assert.Equal(2, reads);
    }
}
