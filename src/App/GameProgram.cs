using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.App;

/// <summary>The game as a program: its window, and the game in it.</summary>
public static class GameProgram
{
    public const string Name = "Kestrava";

    /// <summary>Opens the window and starts the game in it; the caller runs its frames.</summary>
    /// <exception cref="PlatformNotSupportedException">There is no display or no OpenGL 3.3; the message says which.</exception>
    public static EngineHost Open(HostOptions options)
    {
        var host = new EngineHost(options);
        ReportService.Plug(new ReportFiles(Path.Combine(Device.DataFolder, "reports")), ZyrCrashReports.Configure);
        EngineHost.Load([ZyrBootClock.BeforeScene], static () => new SceneObject("Game").Add<ZyrGame>(),
            [ZyrFrameClock.Create, ZyrPerfMetrics.Create, SoftKeyboardLift.Install]);
        return host;
    }
}
