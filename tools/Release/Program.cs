using System.Diagnostics;
using ZyrMobile.Client;
using ZyrMobile.Release;

// Builds the game for all systems into out/release. Runs in the project's folder.
string[] systems = ["win-x64", "linux-x64", "osx-arm64", "osx-x64"];

var settings = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName));
var problems = settings.Problems().ToList();
if (problems.Count > 0)
{
    Console.Error.WriteLine($"No release: {ReleaseSettings.FileName} is not complete.");
    problems.ForEach(problem => Console.Error.WriteLine("  " + problem));
    return 1;
}
var version = AppVersion.Name(settings.Build);
foreach (var system in systems)
{
    var folder = Path.Combine("out", "release", $"Kestrava-{version}-{system}");
    if (Directory.Exists(folder))
        Directory.Delete(folder, recursive: true);
    // Compiled ahead for the player's processor: else each start would spend its first seconds, and those of the way into the world, on that.
    using var build = Process.Start("dotnet",
        ["publish", "src/App", "-c", "Release", "-r", system, "--self-contained", "-p:PublishReadyToRun=true", "-v", "q", "--nologo", "-o", folder]);
    build.WaitForExit();
    if (build.ExitCode != 0)
    {
        Console.Error.WriteLine($"No release: the build for {system} failed.");
        return 1;
    }
    Console.WriteLine(folder);
}
return 0;
