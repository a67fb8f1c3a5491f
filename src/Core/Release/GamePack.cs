using System.IO.Compression;
using System.Security.Cryptography;
using ZyrMobile.Client;
using ZyrMobile.IO;

namespace ZyrMobile.Release;

/// <summary>Turns a game folder into what a download mirror offers: a manifest, a zip an archive, the single files.</summary>
public static class GamePack
{
    // Always the same, so that an archive without changes makes the same zip: players keep what they have of it.
    static readonly DateTimeOffset FileTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    static readonly EnumerationOptions AnyCase = new() { MatchCasing = MatchCasing.CaseInsensitive };

    /// <summary>Writes the mirror's folder; the version file gets the manifest's number.</summary>
    /// <exception cref="InvalidDataException">The folder holds no game, or a file that no player could install.</exception>
    public static GameManifest Write(string gameFolder, string mirrorFolder, uint version, CompressionLevel level = CompressionLevel.Fastest)
    {
        var manifest = new GameManifest { Version = version };
        var download = Directory.CreateDirectory(Path.Combine(mirrorFolder, "download")).FullName;
        foreach (var archive in GameFileSystem.ArchiveNames)
        {
            var files = new SortedDictionary<string, Func<byte[]>>(StringComparer.Ordinal);
            using var pack = Directory.EnumerateFiles(gameFolder, archive + ".pk2", AnyCase).FirstOrDefault() is { } packPath ? Pk2Archive.Open(packPath) : null;
            foreach (var path in pack?.Files ?? [])
                files[GameManifest.ToManifestPath(path)] = () => pack!.Read(path) ?? throw new InvalidDataException($"{pack.Path}: {path} can't be read");
            // A loose file goes before the packed one, as in the game.
            if (Directory.EnumerateDirectories(gameFolder, archive, AnyCase).FirstOrDefault() is { } folder)
                foreach (var path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
                    files[GameManifest.ToManifestPath(Path.GetRelativePath(folder, path))] = () => File.ReadAllBytes(path);
            if (files.Count > 0)
                Add(archive, files);
        }
        if (manifest.Zips.Count == 0)
            throw new InvalidDataException($"{gameFolder} holds none of {string.Join(", ", GameFileSystem.ArchiveNames)}");
        File.WriteAllText(Path.Combine(download, GameManifest.FileName), manifest.Write());
        return manifest;

        void Add(string archive, SortedDictionary<string, Func<byte[]>> files)
        {
            var zipPath = Path.Combine(download, archive + ".zip");
            var unpacked = 0L;
            using (var zip = new ZipArchive(File.Create(zipPath), ZipArchiveMode.Create))
                foreach (var (path, read) in files)
                {
                    var bytes = archive == "Media" && path == "sv.t" ? ClientInfo.EncodeVersion(version) : read();
                    var entry = zip.CreateEntry(path, level);
                    entry.LastWriteTime = FileTime;
                    using (var packed = entry.Open())
                        packed.Write(bytes);
                    var single = Path.Combine(mirrorFolder, "repair", archive, path.Replace('/', Path.DirectorySeparatorChar));
                    Directory.CreateDirectory(Path.GetDirectoryName(single)!);
                    File.WriteAllBytes(single, bytes);
                    unpacked += bytes.Length;
                    manifest.Files.Add(new(archive, bytes.Length, GameManifest.Hex(SHA256.HashData(bytes)), path));
                }
            using var whole = File.OpenRead(zipPath);
            manifest.Zips.Add(new(archive, whole.Length, GameManifest.Hex(SHA256.HashData(whole)), files.Count, unpacked));
        }
    }
}
