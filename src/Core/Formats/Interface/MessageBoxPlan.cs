namespace ZyrMobile.Formats;

/// <summary>Where the parts of a message box go, in desktop pixels from its top left corner.</summary>
public sealed record MessageBoxPlan
{
    public int Width { get; init; }
    public int Height { get; init; }
    public int TextX { get; init; }
    public int TextY { get; init; }
    public int TextWidth { get; init; }
    public int RowHeight { get; init; }
    public int Rows { get; init; }

    /// <summary>The left edge of each button, the positive one first.</summary>
    public int[] ButtonX { get; init; } = [];

    public int ButtonY { get; init; }

    /// <summary>How far right of the screen's centre the box stands.</summary>
    public int OffsetX { get; init; }

    public int TextHeight => RowHeight * Rows;
}
