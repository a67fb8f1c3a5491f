using System.IO.Compression;
using System.Security.Cryptography;

namespace ZyrMobile.IO;

public sealed partial class GameInstaller
{
    const int BlockSize = 65_536;

    /// <summary>Each worker holds the zip's whole directory, some 400 bytes a file.</summary>
    const int MostWorkers = 8, MostHeldFiles = 600_000;

    /// <summary>From here on the files are no complete game until the last check has passed.</summary>
    void BeginUnpacking(Plan plan)
    {
        File.WriteAllText(PendingPath, plan.Manifest.Version.ToString());
        marks.BeginReplacing(plan.Manifest);
        foreach (var zip in plan.Needed)
        {
            marks.Drop(zip.Archive);
            // If this is cut short, the zips are checked anew: a power failure spoils also what was right in memory.
            LooseFiles.TryDelete(ZipPath(zip) + ".ok");
        }
    }

    void Unpack(Plan plan, GameManifest.Zip zip, CancellationToken cancel)
    {
        var file = GameFolderGuard.Check(root, ZipPath(zip), log);
        var targets = Targets(plan.Manifest, zip, file);
        foreach (var folder in targets.Select(static target => Path.GetDirectoryName(target.Path)!).Distinct())
            Directory.CreateDirectory(folder);

        // Readers of one zip don't share it: each worker opens its own and takes every n-th entry.
        var workers = Math.Clamp(Math.Min(Environment.ProcessorCount, targets.Count / 16), 1, Math.Clamp(MostHeldFiles / Math.Max(targets.Count, 1), 1, MostWorkers));
        using var stop = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        try
        {
            Parallel.For(0, workers, new ParallelOptions { MaxDegreeOfParallelism = workers }, worker =>
            {
                try
                {
                    using var archive = ZipFile.OpenRead(file);
                    using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
                    var block = new byte[BlockSize];
                    for (var i = worker; i < targets.Count; i += workers)
                    {
                        stop.Token.ThrowIfCancellationRequested();
                        UnpackFile(zip, archive.Entries[i], targets[i], hash, block);
                    }
                }
                catch
                {
                    stop.Cancel();
                    throw;
                }
            });
        }
        catch (AggregateException several)
        {
            cancel.ThrowIfCancellationRequested();
            // The others only stopped because of it.
            throw several.Flatten().InnerExceptions.First(static failure => failure is not OperationCanceledException);
        }

        marks.Put(zip);
    }

    /// <summary>The manifest's entry and the place on disk of each file in a zip, in the zip's order.</summary>
    List<(GameManifest.Entry Entry, string Path)> Targets(GameManifest manifest, GameManifest.Zip zip, string file)
    {
        var wanted = manifest.Files.Where(entry => entry.Archive == zip.Archive).ToDictionary(static entry => entry.Path, StringComparer.Ordinal);
        var files = new LooseFiles(root);
        var seen = new HashSet<string>(StringComparer.Ordinal);
        var targets = new List<(GameManifest.Entry, string)>(wanted.Count);
        using var archive = ZipFile.OpenRead(file);
        foreach (var packed in archive.Entries)
        {
            if (!wanted.TryGetValue(packed.FullName, out var entry))
                throw new InvalidDataException($"{zip.ZipName}: \"{packed.FullName}\" is not in the manifest");
            if (!seen.Add(packed.FullName))
                throw new InvalidDataException($"{zip.ZipName}: \"{packed.FullName}\" twice");
            targets.Add((entry, GameFolderGuard.Check(root, files.Of(entry.Archive, entry.Path), log)));
        }
        return seen.Count == wanted.Count
            ? targets
            : throw new InvalidDataException($"{zip.ZipName}: {wanted.Count - seen.Count} manifest files are not in the zip");
    }

    void UnpackFile(GameManifest.Zip zip, ZipArchiveEntry packed, (GameManifest.Entry Entry, string Path) target, IncrementalHash hash, byte[] block)
    {
        var (entry, path) = target;
        var total = 0L;
        using (var source = packed.Open())
        using (var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            // It is never unpacked further than the manifest says, whatever the zip holds.
            while (source.Read(block) is var count and > 0 && (total += count) <= entry.Size)
            {
                hash.AppendData(block, 0, count);
                file.Write(block, 0, count);
            }
        var found = GameManifest.Hex(hash.GetHashAndReset());
        if (total != entry.Size || found != entry.Sha256)
        {
            LooseFiles.TryDelete(path);
            log($"FAIL {entry.Key}: {total} bytes / {found}, manifest {entry.Size} / {entry.Sha256}");
            throw new InvalidDataException($"{zip.ZipName}: \"{entry.Path}\" unpacked wrong");
        }
        log($"OK {entry.Key} {entry.Size} -> {path}");
        Now.FileDone();
    }
}
