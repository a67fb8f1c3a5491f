/*
 * Reads the options and hands the run to one of three places: servers alone if asked for, else a
 * scene if one is named, else the game. The exit code is 2 for unreadable options, 1 for a failure
 * expected here, and otherwise what the chosen run returns.
 */
using ZyrMobile.Engine.Platform;
using ZyrMobile.Practice.Play;

PlayOptions options;
try
{
    options = PlayOptions.Read(args);
}
catch (ArgumentException mistake)
{
    Console.Error.WriteLine($"{mistake.Message}\n\n{PlayOptions.Usage}");
    return 2;
}

if (options.Help)
{
    Console.WriteLine(PlayOptions.Usage);
    Console.WriteLine("\nScenes:");
    foreach (var scene in Named<PlayScene>.All)
        Console.WriteLine($"    {scene.Name,-20} {scene.Shows}");
    Console.WriteLine("\nJourneys:");
    foreach (var journey in Named<Journey>.All)
        Console.WriteLine($"    {journey.Name,-20} {journey.Shows}");
    return 0;
}

try
{
    if (options.Serve)
        return ServeRun.Serve(options);
    return options.Scene != null ? SceneRun.Show(options) : GameRun.Play(options);
}
catch (Exception failure) when (failure is PlatformNotSupportedException or GraphicsLostException or ArgumentException)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
