using System.Diagnostics.CodeAnalysis;
using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Names of single map objects, in small letters.</summary>
public sealed class NavObjectStrings
{
    const int MaxRows = 65536;

    readonly Dictionary<uint, string> names = [];

    public int Count => names.Count;

    public static uint InstanceKey(int uid, int region) => (uint)(region << 16 | uid & 0xFFFF);

    public static NavObjectStrings Parse(byte[]? data) => Parse(data == null ? null : Encoding.ASCII.GetString(data));

    /// <summary>Lines of a hexadecimal key, a blank and a name in quotes; what doesn't fit is passed over.</summary>
    public static NavObjectStrings Parse(string? text)
    {
        var strings = new NavObjectStrings();
        foreach (var line in text?.Split('\n') ?? [])
        {
            if (strings.Count >= MaxRows)
                break;
            var parts = line.TrimEnd('\r').Split('"');
            var blank = parts[0].IndexOf(' ');
            if (parts.Length > 1 && parts[1] != "" && blank >= 0 && TextCell.TryHex(parts[0].AsSpan(0, blank), out var key))
                strings.names[key] = parts[1].ToLowerInvariant();
        }
        return strings;
    }

    public bool TryGetName(uint key, [NotNullWhen(true)] out string? name) => names.TryGetValue(key, out name);
}
