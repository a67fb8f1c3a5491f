/*
 * Compares a whole game install by GameInstaller with a plain sequence of framework calls, both
 * fed by the same local mirror. MakeGame writes the files and packs them for the mirror before any
 * clock starts. Each round then times the peer and ours in turn, each in a folder that is empty at
 * first and deleted afterwards, and the shortest time of each side counts. Both sides throw when
 * an install fails, so a broken one can't pass as a fast one.
 */
using System.Diagnostics;
using System.IO.Compression;
using System.Security.Cryptography;
using ZyrMobile.IO;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Release;

namespace ZyrMobile.Bench;

/// <summary>An install from a loopback mirror beside the framework's own steps, one after the other.</summary>
static class Install
{
    /// <summary>
    /// 2 archives of 1024 files of 512 KiB make the 1 GiB that the output names; a change here has
    /// to change that text too.
    /// </summary>
    const int Archives = 2, Files = 1024, FileSize = 512 * 1024, Rounds = 3;

    public static void Run()
    {
        var home = Directory.CreateTempSubdirectory("kestrava-bench").FullName;
        try
        {
            // The mirror serves what this writes, so the game has to be packed first. The mirror
            // is disposed on leaving the try block, before its folder is deleted.
            var manifest = MakeGame(home);
            using var mirror = new MirrorServer(Path.Combine(home, "mirror"));

            // The first round also warms both up; each begins with an empty disk, in turn.
            var (peer, ours, most) = (TimeSpan.MaxValue, TimeSpan.MaxValue, 0L);
            for (var round = 0; round < Rounds; round++)
            {
                peer = Least(peer, Time(home, folder => Plain(manifest, mirror.Url, folder)));
                // Looks at the memory of the whole process every 50 ms, and only during our
                // rounds, since the timer is disposed at the end of each. A peak between two looks
                // can be missed.
                using var watch = new Timer(_ => most = Math.Max(most, Environment.WorkingSet), null, 0, 50);
                ours = Least(ours, Time(home, folder => Ours(mirror.Url, folder)));
            }
            Console.WriteLine(FormattableString.Invariant(
                $"install of 1 GiB: ours {ours.TotalMilliseconds:0} ms, peer {peer.TotalMilliseconds:0} ms, ratio {ours / peer:0.00}"));
            Console.WriteLine(FormattableString.Invariant($"install of 1 GiB: {most / 1048576.0:0} MiB in memory at most, with the practice mirror in it"));
        }
        finally
        {
            Directory.Delete(home, recursive: true);
        }
    }

    static TimeSpan Least(TimeSpan one, TimeSpan other) => one < other ? one : other;

    /// <summary>
    /// The clock is read before the folder is deleted, so clearing up isn't counted. If the install
    /// throws, the folder stays until Run deletes everything.
    /// </summary>
    static TimeSpan Time(string home, Action<string> install)
    {
        var folder = Directory.CreateDirectory(Path.Combine(home, "game")).FullName;
        var clock = Stopwatch.StartNew();
        install(folder);
        var time = clock.Elapsed;
        Directory.Delete(folder, recursive: true);
        return time;
    }

    static void Ours(string url, string folder)
    {
        var installer = new GameInstaller(folder, url, new HttpRangeDownloader());
        var plan = installer.CheckAsync().GetAwaiter().GetResult()!;
        // A failed install is reported by false, not only by an exception, so the result has to be
        // checked.
        if (!installer.InstallAsync(plan).GetAwaiter().GetResult())
            throw new InvalidOperationException(installer.Now.Error);
    }

    /// <summary>Half of each file is noise, so that it packs about as well as a game's pictures.</summary>
    static GameManifest MakeGame(string home)
    {
        var source = Path.Combine(home, "source");
        for (var archive = 0; archive < Archives; archive++)
            Parallel.For(0, Files, i =>
            {
                var bytes = new byte[FileSize];
                // The rest of the array stays zero and packs to almost nothing. The seed is the
                // file's number, so the content repeats from run to run, and files of the same
                // number are equal in both archives.
                new Random(i).NextBytes(bytes.AsSpan(0, FileSize / 2));
                // Spreads the files over 32 folders: file 33 goes to part1.
                var path = Path.Combine(source, GameFileSystem.ArchiveNames[archive], $"part{i % 32}", $"file{i}.bin");
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                File.WriteAllBytes(path, bytes);
            });
        var manifest = GamePack.Write(source, Path.Combine(home, "mirror"), 1);
        Directory.Delete(source, recursive: true);
        return manifest;
    }

    /// <summary>Download, hash, unzip and hash again, each step by one call of the framework.</summary>
    static void Plain(GameManifest manifest, string url, string folder)
    {
        using var client = new HttpClient();
        foreach (var zip in manifest.Zips)
        {
            var path = Path.Combine(folder, zip.ZipName);
            // The braces close the file before it is opened again for its hash.
            using (var source = client.GetStreamAsync($"{url}download/{zip.ZipName}").GetAwaiter().GetResult())
            using (var target = File.Create(path))
                source.CopyTo(target);
            Check(path, zip.Sha256);
            ZipFile.ExtractToDirectory(path, Path.Combine(folder, zip.Archive));
            // Deleted before the next download, so that only one zip lies on the disk at a time.
            File.Delete(path);
        }
        foreach (var file in manifest.Files)
            Check(Path.Combine(folder, file.Archive, file.Path), file.Sha256);
    }

    static void Check(string path, string hash)
    {
        // Hashes from the stream, without holding the file in memory. The comparison is exact, so
        // the manifest's hashes must be written as GameManifest.Hex writes them.
        using var file = File.OpenRead(path);
        if (GameManifest.Hex(SHA256.HashData(file)) != hash)
            throw new InvalidDataException(path);
    }
}
