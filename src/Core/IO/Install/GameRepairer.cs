using System.Security.Cryptography;

namespace ZyrMobile.IO;

/// <summary>
/// Checks every installed file against the mirrors' manifest and replaces those that are missing or different.
/// </summary>
public sealed class GameRepairer
{
    const int HashBuffer = 1 << 20;

    // Stands from the first replaced file until the last: a repair that was cut short must go on before the game starts.
    const string PendingFile = "repair";

    readonly string root;
    readonly DownloadMirrors mirrors;
    readonly IRangeDownloader downloader;
    readonly Action<string> log;
    readonly List<GameManifest.Entry> bad = [];
    readonly HashSet<GameManifest.Entry> replaced = [];
    LooseFiles files;
    GameManifest manifest = new();
    MirrorManifests? others;
    string mirror;

    public GameRepairer(string root, DownloadMirrors mirrors, IRangeDownloader downloader, Action<string>? log = null)
    {
        this.root = root ?? throw new ArgumentNullException(nameof(root));
        this.mirrors = mirrors ?? throw new ArgumentNullException(nameof(mirrors));
        this.downloader = downloader ?? throw new ArgumentNullException(nameof(downloader));
        this.log = log ?? (static _ => { });
        files = new(root);
        mirror = mirrors.Current;
    }

    public GameRepairer(string root, string baseUrl, IRangeDownloader downloader, Action<string>? log = null)
        : this(root, DownloadMirrors.Single(baseUrl), downloader, log)
    {
    }

    /// <summary>Read by the screen while the repairer runs.</summary>
    public Status Now { get; } = new();

    /// <summary>Whether a repair was cut short: some files are still missing or damaged.</summary>
    public static bool IsPending(string root) => File.Exists(Path.Combine(root, GameInstaller.InstallDir, PendingFile));

    /// <summary>What the last check found missing or different.</summary>
    public IReadOnlyList<GameManifest.Entry> Bad => bad;

    public static string RepairUrl(GameManifest.Entry file, string baseUrl) =>
        $"{baseUrl}repair/{Uri.EscapeDataString(file.Archive)}/{string.Join('/', file.Path.Split('/').Select(Uri.EscapeDataString))}";

    public string RepairUrl(GameManifest.Entry file) => RepairUrl(file, mirrors.Current);

    public string PathOf(GameManifest.Entry file) => files.Of(file.Archive, file.Path);

    /// <param name="progress">Told the bytes read so far.</param>
    public static string Hash(string path, byte[] buffer, Action<long>? progress)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0, FileOptions.SequentialScan);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var done = 0L;
        while (file.Read(buffer) is var count and > 0)
        {
            hash.AppendData(buffer, 0, count);
            progress?.Invoke(done += count);
        }
        return GameManifest.Hex(hash.GetHashAndReset());
    }

    /// <returns>Whether the check ran through, whatever it found; <see cref="Now"/> tells a failure.</returns>
    public async Task<bool> CheckAsync(CancellationToken cancel = default)
    {
        try
        {
            Now.Begin(Stage.Manifest);
            bad.Clear();
            replaced.Clear();
            files = new(root);
            Now.Bad = 0;
            manifest = await mirrors.Run("manifest", link => ReadManifest(link, cancel), cancel, log);
            mirror = mirrors.Current;
            others = new(link => ReadManifest(link, default));
            others.Put(mirror, manifest);

            Now.Plan(manifest.Files);
            Now.Stage = Stage.Checking;
            await Task.Run(() => CheckFiles(cancel), cancel);
            log($"repair check: version {manifest.Version}, {manifest.Files.Count} files, {bad.Count} missing or different");
            if (bad.Count == 0)
                await EndPending();
            Now.Stage = Stage.Idle;
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            return Fail("repair check", failure);
        }
    }

    /// <summary>Replaces what the last check found; called again after a failure, it goes on where it was.</summary>
    public async Task<bool> RepairAsync(CancellationToken cancel = default)
    {
        try
        {
            Now.Begin(Stage.Repairing);
            Now.Plan(bad);
            var buffer = new byte[HashBuffer];
            var before = replaced.Sum(static file => file.Size);
            (Now.BytesDone, Now.FilesDone) = (before, replaced.Count);
            // The version goes first: a repair cut short must not leave older files under a newer number.
            foreach (var file in bad.OrderBy(static file => file is { Archive: VersionFile.Archive, Path: VersionFile.Name } ? 0 : 1))
            {
                if (replaced.Contains(file))
                    continue;
                await Replace(file, before, buffer, cancel);
                replaced.Add(file);
                Now.BytesDone = before += file.Size;
                Now.FilesDone++;
            }
            await EndPending();
            Now.Stage = Stage.Done;
            log($"repair done: {bad.Count} files replaced");
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            return Fail("repair", failure);
        }
    }

    string PendingPath => GameFolderGuard.Check(root, Path.Combine(root, GameInstaller.InstallDir, PendingFile), log);

    void BeginPending()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(PendingPath)!);
        File.WriteAllText(PendingPath, "");
        // A patch that was under way took its rows from other files.
        LooseFiles.TryDeleteFolder(Path.Combine(root, GamePatcher.StateDir));
    }

    async Task EndPending()
    {
        if (!IsPending(root))
            return;
        await Task.Run(() =>
        {
            foreach (var archive in manifest.Files.GroupBy(static file => file.Archive))
                files.RemoveLeftovers(archive.Key, archive.Select(PathOf), log);
            // The files are this manifest's now, maybe older than those installed: the next install must know.
            foreach (var zip in manifest.Zips)
                File.WriteAllText(GameInstaller.MarkerPath(root, zip, log), zip.Sha256);
        });
        File.Delete(PendingPath);
    }

    // Up to 64 MiB of text: not on the caller's thread.
    async Task<GameManifest> ReadManifest(string link, CancellationToken cancel)
    {
        var text = await downloader.GetTextAsync(GameInstaller.ManifestAt(link), cancel);
        return await Task.Run(() => GameManifest.Parse(text), cancel);
    }

    void CheckFiles(CancellationToken cancel)
    {
        var buffer = new byte[HashBuffer];
        var done = 0L;
        foreach (var file in manifest.Files)
        {
            cancel.ThrowIfCancellationRequested();
            var problem = ProblemOf(file, buffer, bytes => Now.BytesDone = done + bytes);
            Now.BytesDone = done += file.Size;
            Now.FilesDone++;
            if (problem == null)
                continue;
            bad.Add(file);
            Now.Bad = bad.Count;
            log($"BAD {file.Key}: {problem}");
        }
    }

    string? ProblemOf(GameManifest.Entry file, byte[] buffer, Action<long> progress)
    {
        var there = new FileInfo(PathOf(file));
        if (!there.Exists)
            return "missing";
        if (there.Length != file.Size)
            return $"{there.Length} bytes, manifest {file.Size}";
        try
        {
            var hash = Hash(there.FullName, buffer, progress);
            return hash == file.Sha256 ? null : $"hash {hash}, manifest {file.Sha256}";
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return $"can't be read: {failure.Message}";
        }
    }

    async Task Replace(GameManifest.Entry file, long before, byte[] buffer, CancellationToken cancel)
    {
        var target = GameFolderGuard.Check(root, PathOf(file), log);
        var part = GameFolderGuard.Check(root, target + ".repair", log);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        if (LooseFiles.LengthOf(part) > file.Size)
            File.Delete(part);
        await CheckedDownload.Run(file.Key, Fetch, log);

        async Task<string?> Fetch()
        {
            if (LooseFiles.LengthOf(part) != file.Size || !File.Exists(part))
                mirror = await mirrors.RunPinned(file.Key, mirror,
                    link => downloader.DownloadAsync(RepairUrl(file, link), part, file.Size, bytes => Now.BytesDone = before + bytes, cancel),
                    async link => others != null && await others.SameFile(link, file), cancel, log);
            var got = LooseFiles.LengthOf(part);
            var hash = got == file.Size ? await Task.Run(() => Hash(part, buffer, null), cancel) : "";
            if (hash == file.Sha256)
            {
                // A repair that could replace nothing leaves the game as playable as it was.
                var isFirst = !IsPending(root);
                if (isFirst)
                    BeginPending();
                try
                {
                    File.Move(part, target, overwrite: true);
                }
                catch when (isFirst)
                {
                    // Another program may hold the file.
                    LooseFiles.TryDelete(PendingPath);
                    throw;
                }
                log($"REPAIRED {file.Key} ({file.Size} bytes) -> {target}");
                return null;
            }
            LooseFiles.TryDelete(part);
            return $"repair {file.Key}: {got} bytes / {hash}, manifest {file.Size} / {file.Sha256}";
        }
    }

    bool Fail(string what, Exception failure)
    {
        Now.Fail(failure, Stage.Failed);
        log($"{what} FAILED: {failure.GetType().Name}: {failure.Message}\n{failure.StackTrace}");
        return false;
    }

    public enum Stage { Idle, Manifest, Checking, Repairing, Done, Failed }

    public sealed class Status : WorkStatus<Stage>
    {
        public long BytesTotal { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
        public long BytesDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public int Bad { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }

        internal void Plan(IReadOnlyCollection<GameManifest.Entry> files) =>
            (FilesTotal, FilesDone, BytesTotal, BytesDone) = (files.Count, 0, files.Sum(static file => file.Size), 0);
    }
}
