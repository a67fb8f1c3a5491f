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

    /// <summary>Writes the mirror's folder; the version file gets the manifest's number.</summary>
    /// <exception cref="InvalidDataException">The folder holds no game, or a file that no player could install.</exception>
    public static GameManifest Write(string gameFolder, string mirrorFolder, uint version, CompressionLevel level = CompressionLevel.Fastest)
    {
        var manifest = new GameManifest { Version = version };
        var download = Directory.CreateDirectory(Path.Combine(mirrorFolder, "download")).FullName;
        using var files = GameFileSystem.Open(gameFolder);
        foreach (var archive in GameFileSystem.ArchiveNames)
        {
            var paths = new SortedDictionary<string, string>(StringComparer.Ordinal);
            foreach (var path in files.AllFiles(archive))
                paths[GameManifest.ToManifestPath(path)] = path;
            if (paths.Count > 0)
                Add(archive, paths);
        }
        if (manifest.Zips.Count == 0)
            throw new InvalidDataException($"{gameFolder} holds none of {string.Join(", ", GameFileSystem.ArchiveNames)}");
        File.WriteAllText(Path.Combine(download, GameManifest.FileName), manifest.Write());
        return manifest;

        void Add(string archive, SortedDictionary<string, string> paths)
        {
            var zipPath = Path.Combine(download, archive + ".zip");
            var unpacked = 0L;
            using (var zip = new ZipArchive(File.Create(zipPath), ZipArchiveMode.Create))
                foreach (var (path, stored) in paths)
                {
                    var bytes = archive == VersionFile.Archive && path == VersionFile.Name ? ClientInfo.EncodeVersion(version) : Stored(archive, stored);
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
            manifest.Zips.Add(new(archive, whole.Length, GameManifest.Hex(SHA256.HashData(whole)), paths.Count, unpacked));
        }

        byte[] Stored(string archive, string path)
        {
            byte[]? bytes = null;
            return files.ReadInto(archive, path, ref bytes, static length => new byte[length], asStored: true) >= 0
                ? bytes!
                : throw new InvalidDataException($"{archive}: {path} can't be read");
        }
    }
}
