using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Release;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Updater;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.App;

/// <summary>The game as a program: its window, and the game in it.</summary>
public static class GameProgram
{
    public const string Name = "Kestrava";

    /// <summary>Gives the game the links and keys that its publisher has set; what is not set stays as it is.</summary>
    public static void UseReleaseSettings()
    {
        using var file = new StreamReader(Carried(ReleaseSettings.FileName));
        var settings = ReleaseSettings.Parse(file.ReadToEnd());
        ZyrServerConfigGate.Sources = [.. settings.Configs.Select(static config => new ZyrServerConfigGate.Source(config.Name, config.Url))];
        ZyrServerConfigGate.PublicKeysB64 = settings.Keys;
        ZyrPlatform.PcDownloadUrl = settings.Page;
        Pk2Archive.IndexKey = settings.ArchiveKey ?? Pk2Archive.IndexKey;
        (PcDeviceInfo.Key, PcDeviceInfo.Iv) = (settings.DeviceKey, settings.DeviceIv);
        if (settings.Files != "")
            UpdateServer.BaseUrl = settings.Files;
        if (Uri.TryCreate(settings.Page, UriKind.Absolute, out var page))
            TitleVersion.Domain = page.Host;
    }

    /// <summary>Opens the window and starts the game in it; the caller runs its frames.</summary>
    /// <exception cref="IOException">The data folder can't be written.</exception>
    /// <exception cref="PlatformNotSupportedException">There is no display or no OpenGL 3.3; the message says which.</exception>
    public static EngineHost Open(HostOptions options)
    {
        EngineHost.Options = options;
        // It counts from its first reader on.
        _ = Clock.Real;
        // Without a place to write, every part of the game would fail in its own way. Several windows may start at the same moment.
        try
        {
            LooseFiles.TryMakeOwnWritable(Device.DataFolder);
            File.Create(Path.Combine(Device.DataFolder, $".writable-{Environment.ProcessId}"), 1, FileOptions.DeleteOnClose).Dispose();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"{Name} can't write into its folder.\n{failure.Message}", failure);
        }
        using var icon = new MemoryStream();
        using (var picture = Carried("icon.png"))
            picture.CopyTo(icon);
        var host = new EngineHost(options with { Icon = icon.ToArray() });
        ReportService.Plug(new ReportFiles(Path.Combine(Device.DataFolder, "reports")), ZyrCrashReports.Configure);
        host.Window.LowMemory += ZyrCrashReports.OnLowMemory;
        EngineHost.Load([ZyrBootClock.BeforeScene], static () => new SceneObject("Game").Add<ZyrGame>(),
            [ZyrFrameClock.Create, ZyrFrameProbe.Create, ZyrPerfMetrics.Create, SoftKeyboardLift.Install]);
        return host;
    }

    /// <summary>A file that the program has inside.</summary>
    static Stream Carried(string name) => typeof(GameProgram).Assembly.GetManifestResourceStream(name)!;
}
