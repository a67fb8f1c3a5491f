using System.Security.Cryptography;

namespace ZyrMobile.IO;

/// <summary>
/// Checks every installed file against the mirrors' manifest and replaces those that are missing or different. Cut short,
/// it leaves a game that can be played as well as before.
/// </summary>
public sealed class GameRepairer
{
    const int HashBuffer = 1 << 20;

    /// <summary>How often a file waits for a busy web server: 1 s first, each time 1 s more.</summary>
    const int MostWaits = 6;

    readonly string root;
    readonly DownloadMirrors mirrors;
    readonly IRangeDownloader downloader;
    readonly Action<string> log;
    readonly ArchiveMarks marks;
    readonly List<GameManifest.Entry> bad = [];
    readonly HashSet<GameManifest.Entry> replaced = [];
    LooseFiles files;
    GameManifest manifest = new();
    MirrorManifests? others;

    /// <summary>The mirror whose release it is, and the one that served last: the next file starts there.</summary>
    string source, mirror;

    /// <summary>Of the files, when they were last compared or replaced here; null until a comparison has come to its end.</summary>
    uint? version;

    public GameRepairer(string root, DownloadMirrors mirrors, IRangeDownloader downloader, Action<string>? log = null)
    {
        this.root = root ?? throw new ArgumentNullException(nameof(root));
        this.mirrors = mirrors ?? throw new ArgumentNullException(nameof(mirrors));
        this.downloader = downloader ?? throw new ArgumentNullException(nameof(downloader));
        this.log = log ?? (static _ => { });
        marks = new(root, this.log);
        files = new(root);
        source = mirror = mirrors.Current;
    }

    public GameRepairer(string root, string baseUrl, IRangeDownloader downloader, Action<string>? log = null)
        : this(root, DownloadMirrors.Single(baseUrl), downloader, log)
    {
    }

    /// <summary>Read by the screen while the repairer runs.</summary>
    public Status Now { get; } = new();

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
            using var turn = (await GameFolderTurn.Take(root, Now, log, cancel)).Turn;
            await Compare(cancel);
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
            var (turn, waited) = await GameFolderTurn.Take(root, Now, log, cancel);
            using var held = turn;
            // Another program may have updated them since, also while the player thought about it.
            if (waited || VersionFile.Of(root) != version)
                await Compare(cancel);
            Now.Begin(Stage.Repairing);
            Now.Plan(bad);
            var buffer = new byte[HashBuffer];
            var before = replaced.Sum(static file => file.Size);
            (Now.BytesDone, Now.FilesDone) = (before, replaced.Count);
            // The version comes last: it must not tell of files that are not there yet.
            foreach (var file in bad.OrderBy(IsVersion))
            {
                if (replaced.Contains(file))
                    continue;
                await Replace(file, before, buffer, cancel);
                replaced.Add(file);
                Now.BytesDone = before += file.Size;
                Now.FilesDone++;
            }
            await Task.Run(MarkArchives, cancel);
            Now.Stage = Stage.Done;
            log($"repair done: {bad.Count} files replaced");
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            return Fail("repair", failure);
        }
    }

    static bool IsVersion(GameManifest.Entry file) => file is { Archive: VersionFile.Archive, Path: VersionFile.Name };

    /// <summary>An archive without a bad file is this manifest's.</summary>
    void MarkArchives()
    {
        var open = bad.Except(replaced).Select(static file => file.Archive).ToHashSet();
        foreach (var zip in manifest.Zips)
            if (open.Contains(zip.Archive))
                marks.Drop(zip.Archive);
            else
                marks.Put(zip);
    }

    // Up to 64 MiB of text: not on the caller's thread.
    async Task<GameManifest> ReadManifest(string link, CancellationToken cancel)
    {
        var text = await downloader.GetTextAsync(GameInstaller.ManifestAt(link), cancel);
        return await Task.Run(() => GameManifest.Parse(text), cancel);
    }

    async Task Compare(CancellationToken cancel)
    {
        Now.Begin(Stage.Manifest);
        version = null;
        bad.Clear();
        replaced.Clear();
        files = new(root);
        Now.Bad = 0;
        manifest = await mirrors.Run("manifest", link => ReadManifest(link, cancel), cancel, log);
        source = mirror = mirrors.Current;
        others = new(link => ReadManifest(link, default));
        others.Put(mirror, manifest);

        Now.Plan(manifest.Files);
        Now.Stage = Stage.Checking;
        await Task.Run(() => CheckFiles(cancel), cancel);
        version = VersionFile.Of(root);
        MarkArchives();
        log($"repair check: version {manifest.Version}, {manifest.Files.Count} files, {bad.Count} missing or different");
        Now.Stage = Stage.Idle;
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
        await DamagedDownload.Retry(file.Key, Fetch, log);

        async Task<string?> Fetch()
        {
            if (LooseFiles.LengthOf(part) != file.Size || !File.Exists(part))
                mirror = await Download();
            var got = LooseFiles.LengthOf(part);
            var hash = got == file.Size ? await Task.Run(() => Hash(part, buffer, null), cancel) : "";
            if (hash == file.Sha256)
            {
                if (replaced.Count == 0)
                {
                    await Task.Run(() => marks.BeginReplacing(manifest), cancel);
                    version = VersionFile.Of(root);
                }
                await Task.Run(() => LooseFiles.Put(part, target), cancel);
                version = VersionFile.Of(root);
                log($"REPAIRED {file.Key} ({file.Size} bytes) -> {target}");
                return null;
            }
            LooseFiles.TryDelete(part);
            return $"repair {file.Key}: {got} bytes / {hash}, manifest {file.Size} / {file.Sha256}";
        }

        async Task<string> Download()
        {
            // Whoever helped out with another file may have this one in another release.
            if (mirror != source && !await others!.SameFile(mirror, file))
                mirror = source;
            for (var wait = 1; ; wait++)
                try
                {
                    return await mirrors.RunPinned(file.Key, mirror,
                        link => downloader.DownloadAsync(RepairUrl(file, link), part, file.Size, bytes => Now.BytesDone = before + bytes, cancel),
                        async link => others != null && await others.SameFile(link, file), cancel, log);
                }
                catch (HttpRangeDownloader.ServerAnswerException busy) when (busy.IsBusy && wait <= MostWaits)
                {
                    // Many web servers serve only so many files a second.
                    await Task.Delay(TimeSpan.FromSeconds(wait), cancel);
                }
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
