namespace ZyrMobile.Net;

/// <summary>Where the icons stand that call the player to something: in rows from the screen's right edge, below the minimap. Desktop pixels.</summary>
public static class AlarmGuideLayout
{
    public const int IconSize = 40, Step = 42, RowStep = 44, PerRow = 4;

    /// <summary>From the screen's right edge, and from its top in the minimap's own size.</summary>
    public const int ManagerRightInset = 6, ManagerTop = 180;

    /// <param name="x">Left of the column's right edge, so below 0.</param>
    /// <param name="y">Below the column's top.</param>
    public static void Place(int index, out int x, out int y)
    {
        var (row, column) = Math.DivRem(Math.Max(index, 0), PerRow);
        (x, y) = (-Step * (column + 1), RowStep * row);
    }
}
