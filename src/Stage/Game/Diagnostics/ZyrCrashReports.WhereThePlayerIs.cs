using System.Globalization;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What reports of crashes and failures tell about where the player was. Written on the main thread, read wherever a
/// report is made.
/// </summary>
public static partial class ZyrCrashReports
{
    const string Unknown = "?";

    static ZyrConnection? connection;
    static string phase = "boot";
    static string? phaseStep;
    static float x, y, z;
    static string taggedRam = "";

    const long RecentLowMemoryMs = 60_000;

    // When the system warned last, in its own milliseconds; -1 for never. Warnings may come on any thread.
    static long lowMemoryAt = -1;
    static int lowMemoryWarnings;

    public static bool InWorld { get; private set; }

    /// <summary>How often the system has warned that memory runs out.</summary>
    public static int LowMemoryWarnings => Volatile.Read(ref lowMemoryWarnings);

    /// <summary>-1 outside the world.</summary>
    public static int Region { get; private set; } = -1;
    public static string? Zone { get; private set; }

    public static void SetStep(string? step) => SetPhase(phase, step);

    /// <param name="step">What runs within the phase.</param>
    public static void SetPhase(string? next, string? step = null)
    {
        if (string.IsNullOrEmpty(next) || next == phase && step == phaseStep)
            return;
        (phase, phaseStep) = (next, step);
        ReportService.SetTag("phase", phase);
        ReportService.SetTag("phase_step", phaseStep);
    }

    public static void WorldBegan(ZyrConnection? agent, string? character)
    {
        (connection, InWorld) = (agent, true);
        ReportService.SetTag("shard", Known(Preferences.Current.Get(TitleScreen.RecentServerKey, "")));
        ReportService.SetTag("character", Known(character));
        ReportService.SetTag("in_world", "yes");
    }

    public static void WorldEnded()
    {
        (connection, InWorld, Region, Zone) = (null, false, -1, null);
        SetPhase("lobby");
        ReportService.SetTag("in_world", "no");
        ReportService.SetTag("region", null);
        ReportService.SetTag("zone", null);
    }

    /// <summary>Called every frame of the world.</summary>
    public static void SetPlace(int region, float atX, float atY, float atZ, string? zone)
    {
        (x, y, z) = (atX, atY, atZ);
        if (region == Region && zone == Zone)
            return;
        (Region, Zone) = (region, zone);
        ReportService.SetTag("region", region.ToString(CultureInfo.InvariantCulture));
        ReportService.SetTag("zone", Known(zone));
    }

    /// <summary>Keeps the mark for the computer's memory true.</summary>
    public static void SampleMemory()
    {
        var gigabytes = Math.Max(1, (int)Math.Round(Device.MemoryMegabytes / 1024.0)).ToString(CultureInfo.InvariantCulture);
        if (Device.MemoryMegabytes < 1 || gigabytes == taggedRam || !ReportService.IsEnabled)
            return;
        taggedRam = gigabytes;
        ReportService.SetTag("ram_gb", gigabytes);
    }

    public static void OnLowMemory()
    {
        Interlocked.Increment(ref lowMemoryWarnings);
        Interlocked.Exchange(ref lowMemoryAt, Environment.TickCount64);
    }

    /// <param name="low">The system has warned a moment ago.</param>
    static string MemoryText(out bool low)
    {
        const int megabyte = 1 << 20;
        var warned = Interlocked.Read(ref lowMemoryAt);
        var age = warned < 0 ? long.MaxValue : Environment.TickCount64 - warned;
        low = age <= RecentLowMemoryMs;
        return $"ram {Device.MemoryMegabytes} MB, allocated {GC.GetTotalMemory(false) / megabyte} MB, reserved {Environment.WorkingSet / megabyte} MB, " +
            $"low-memory warnings {LowMemoryWarnings}{(warned < 0 ? "" : $", the last {age / 1000} s ago")}";
    }

    static string Known(string? text) => string.IsNullOrEmpty(text) ? Unknown : text;
}
