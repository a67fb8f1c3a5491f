using System.Buffers;
using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Data;

/// <summary>The settings that the server sends for the client, by key. Never changes once made.</summary>
public sealed partial class ClientSettings
{
    /// <summary>Rows beyond this many distinct keys are dropped.</summary>
    public const int MaxRows = 4096;

    const int MaxFeePercent = 100, MaxFeeDigits = 3;

    static readonly SearchValues<char> HexDigits = SearchValues.Create("0123456789ABCDEFabcdef");

    readonly Dictionary<string, string> rows = new(StringComparer.Ordinal);

    public ClientSettings(IEnumerable<KeyValuePair<string, string?>> rows)
    {
        foreach (var (key, value) in rows)
        {
            if (key is not null)
                Store(this.rows, key, value ?? "");
        }
    }

    public int Count => rows.Count;

    public static Packet Request()
    {
        var packet = new Packet(RequestOpcode);
        packet.WriteUInt8(1);
        return packet;
    }

    public string? GetString(string? key, string? fallback) => Find(key) ?? fallback;

    /// <summary>A value that is there but holds no number counts as 0, not as the fallback.</summary>
    public int GetInt(string? key, int fallback) => Find(key) is { } value ? Integer(value) : fallback;

    public bool GetBool(string? key, bool fallback) => Find(key) is { } value ? IsTrue(value) : fallback;

    public bool IsOn(string? key) => Find(key) is { } value && (Integer(value) != 0 || IsTrue(value));

    /// <summary>A setting with a newer and an older key: the newer one decides wherever it is present.</summary>
    public bool Renamed(string? newKey, string? oldKey) =>
        Find(newKey) is { } value ? Integer(value) == 1 : GetBool(oldKey, false);

    /// <summary>A colour as 0xAARRGGBB, from hexadecimal text; 0 for text that holds none.</summary>
    public static uint HexColor(string? text)
    {
        var rest = AfterSign(text, out var negative);
        if (rest.Length > 2 && rest[0] == '0' && rest[1] is 'x' or 'X' && char.IsAsciiHexDigit(rest[2]))
            rest = rest[2..];
        var end = rest.IndexOfAnyExcept(HexDigits);
        var digits = end < 0 ? rest : rest[..end];
        if (digits.IsEmpty)
            return 0;
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return uint.MaxValue;
        return negative ? unchecked(0 - value) : value;
    }

    /// <summary>A whole percentage; 0 for anything else.</summary>
    public static int FeePercent(string? text)
    {
        var digits = text.AsSpan().Trim(" \t");
        return digits.Length <= MaxFeeDigits
            && int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var value) && value <= MaxFeePercent
                ? value
                : 0;
    }

    internal static bool IsTrue(ReadOnlySpan<char> value) =>
        value is "1" || value.Equals("true", StringComparison.OrdinalIgnoreCase);

    string? Find(string? key) => key is null ? null : rows.GetValueOrDefault(key);

    static void Store(Dictionary<string, string> rows, string key, string value)
    {
        if (rows.Count < MaxRows || rows.ContainsKey(key))
            rows[key] = value;
    }

    /// <summary>The number at the start of a text, 0 when there is none; it stops at the nearest 32-bit number.</summary>
    internal static int Integer(string text)
    {
        long value = 0;
        var digits = AfterSign(text, out var negative);
        foreach (var c in digits)
        {
            if (!char.IsAsciiDigit(c) || value > int.MaxValue)
                break;
            value = value * 10 + (c - '0');
        }
        return (int)Math.Clamp(negative ? -value : value, int.MinValue, int.MaxValue);
    }

    static ReadOnlySpan<char> AfterSign(string? text, out bool negative)
    {
        var rest = text.AsSpan().TrimStart(" \t\n\v\f\r");
        negative = rest.StartsWith("-");
        return negative || rest.StartsWith("+") ? rest[1..] : rest;
    }
}
