/*
 * Chooses a publisher's task by the shape of the arguments and returns its result as the exit
 * code: 0 for success, 1 for a failure, 2 for a call it doesn't understand.
 */
using System.Security.Cryptography;
using ZyrMobile.Tools;

// What a publisher does; ./release in the project's folder. docs/PUBLISHING.md tells the order.
try
{
    // An unknown system fails the condition of "build" and so ends in Usage.
    return args switch
    {
        [] => ReleaseBuild.Run(ReleaseBuild.Systems),
        ["build", var system] when ReleaseBuild.Systems.Contains(system) => ReleaseBuild.Run(system),
        ["keys"] => ServerConfigFile.MakeKeys(),
        ["config", var lines] => ServerConfigFile.Sign(lines),
        ["files", var game, var mirror, var version] => GameFiles.Write(game, mirror, version),
        _ => Usage(),
    };
}
catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException or FormatException or CryptographicException)
{
    // Expected failures show their message alone; other exceptions pass through with their stack
    // trace.
    Console.Error.WriteLine(failure.Message);
    return 1;
}

static int Usage()
{
    Console.Error.WriteLine("""
        ./release                          builds the game for all systems with what release.settings says
        ./release build SYSTEM             builds it for one: win-x64, linux-x64, osx-arm64, osx-x64
        ./release keys                     makes the key that signs the server configuration
        ./release config FILE              signs the configuration whose lines FILE has
        ./release files GAME OUT VERSION   turns a game folder into what a download mirror offers
        """);
    // Differs from the 1 of a failed task, so scripts can tell a mistyped call apart.
    return 2;
}
