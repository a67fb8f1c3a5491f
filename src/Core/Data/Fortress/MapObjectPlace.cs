using System.Globalization;
using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Where a named object of the map stands, and how it is turned.</summary>
/// <param name="Angle">Radians, as in the file.</param>
public readonly record struct MapObjectPlace(Position Position, float Angle)
{
    const int MaxLines = 16_384;

    /// <summary>Reads the list of named objects: numbers, of which some are written as the bits of a float, and a name in quotes.</summary>
    public static Dictionary<string, MapObjectPlace> Read(string? text)
    {
        var places = new Dictionary<string, MapObjectPlace>();
        foreach (var line in (text ?? "").Split('\n').Take(MaxLines))
        {
            var quote = line.IndexOf('"');
            if (quote <= 0)
                continue;
            var end = line.IndexOf('"', quote + 1);
            var name = (end < 0 ? line[(quote + 1)..].TrimEnd('\r') : line[(quote + 1)..end]).ToLowerInvariant();
            var pieces = line[..quote].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (name.Length > 0 && pieces.Length >= 7
                && int.TryParse(pieces[2], CultureInfo.InvariantCulture, out var column) && int.TryParse(pieces[3], CultureInfo.InvariantCulture, out var row)
                && TextCell.HexFloat(pieces[4]) is { } x && TextCell.HexFloat(pieces[5]) is { } y && TextCell.HexFloat(pieces[6]) is { } z)
                places.TryAdd(name, new(new((ushort)((row & 0xFF) << 8 | column & 0xFF), x, y, z), pieces.Length > 7 ? TextCell.HexFloat(pieces[7]) ?? 0 : 0));
        }
        return places;
    }
}
