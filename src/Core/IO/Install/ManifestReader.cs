using System.Globalization;

namespace ZyrMobile.IO;

/// <summary>Reads a manifest's text in one pass over slices of it; it may have 64 MiB.</summary>
sealed class ManifestReader(string text)
{
    readonly GameManifest manifest = new();
    readonly HashSet<(string Archive, string Path)> paths = [];
    // In the order in which an archive's first file came.
    readonly List<(string Archive, int Files, long Bytes)> sums = [];
    bool hasFormat, hasVersion;

    public GameManifest Read()
    {
        var number = 0;
        foreach (var range in text.AsSpan().Split('\n'))
        {
            number++;
            var line = text.AsSpan()[range].TrimEnd('\r');
            if (line.IsEmpty || line[0] == '#')
                continue;
            try
            {
                Take(line);
            }
            catch (Exception fault) when (fault is FormatException or OverflowException)
            {
                throw new FormatException($"manifest line {number}: {fault.Message}", fault);
            }
        }
        CheckWhole();
        return manifest;
    }

    void Take(ReadOnlySpan<char> line)
    {
        if (!hasFormat)
        {
            if (!line.SequenceEqual($"format {GameManifest.FormatVersion}"))
                throw new FormatException($"expected \"format {GameManifest.FormatVersion}\"");
            hasFormat = true;
        }
        else if (line.StartsWith("version "))
        {
            if (hasVersion)
                throw new FormatException("second version line");
            manifest.Version = uint.Parse(line["version ".Length..], NumberStyles.None, CultureInfo.InvariantCulture);
            hasVersion = true;
        }
        else if (line.StartsWith("zip "))
            TakeZip(line);
        else if (line.StartsWith("file "))
            TakeFile(line);
        else
            throw new FormatException("unknown record");
    }

    void TakeZip(ReadOnlySpan<char> line)
    {
        Span<Range> part = stackalloc Range[7];
        if (line.Split(part, ' ') != 6)
            throw new FormatException("zip needs 5 fields");
        var archive = ArchiveName(line[part[1]]);
        var size = Size(line[part[2]]);
        var hash = GameManifest.Hash(line[part[3]]);
        var count = Size(line[part[4]]);
        var unpacked = Size(line[part[5]]);
        if (count > GameManifest.MaxFiles)
            throw new FormatException("too many files");
        if (manifest.Zips.Exists(zip => zip.Archive == archive))
            throw new FormatException($"second zip line for {archive}");
        manifest.Zips.Add(new(archive, size, hash, (int)count, unpacked));
    }

    void TakeFile(ReadOnlySpan<char> line)
    {
        // The path is the rest of the line and may hold spaces.
        Span<Range> part = stackalloc Range[5];
        if (line.Split(part, ' ') != 5)
            throw new FormatException("file needs 4 fields");
        var archive = ArchiveName(line[part[1]]);
        var size = Size(line[part[2]]);
        var hash = GameManifest.Hash(line[part[3]]);
        var path = line[part[4]].ToString();
        if (size > GameManifest.MaxFileSize)
            throw new FormatException("file too big");
        if (!GameManifest.IsSafePath(path))
            throw new FormatException($"unsafe path \"{path}\"");
        if (!paths.Add((archive, path)))
            throw new FormatException($"second line for {archive}/{path}");
        if (manifest.Files.Count == GameManifest.MaxFiles)
            throw new FormatException("too many files");
        manifest.Files.Add(new(archive, size, hash, path));
        var at = sums.FindIndex(sum => sum.Archive == archive);
        if (at < 0)
            sums.Add((archive, 1, size));
        else
            sums[at] = (archive, sums[at].Files + 1, sums[at].Bytes + size);
    }

    void CheckWhole()
    {
        if (!hasFormat)
            throw new FormatException("manifest: no format line");
        if (!hasVersion)
            throw new FormatException("manifest: no version line");
        foreach (var (archive, files, bytes) in sums)
        {
            var zip = manifest.Zips.Find(zip => zip.Archive == archive) ??
                throw new FormatException($"manifest: files of {archive} without its zip line");
            if (zip.FileCount != files || zip.UnpackedSize != bytes)
                throw new FormatException(
                    $"manifest: {archive} says {zip.FileCount} files / {zip.UnpackedSize} bytes, the file lines add up to {files} / {bytes}");
        }
        foreach (var zip in manifest.Zips)
            if (zip.FileCount != 0 && !sums.Exists(sum => sum.Archive == zip.Archive))
                throw new FormatException($"manifest: {zip.Archive} has no file lines");
    }

    static long Size(ReadOnlySpan<char> number) => long.Parse(number, NumberStyles.None, CultureInfo.InvariantCulture);

    static string ArchiveName(ReadOnlySpan<char> name)
    {
        foreach (var known in GameFileSystem.ArchiveNames)
            if (name.SequenceEqual(known))
                return known;
        throw new FormatException($"unknown archive \"{name}\"");
    }
}
