using System.Globalization;
using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

// The map's text lists: a number, further words, then texts in quotes. A line that doesn't fit is
// passed over, and the last line of a number wins.
public static partial class MapFormats
{
    public const int MaxTileGrass = 16;

    static readonly char[] Blanks = [' ', '\t'];

    /// <summary>Object id → path of its model.</summary>
    public static Dictionary<int, string> ParseObjectIfo(byte[]? data)
    {
        var paths = new Dictionary<int, string>();
        foreach (var line in Lines(data))
            if (QuotedParts(line, out var head) is [var path, ..] && Key(head, 1, out var id, out _))
                paths[id] = path;
        return paths;
    }

    /// <summary>Object id → flags; bit 0 keeps an object drawn as long as its region is in view.</summary>
    public static Dictionary<int, uint> ParseObjectIfoFlags(byte[]? data)
    {
        var flags = new Dictionary<int, uint>();
        foreach (var line in Lines(data))
        {
            QuotedParts(line, out var head);
            if (Key(head, 2, out var id, out var word))
                flags[id] = TextCell.TryHex(word, out var bits) ? bits : 0;
        }
        return flags;
    }

    /// <summary>Texture id → terrain texture.</summary>
    public static Dictionary<int, TileInfo> ParseTile2dIfo(byte[]? data)
    {
        var tiles = new Dictionary<int, TileInfo>();
        foreach (var line in Lines(data))
            if (QuotedParts(line, out var head) is [var category, var file, ..] && Key(head, 2, out var id, out var sound))
                tiles[id] = new(TextCell.TryHex(sound, out var number) ? (int)number : 0, category, file, ParseTileGrass(line));
        return tiles;
    }

    /// <summary>Pairs of plant kind and percentage in braces behind the last text of a line.</summary>
    public static TileGrass[]? ParseTileGrass(string line)
    {
        var at = line.LastIndexOf('"');
        if (at < 0)
            return null;

        List<TileGrass>? grass = null;
        while ((grass?.Count ?? 0) < MaxTileGrass)
        {
            var open = line.IndexOf('{', at);
            var close = open < 0 ? -1 : line.IndexOf('}', open);
            if (close < 0)
                break;
            var pair = line[(open + 1)..close].Split(',');
            if (pair.Length != 2 || !Word(pair[0], out var id) || !Word(pair[1], out var percent))
                break;
            (grass ??= []).Add(new(id, percent));
            at = close;
        }
        return grass?.ToArray();

        static bool Word(string text, out int value) =>
            int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value) && value is >= 0 and <= ushort.MaxValue;
    }

    public static IEnumerable<string> Lines(byte[]? data) =>
        data == null ? [] : Encoding.Latin1.GetString(data).Split('\n').Select(line => line.TrimEnd('\r'));

    /// <summary>The texts in quotes of a line, and what stands before the first.</summary>
    public static List<string> QuotedParts(string line, out string head)
    {
        var parts = new List<string>();
        var open = line.IndexOf('"');
        head = open < 0 ? line : line[..open];
        while (open >= 0)
        {
            var close = line.IndexOf('"', open + 1);
            if (close < 0)
                break;
            parts.Add(line[(open + 1)..close]);
            open = line.IndexOf('"', close + 1);
        }
        return parts;
    }

    static bool Key(string head, int words, out int key, out string second)
    {
        var pieces = head.Split(Blanks, StringSplitOptions.RemoveEmptyEntries);
        second = pieces.Length > 1 ? pieces[1] : "";
        key = 0;
        return pieces.Length >= words && int.TryParse(pieces[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out key);
    }
}
