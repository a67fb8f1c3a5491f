using System.Net.NetworkInformation;
using System.Runtime.Versioning;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Win32;

namespace ZyrMobile.Net;

/// <summary>
/// Fills <see cref="DeviceInfo"/> for this computer. What the system does not tell is replaced by an identifier that is
/// made once and kept, so a login never fails for want of one.
/// </summary>
public static class ZyrDeviceIds
{
    const string MachineSource = "MACHINE", InstallSource = "INSTALL";
    const int MacBytes = 6, LeastMachineId = 16;

    static readonly string[] MachineIdFiles = ["/etc/machine-id", "/var/lib/dbus/machine-id"];

    /// <summary>The network adapter's address, sent with the request for the characters; null when there is none.</summary>
    public static byte[]? Mac { get; private set; }

    /// <summary>Call once at start-up, before the first connection.</summary>
    /// <param name="dataFolder">Where the made identifier is kept.</param>
    public static void Init(string dataFolder) => Init(dataFolder, MachineId());

    internal static void Init(string dataFolder, string? machineId)
    {
        var identifier = PcDeviceInfo.LoadIdentifier(
            Encoding.UTF8.GetBytes(Environment.MachineName), Encoding.UTF8.GetBytes(Environment.UserName),
            Path.Combine(dataFolder, PcDeviceInfo.IdentifierFile), PcDeviceInfo.Random15).ToUpperInvariant();
        // Without a place to keep one, it serves this run only.
        if (identifier.Length == 0)
            identifier = DeviceInfo.MakeIdentifier(RandomNumberGenerator.GetBytes(PcDeviceInfo.RandomBytes));
        Mac = ReadMac();
        DeviceInfo.Identifier = identifier;
        DeviceInfo.OsVersion = Environment.OSVersion.Version.ToString(3);
        DeviceInfo.PcDevice = new(identifier, Mac is null ? "" : BitConverter.ToString(Mac).Replace('-', ':'), DeviceInfo.OsVersion, InstallDate());
        DeviceInfo.Hwid = machineId is null
            ? DeviceInfo.PhoneHwid(InstallSource, identifier)
            : DeviceInfo.PhoneHwid(MachineSource, machineId);
    }

    static string? MachineId()
    {
        try
        {
            var id = OperatingSystem.IsWindows() ? WindowsMachineId()
                : Array.Find(MachineIdFiles, File.Exists) is { } file ? File.ReadAllText(file)
                : null;
            id = id?.Trim();
            return id is { Length: >= LeastMachineId } ? id : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    /// <summary>Computers whose disks were copied from one share its number, so that of the board joins it.</summary>
    [SupportedOSPlatform("windows")]
    static string? WindowsMachineId() =>
        Registry.GetValue(@"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Cryptography", "MachineGuid", null) is string machine
            ? machine + Registry.GetValue(@"HKEY_LOCAL_MACHINE\SYSTEM\HardwareConfig", "LastConfig", null)
            : null;

    /// <summary>When Windows was installed; other systems keep no such date.</summary>
    static string InstallDate()
    {
        try
        {
            return OperatingSystem.IsWindows()
                && Registry.GetValue("HKEY_LOCAL_MACHINE\\SOFTWARE\\Microsoft\\Windows NT\\CurrentVersion", "InstallDate", null) is int seconds
                ? PcDeviceInfo.FormatInstallDate($"{DateTimeOffset.FromUnixTimeSeconds((uint)seconds).LocalDateTime:yyyyMMddHHmmss}")
                : "";
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return "";
        }
    }

    static byte[]? ReadMac()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces()
                .Where(adapter => adapter.NetworkInterfaceType != NetworkInterfaceType.Loopback)
                .OrderByDescending(adapter => adapter.OperationalStatus == OperationalStatus.Up)
                .Select(adapter => adapter.GetPhysicalAddress().GetAddressBytes())
                .FirstOrDefault(mac => mac.Length == MacBytes && mac.Any(part => part != 0));
        }
        catch (NetworkInformationException)
        {
            return null;
        }
    }
}
