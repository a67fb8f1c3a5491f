/*
 * Reads which packages a published program was built with from its deps.json, and collects their
 * licence texts from the local NuGet folder into LICENSES.txt. Write goes through the libraries;
 * Notices yields each package's own files, or what Declared makes of its nuspec, and then any text
 * listed in Inside. Paths under tools are relative, so it has to run in the project's folder.
 * ReleaseBuild calls it after publishing and before packing, because packing for macOS moves
 * deps.json into the application.
 */
using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace ZyrMobile.Tools;

/// <summary>Gathers the licences of everything that ships with the game into one file; their owners want them passed on.</summary>
static class LicenceNotices
{
    const string FileName = "LICENSES.txt", RuntimePack = "runtimepack.";

    // Native libraries that a package brings without their own licence.
    static readonly Dictionary<string, string> Inside = new() { ["ppy.SDL3-CS"] = "SDL.txt" };

    /// <exception cref="InvalidDataException">A package tells no licence that could be passed on.</exception>
    public static void Write(string folder)
    {
        // An empty NUGET_PACKAGES counts as unset and leads to the folder in the user's profile.
        var packages = Environment.GetEnvironmentVariable("NUGET_PACKAGES") is { Length: > 0 } given ? given
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".nuget", "packages");
        using var made = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "Kestrava.deps.json")));
        var text = new StringBuilder("Kestrava contains the following software of others.\n");
        foreach (var library in made.RootElement.GetProperty("libraries").EnumerateObject())
        {
            // The game's own projects are no packages and have no folder there.
            if (library.Value.GetProperty("type").GetString() == "project")
                continue;
            // Names look like "Some.Package/1.2.3"; anything but exactly two parts stops the
            // release.
            var (name, version) = library.Name.Split('/') is [var first, var second] ? (first, second) : throw new InvalidDataException(library.Name);
            // The .NET runtime is listed with this prefix, but its package folder is named without
            // it.
            if (name.StartsWith(RuntimePack, StringComparison.Ordinal))
                name = name[RuntimePack.Length..];
            text.Append('\n').Append('=', 78).Append($"\n{name} {version}\n").Append('=', 78).Append("\n\n");
            // NuGet names these folders in lower case, which counts on file systems that tell case
            // apart.
            foreach (var notice in Notices(Path.Combine(packages, name.ToLowerInvariant(), version.ToLowerInvariant()), name))
                text.Append(notice.ReplaceLineEndings("\n").Trim()).Append("\n\n");
        }
        // Written only once every package has been gone through, so a missing licence leaves no
        // half-filled file.
        File.WriteAllText(Path.Combine(folder, FileName), text.ToString());
    }

    static IEnumerable<string> Notices(string package, string name)
    {
        // Compared in upper case, so "License.txt" is found too; sorting keeps the order the same
        // on each computer.
        var own = Directory.EnumerateFiles(package).Where(static path => Path.GetFileName(path).ToUpperInvariant() is var file &&
            (file.StartsWith("LICENSE", StringComparison.Ordinal) || file.StartsWith("THIRD-PARTY", StringComparison.Ordinal) || file.StartsWith("THIRDPARTY", StringComparison.Ordinal)))
            .Order(StringComparer.Ordinal).ToList();
        foreach (var path in own)
            yield return File.ReadAllText(path);
        if (own.Count == 0)
            yield return Declared(package, name);
        // Added to the package's own notices, not instead of them.
        if (Inside.TryGetValue(name, out var more))
            yield return File.ReadAllText(Path.Combine("tools", "Release", "Licences", more));
    }

    /// <summary>A package without a file names its licence and its owner instead.</summary>
    static string Declared(string package, string name)
    {
        // Keyed by local name, since the XML namespace differs between nuspec files. An element
        // that is missing gives an empty sequence, not an exception.
        var about = XDocument.Load(Directory.EnumerateFiles(package, "*.nuspec").First()).Descendants().ToLookup(static part => part.Name.LocalName, static part => part.Value.Trim());
        // Compared word by word: "MIT" and "Apache-2.0 OR MIT" pass, "MIT-0" doesn't.
        if (!about["license"].Any(static licence => licence.Split(' ').Contains("MIT")))
            throw new InvalidDataException($"No release: {name} brings no licence text, and its own words are no licence that {nameof(LicenceNotices)} knows");
        var owner = about["copyright"].FirstOrDefault() ?? $"Copyright (c) {about["authors"].First()}";
        return $"{owner}\n\n{File.ReadAllText(Path.Combine("tools", "Release", "Licences", "MIT.txt"))}";
    }
}
