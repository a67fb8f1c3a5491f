using ZyrMobile.App;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;

var options = new HostOptions(GameProgram.Name);
foreach (var argument in args)
    switch (argument)
    {
        case "--phone": options = options with { Phone = true }; break;
        case "--local": options = options with { Local = true }; break;
        default:
            Console.Error.WriteLine($"Unknown option {argument}; there are --phone and --local");
            return 2;
    }

try
{
    GameProgram.UseReleaseSettings();
    using var host = GameProgram.Open(options);
    host.Run();
    return 0;
}
catch (Exception failure) when (failure is PlatformNotSupportedException or GraphicsLostException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(failure.Message);
    Device.ShowFailure(failure.Message);
    return 1;
}
