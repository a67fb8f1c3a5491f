using System.Security.Cryptography;

namespace ZyrMobile.IO;

/// <summary>
/// Puts a complete set of game files into the game folder: zips come from the mirrors with resume, each zip and
/// each file in it is checked against the manifest. All work on disk survives a failure or the program's end.
/// </summary>
public sealed partial class GameInstaller
{
    public const string InstallDir = ".install", DownloadDir = ".download";

    /// <summary>Below a mirror's link: the manifest and the zips.</summary>
    const string ServerFolder = "download/";

    // Stands from the first unpacked file until the last check: while it does, the game must not start.
    const string PendingFile = "pending";

    readonly string root;
    readonly DownloadMirrors mirrors;
    readonly IRangeDownloader downloader;
    readonly Action<string> log;
    readonly ArchiveMarks marks;
    MirrorManifests others;

    public GameInstaller(string root, DownloadMirrors mirrors, IRangeDownloader downloader, Action<string>? log = null)
    {
        this.root = root ?? throw new ArgumentNullException(nameof(root));
        this.mirrors = mirrors ?? throw new ArgumentNullException(nameof(mirrors));
        this.downloader = downloader ?? throw new ArgumentNullException(nameof(downloader));
        var gate = new Lock();
        // Several workers unpack at once.
        this.log = line =>
        {
            lock (gate)
                log?.Invoke(line);
        };
        marks = new(root, this.log);
        others = NewManifests();
    }

    public GameInstaller(string root, string baseUrl, IRangeDownloader downloader, Action<string>? log = null)
        : this(root, DownloadMirrors.Single(baseUrl), downloader, log)
    {
    }

    /// <summary>Read by the screen while an install runs.</summary>
    public Status Now { get; } = new();

    /// <summary>The version that the new files must exceed; 0 for any.</summary>
    public uint MustPass { get; init; }

    public string ManifestUrl => ManifestAt(mirrors.Current);

    public static string ManifestAt(string baseUrl) => baseUrl + ServerFolder + GameManifest.FileName;

    /// <summary>Whether an install was cut short while it unpacked: the files are no complete game.</summary>
    public static bool IsPending(string root) => File.Exists(Path.Combine(root, InstallDir, PendingFile));

    /// <summary>Reads the manifest and finds out what is still to do.</summary>
    /// <returns>Null after a failure, which <see cref="Now"/> tells.</returns>
    public async Task<Plan?> CheckAsync(CancellationToken cancel = default)
    {
        try
        {
            // Another program may be unpacking what it has downloaded.
            using var turn = IsPending(root) ? (await GameFolderTurn.Take(root, Now, log, cancel)).Turn : null;
            return await Compare(inTurn: turn != null, cancel);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Fail("check", failure);
            return null;
        }
    }

    /// <returns>False after a failure, which <see cref="Now"/> tells.</returns>
    public async Task<bool> InstallAsync(Plan plan, CancellationToken cancel = default)
    {
        ArgumentNullException.ThrowIfNull(plan);
        try
        {
            var (turn, waited) = await GameFolderTurn.Take(root, Now, log, cancel);
            using var held = turn;
            // Another program may have installed since, also while the player thought about it.
            if (waited || plan.Needed.Exists(marks.Has))
                plan = await Compare(inTurn: true, cancel);
            Now.Begin(Now.Stage);
            Now.Parts = plan.Needed.Count;
            Now.TotalBytes = plan.Needed.Sum(static zip => zip.Size);
            Now.FilesTotal = plan.Needed.Sum(static zip => zip.FileCount);
            Now.FilesDone = 0;
            Directory.CreateDirectory(Path.Combine(root, InstallDir));
            Directory.CreateDirectory(Path.Combine(root, DownloadDir));

            var before = 0L;
            for (var i = 0; i < plan.Needed.Count; i++)
            {
                Now.Part = i + 1;
                Now.PartBytes = plan.Needed[i].Size;
                await Bring(plan, plan.Needed[i], before, cancel);
                before += plan.Needed[i].Size;
            }
            Now.Stage = Stage.Unpacking;
            if (plan.Needed.Count > 0)
                await Task.Run(() => BeginUnpacking(plan), cancel);
            for (var i = 0; i < plan.Needed.Count; i++)
            {
                Now.Part = i + 1;
                await Task.Run(() => Unpack(plan, plan.Needed[i], cancel), cancel);
            }
            var bad = await Task.Run(() => Recheck(plan), cancel);
            if (bad > 0)
                throw new InvalidDataException($"{bad} files are missing or have the wrong size after the install");
            await Task.Run(End, cancel);
            foreach (var zip in plan.Needed)
                log($"zip {zip.ZipName}: installed, {zip.FileCount} files, zip deleted");
            Now.Stage = Stage.Done;
            log($"install done: version {plan.Manifest.Version}");
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Fail("install", failure);
            return false;
        }
    }

    /// <param name="inTurn">No other program changes the folder meanwhile.</param>
    async Task<Plan> Compare(bool inTurn, CancellationToken cancel)
    {
        Now.Begin(Stage.Checking);
        // While the player's own line was away, each try went on to the next mirror: what came has to go on where it began.
        if (came.Mirror != null)
            mirrors.Use(came.Mirror);
        var manifest = await AskManifest(cancel);
        KeepWhatCame(manifest);
        var plan = new Plan(manifest, mirrors.Current);
        others = NewManifests();
        others.Put(plan.Mirror, manifest);
        var (installed, present) = await Task.Run(() => Present(manifest, cancel), cancel);
        foreach (var zip in manifest.Zips)
        {
            if (installed.Contains(zip.Archive))
                continue;
            var missing = Math.Max(zip.Size - PartLength(zip), 0);
            var there = present.GetValueOrDefault(zip.Archive);
            plan.Needed.Add(zip);
            plan.DownloadBytes += missing;
            plan.SpaceNeeded += missing + zip.UnpackedSize - there.Bytes;
            plan.NewFiles += zip.FileCount - there.Files;
        }
        // Killed just before its end. Without that, what has come of a later release stays for a mirror that has it.
        if (inTurn && plan.Needed.Count == 0 && IsPending(root))
            await Task.Run(End, cancel);
        log($"check: version {manifest.Version} from {plan.Mirror}, {manifest.Zips.Count} zips, needed {plan.Needed.Count} " +
            $"({plan.DownloadBytes} bytes to download, {plan.SpaceNeeded} bytes of space) root {root}");
        Now.Stage = Stage.Idle;
        return plan;
    }

    string PendingPath => GameFolderGuard.Check(root, Path.Combine(root, InstallDir, PendingFile), log);
    string ZipPath(GameManifest.Zip zip) => Path.Combine(root, DownloadDir, zip.ZipName);

    MirrorManifests NewManifests() => new(link => ReadManifest(link, default));

    /// <summary>Goes on to the next mirror where one lags behind what is needed.</summary>
    async Task<GameManifest> AskManifest(CancellationToken cancel)
    {
        for (var asked = 1; ; asked++)
        {
            var manifest = await mirrors.Run("manifest", link => ReadManifest(link, cancel), cancel, log);
            if (MustPass == 0 || manifest.Version > MustPass || asked >= mirrors.Count)
                return manifest;
            log($"manifest: {mirrors.Current} has only version {manifest.Version}");
            mirrors.Next();
        }
    }

    // Up to 64 MiB of text: not on the caller's thread.
    async Task<GameManifest> ReadManifest(string link, CancellationToken cancel)
    {
        var text = await downloader.GetTextAsync(ManifestAt(link), cancel);
        return await Task.Run(() => GameManifest.Parse(text), cancel);
    }

    /// <summary>
    /// Archives that are marked as the manifest's and whose files are all still there, and each archive's files that take
    /// their space already.
    /// </summary>
    (HashSet<string> Installed, Dictionary<string, (long Bytes, int Files)> Files) Present(GameManifest manifest, CancellationToken cancel)
    {
        var installed = manifest.Zips.Where(marks.Has).Select(static zip => zip.Archive).ToHashSet();
        var present = new Dictionary<string, (long Bytes, int Files)>();
        var files = new LooseFiles(root);
        // Where the zip is still there, the last check has not passed: a power failure may have emptied files. Elsewhere
        // updates have changed their sizes.
        var unsure = manifest.Zips.Where(zip => File.Exists(ZipPath(zip))).Select(static zip => zip.Archive).ToHashSet();
        // The archive with the version is marked as this one, yet tells an older: an older game has come back since, as
        // from a backup.
        if (installed.Contains(VersionFile.Archive) && VersionFile.Of(root) is > 0 and var version && version < manifest.Version)
            installed.Clear();
        foreach (var file in manifest.Files)
        {
            cancel.ThrowIfCancellationRequested();
            var there = new FileInfo(files.Of(file.Archive, file.Path));
            if (there.Exists)
            {
                var (bytes, count) = present.GetValueOrDefault(file.Archive);
                present[file.Archive] = (bytes + Math.Min(there.Length, file.Size), count + 1);
            }
            if (!there.Exists || there.Length != file.Size && unsure.Contains(file.Archive))
                installed.Remove(file.Archive);
        }
        return (installed, present);
    }

    /// <summary>All is in place: the game may start, and nothing has to be unpacked again.</summary>
    void End()
    {
        LooseFiles.TryDeleteFolder(Path.Combine(root, DownloadDir));
        File.Delete(PendingPath);
    }

    /// <summary>How much of a zip is on disk; what is left of another release's is thrown away.</summary>
    long PartLength(GameManifest.Zip zip)
    {
        if (LooseFiles.LengthOf(ZipPath(zip)) == zip.Size)
            return zip.Size;
        var part = ZipPath(zip) + ".part";
        return (LooseFiles.ReadMarker(part + ".sha") ?? zip.Sha256) == zip.Sha256 ? Math.Min(LooseFiles.LengthOf(part), zip.Size) : 0;
    }

    int Recheck(Plan plan)
    {
        var files = new LooseFiles(root);
        var archives = plan.Needed.Select(static zip => zip.Archive).ToHashSet();
        int good = 0, bad = 0;
        foreach (var file in plan.Manifest.Files)
        {
            if (!archives.Contains(file.Archive))
                continue;
            var there = new FileInfo(files.Of(file.Archive, file.Path));
            if (there.Exists && there.Length == file.Size)
            {
                good++;
                continue;
            }
            bad++;
            // The next check asks for this archive again.
            marks.Drop(file.Archive);
            log($"RECHECK FAIL {file.Key}: {(there.Exists ? $"{there.Length} bytes, manifest {file.Size}" : "missing")} ({there.FullName})");
        }
        log($"recheck: {good} OK, {bad} FAIL");
        return bad;
    }

    static string HashFile(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 20, FileOptions.SequentialScan);
        return GameManifest.Hex(SHA256.HashData(file));
    }

    void Fail(string what, Exception failure)
    {
        Now.Fail(failure, Stage.Failed);
        log($"{what} FAILED: {failure.GetType().Name}: {failure.Message}\n{failure.StackTrace}");
    }

    public enum Stage { Idle, Checking, Downloading, Verifying, Unpacking, Done, Failed }

    /// <summary>What an install has to do. All zips are on disk before the first is unpacked.</summary>
    public sealed class Plan(GameManifest manifest, string mirror)
    {
        public GameManifest Manifest { get; } = manifest;
        public List<GameManifest.Zip> Needed { get; } = [];
        /// <summary>Bytes still to come, and the space that they and their files take.</summary>
        public long DownloadBytes { get; internal set; }
        public long SpaceNeeded { get; internal set; }
        /// <summary>Files that aren't there yet. Each takes a little more space than it has bytes.</summary>
        public int NewFiles { get; internal set; }
        /// <summary>The mirror whose release it is. Others only help out with what is the same there.</summary>
        public string Source { get; } = mirror;
        /// <summary>The mirror that served last; the next zip starts there.</summary>
        public string Mirror { get; internal set; } = mirror;
    }
}
