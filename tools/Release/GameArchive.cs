using System.Buffers.Binary;
using System.Formats.Tar;
using System.IO.Compression;
using System.Text;

namespace ZyrMobile.Tools;

/// <summary>
/// Packs a built game as players of its system expect it: a zip for Windows, a tar.gz for Linux, and one with an
/// application for macOS. The program can be started from it wherever it was packed.
/// </summary>
static class GameArchive
{
    const string Program = "Kestrava";
    const UnixFileMode Readable = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead;
    const UnixFileMode Startable = Readable | UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute;

    /// <param name="page">The publisher's; macOS tells programs apart by a name that is made of its host.</param>
    public static string Write(string folder, string system, string version, Uri page)
    {
        var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(path => (Path: path, Name: Path.GetRelativePath(folder, path).Replace('\\', '/')))
            .OrderBy(static file => file.Name, StringComparer.Ordinal).ToList();
        if (system.StartsWith("win", StringComparison.Ordinal))
            return Zip(folder + ".zip", files);
        var isMac = system.StartsWith("osx", StringComparison.Ordinal);
        var target = folder + ".tar.gz";
        using var tar = new TarWriter(new GZipStream(File.Create(target), CompressionLevel.SmallestSize));
        foreach (var (path, name) in files)
        {
            using var bytes = File.OpenRead(path);
            // What only people read lies beside an application, not in it.
            var isForPeople = isMac && name.EndsWith(".txt", StringComparison.Ordinal) && !name.Contains('/');
            Add(isMac && !isForPeople ? $"{Program}.app/Contents/MacOS/{name}" : name, bytes, name is Program or "createdump");
        }
        if (isMac)
        {
            Add($"{Program}.app/Contents/Info.plist", new MemoryStream(Encoding.UTF8.GetBytes(About(version, page))), false);
            Add($"{Program}.app/Contents/Resources/{Program}.icns", new MemoryStream(Icon(File.ReadAllBytes(Path.Combine("src", "App", "Kestrava.png")))), false);
        }
        return target;

        void Add(string name, Stream bytes, bool starts) =>
            tar.WriteEntry(new PaxTarEntry(TarEntryType.RegularFile, $"{Program}/{name}") { DataStream = bytes, Mode = starts ? Startable : Readable });
    }

    static string Zip(string target, List<(string Path, string Name)> files)
    {
        using var zip = new ZipArchive(File.Create(target), ZipArchiveMode.Create);
        foreach (var (path, name) in files)
            zip.CreateEntryFromFile(path, $"{Program}/{name}", CompressionLevel.SmallestSize);
        return target;
    }

    static string About(string version, Uri page) => $"""
        <?xml version="1.0" encoding="UTF-8"?>
        <!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
        <plist version="1.0">
        <dict>
            <key>CFBundleName</key><string>{Program}</string>
            <key>CFBundleExecutable</key><string>{Program}</string>
            <key>CFBundleIdentifier</key><string>{string.Join('.', page.Host.Split('.').Reverse())}.{Program.ToLowerInvariant()}</string>
            <key>CFBundleIconFile</key><string>{Program}</string>
            <key>CFBundlePackageType</key><string>APPL</string>
            <key>CFBundleVersion</key><string>{version}</string>
            <key>CFBundleShortVersionString</key><string>{version}</string>
            <key>LSMinimumSystemVersion</key><string>13.0</string>
            <key>NSHighResolutionCapable</key><true/>
        </dict>
        </plist>

        """;

    /// <summary>An icon file with one picture of 512 pixels, which the system scales.</summary>
    static byte[] Icon(byte[] png)
    {
        var icon = new byte[16 + png.Length];
        "icns"u8.CopyTo(icon);
        BinaryPrimitives.WriteInt32BigEndian(icon.AsSpan(4), icon.Length);
        "ic09"u8.CopyTo(icon.AsSpan(8));
        BinaryPrimitives.WriteInt32BigEndian(icon.AsSpan(12), 8 + png.Length);
        png.CopyTo(icon, 16);
        return icon;
    }
}
