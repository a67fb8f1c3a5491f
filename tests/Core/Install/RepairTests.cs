using System.Text;
using ZyrMobile.Client;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Core.Install;

public sealed class RepairTests : IDisposable
{
    readonly GameFolders game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public async Task ARepairReplacesWhatIsMissingOrDifferent()
    {
        await game.Install();
        File.Delete(game.Of("Media/sv.t"));
        File.AppendAllText(game.Of("Map/x/y#1.ddj"), "x");
        using (var file = File.OpenWrite(game.Of("Data/textdata/a.txt")))
            file.WriteByte(7);
        File.WriteAllText(game.Of("Map/own.txt"), "the player's own");
        game.Mirror.Asked.Clear();

        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync());
        Assert.Equal(["Data/textdata/a.txt", "Media/sv.t", "Map/x/y#1.ddj"], repairer.Bad.Select(static file => file.Key));

        // The version comes last; what was replaced is not fetched again after a failure.
        game.Mirror.CutAfter = 50_000;
        Assert.False(await repairer.RepairAsync());
        Assert.True(repairer.Now.Offline);
        game.Mirror.CutAfter = long.MaxValue;
        Assert.True(await repairer.RepairAsync(), repairer.Now.Error);
        Assert.Equal("the player's own", File.ReadAllText(game.Of("Map/own.txt")));
        Assert.Equal(["download/manifest.txt", "repair/Data/textdata/a.txt", "repair/Data/textdata/a.txt 50000-", "repair/Map/x/y#1.ddj", "repair/Media/sv.t"],
            game.Mirror.Asked);
        game.CheckGame();
    }

    [Fact]
    public async Task ABusyWebServerIsAskedAgain()
    {
        await game.Install();
        File.Delete(game.Of("Media/sv.t"));
        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync());
        game.Mirror.Refusal = 429;
        var repair = repairer.RepairAsync();
        await Task.Delay(300);
        game.Mirror.Refusal = 0;
        Assert.True(await repair, repairer.Now.Error);
    }

    [Theory]
    [InlineData(1, 188)]
    [InlineData(-1, 187)]
    public async Task ARepairThatIsCutShortNeverTellsMoreThanTheFilesHold(int newer, uint told)
    {
        await game.Install();
        VersionFile.Write(game.Root, (uint)(188 + newer), static _ => { });
        File.Delete(game.Of("Data/textdata/my list.txt"));
        File.Delete(game.Of("Map/x/y#1.ddj"));
        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync());
        game.Mirror.CutAfter = 10_000;
        Assert.False(await repairer.RepairAsync());
        Assert.Equal((1, told), (repairer.Now.FilesDone, VersionFile.Of(game.Root)));
    }

    [Fact]
    public async Task AFileThatCannotBePutInPlaceIsNoReasonToCheckAllAgain()
    {
        await game.Install();
        VersionFile.Write(game.Root, 189, static _ => { });
        var place = game.Of("Map/x/y#1.ddj");
        File.Delete(place);
        Directory.CreateDirectory(place);
        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync());
        Assert.False(await repairer.RepairAsync());
        Assert.Equal(188u, VersionFile.Of(game.Root));

        Directory.Delete(place);
        game.Mirror.Asked.Clear();
        Assert.True(await repairer.RepairAsync(), repairer.Now.Error);
        Assert.Equal(["repair/Media/sv.t"], game.Mirror.Asked);
        game.CheckGame();
    }

    [Fact]
    public async Task AnUpdateWhileThePlayerThoughtAboutTheRepairStays()
    {
        await game.Install();
        File.Delete(game.Of("Map/x/y#1.ddj"));
        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync());
        game.PackAgain(200);
        VersionFile.Write(game.Root, 200, static _ => { });
        Assert.True(await repairer.RepairAsync(), repairer.Now.Error);
        Assert.Equal(200u, VersionFile.Of(game.Root));
    }

    [Fact]
    public async Task AnInstallAfterARepairFromAnotherReleaseBringsWhatDiffers()
    {
        await game.Install();
        var map = game.Manifest.Zips.FindIndex(static zip => zip.Archive == "Map");
        var installed = game.Manifest.Zips[map];
        game.Manifest.Zips[map] = installed with { Sha256 = new('0', 64) };
        game.Publish();
        File.Delete(game.Of("Map/x/y#1.ddj"));
        var repairer = game.Repairer();
        Assert.True(await repairer.CheckAsync() && await repairer.RepairAsync(), repairer.Now.Error);
        Assert.Empty((await game.Installer().CheckAsync())!.Needed);

        game.Manifest.Zips[map] = installed;
        game.Publish();
        Assert.Equal([installed], (await game.Installer().CheckAsync())!.Needed);
    }

    [Fact]
    public async Task APatchGoesOnWithTheRowsThatAreNotInPlace()
    {
        await game.Install();
        using var server = new DownloadServer { CutAfterFiles = 1 };
        server.Update.Version = 200;
        server.Add("data", @"TextData\A.txt", Encoding.ASCII.GetBytes("new words"));
        server.Add("Map", @"new\b.txt", new byte[100_000]);
        server.Add("Map", @"new\empty.txt", []);
        server.Update.Files.Add(new(9, "readme.txt", "", 5, ToPk2: false));

        var first = new GamePatcher(game.Root, server.Update, new DownloadServerClient(), game.Log.Add);
        Assert.False(await first.RunAsync());
        Assert.Equal((GamePatcher.ErrorClosed, true), (first.Now.ErrorCode, first.Now.Offline));
        Assert.Equal(188u, Version());

        server.CutAfterFiles = int.MaxValue;
        var second = new GamePatcher(game.Root, server.Update, new DownloadServerClient(), game.Log.Add);
        Assert.True(await second.RunAsync(), second.Now.Error);
        Assert.Equal(3, server.Served);
        Assert.Equal("new words", File.ReadAllText(game.Of("Data/textdata/a.txt")));
        Assert.Equal(100_000, new FileInfo(game.Of("Map/new/b.txt")).Length);
        Assert.Equal(0, new FileInfo(game.Of("Map/new/empty.txt")).Length);
        Assert.Equal((200u, 4), (Version(), second.Now.FilesDone));
        Assert.False(Directory.Exists(game.Of(".update")));

        uint Version() => ClientInfo.ParseVersion(File.ReadAllBytes(game.Of("Media/sv.t")));
    }

    [Theory]
    [InlineData("only 9 bytes", 9, -1, 0)]
    [InlineData("claims 3221225489 bytes unpacked", 0, 3, 0xC0)]
    [InlineData("not a zlib stream", 0, 5, 0xFF)]
    [InlineData("inflates to more than 1 bytes", 0, 0, 1)]
    [InlineData("Adler-32", 0, -2, 0x55)]
    public void DamagedPackedFilesSayWhatIsWrong(string fault, int cut, int at, byte value)
    {
        var packed = DownloadServer.Pack(Encoding.ASCII.GetBytes("words words words"));
        if (cut > 0)
            packed = packed[..cut];
        if (at != -1)
            packed[at < 0 ? packed.Length + at : at] = value;
        var target = game.Of("Data/x.txt");
        File.WriteAllBytes(game.Of("part"), packed);
        Assert.StartsWith(fault, PackedFile.Unpack(game.Of("part"), target));
        Assert.False(File.Exists(target) || File.Exists(target + ".part"));
    }

    [Theory]
    [InlineData(@"Server", "a.txt", "\"Server\" is not an archive the app has")]
    [InlineData("", "a.txt", "no archive in the path")]
    [InlineData(@".\Data\.\Sub", "A.txt", null)]
    [InlineData("Data", "a.pk2", "a .pk2 name: the pk2 files are never written")]
    [InlineData(@"Data\..", "a.txt", "an unsafe path")]
    public void RowsThatDontBelongInTheFolderAreSkipped(string path, string name, string? reason)
    {
        var row = new PatchRow(0, new(1, name, path, 5, ToPk2: true));
        Assert.Equal(reason, row.Skip);
        Assert.Equal(reason == null ? ["sub", "a.txt"] : [], row.Parts);
    }
}
