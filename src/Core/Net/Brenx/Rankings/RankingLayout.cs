using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>How the columns of a ranking share a row, and how its places look. In desktop pixels.</summary>
public static class RankingLayout
{
    /// <summary>Rows that show at a time: of a ranking and of the game points.</summary>
    public const int ListRows = 12, PointRows = 7;

    /// <summary>Where a row's cells begin, and how they stand in their columns.</summary>
    public const int SlotCellX = 66, CellInset = 8, CellNarrower = 16;

    /// <summary>The last column takes what the others leave.</summary>
    public static int[] Widths(int total, IReadOnlyList<RankColumn> columns)
    {
        var widths = new int[Math.Min(columns.Count, RankingTables.MaxColumns)];
        var left = total;
        for (var i = 0; i < widths.Length; i++)
            left -= widths[i] = i == widths.Length - 1 ? left : (int)(total / 100.0 * columns[i].Width);
        return widths;
    }

    /// <summary>Later rows of the table win. Without any, a place is white.</summary>
    /// <param name="icon">Shows in place of the number.</param>
    public static void Style(RankInfo? info, long rank, out uint color, out string? icon)
    {
        (color, icon) = (uint.MaxValue, null);
        if (info == null)
            return;
        foreach (var style in info.Styles)
            if (style.Begin <= rank && rank <= style.End)
                (color, icon) = (style.Color, style.Icon != "" ? style.Icon : icon);
    }

    public static string PageLabel(int page) => (page + 1).ToString(CultureInfo.InvariantCulture);
}
