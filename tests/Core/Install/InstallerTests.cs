using ZyrMobile.Client;

namespace ZyrMobile.Tests.Core.Install;

public sealed class InstallerTests : IDisposable
{
    readonly GameFolders game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public async Task AnInstallGoesOnWhereItWasCut()
    {
        game.Mirror.CutAfter = 100_000;
        var first = game.Installer();
        var plan = (await first.CheckAsync())!;
        Assert.Equal(game.Manifest.Zips.Sum(static zip => zip.Size), plan.DownloadBytes);
        Assert.False(await first.InstallAsync(plan));
        Assert.True(first.Now.Offline);
        Assert.Equal(GameInstaller.Stage.Downloading, first.Now.FailedAt);
        Assert.False(GameInstaller.IsPending(game.Root));

        // The power failed, too: Windows has not written the last bytes.
        using (var part = File.OpenWrite(game.Of(".download/Data.zip.part")))
        {
            part.Position = 80_000;
            part.Write(new byte[20_000]);
        }
        game.Mirror.CutAfter = long.MaxValue;
        var second = game.Installer();
        plan = (await second.CheckAsync())!;
        Assert.Equal(game.Manifest.Zips.Sum(static zip => zip.Size) - 100_000, plan.DownloadBytes);
        Assert.True(await second.InstallAsync(plan), second.Now.Error);
        Assert.Contains(game.Log, static line => line.EndsWith("(resumed at 80000)"));
        Assert.Equal((4, 4), (second.Now.FilesDone, second.Now.FilesTotal));
        game.CheckGame();
        Assert.Empty((await game.Installer().CheckAsync())!.Needed);
    }

    [Fact]
    public async Task AFinishedFileWaitsForWhoeverHoldsItsPlace()
    {
        var (part, target) = (game.Of("new.part"), game.Of("new"));
        Directory.CreateDirectory(target);
        File.WriteAllText(part, "new");
        var put = Task.Run(() => LooseFiles.Put(part, target));
        await Task.Delay(300);
        Assert.False(put.IsCompleted);
        Directory.Delete(target);
        await put;
        Assert.Equal("new", File.ReadAllText(target));
        Assert.Throws<FileNotFoundException>(() => LooseFiles.Put(part, target));
    }

    [Fact]
    public async Task AGameThatWasCutWhileUnpackingIsNoGame()
    {
        var installer = game.Installer();
        var plan = (await installer.CheckAsync())!;
        // A folder stands where a file must go: unpacking fails in the middle.
        Directory.CreateDirectory(game.Of("Map/x/y#1.ddj"));
        Assert.False(await installer.InstallAsync(plan));
        Assert.True(GameInstaller.IsPending(game.Root));

        Directory.Delete(game.Of("Map/x/y#1.ddj"));
        game.Mirror.Asked.Clear();
        plan = (await game.Installer().CheckAsync())!;
        // What was unpacked takes its space already.
        Assert.Equal(0, plan.DownloadBytes);
        Assert.InRange(plan.SpaceNeeded, 70_000, 80_000);
        // The power failed, too: what was written last is empty.
        File.WriteAllText(game.Of("Data/textdata/a.txt"), "");
        await game.Install();
        Assert.All(game.Mirror.Asked, static path => Assert.Equal("download/manifest.txt", path));
        Assert.False(GameInstaller.IsPending(game.Root) || Directory.Exists(game.Of(".download")));
        game.CheckGame();

        // Killed between the last file and the end.
        File.WriteAllText(game.Of(".install/pending"), "");
        Assert.Empty((await game.Installer().CheckAsync())!.Needed);
        Assert.False(GameInstaller.IsPending(game.Root));
    }

    [Fact]
    public async Task ProgramsThatShareAFolderTakeTurns()
    {
        GameInstaller[] programs = [game.Installer(), game.Installer(), game.Installer()];
        var plans = await Task.WhenAll(programs.Select(static program => program.CheckAsync()));
        game.Mirror.Pause = TimeSpan.FromMilliseconds(20);
        var first = programs[0].InstallAsync(plans[0]!);
        var second = programs[1].InstallAsync(plans[1]!);
        Assert.True(programs[1].Now.Waits);
        Assert.True(await first && await second);
        // Its player thought about it until the others were done.
        Assert.True(await programs[2].InstallAsync(plans[2]!));
        Assert.Equal(game.Manifest.Zips.Count, game.Mirror.Asked.Count(static path => path.EndsWith(".zip")));
        game.CheckGame();
    }

    [Fact]
    public async Task AZipThatWasSpoiltAfterItsCheckIsNoDeadEnd()
    {
        Directory.CreateDirectory(game.Of("Map/x/y#1.ddj"));
        var installer = game.Installer();
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        Directory.Delete(game.Of("Map/x/y#1.ddj"));
        var zip = game.Of(".download/Map.zip");
        File.WriteAllBytes(zip, new byte[new FileInfo(zip).Length]);
        await game.Install();
        game.CheckGame();
    }

    [Fact]
    public async Task AMirrorThatLagsBehindCostsNothingOfALaterRelease()
    {
        await game.Install();
        Directory.CreateDirectory(game.Of(".download"));
        File.WriteAllText(game.Of(".download/Media.zip.part"), "of a later release");
        Assert.Empty((await game.Installer().CheckAsync())!.Needed);
        Assert.True(File.Exists(game.Of(".download/Media.zip.part")));
    }

    [Fact]
    public async Task OneArchiveThatIsUnpackedAgainLeavesUpdatedOnesAlone()
    {
        await game.Install();
        File.WriteAllText(game.Of("Data/textdata/a.txt"), "updated");
        Directory.Delete(game.Of("Map"), recursive: true);
        Directory.CreateDirectory(game.Of("Map/x/y#1.ddj"));
        var installer = game.Installer();
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        Assert.True(GameInstaller.IsPending(game.Root));
        Assert.Equal(["Map"], (await game.Installer().CheckAsync())!.Needed.Select(static zip => zip.Archive));
    }

    [Fact]
    public async Task AnArchiveThatComesBackOlderTakesTheVersionWithIt()
    {
        await game.Install();
        VersionFile.Write(game.Root, game.Manifest.Version + 1, static _ => { });
        Directory.Delete(game.Of("Map"), recursive: true);
        await game.Install();
        Assert.Equal(game.Manifest.Version, ClientInfo.ParseVersion(File.ReadAllBytes(game.Of("Media/sv.t"))));
    }

    [Fact]
    public async Task AnOlderGameThatCameBackIsInstalledAnew()
    {
        await game.Install();
        VersionFile.Write(game.Root, game.Manifest.Version - 1, static _ => { });
        Assert.Equal(game.Manifest.Zips, (await game.Installer().CheckAsync())!.Needed);
    }

    [Fact]
    public async Task ANewReleaseBringsOnlyArchivesThatChanged()
    {
        await game.Install();
        // Zips tell times to two seconds.
        await Task.Delay(2100);
        game.PackAgain(game.Manifest.Version + 1);
        Assert.Equal(["Media"], (await game.Installer().CheckAsync())!.Needed.Select(static zip => zip.Archive));
    }

    [Fact]
    public async Task AFileIsNeverUnpackedFurtherThanTheManifestSays()
    {
        var at = game.Manifest.Files.FindIndex(static file => file.Path == "textdata/a.txt");
        game.Manifest.Files[at] = game.Manifest.Files[at] with { Size = 100 };
        game.Manifest.Zips[0] = game.Manifest.Zips[0] with { UnpackedSize = 5_100 };
        game.Publish();
        var installer = game.Installer();
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        Assert.Equal("Data.zip: \"textdata/a.txt\" unpacked wrong", installer.Now.Error);
        Assert.False(File.Exists(game.Of("Data/textdata/a.txt")));
    }

    [Fact]
    public async Task AFullDiskIsNoLostConnection()
    {
        if (!OperatingSystem.IsLinux())
            return;
        Directory.CreateDirectory(game.Of(".download"));
        File.CreateSymbolicLink(game.Of(".download/Data.zip.part"), "/dev/full");
        var installer = game.Installer();
        Assert.False(await installer.InstallAsync((await installer.CheckAsync())!));
        Assert.False(installer.Now.Offline);
        Assert.Contains("Data.zip.part", installer.Now.Error);

        File.Delete(game.Of(".download/Data.zip.part"));
        await game.Install();
        game.CheckGame();
    }

    [Fact]
    public async Task ASilentServerIsLeftAndADrippingOneIsNotWaitedForWithoutEnd()
    {
        var url = game.Mirror.Url + "download/";
        game.Mirror.Pause = TimeSpan.FromMinutes(1);
        var silent = await Assert.ThrowsAsync<NetworkUnavailableException>(() =>
            new HttpRangeDownloader { Silence = TimeSpan.FromSeconds(3) }.DownloadAsync(url + "Data.zip", game.Of("part"), game.Manifest.Zips[0].Size, null, default));
        Assert.EndsWith("no data for 3 s", silent.Message);
        Assert.Equal(65_536, new FileInfo(game.Of("part")).Length);

        (game.Mirror.Pause, game.Mirror.PieceSize) = (TimeSpan.FromMilliseconds(50), 1);
        var dripping = await Assert.ThrowsAsync<NetworkUnavailableException>(() =>
            new HttpRangeDownloader { LongestText = TimeSpan.FromSeconds(1) }.GetTextAsync(url + GameManifest.FileName, default));
        Assert.EndsWith("not done in 1 s", dripping.Message);
    }

    [Fact]
    public async Task ADownloadLeavesTheThreadThatBeganItAlone()
    {
        var (url, before) = (game.Mirror.Url + "download/", SynchronizationContext.Current);
        SynchronizationContext.SetSynchronizationContext(new NoFrames());
        var file = new HttpRangeDownloader().DownloadAsync(url + "Data.zip", game.Of("part"), game.Manifest.Zips[0].Size, null, default);
        var text = new HttpRangeDownloader().GetTextAsync(url + GameManifest.FileName, default);
        SynchronizationContext.SetSynchronizationContext(before);
        await Task.WhenAll(file, text).WaitAsync(TimeSpan.FromSeconds(60));
    }

    // A main thread that draws no more frames: nothing resumes there.
    sealed class NoFrames : SynchronizationContext
    {
        public override void Post(SendOrPostCallback step, object? state)
        {
        }
    }

    [Fact]
    public async Task ADamagedZipIsFetchedOnceMore()
    {
        var damaged = 0;
        game.Mirror.Damages = path => path.EndsWith("Map.zip") && damaged++ == 0;
        await game.Install();
        Assert.Contains(game.Log, static line => line.EndsWith(", downloading it again"));
        game.CheckGame();

        Directory.Delete(game.Of("Map"), recursive: true);
        game.Mirror.Damages = static path => path.EndsWith("Map.zip");
        var installer = game.Installer();
        var plan = (await installer.CheckAsync())!;
        Assert.Equal(["Map"], plan.Needed.Select(static zip => zip.Archive));
        Assert.False(await installer.InstallAsync(plan));
        Assert.Equal(("Map.zip came down damaged twice", GameInstaller.Stage.Verifying), (installer.Now.Error, installer.Now.FailedAt));
    }

    [Fact]
    public async Task AnOlderGameIsWrittenOverAndWhatThePlayerAddedStays()
    {
        Directory.CreateDirectory(game.Of("Media/old"));
        File.WriteAllText(game.Of("Media/SV.T"), "old");
        // As copied from a disc.
        new FileInfo(game.Of("Media/SV.T")).IsReadOnly = true;
        File.WriteAllText(game.Of("Media/old/own.txt"), "the player's own");
        File.WriteAllText(game.Of("notes.txt"), "the player's own");
        await game.Install();
        Assert.Equal(2, Directory.GetFiles(game.Of("Media"), "*", SearchOption.AllDirectories).Length);
        Assert.True(File.Exists(game.Of("Media/old/own.txt")) && File.Exists(game.Of("notes.txt")));
        Assert.False(new FileInfo(game.Of("Media/SV.T")).IsReadOnly);
        game.CheckGame();
    }

    [Fact]
    public async Task WhatTheProgramKeepsInACopiedFolderCanBeWrittenAgain()
    {
        await game.Install();
        string[] own = [game.Of(".changing"), game.Of(".install/Media.ok")];
        Array.ForEach(own, static file => new FileInfo(file).IsReadOnly = true);
        LooseFiles.TryMakeOwnWritable(game.Root);
        Assert.DoesNotContain(own, static file => new FileInfo(file).IsReadOnly);
    }

    [Fact]
    public void AGameFreshFromADiscTakesNewFilesBesideItsFolders()
    {
        // There a folder takes them whatever it is marked as.
        if (OperatingSystem.IsWindows())
            return;
        Directory.CreateDirectory(game.Of("Media"));
        File.SetUnixFileMode(game.Root, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        LooseFiles.TryMakeOwnWritable(game.Root);
        Assert.True(File.GetUnixFileMode(game.Root).HasFlag(UnixFileMode.UserWrite));
    }

    [Fact]
    public async Task ServersThatLieAboutRangesAndLengthsAreNoticed()
    {
        var downloader = new HttpRangeDownloader();
        var file = game.Of("part");
        var zip = game.Manifest.Zips[0];
        var url = game.Mirror.Url + "download/Data.zip";
        Task Fetch(long size) => downloader.DownloadAsync(url, file, size, null, default);

        File.WriteAllBytes(file, new byte[1000]);
        game.Mirror.IgnoresRanges = true;
        await Fetch(zip.Size);
        Assert.Equal(zip.Sha256, GameRepairer.Hash(file, new byte[4096], null));
        game.Mirror.IgnoresRanges = false;

        // A part that is no part of it, and an answer that is no file: neither costs what is there.
        File.WriteAllBytes(file, new byte[zip.Size + 1]);
        await Fetch(zip.Size);
        Assert.Equal(zip.Sha256, GameRepairer.Hash(file, new byte[4096], null));
        File.WriteAllBytes(file, new byte[1000]);
        game.Mirror.IgnoresRanges = true;
        await Assert.ThrowsAsync<HttpRangeDownloader.ServerAnswerException>(() => Fetch(20_000_000));
        game.Mirror.CutAfter = 500;
        await Assert.ThrowsAsync<NetworkUnavailableException>(() => Fetch(zip.Size));
        Assert.Equal(1000, new FileInfo(file).Length);
        game.Mirror.CutAfter = long.MaxValue;

        // Nor is such an answer kept as the beginning of the file, whether it says how long it is or not.
        File.Delete(file);
        await Refused(20_000_000, $"{zip.Size} bytes, the manifest says 20000000");
        game.Mirror.HidesLength = true;
        await Refused(20_000_000, $"{zip.Size} bytes, the manifest says 20000000");
        await Refused(100, "more than the 100 bytes the manifest says");
        game.Mirror.Refusal = 503;
        await Refused(100, "HTTP 503");

        game.Mirror.Dispose();
        await Assert.ThrowsAsync<NetworkUnavailableException>(() => Fetch(100));
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => downloader.GetTextAsync(url, new(canceled: true)));

        async Task Refused(long size, string reason)
        {
            Assert.EndsWith(reason, (await Assert.ThrowsAsync<HttpRangeDownloader.ServerAnswerException>(() => Fetch(size))).Message);
            Assert.False(File.Exists(file));
        }
    }
}
