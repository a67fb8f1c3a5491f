using System.Runtime.InteropServices;
using ZyrMobile.App;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;

var options = new HostOptions(GameProgram.Name);
foreach (var argument in args)
    switch (argument)
    {
        case "--phone": options = options with { Phone = true }; break;
        case "--local": options = options with { Local = true }; break;
        // macOS adds this to the first start after a download.
        case var added when added.StartsWith("-psn_", StringComparison.Ordinal): break;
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
catch (Exception failure) when (failure.GetBaseException() is DllNotFoundException or BadImageFormatException)
{
    const uint errorIcon = 0x10;
    const string text = "Files of the program are missing or damaged, or this system is too old for them. Unpack the whole archive anew.";
    Console.Error.WriteLine($"{text}\n{failure}");
    // What shows messages elsewhere may be the missing file.
    if (OperatingSystem.IsWindows())
        _ = MessageBox(0, text, GameProgram.Name, errorIcon);
    return 1;
}

[DllImport("user32.dll", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
static extern int MessageBox(nint owner, string text, string title, uint kind);
