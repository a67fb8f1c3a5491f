using System.Globalization;
using System.Text;

namespace ZyrMobile.IO;

/// <summary>
/// Everything that a full install consists of: one zip an archive and every file in it, with sizes and hashes.
/// A manifest with any fault is refused whole.
/// </summary>
public sealed class GameManifest
{
    public const int FormatVersion = 1;
    public const string FileName = "manifest.txt";
    public const int MaxFiles = 2_000_000;
    public const int MaxPathLength = 400;
    public const long MaxFileSize = int.MaxValue;

    const int HashLength = 64;
    const string Header = "# KestravaMobile game files (zyr gamepack)";

    /// <summary>The game-file version that this install brings.</summary>
    public uint Version { get; set; }
    public List<Zip> Zips { get; } = [];
    public List<Entry> Files { get; } = [];

    /// <param name="FileCount">How many files of the manifest stand in it, with <paramref name="UnpackedSize"/> bytes together.</param>
    public sealed record Zip(string Archive, long Size, string Sha256, int FileCount, long UnpackedSize)
    {
        public string ZipName => Archive + ".zip";
    }

    /// <param name="Path">Lower case, with slashes, relative to the archive's folder.</param>
    public sealed record Entry(string Archive, long Size, string Sha256, string Path)
    {
        public string Key => $"{Archive}/{Path}";
    }

    /// <exception cref="FormatException">Anything is wrong with it; the message names the line.</exception>
    public static GameManifest Parse(string? text) => new ManifestReader(text ?? throw new FormatException("no manifest")).Read();

    public string Write()
    {
        var text = new StringBuilder();
        void Line(FormattableString line) => text.Append(line.ToString(CultureInfo.InvariantCulture)).Append('\n');
        Line($"{Header}");
        Line($"format {FormatVersion}");
        Line($"version {Version}");
        foreach (var zip in Zips)
            Line($"zip {zip.Archive} {zip.Size} {zip.Sha256} {zip.FileCount} {zip.UnpackedSize}");
        foreach (var file in Files)
            Line($"file {file.Archive} {file.Size} {file.Sha256} {file.Path}");
        return text.ToString();
    }

    public static string Hex(ReadOnlySpan<byte> hash) => Convert.ToHexStringLower(hash);

    /// <summary>Whether a path is in manifest form and can't leave its folder or trip a file system.</summary>
    public static bool IsSafePath(string? path)
    {
        if (string.IsNullOrEmpty(path) || path.Length > MaxPathLength || path != path.ToLowerInvariant())
            return false;
        foreach (var letter in path)
            if (letter < ' ' || letter == 127 || "\"*:<>?\\|".Contains(letter))
                return false;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var part = path.AsSpan()[range];
            // A last dot also rules out "." and "..".
            if (part.IsWhiteSpace() || part[^1] == '.' || char.IsWhiteSpace(part[^1]))
                return false;
        }
        return true;
    }

    public static string ToManifestPath(string? pk2Path)
    {
        var path = (pk2Path ?? "").Replace('\\', '/').Trim('/').ToLowerInvariant();
        return IsSafePath(path) ? path : throw new FormatException($"unsafe path \"{pk2Path}\"");
    }

    internal static string Hash(ReadOnlySpan<char> text)
    {
        if (text.Length != HashLength)
            throw new FormatException("hash is not 64 hex digits");
        return text.IndexOfAnyExcept("0123456789abcdef") < 0 ? text.ToString() : throw new FormatException("hash is not lower-case hex");
    }
}
