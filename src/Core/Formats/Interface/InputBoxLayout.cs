/*
 * Holds two fixed sets of positions for a text field box and derives taller ones from them.
 * ForLimit picks a set by the character limit, and WithPromptRows then stretches it for a long
 * prompt. The two sets are shared static instances, which stay as they are because stretching
 * returns a copy.
 */
namespace ZyrMobile.Formats;

/// <summary>Where the parts of a box with a text field go, in desktop pixels from its top left corner.</summary>
public sealed record InputBoxLayout
{
    /// <summary>
    /// Across the box, the edit field (18 to 261) lies within the tile (15 to 264), and that within
    /// the frame (11 to 268), so move or widen the three together.
    /// </summary>
    public static readonly InputBoxLayout Narrow = new()
    {
        Width = 280, Height = 144, DefaultLimit = 40,
        PromptX = 27, PromptY = 47, PromptWidth = 225, PromptHeight = 14,
        FrameX = 11, FrameY = 68, FrameWidth = 257, FrameHeight = 25,
        TileX = 15, TileY = 72, TileWidth = 249, TileHeight = 17,
        EditX = 18, EditY = 70, EditWidth = 243, EditHeight = 20,
        OkX = 55, CancelX = 143, ButtonY = 104,
    };

    public static readonly InputBoxLayout Wide = new()
    {
        Width = 420, Height = 144, DefaultLimit = 64,
        PromptX = 0, PromptY = 48, PromptWidth = 420, PromptHeight = 12,
        FrameX = 9, FrameY = 66, FrameWidth = 400, FrameHeight = 28,
        TileX = 13, TileY = 70, TileWidth = 392, TileHeight = 20,
        EditX = 16, EditY = 68, EditWidth = 386, EditHeight = 20,
        OkX = 128, CancelX = 216, ButtonY = 104,
    };

    /// <summary>
    /// Bounds the growth: at 14 pixels a row, Narrow gains at most 999 * 14 = 13986.
    /// </summary>
    const int MaxPromptRows = 1000;

    public int Width { get; init; }
    public int Height { get; init; }

    /// <summary>The most characters when the caller sets no limit.</summary>
    public int DefaultLimit { get; init; }

    public int PromptX { get; init; }
    public int PromptY { get; init; }
    public int PromptWidth { get; init; }

    /// <summary>Of each row of the prompt.</summary>
    public int PromptHeight { get; init; }

    public int FrameX { get; init; }
    public int FrameY { get; init; }
    public int FrameWidth { get; init; }
    public int FrameHeight { get; init; }
    public int TileX { get; init; }
    public int TileY { get; init; }
    public int TileWidth { get; init; }
    public int TileHeight { get; init; }
    public int EditX { get; init; }
    public int EditY { get; init; }
    public int EditWidth { get; init; }
    public int EditHeight { get; init; }
    public int OkX { get; init; }
    public int CancelX { get; init; }
    public int ButtonY { get; init; }

    /// <summary>
    /// A limit of 40 still gets Narrow and 41 gets Wide; zero and negative limits get Narrow too.
    /// </summary>
    public static InputBoxLayout ForLimit(int limit) => limit > Narrow.DefaultLimit ? Wide : Narrow;

    /// <summary>The same box with room for a prompt of several rows.</summary>
    public InputBoxLayout WithPromptRows(int rows)
    {
        // The first row is already in Height, so only further rows add to it: three rows on Narrow
        // give 2 * 14 = 28, Height 172 and ButtonY 132. Zero or fewer rows add nothing. PromptY
        // stays, since the prompt grows downwards. A second call adds to the first, so start from
        // an unstretched layout.
        var more = (Math.Clamp(rows, 1, MaxPromptRows) - 1) * PromptHeight;
        return this with
        {
            Height = Height + more,
            FrameY = FrameY + more,
            TileY = TileY + more,
            EditY = EditY + more,
            ButtonY = ButtonY + more,
        };
    }
}
