using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.IO;

/// <summary>
/// Applies one update list of the gateway to the game folder. An interrupted patch goes on with the rows that are
/// not in place yet, as long as the list is the very same.
/// </summary>
public sealed class GamePatcher
{
    public const int ErrorEmptyList = 2, ErrorFile = 3, ErrorClosed = 4, ErrorConnect = 5;
    public const string StateDir = ".update", StateFile = "state.txt", DoneFile = "done.txt";

    // Packed files, unpacked ones and those they replace.
    const long SpaceFactor = 6, SpaceMargin = 16 << 20;

    readonly string root;
    readonly PatchUpdate update;
    readonly IPatchServer server;
    readonly Action<string> log;
    readonly List<PatchRow> rows;
    readonly LooseFiles files;

    public GamePatcher(string root, PatchUpdate update, IPatchServer server, Action<string>? log = null)
    {
        this.root = root ?? throw new ArgumentNullException(nameof(root));
        this.update = update ?? throw new ArgumentNullException(nameof(update));
        this.server = server ?? throw new ArgumentNullException(nameof(server));
        this.log = log ?? (static _ => { });
        files = new(root);
        rows = [.. update.Files.Select(static (file, index) => new PatchRow(index, file))];
        Now.FilesTotal = rows.Count;
        Now.BytesTotal = rows.Sum(SizeOf);
    }

    /// <summary>Read by the screen while the patcher runs.</summary>
    public Status Now { get; } = new();

    public long SpaceNeeded => (Now.BytesTotal - Now.BytesDone) * SpaceFactor + SpaceMargin;

    /// <summary>The part of the progress bar that is full.</summary>
    public static float OverallPart(int filesDone, int filesTotal, long bytesDone, long bytesTotal) => Math.Clamp(
        filesTotal == 1 && bytesTotal > 0 ? (float)bytesDone / bytesTotal : filesTotal < 1 ? 0 : (float)filesDone / filesTotal, 0, 1);

    public static string Describe(PatchFile file) =>
        $"{(string.IsNullOrEmpty(file.Path) ? "" : file.Path + "\\")}{file.Name} ({file.Size} bytes, {(file.ToPk2 ? "pk2" : "disk")})";

    /// <summary>Throws away what an earlier run put in place.</summary>
    internal static void Forget(string root)
    {
        LooseFiles.TryDeleteFolder(Path.Combine(root, StateDir));
        // While another program holds this one, nothing may change: the next run would pass over these rows.
        if (Path.Combine(root, StateDir, DoneFile) is var done && File.Exists(done))
            LooseFiles.WhenFree(() => File.Delete(done));
    }

    /// <summary>Counts the rows that an earlier run put in place, so that the space still needed is known.</summary>
    /// <returns>False after a failure, which <see cref="Now"/> tells.</returns>
    public async Task<bool> LoadAsync()
    {
        try
        {
            Count(await Task.Run(WrittenBefore));
            return true;
        }
        catch (Exception failure)
        {
            return Fail(ErrorFile, failure);
        }
    }

    /// <returns>False after a failure, which <see cref="Now"/> tells.</returns>
    public async Task<bool> RunAsync(CancellationToken cancel = default)
    {
        Now.Begin();
        if (rows.Count == 0)
            return Fail(ErrorEmptyList, new InvalidDataException("the update list is empty"));
        IPatchConnection? link = null;
        try
        {
            var (turn, waited) = await GameFolderTurn.Take(root, Now, log, cancel);
            using var held = turn;
            // Another program was quicker.
            if (VersionFile.Of(root) is var there && (there == update.Version || waited && there > update.Version))
            {
                Now.FilesDone = rows.Count;
                Now.Stage = Stage.Done;
                return true;
            }
            await Task.Run(BeginState, cancel);
            var done = await Task.Run(WrittenBefore, cancel);
            log($"update to version {update.Version} from {update.Host}:{update.Port}: {rows.Count} rows, {done.Count} written before, " +
                $"{Now.BytesTotal} bytes; root {root}");
            Count(done);
            foreach (var row in rows)
            {
                cancel.ThrowIfCancellationRequested();
                if (done.Contains(row.Index))
                    continue;
                if (row.Skip != null)
                {
                    log($"row {row.Index} id {row.File.Id} {Describe(row.File)}: skipped ({row.Skip})");
                    continue;
                }
                if (link == null)
                {
                    Now.Stage = Stage.Connecting;
                    try
                    {
                        link = await server.ConnectAsync(update.Host, update.Port, cancel);
                    }
                    catch (Exception failure) when (failure is not OperationCanceledException)
                    {
                        return Fail(ErrorConnect, failure);
                    }
                    log($"download server {update.Host}:{update.Port} connected");
                }
                var before = Now.BytesDone;
                Now.FailedFile = Describe(row.File);
                await Fetch(link, row, before, cancel);
                Now.FailedFile = null;
                Now.FilesDone++;
                Now.BytesDone = before + row.File.Size;
            }
            Now.FilesDone = rows.Count;
            // The last step: from now on the gateway takes the files for the new version.
            await Task.Run(() => VersionFile.Write(root, update.Version, log), cancel);
            LooseFiles.TryDeleteFolder(Path.Combine(root, StateDir));
            Now.Stage = Stage.Done;
            log($"update done: version {update.Version}");
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            return Fail(failure is NetworkUnavailableException ? ErrorClosed : ErrorFile, failure);
        }
        finally
        {
            link?.Dispose();
        }
    }

    static long SizeOf(PatchRow row) => row.Skip == null ? row.File.Size : 0;

    string StatePath(string name) => GameFolderGuard.Check(root, Path.Combine(root, StateDir, name), log);

    void Count(HashSet<int> done)
    {
        Now.FilesDone = rows.Count(row => row.Skip != null || done.Contains(row.Index));
        Now.BytesDone = rows.Where(row => done.Contains(row.Index)).Sum(SizeOf);
    }

    /// <summary>Rows that an earlier run of the same list put in place.</summary>
    HashSet<int> WrittenBefore()
    {
        var finished = StatePath(DoneFile);
        return IsBegun && File.Exists(finished)
            ? [.. File.ReadLines(finished).Select(line => int.TryParse(line, NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite,
                CultureInfo.InvariantCulture, out var index) && index < rows.Count ? index : -1).Where(static index => index >= 0)]
            : [];
    }

    bool IsBegun => LooseFiles.ReadMarker(StatePath(StateFile)) == update.Fingerprint();

    /// <summary>Throws another list's state away.</summary>
    void BeginState()
    {
        if (IsBegun)
            return;
        if (Directory.Exists(Path.Combine(root, StateDir)))
            log("update state is for another list: starting over");
        Forget(root);
        Directory.CreateDirectory(Path.Combine(root, StateDir));
        File.WriteAllText(StatePath(StateFile), update.Fingerprint() + "\n");
    }

    /// <summary>Brings one row into place; a damaged download is fetched once more.</summary>
    async Task Fetch(IPatchConnection link, PatchRow row, long before, CancellationToken cancel)
    {
        var part = StatePath($"{row.Index}.part");
        var reason = "";
        await DamagedDownload.Retry(Describe(row.File), Bring, log, () => ": " + reason);

        async Task<string?> Bring()
        {
            if (File.Exists(part))
            {
                log($"row {row.Index}: {new FileInfo(part).Length} bytes of a cut download dropped, from 0 again");
                await Task.Run(() => LooseFiles.WhenFree(() => File.Delete(part)), cancel);
            }
            Now.BytesDone = before;
            Now.Stage = Stage.Downloading;
            log($"row {row.Index} id {row.File.Id} {Describe(row.File)}: downloading {row.File.Size} bytes");
            await using (var output = new FileStream(part, FileMode.CreateNew, FileAccess.Write, FileShare.Read, 65_536))
                await link.FetchAsync(row.File.Id, row.File.Size, output, bytes => Now.BytesDone = before + bytes, cancel);

            Now.Stage = Stage.Writing;
            var target = GameFolderGuard.Check(root, files.Of(row.Archive, row.Parts), log);
            GameFolderGuard.Check(root, target + ".part", log);
            var came = new FileInfo(part).Length;
            var fault = await Task.Run(() => Place(row, part, target), cancel);
            if (fault != null)
            {
                reason = $"{fault} ({came} of {row.File.Size} bytes came)";
                return $"FAIL row {row.Index} id {row.File.Id} {Describe(row.File)}: {reason}";
            }
            return null;
        }
    }

    /// <returns>Null when the row is in place, and remembered; else what is wrong with what came.</returns>
    string? Place(PatchRow row, string part, string target)
    {
        var fault = PackedFile.Unpack(part, target);
        LooseFiles.WhenFree(() => File.Delete(part));
        if (fault != null)
            return fault;
        // Fails where the file is gone again: then the row isn't done.
        log($"OK row {row.Index} id {row.File.Id} -> {target} ({new FileInfo(target).Length} bytes)");
        LooseFiles.WhenFree(() => File.AppendAllText(StatePath(DoneFile), row.Index.ToString(CultureInfo.InvariantCulture) + "\n"));
        return null;
    }

    bool Fail(int code, Exception failure)
    {
        Now.Fail(code, failure);
        log($"update FAILED (error code {code}): {failure.GetType().Name}: {failure.Message}\n{failure.StackTrace}");
        return false;
    }

    public enum Stage { Idle, Connecting, Downloading, Writing, Done, Failed }

    public sealed class Status : WorkStatus<Stage>
    {
        public long BytesTotal { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public long BytesDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public int ErrorCode { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
        /// <summary>The file at hand; it stays when that file fails.</summary>
        public string? FailedFile { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }

        internal void Begin()
        {
            (ErrorCode, FailedFile) = (0, null);
            Begin(Stage);
        }

        internal void Fail(int code, Exception failure)
        {
            ErrorCode = code;
            Fail(failure, Stage.Failed);
        }
    }
}
