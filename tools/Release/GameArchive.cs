using System.Buffers.Binary;
using System.ComponentModel;
using System.Diagnostics;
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
        var isMac = system.StartsWith("osx", StringComparison.Ordinal);
        if (isMac)
            MakeApplication(folder, version, page);
        var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(path => (Path: path, Name: Path.GetRelativePath(folder, path).Replace('\\', '/')))
            .OrderBy(static file => file.Name, StringComparer.Ordinal).ToList();
        if (system.StartsWith("win", StringComparison.Ordinal))
            return Zip(folder + ".zip", files);
        var target = folder + ".tar.gz";
        if (isMac && OperatingSystem.IsMacOS())
        {
            // The system's own packer keeps the seals that stand beside the files' bytes.
            if (!Run("tar", "-czf", target, "-C", folder, "-s", $"/^\\./{Program}/", "."))
                throw new IOException($"{target} could not be packed");
            return target;
        }
        using var tar = new TarWriter(new GZipStream(File.Create(target), CompressionLevel.SmallestSize));
        foreach (var (path, name) in files)
        {
            using var bytes = File.OpenRead(path);
            var starts = Path.GetFileName(name) is Program or "createdump";
            tar.WriteEntry(new PaxTarEntry(TarEntryType.RegularFile, $"{Program}/{name}") { DataStream = bytes, Mode = starts ? Startable : Readable });
        }
        return target;
    }

    /// <summary>Makes an application for macOS of a built program. What only people read stays beside it.</summary>
    static void MakeApplication(string folder, string version, Uri page)
    {
        var built = Directory.GetFileSystemEntries(folder).Where(static path => !path.EndsWith(".txt", StringComparison.Ordinal)).ToList();
        var application = Path.Combine(folder, $"{Program}.app");
        var contents = Path.Combine(application, "Contents");
        var (program, resources) = (Path.Combine(contents, "MacOS"), Path.Combine(contents, "Resources"));
        Directory.CreateDirectory(program);
        foreach (var path in built)
            Directory.Move(path, Path.Combine(program, Path.GetFileName(path)));
        Directory.CreateDirectory(resources);
        File.WriteAllText(Path.Combine(contents, "Info.plist"), About(version, page));
        File.WriteAllBytes(Path.Combine(resources, $"{Program}.icns"), Icon(File.ReadAllBytes(Path.Combine("src", "App", "Kestrava.png"))));
        // The compiler signs the program alone. macOS takes an application for damaged whose other files nothing seals, and the
        // tools that sign on other systems leave .NET's out without a word.
        if (!Run("codesign", "--force", "--deep", "--sign", "-", application))
            Console.WriteLine($"Attention: without codesign, which only a Mac has, macOS will call {Program} damaged. Its README.txt tells players the command that helps.");
    }

    /// <returns>False where there is no such tool, or it failed and has told why.</returns>
    static bool Run(string tool, params IEnumerable<string> arguments)
    {
        try
        {
            using var run = Process.Start(tool, arguments);
            run.WaitForExit();
            return run.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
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
