using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// The identifiers by which the servers tell devices apart, and the messages that carry them.
/// Set once at start-up, before the first connection, and only read afterwards.
/// </summary>
public static class DeviceInfo
{
    public const byte PlatformPc = 0, PlatformPhone = 1;
    public const int HwidLength = 32, IdentifierLength = 41;

    /// <summary>Longest text of the device block.</summary>
    public const int MaxString = 254;
    public const ushort LoginRequestOpcode = 0x123B, LoginRefusalOpcode = 0x123C;
    public const byte LoginRequestVersion = 1;
    public const string OldSharedAndroidId = "9774d56d682e549c";
    public const int MaxRefusal = 512;

    const int IdentifierDash = 24, RandomBytes = 15, FirstRandomBytes = 9, HwidBytes = 16;

    static int hwidError;

    /// <summary>The device's identifier in hexadecimal digits; anything else clears it.</summary>
    public static string? Hwid
    {
        get;
        set => field = IsHwid(value) ? value!.ToUpperInvariant() : null;
    }

    /// <summary>The identifier of this installation.</summary>
    public static string? Identifier
    {
        get;
        set => field = IsIdentifier(value) ? value : null;
    }

    public static string? OsVersion
    {
        get;
        set => field = IsSendable(value) ? value : null;
    }

    /// <summary>Why there is no <see cref="Hwid"/>: 2 asking the system failed, 3 it gave nothing; 0 while there is one.</summary>
    public static int HwidError
    {
        get => Hwid is null ? hwidError : 0;
        set => hwidError = value is >= 1 and <= 3 ? value : 0;
    }

    /// <summary>When set, the device block takes the form of a desktop computer.</summary>
    public static PcDeviceInfo.Values? PcDevice { get; set; }

    public static bool IsHwid(string? text) => text is { Length: HwidLength } && text.All(char.IsAsciiHexDigit);

    public static bool IsIdentifier(string? text) =>
        text is { Length: IdentifierLength } && text[IdentifierDash] == '-'
        && text.Where((_, i) => i != IdentifierDash).All(c => char.IsAsciiDigit(c) || c is >= 'A' and <= 'F');

    public static bool IsSendable(string? text) => text is { Length: <= MaxString } && text.All(c => c is >= ' ' and <= '~');

    /// <summary>Some devices report an id that many others have too.</summary>
    public static bool IsSharedAndroidId(string? id) =>
        !string.IsNullOrEmpty(id) && (id.Equals(OldSharedAndroidId, StringComparison.OrdinalIgnoreCase) || id.All(c => c == '0'));

    public static string MakeIdentifier(byte[]? random15)
    {
        if (random15 is not { Length: RandomBytes })
            throw new ArgumentException("15 bytes", nameof(random15));
        return AsciiHex(Convert.ToBase64String(random15, 0, FirstRandomBytes))
            + "-" + AsciiHex(Convert.ToBase64String(random15, FirstRandomBytes, RandomBytes - FirstRandomBytes));
    }

    /// <summary>The hexadecimal codes of the text's characters.</summary>
    public static string AsciiHex(string text) => Convert.ToHexString(Encoding.Latin1.GetBytes(text));

    public static string PhoneHwid(string source, string value) => Hash16(Encoding.UTF8.GetBytes($"{source}:{value}"));

    /// <summary>The block that follows the character list request, or null without a usable identifier.</summary>
    public static byte[]? ListDevice() => PcDevice is { } pc
        ? PcDeviceInfo.ListDevice(Hwid, pc)
        : ListDevice(PlatformPhone, Hwid, Identifier, "", OsVersion, "");

    public static byte[]? ListDevice(byte platform, string? hwid, string? identifier, string? mac, string? osVersion, string? installDate)
    {
        string[] texts = [identifier ?? "", mac ?? "", osVersion ?? "", installDate ?? ""];
        if (platform > PlatformPhone || !IsHwid(hwid) || !texts.All(IsSendable))
            return null;
        var block = new Packet(0);
        block.WriteUInt16(0);
        block.WriteUInt8Array(Encoding.ASCII.GetBytes(hwid!.ToUpperInvariant()));
        block.WriteUInt8(platform);
        foreach (var text in texts)
            block.WriteAscii(text);
        var bytes = block.GetBytes();
        BinaryPrimitives.WriteUInt16LittleEndian(bytes, (ushort)(bytes.Length - sizeof(ushort)));
        return bytes;
    }

    public static Packet? LoginRequest(string? hwid)
    {
        if (!IsHwid(hwid))
            return null;
        var packet = new Packet(LoginRequestOpcode);
        packet.WriteUInt8(LoginRequestVersion);
        packet.WriteUInt8Array(Encoding.ASCII.GetBytes(hwid!.ToUpperInvariant()));
        return packet;
    }

    /// <summary>Reads why the gateway refuses the login; false when the text is missing or cut short.</summary>
    public static bool TryReadLoginRefusal(Packet? packet, out string? text)
    {
        text = null;
        if (packet is null || !packet.TryReadText(ushort.MaxValue, out var whole, lines: true))
            return false;
        text = whole.Length > MaxRefusal ? whole[..MaxRefusal] : whole;
        return true;
    }

    internal static string Hash16(ReadOnlySpan<byte> bytes) => Convert.ToHexString(SHA256.HashData(bytes).AsSpan(0, HwidBytes));
}
