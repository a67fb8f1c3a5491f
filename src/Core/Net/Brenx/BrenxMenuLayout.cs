using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>
/// Lays out the server's own menu column with the controls of the bar's menu as templates: rows with an icon and a caption,
/// and below a line a row of icons that open web pages. All in desktop pixels.
/// </summary>
public static class BrenxMenuLayout
{
    public const int FrameId = 59, TileId = 62, RowId = 83, NextRowId = 93, LineId = 98, RowAboveLineId = 123, RowBelowLineId = 126;

    /// <summary>Below a row.</summary>
    public const int IconId = 100, LabelId = 200;

    /// <summary>The first of the ids that the column's rows and links have.</summary>
    public const int FirstRowId = 1000, FirstLinkId = 1100;
    public const int MaxRows = 16, MaxLinks = 5;

    /// <summary>How far icons of links lie apart, and the column from the menu.</summary>
    public const int LinkStep = 28, ColumnGap = 2;

    /// <summary>The controls that the column copies.</summary>
    public sealed record Templates(Ui2dtControl Frame, Ui2dtControl Tile, Ui2dtControl Row, Ui2dtControl Icon, Ui2dtControl Label,
        Ui2dtControl NextRow, Ui2dtControl Line, Ui2dtControl RowAboveLine, Ui2dtControl RowBelowLine);

    /// <summary>Null when the menu lacks one of them.</summary>
    public static Templates? Find(IReadOnlyList<Ui2dtControl>? records)
    {
        Ui2dtControl? frame = null, tile = null, row = null, icon = null, label = null, next = null, line = null, above = null, below = null;
        foreach (var record in records ?? [])
            switch (record.ParentId, record.Id)
            {
                case (_, FrameId) when record.Kind == Ui2dtKind.Frame:
                    frame ??= record;
                    break;
                case (FrameId, TileId):
                    tile ??= record;
                    break;
                case (FrameId, RowId):
                    row ??= record;
                    break;
                case (FrameId, NextRowId):
                    next ??= record;
                    break;
                case (FrameId, LineId):
                    line ??= record;
                    break;
                case (FrameId, RowAboveLineId):
                    above ??= record;
                    break;
                case (FrameId, RowBelowLineId):
                    below ??= record;
                    break;
                case (RowId, IconId) when row != null:
                    icon ??= record;
                    break;
                case (RowId, LabelId) when row != null:
                    label ??= record;
                    break;
            }
        return frame is { Width: >= 1 } && tile != null && row is { Height: > 0 } && icon != null && label != null && next?.Y > row.Y &&
            line != null && above != null && below != null
            ? new(frame, tile, row, icon, label, next, line, above, below)
            : null;
    }

    public static bool CanBuild(IReadOnlyList<Ui2dtControl>? records) => Find(records) != null;

    /// <summary>The column's controls; null when there is nothing to show, or nothing to copy.</summary>
    /// <param name="rowIcons">The picture of each row.</param>
    public static List<Ui2dtControl>? Build(IReadOnlyList<Ui2dtControl>? records, IReadOnlyList<string> rowIcons, IReadOnlyList<string> linkIcons)
    {
        int rows = Math.Min(rowIcons.Count, MaxRows), links = Math.Min(linkIcons.Count, MaxLinks);
        if (rows + links == 0 || Find(records) is not { } from)
            return null;

        Ui2dtControl frame = from.Frame.Clone(), tile = from.Tile.Clone();
        var column = new List<Ui2dtControl> { frame, tile };
        var y = from.Row.Y;
        for (var i = 0; i < rows; i++)
        {
            y = from.Row.Y + i * (from.NextRow.Y - from.Row.Y);
            Add(from.Row, FirstRowId + i, FrameId, y);
            AddIcon(FirstRowId + i, rowIcons[i]);
            Add(from.Label, LabelId, FirstRowId + i, y + from.Label.Y - from.Row.Y);
        }
        if (rows > 0)
            y += from.Row.Height;
        if (rows > 0 && links > 0)
        {
            // The line keeps its distance from the rows around it.
            var down = y - (from.RowAboveLine.Y + from.RowAboveLine.Height);
            Add(from.Line, LineId, FrameId, from.Line.Y + down);
            y = from.RowBelowLine.Y + down;
        }
        var left = from.Frame.X + (from.Frame.Width - from.Icon.Width - (links - 1) * LinkStep) / 2;
        for (var i = 0; i < links; i++)
        {
            var x = left + i * LinkStep;
            var link = Add(from.Row, FirstLinkId + i, FrameId, y);
            (link.X, link.Width) = (x - (LinkStep - from.Icon.Width) / 2, LinkStep);
            AddIcon(FirstLinkId + i, linkIcons[i]).X = x;
        }
        if (links > 0)
            y += from.Row.Height;

        frame.Height += y - (from.RowBelowLine.Y + from.RowBelowLine.Height);
        tile.Height = Math.Max(0, tile.Height + frame.Height - from.Frame.Height);
        return column;

        Ui2dtControl Add(Ui2dtControl template, int id, int parent, int top)
        {
            var made = template.Clone();
            (made.Id, made.ParentId, made.Y, made.TextKey) = (id, parent, top, "");
            column.Add(made);
            return made;
        }

        Ui2dtControl AddIcon(int parent, string picture)
        {
            var made = Add(from.Icon, IconId, parent, y + from.Icon.Y - from.Row.Y);
            (made.Picture, made.Picture2) = (picture, "");
            return made;
        }
    }
}
