/*
 * Turns the bytes of an option file into a lookup of settings. Decode picks the encoding from the
 * first two bytes, and Parse splits the resulting text into lines and keeps the usable ones. Null
 * input gives an empty text or an empty lookup.
 */
using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>The game's small option files: a key and a value in each line.</summary>
public static class LobbyClientOptions
{
    const int LongestKey = 63, LongestValue = 259;

    static ReadOnlySpan<byte> Utf16Mark => [0xFF, 0xFE];

    public static string Decode(byte[]? bytes) => bytes.AsSpan().StartsWith(Utf16Mark)
        ? Encoding.Unicode.GetString(bytes.AsSpan(Utf16Mark.Length))
        : ZyrText.Latin1.GetString(bytes ?? []);

    /// <summary>Keys have no case; the last line of a key counts.</summary>
    public static Dictionary<string, string> Parse(string? text)
    {
        var options = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var part in (text ?? "").AsSpan().Split('\n'))
        {
            var line = text.AsSpan()[part].Trim();
            var equals = line.IndexOf('=');
            // Below 1 means no equals sign, or one with no key before it.
            if (equals < 1 || line.StartsWith("//"))
                continue;
            var key = line[..equals].TrimEnd();
            var value = Unquoted(line[(equals + 1)..].TrimStart());
            // Too long a key or value drops the line, so an earlier line of that key stands.
            if (key.Length is > 0 and <= LongestKey && value.Length <= LongestValue)
                options[key.ToString()] = value.ToString();
        }
        return options;
    }

    static ReadOnlySpan<char> Unquoted(ReadOnlySpan<char> value)
    {
        // A lone quote stays as it is. "abc" x gives abc, and without a closing quote only the
        // opening one goes.
        if (value is not ['"', _, ..])
            return value;
        value = value[1..];
        return value.IndexOf('"') is >= 0 and var end ? value[..end] : value;
    }
}
