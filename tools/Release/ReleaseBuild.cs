using System.Diagnostics;
using ZyrMobile.Client;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>Builds the game into out/release, an archive for the players of each system.</summary>
public static class ReleaseBuild
{
    // What ./play and others build meanwhile must not touch what a release is made of.
    static readonly string Workshop = Path.Combine("out", "build");

    public static readonly IReadOnlyList<string> Systems = ["win-x64", "linux-x64", "osx-arm64", "osx-x64"];

    public static int Run(params IReadOnlyList<string> systems)
    {
        var settings = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName));
        var problems = settings.Problems().ToList();
        if (problems.Count > 0)
        {
            Console.Error.WriteLine($"No release: {ReleaseSettings.FileName} is not complete.");
            problems.ForEach(problem => Console.Error.WriteLine("  " + problem));
            return 1;
        }
        if (!File.Exists(GameFiles.Lands))
            Console.WriteLine($"Attention: {GameFiles.Lands} is missing, so walks by themselves may choose goals that can't be reached; ./release files makes it.");
        var home = Path.Combine("out", "release");
        foreach (var system in systems)
        {
            var name = $"Kestrava-{AppVersion.Name(settings.Build)}-{system}";
            var folder = Path.Combine(home, name);
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            Console.WriteLine($"Building for {system}; this takes some minutes ...");
            if (!Publish(system, folder, ahead: true))
            {
                Console.Error.WriteLine($"No release: the build for {system} failed.");
                return 1;
            }
            // Ours turn players' reports into lines of code; those of native libraries are larger than the game.
            foreach (var symbols in Directory.EnumerateFiles(folder, "lib*.pdb"))
                File.Delete(symbols);
            if (File.Exists(GameFiles.Lands))
                File.Copy(GameFiles.Lands, Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "Resources", "AutoPath")).FullName, "landmass"), overwrite: true);
            LicenceNotices.Write(folder);
            File.Copy(Path.Combine("tools", "Release", "README.txt"), Path.Combine(folder, "README.txt"));
            Console.WriteLine(GameArchive.Write(folder, system, AppVersion.Name(settings.Build), new(settings.Page)));
        }
        return 0;
    }

    /// <param name="ahead">
    /// Compiled ahead for the player's processor, in one piece with the runtime's libraries: else each start would spend its
    /// first seconds, and those of the way into the world, on that. Only measurements leave it out.
    /// </param>
    /// <returns>False when that failed; the compiler has told why.</returns>
    public static bool Publish(string system, string folder, bool ahead)
    {
        var compiled = ahead ? "true" : "false";
        // No path of this computer ships.
        using var build = Process.Start("dotnet",
        [
            "publish", "src/App", "-c", "Release", "-r", system, "--self-contained", "-v", "q", "--nologo", "-o", folder, "--artifacts-path", Workshop,
            $"-p:PublishReadyToRun={compiled}", $"-p:PublishReadyToRunComposite={compiled}", $"-p:PathMap={Directory.GetCurrentDirectory()}=/kestrava",
        ]);
        build.WaitForExit();
        return build.ExitCode == 0;
    }
}
