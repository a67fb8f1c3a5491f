using System.Security.Cryptography;
using System.Text;

namespace ZyrMobile.Net;

/// <summary>The device block of a desktop computer and the identifier in it.</summary>
public static class PcDeviceInfo
{
    public const string InstallDateQuery = "SELECT InstallDate FROM Win32_OperatingSystem", InstallDateProperty = "InstallDate";
    public const string OsVersionQuery = "SELECT Version FROM Win32_OperatingSystem", OsVersionProperty = "Version";
    public const string IdentifierFile = "VzyrGuardID.dat";

    /// <summary>Base64 characters taken from the enciphered names.</summary>
    public const int ComputerChars = 12, UserChars = 8;

    /// <summary>Longest name in bytes.</summary>
    public const int MaxIdentifierText = 1024;
    public const int KeptReadBytes = 63, RandomBytes = 15, MaxCut = 254;

    const int DateDigits = 14;

    /// <param name="InstallDate">As <see cref="FormatInstallDate"/> gives it.</param>
    public sealed record Values(string? Identifier, string? Mac, string? OsVersion, string? InstallDate);

    public enum IdentifierFrom
    {
        None,
        Names,
        Kept,
        New,
    }

    /// <summary>
    /// Settings of the service: the AES-256 key and the initialisation vector under which names become identifiers.
    /// Without them every identifier is a random one that is kept.
    /// </summary>
    public static byte[]? Key { get; set; }
    public static byte[]? Iv { get; set; }

    public static byte[]? ListDevice(string? hwid, Values? values) => values is null
        ? null
        : DeviceInfo.ListDevice(DeviceInfo.PlatformPc, hwid,
            Cut(values.Identifier), Cut(values.Mac), Cut(values.OsVersion), Cut(values.InstallDate));

    public static string LoadIdentifier(byte[]? computer, byte[]? user, string? keptFile, Func<byte[]?>? random) =>
        LoadIdentifier(computer, user, keptFile, random, out _);

    /// <summary>From the names, else the kept one, else a new one, which is kept. Empty when none can be had; never throws.</summary>
    public static string LoadIdentifier(
        byte[]? computer, byte[]? user, string? keptFile, Func<byte[]?>? random, out IdentifierFrom from)
    {
        from = IdentifierFrom.None;
        try
        {
            if (FromNames(computer, user) is { } named)
            {
                from = IdentifierFrom.Names;
                return named;
            }
            if (string.IsNullOrEmpty(keptFile))
                return "";
            if (ReadKept(keptFile) is { } kept)
            {
                from = IdentifierFrom.Kept;
                return kept;
            }
            if (random?.Invoke() is not { Length: RandomBytes } bytes)
                return "";
            var made = DeviceInfo.MakeIdentifier(bytes);
            WriteKept(keptFile, made);
            from = IdentifierFrom.New;
            return made;
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            from = IdentifierFrom.None;
            return "";
        }
    }

    public static string? FromNames(byte[]? computer, byte[]? user)
    {
        if (computer is null || user is null)
            return null;
        var first = IdentifierPart(computer, ComputerChars);
        var second = IdentifierPart(user, UserChars);
        return first.Length > 0 && second.Length > 0 ? $"{first}-{second}" : null;
    }

    public static string IdentifierPart(byte[]? name, int count)
    {
        if (name is not { Length: > 0 and <= MaxIdentifierText } || count < 0 || Key is not { } key || Iv is not { } iv)
            return "";
        using var aes = Aes.Create();
        aes.Key = key;
        var text = Convert.ToBase64String(aes.EncryptCbc(name, iv));
        return text.Length >= count ? AsciiHex(text, count) : "";
    }

    public static string? ParseKept(byte[]? bytes)
    {
        if (bytes is null)
            return null;
        var text = Ansi(PcHardwareId.Trim(bytes.AsSpan(0, Math.Min(bytes.Length, KeptReadBytes)).ToArray()));
        return IsKept(text) ? text : null;
    }

    public static bool IsKept(string? text) => DeviceInfo.IsIdentifier(text?.ToUpperInvariant());

    public static byte[]? Random15()
    {
        try
        {
            return RandomNumberGenerator.GetBytes(RandomBytes);
        }
        catch (CryptographicException)
        {
            return null;
        }
    }

    /// <summary>A management date and time, whose first 14 digits count, as year-month-day hour:minute:second.</summary>
    public static string FormatInstallDate(string? cim) =>
        cim is { Length: >= DateDigits } && cim.AsSpan(0, DateDigits).IndexOfAnyExceptInRange('0', '9') < 0
            ? $"{cim[..4]}-{cim[4..6]}-{cim[6..8]} {cim[8..10]}:{cim[10..12]}:{cim[12..14]}"
            : "";

    public static string Cut(string? text) => text is null ? "" : text.Length > MaxCut ? text[..MaxCut] : text;

    public static string Ansi(byte[]? bytes) => Encoding.Latin1.GetString(bytes ?? []);

    public static string AsciiHex(string text, int count) => DeviceInfo.AsciiHex(text[..count]);

    public static string Short(string? text, int n) =>
        string.IsNullOrEmpty(text) ? "-" : text[..Math.Min(n, text.Length)];

    static string? ReadKept(string path)
    {
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            var bytes = new byte[KeptReadBytes];
            var count = file.ReadAtLeast(bytes, KeptReadBytes, throwOnEndOfStream: false);
            return ParseKept(bytes[..count]);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    // An identifier that cannot be kept still serves this run.
    static void WriteKept(string path, string identifier)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, identifier, Encoding.ASCII);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
        }
    }
}
