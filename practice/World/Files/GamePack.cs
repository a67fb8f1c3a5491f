/*
 * Packs each archive folder of a game into a zip, a loose copy of its files and entries in a
 * manifest. Write handles one archive at a time and saves the manifest last, when the sizes and
 * hashes of all archives are known.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using ZyrMobile.Client;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Files;

/// <summary>Turns a game folder into what a download mirror offers: a manifest, a zip an archive, the single files.</summary>
public static class GamePack
{
    /// <summary>Writes the mirror's folder; the version file gets the manifest's number.</summary>
    public static GameManifest Write(string gameFolder, string mirrorFolder, uint version, CompressionLevel level = CompressionLevel.Fastest)
    {
        var manifest = new GameManifest { Version = version };
        var download = Directory.CreateDirectory(Path.Combine(mirrorFolder, "download")).FullName;
        foreach (var archive in GameFileSystem.ArchiveNames)
        {
            var folder = Path.Combine(gameFolder, archive);
            // An archive without a folder gets neither a zip nor an entry.
            if (!Directory.Exists(folder))
                continue;
            // Sorted by ordinal comparison, so the order does not hang on the file system or the
            // language.
            var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(full => (Full: full, Path: GameManifest.ToManifestPath(Path.GetRelativePath(folder, full))))
                .OrderBy(static file => file.Path, StringComparer.Ordinal).ToList();
            var zipPath = Path.Combine(download, archive + ".zip");
            var unpacked = 0L;
            // The braces matter: closing the zip writes its directory, and only then can its
            // length and hash be taken below.
            using (var zip = new ZipArchive(File.Create(zipPath), ZipArchiveMode.Create))
                foreach (var (full, path) in files)
                {
                    // The replaced bytes go to the zip, the loose copy and the hash alike, so the
                    // three agree. The name is compared in its manifest form.
                    var bytes = archive == "Media" && path == "sv.t" ? ClientInfo.EncodeVersion(version) : File.ReadAllBytes(full);
                    // Closed before the next file, as a zip being created allows one open entry at
                    // a time.
                    using (var entry = zip.CreateEntry(path, level).Open())
                        entry.Write(bytes);
                    var single = Path.Combine(mirrorFolder, "repair", archive, path.Replace('/', Path.DirectorySeparatorChar));
                    Directory.CreateDirectory(Path.GetDirectoryName(single)!);
                    File.WriteAllBytes(single, bytes);
                    unpacked += bytes.Length;
                    manifest.Files.Add(new(archive, bytes.Length, GameManifest.Hex(SHA256.HashData(bytes)), path));
                }
            using var whole = File.OpenRead(zipPath);
            manifest.Zips.Add(new(archive, whole.Length, GameManifest.Hex(SHA256.HashData(whole)), files.Count, unpacked));
        }
        File.WriteAllText(Path.Combine(download, GameManifest.FileName), manifest.Write());
        return manifest;
    }
}
