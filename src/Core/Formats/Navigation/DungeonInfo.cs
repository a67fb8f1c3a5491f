using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>The list of dungeons.</summary>
public static class DungeonInfo
{
    /// <summary>Region id without its dungeon bit → path of the dungeon's file.</summary>
    public static Dictionary<int, string> Parse(string? text)
    {
        var paths = new Dictionary<int, string>();
        foreach (var line in text?.Split('\n') ?? [])
            if (line.Trim().Split('\t') is [var used, var id, var path, ..] && used.Trim() == "1"
                && int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var dungeon))
                paths[dungeon] = path.Trim().Trim('"');
        return paths;
    }
}
