using System.Diagnostics;

namespace ZyrMobile.IO;

public sealed partial class GameInstaller
{
    /// <summary>For so long, what came from a mirror that is away isn't given up for another release: a server that starts anew is back by then.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    /// <summary>The mirror of whose release something came last, and when. Nobody reads it while a download runs.</summary>
    (string? Mirror, long At) came;

    /// <summary>Brings one zip onto the disk, whole and checked; a damaged one is fetched once more.</summary>
    async Task Bring(Plan plan, GameManifest.Zip zip, long before, CancellationToken cancel)
    {
        var file = GameFolderGuard.Check(root, ZipPath(zip), log);
        var checkedMark = GameFolderGuard.Check(root, file + ".ok", log);
        await DamagedDownload.Retry(zip.ZipName, Fetch, log);
        Now.SetDone(before, zip.Size);

        async Task<string?> Fetch()
        {
            await Download(plan, zip, file, before, cancel);
            if (LooseFiles.ReadMarker(checkedMark) == zip.Sha256 && new FileInfo(file).Length == zip.Size)
                return null;
            Now.Stage = Stage.Verifying;
            var hash = await Task.Run(() => HashFile(file), cancel);
            if (hash == zip.Sha256)
            {
                File.WriteAllText(checkedMark, hash);
                return null;
            }
            File.Delete(file);
            return $"zip {zip.ZipName}: hash {hash} != manifest {zip.Sha256}";
        }
    }

    async Task Download(Plan plan, GameManifest.Zip zip, string file, long before, CancellationToken cancel)
    {
        var part = GameFolderGuard.Check(root, file + ".part", log);
        var partOf = GameFolderGuard.Check(root, part + ".sha", log);
        if (File.Exists(file))
        {
            if (new FileInfo(file).Length == zip.Size)
            {
                Now.SetDone(before, zip.Size);
                return;
            }
            File.Delete(file);
            LooseFiles.TryDelete(file + ".ok");
        }

        if (LooseFiles.LengthOf(part) > zip.Size)
            File.Delete(part);
        var begunFor = LooseFiles.ReadMarker(partOf);
        if (begunFor != null && begunFor != zip.Sha256 && File.Exists(part))
        {
            log($"zip {zip.ZipName}: the .part was begun for {begunFor}, the manifest says {zip.Sha256}: starting again from 0");
            File.Delete(part);
        }
        // Written anew on a full disk it could end up empty, and all that came would belong to nothing.
        if (begunFor != zip.Sha256)
            File.WriteAllText(partOf, zip.Sha256);
        await Task.Run(() => CutZeros(part), cancel);

        var have = LooseFiles.LengthOf(part);
        Now.SetDone(before, have);
        Now.Stage = Stage.Downloading;
        log($"zip {zip.ZipName}: downloading {zip.Size - have} of {zip.Size} bytes{(have > 0 ? $" (resumed at {have})" : "")}");
        // Whoever helped out with another zip may have this one in another release.
        if (plan.Mirror != plan.Source && !await others.SameZip(plan.Mirror, zip))
            plan.Mirror = plan.Source;
        if (have < zip.Size)
            plan.Mirror = await mirrors.RunPinned(zip.ZipName, plan.Mirror,
                link => downloader.DownloadAsync($"{link}{ServerFolder}{Uri.EscapeDataString(zip.ZipName)}", part, zip.Size,
                    bytes =>
                    {
                        came = (plan.Source, Stopwatch.GetTimestamp());
                        Now.SetDone(before, bytes);
                    }, cancel),
                link => others.SameZip(link, zip), cancel, log);

        have = LooseFiles.LengthOf(part);
        if (have != zip.Size)
            throw new IOException($"{zip.ZipName}: {have} of {zip.Size} bytes arrived");
        await Task.Run(() => LooseFiles.Put(part, file), cancel);
        LooseFiles.TryDelete(partOf);
    }

    /// <summary>
    /// After a power failure, Windows leaves zeros where a file's last bytes were still to be written. Taken for downloaded,
    /// they would cost the whole zip.
    /// </summary>
    static void CutZeros(string part)
    {
        // Packed data hardly has so many in a row, and then they come again. A whole zip ends in two.
        const int least = 512;

        if (!File.Exists(part))
            return;
        using var file = LooseFiles.WhenFree(() => new FileStream(part, FileMode.Open, FileAccess.ReadWrite, FileShare.Read, bufferSize: 0));
        var block = new byte[BlockSize];
        var (end, last) = (file.Length, -1);
        while (end > 0 && last < 0)
        {
            var count = (int)Math.Min(block.Length, end);
            file.Position = end - count;
            file.ReadExactly(block, 0, count);
            last = block.AsSpan(0, count).LastIndexOfAnyExcept((byte)0);
            end += last + 1 - count;
        }
        if (file.Length - end >= least)
            file.SetLength(end);
    }

    /// <exception cref="NetworkUnavailableException">Another mirror's release would cost what came from one that is away for a moment.</exception>
    void KeepWhatCame(GameManifest manifest)
    {
        if (came.Mirror != null && came.Mirror != mirrors.Current && Stopwatch.GetElapsedTime(came.At) < Patience && manifest.Zips.Exists(IsBegunForAnother))
            throw new NetworkUnavailableException($"{came.Mirror} is away, and version {manifest.Version} elsewhere isn't what came from it");

        bool IsBegunForAnother(GameManifest.Zip zip) =>
            (LooseFiles.ReadMarker(ZipPath(zip) + ".part.sha") ?? LooseFiles.ReadMarker(ZipPath(zip) + ".ok") ?? zip.Sha256) != zip.Sha256;
    }
}
