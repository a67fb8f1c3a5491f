/*
 * Turns two tab-separated tables into lookups from number to picture path: Parse fills both once,
 * and LevelIcon and Icon then only read them.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Pictures of titles, and the icons that the server gives to characters and monsters by number.</summary>
public sealed class BrenxTitleTables
{
    public const string RefVuveFile = RefObjectTable.TextDataDir + @"tavix\refhwan.txt";
    public const string CharacterIconsFile = RefObjectTable.TextDataDir + @"tavix\charactericons.txt";
    public const string DefaultIcon = @"interface\vuve\icon_default.ddj";

    const int MaxRows = 2000, MaxCells = 8;

    readonly Dictionary<int, string> levelIcons = [];
    readonly Dictionary<uint, string> icons = [];

    /// <summary>Of a missing file, the table stays empty.</summary>
    public static BrenxTitleTables Parse(byte[]? refVuve, byte[]? characterIcons)
    {
        var tables = new BrenxTitleTables();
        // Rows without a picture are skipped, so their level gets DefaultIcon; of rows with the
        // same level, the last wins.
        foreach (var row in BrenxTitleText.Rows(refVuve, MaxRows, MaxCells))
            if (row.Length > 1 && row[1].Trim() is { Length: > 0 } picture)
                tables.levelIcons[ItemPointsChat.Atoi(row[0])] = picture;
        // The picture stands in the third cell, relative to the icon folder: "a/b.ddj" is kept as
        // "icon\a\b.ddj".
        foreach (var row in BrenxTitleText.Rows(characterIcons, MaxRows, MaxCells))
            if (row.Length > 2 && row[2].Trim() is { Length: > 0 } picture)
                tables.icons[BrenxTitleText.Id(row[0])] = @"icon\" + picture.Replace('/', '\\');
        return tables;
    }

    public string LevelIcon(int level) => levelIcons.GetValueOrDefault(level, DefaultIcon);
    /// <summary>
    /// Id turns negative numbers into 0, so a row may be stored under 0; it is never handed out.
    /// </summary>
    public string? Icon(uint id) => id == 0 ? null : icons.GetValueOrDefault(id);
}
