using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;
using SDL;

namespace ZyrMobile.Engine.Platform;

public enum Reachability { None, Carrier, Local }

/// <param name="Level">0 to 1.</param>
/// <param name="Charges">It is being charged, or full at the mains.</param>
public readonly record struct Battery(float Level, bool Charges);

/// <summary>What the program may know about the computer that it runs on.</summary>
public static partial class Device
{
    const double LookAgainSeconds = 2, BatterySeconds = 60;

    static Reachability reachability;

    /// <summary>The system tells of changes on a thread of its own, maybe while the main thread looks.</summary>
    static volatile bool isOld = true;
    static long lookedAt;
    static Battery? battery;
    static double batteryDue;

    static Device() => NetworkChange.NetworkAddressChanged += static (_, _) => isOld = true;

    /// <summary>What the program remembers lives here; other programs and users don't look into it.</summary>
    public static string DataFolder => Folder(EngineHost.Options.DataFolder ??
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            EngineHost.Options.Title));

    /// <summary>For files that can be made again; the player may empty it.</summary>
    public static string CacheFolder => Folder(Path.Combine(DataFolder, "cache"));

    public static string Version { get; } =
        (Assembly.GetEntryAssembly() ?? typeof(Device).Assembly).GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "0.0.0";

    public static string System { get; } = RuntimeInformation.OSDescription;
    public static string Model { get; } = $"{RuntimeInformation.OSArchitecture} computer, {Environment.ProcessorCount} cores";

    public static int MemoryMegabytes { get; } = SDL3.SDL_GetSystemRAM();

    /// <summary>The way to the network, kept until it changes: cheap to ask every frame.</summary>
    public static Reachability Reachability
    {
        get
        {
            // Not every system tells when a cable is plugged in again.
            if (isOld || reachability == Reachability.None && Stopwatch.GetElapsedTime(lookedAt).TotalSeconds > LookAgainSeconds)
            {
                isOld = false;
                (reachability, lookedAt) = (LookForNetwork(), Stopwatch.GetTimestamp());
            }
            return reachability;
        }
    }

    /// <summary>Null for computers without one. Kept for a minute: Linux asks another program for it, and waits.</summary>
    public static Battery? Battery
    {
        get
        {
            if (Clock.Real >= batteryDue)
                (battery, batteryDue) = (LookForBattery(), Clock.Real + BatterySeconds);
            return battery;
        }
    }

    /// <summary>Free bytes for files in a folder, or -1 where the system does not tell.</summary>
    public static long FreeBytes(string folder)
    {
        // A drive's letter tells nothing of a folder that the player has moved to another drive, with a link in its place.
        if (OperatingSystem.IsWindows() && GetDiskFreeSpaceEx(Path.GetFullPath(folder), out var free, 0, 0))
            return free;
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return -1;
        }
    }

    /// <summary>Shows a web page in the player's browser. A program without a window has no player: it only logs the address.</summary>
    /// <returns>False for anything but a whole http or https address, and where no browser opens.</returns>
    public static bool OpenLink(string address)
    {
        var isPage = Uri.TryCreate(address, UriKind.Absolute, out var link) && (link.Scheme == Uri.UriSchemeHttp || link.Scheme == Uri.UriSchemeHttps);
        if (isPage && EngineHost.Options.Headless)
        {
            Log.Info($"[ZyrMobile] web page: {link!.AbsoluteUri}");
            return true;
        }
        if (isPage && SDL3.SDL_OpenURL(link!.AbsoluteUri))
            return true;
        Log.Warning($"[ZyrMobile] no app opens {address}");
        return false;
    }

    /// <summary>Tells someone who may not see a console why the program can't go on.</summary>
    public static unsafe void ShowFailure(string text) =>
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, EngineHost.Options.Title, text, null);

    static string Folder(string path)
    {
        const UnixFileMode ownerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        return (OperatingSystem.IsWindows() ? Directory.CreateDirectory(path) : Directory.CreateDirectory(path, ownerOnly)).FullName;
    }

    static unsafe Battery? LookForBattery()
    {
        int seconds, percent;
        var state = SDL3.SDL_GetPowerInfo(&seconds, &percent);
        return percent is < 0 or > 100 || state is SDL_PowerState.SDL_POWERSTATE_NO_BATTERY or SDL_PowerState.SDL_POWERSTATE_ERROR
            ? null
            : new(percent / 100f, state is SDL_PowerState.SDL_POWERSTATE_CHARGING or SDL_PowerState.SDL_POWERSTATE_CHARGED);
    }

    static Reachability LookForNetwork()
    {
        try
        {
            // A machine that has no way out at all still reaches servers of its own.
            var ways = NetworkInterface.GetAllNetworkInterfaces().Where(static way => way.NetworkInterfaceType != NetworkInterfaceType.Loopback).ToList();
            if (ways.Count == 0 || EngineHost.Options.Local)
                return Reachability.Local;
            ways.RemoveAll(static way => way.OperationalStatus is not (OperationalStatus.Up or OperationalStatus.Unknown));
            return ways.Count == 0 ? Reachability.None
                : ways.TrueForAll(static way => way.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2) ? Reachability.Carrier
                : Reachability.Local;
        }
        catch (NetworkInformationException)
        {
            return Reachability.Local; // Unknown: connecting will tell.
        }
    }

    [LibraryImport("kernel32", EntryPoint = "GetDiskFreeSpaceExW", StringMarshalling = StringMarshalling.Utf16)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetDiskFreeSpaceEx(string folder, out long free, nint size, nint freeForAll);
}
