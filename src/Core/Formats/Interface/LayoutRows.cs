/*
 * Turns each bracketed row into an IfControl whose values are found by column number and paired by
 * position with a fixed list of keys. InterfaceLayout.Parse comes here when the first line that
 * isn't empty starts with Head. Read keeps the current section and splits the rows, and Control
 * builds the values, using Inner to strip the groups in braces.
 */
namespace ZyrMobile.Formats;

/// <summary>Reads layouts written in rows: a "#section : name" line, then one bracketed row for each control.</summary>
static class LayoutRows
{
    public const string Head = "#section";

    /// <summary>
    /// Column numbers in a row. Least is 17 because columns 0 to 16 must be there, while the
    /// corners in column 17 may be missing.
    /// </summary>
    const int Name = 0, Id = 1, Class = 2, Rect = 5, ClientRect = 6, Style = 7, Text = 8, HAlign = 9, VAlign = 10,
        FontIndex = 11, FirstColor = 12, LastColor = 15, Picture = 16, Corners = 17, Least = 17;

    /// <summary>
    /// Index of "UV_LT" in Keys, where the optional values begin. The order of Keys must match the
    /// indices filled in Control.
    /// </summary>
    const int CornerKey = 10;
    static readonly string[] Keys =
        ["ID", "Rect", "ClientRect", "Style", "Text", "HAlign", "VAlign", "FontIndex", "FontColor", "DDJ", "UV_LT", "UV_RT", "UV_RB", "UV_LB"];

    public static void Read(ActiveLines lines, InterfaceLayout layout)
    {
        var pool = new StringPool();
        var (row, corners) = (new RowFields(), new RowFields());
        IfSection? section = null;
        foreach (var line in lines)
        {
            if (line.StartsWith(Head, StringComparison.OrdinalIgnoreCase))
            {
                var colon = line.IndexOf(':');
                section = layout.AddSection(colon < 0 ? "Create" : pool.Of(line[(colon + 1)..].Trim()));
                continue;
            }
            // Rows ahead of the first section line have nowhere to go and are dropped.
            if (section == null || line is not ['[', .., ']'])
                continue;
            row.Split(line[1..^1]);
            if (row.Count >= Least)
                layout.Add(section, Control(row, corners, pool));
        }
    }

    static IfControl Control(RowFields row, RowFields corners, StringPool pool)
    {
        var parts = 0;
        if (row.Count > Corners)
        {
            corners.Split(Inner(row[Corners]));
            // Corners beyond the four UV keys are ignored.
            parts = Math.Min(corners.Count, Keys.Length - CornerKey);
        }
        // Without corners there are 10 values for the 14 keys; with two corners there are 12,
        // ending at "UV_RT".
        var values = new string[CornerKey + parts];
        values[0] = pool.Of(row[Id]);
        values[1] = pool.Of(Inner(row[Rect]));
        values[2] = pool.Of(Inner(row[ClientRect]));
        values[3] = pool.Of(row[Style]);
        values[4] = pool.Of(row[Text]);
        values[5] = pool.Of(row[HAlign]);
        values[6] = pool.Of(row[VAlign]);
        values[7] = pool.Of(row[FontIndex]);
        values[8] = pool.Of(row.Between(FirstColor, LastColor));
        values[9] = pool.Unescaped(row[Picture]);
        for (var i = 0; i < parts; i++)
            values[CornerKey + i] = pool.Of(Inner(corners[i]));
        return new(pool.Of(row[Name]), pool.Of(row[Class]), Keys, values);
    }

    /// <summary>A group without its braces and blanks. Works in place: the row is read once.</summary>
    static Span<char> Inner(Span<char> group)
    {
        if (group is ['{', .., '}'])
            group = group[1..^1];
        // Moves the kept characters to the front, so "{0, 0, 10}" becomes "0,0,10". This
        // overwrites the field itself, so its old text can't be read afterwards. Tabs stay.
        var length = 0;
        foreach (var each in group)
            if (each != ' ')
                group[length++] = each;
        return group[..length];
    }
}
