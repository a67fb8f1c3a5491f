namespace ZyrMobile.Formats;

/// <summary>Reads layouts written in rows: a "#section : name" line, then one bracketed row for each control.</summary>
static class LayoutRows
{
    public const string Head = "#section";

    const int Name = 0, Id = 1, Class = 2, Rect = 5, ClientRect = 6, Style = 7, Text = 8, HAlign = 9, VAlign = 10,
        FontIndex = 11, FirstColor = 12, LastColor = 15, Picture = 16, Corners = 17, Least = 17;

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
            if (section == null || line is not ['[', .., ']'])
                continue;
            row.Split(line[1..^1]);
            if (row.Count >= Least)
                layout.Add(section, Control(row, corners, pool));
        }
    }

    static IfControl Control(RowFields row, RowFields corners, StringPool pool)
    {
        var control = new IfControl { Name = pool.Of(row[Name]), Class = pool.Of(row[Class]) };
        var props = control.Props;
        props["ID"] = pool.Of(row[Id]);
        props["Rect"] = pool.Of(Inner(row[Rect]));
        props["ClientRect"] = pool.Of(Inner(row[ClientRect]));
        props["Style"] = pool.Of(row[Style]);
        props["Text"] = pool.Of(row[Text]);
        props["HAlign"] = pool.Of(row[HAlign]);
        props["VAlign"] = pool.Of(row[VAlign]);
        props["FontIndex"] = pool.Of(row[FontIndex]);
        props["FontColor"] = pool.Of(row.Between(FirstColor, LastColor));
        props["DDJ"] = pool.Unescaped(row[Picture]);
        if (row.Count > Corners)
        {
            corners.Split(Inner(row[Corners]));
            for (var i = 0; i < Math.Min(corners.Count, IfControl.CornerKeys.Length); i++)
                props[IfControl.CornerKeys[i]] = pool.Of(Inner(corners[i]));
        }
        return control;
    }

    /// <summary>A group without its braces and blanks. Works in place: the row is read once.</summary>
    static Span<char> Inner(Span<char> group)
    {
        if (group is ['{', .., '}'])
            group = group[1..^1];
        var length = 0;
        foreach (var each in group)
            if (each != ' ')
                group[length++] = each;
        return group[..length];
    }
}
