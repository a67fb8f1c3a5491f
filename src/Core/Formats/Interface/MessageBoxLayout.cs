namespace ZyrMobile.Formats;

/// <summary>Sizes the game's message boxes for their texts. Everything is in desktop pixels.</summary>
public static class MessageBoxLayout
{
    // The frame of every box.
    public const int TitleX = 10, TitleY = 11, TitleHeight = 12, DragHeight = 34, TileX = 16, TileY = 40;
    public const int ButtonWidth = 76, ButtonHeight = 24;

    // A notice grows with its text.
    public const int MinWidth = 360, MinHeight = 151, TextLeft = 30, TextTop = 65, WidthAround = 60, HeightAround = 122;
    public const int MaxTextWidth = 600, LineHeight = 23, ButtonFromBottom = 37;

    // A question keeps its width.
    public const int QuestionWidth = 308, QuestionHeight = 144, QuestionTextY = 52, QuestionRowHeight = 18, QuestionRows = 2;
    public const int QuestionYesX = 72, QuestionNoX = 152, QuestionOkX = 112, QuestionButtonY = 99;

    const int MaxRows = 10_000, ButtonGap = 10, QuestionOffsetX = 4;
    const float LeastScale = 0.1f;

    public static MessageBoxPlan Note(int widestRow, int rows, bool twoButtons)
    {
        var textHeight = Math.Max(MinHeight - HeightAround, Math.Clamp(rows, 1, MaxRows) * LineHeight);
        var textWidth = Math.Clamp(widestRow, MinWidth - WidthAround, MaxTextWidth);
        int width = textWidth + WidthAround, height = textHeight + HeightAround;
        return new()
        {
            Width = width,
            Height = height,
            TextX = TextLeft,
            TextY = TextTop,
            TextWidth = textWidth,
            RowHeight = LineHeight,
            Rows = textHeight / LineHeight,
            ButtonX = twoButtons
                ? [width / 2 - ButtonWidth - ButtonGap / 2, width / 2 + ButtonGap / 2]
                : [width / 2 - ButtonWidth / 2],
            ButtonY = height - ButtonFromBottom,
        };
    }

    public static MessageBoxPlan Question(int rows, bool twoButtons)
    {
        rows = Math.Clamp(rows, QuestionRows, MaxRows);
        var more = (rows - QuestionRows) * QuestionRowHeight;
        return new()
        {
            Width = QuestionWidth,
            Height = QuestionHeight + more,
            TextY = QuestionTextY,
            TextWidth = QuestionWidth,
            RowHeight = QuestionRowHeight,
            Rows = rows,
            ButtonX = twoButtons ? [QuestionYesX, QuestionNoX] : [QuestionOkX],
            ButtonY = QuestionButtonY + more,
            OffsetX = QuestionOffsetX,
        };
    }

    /// <summary>The plan with at most so many rows; the same one when it has no more.</summary>
    public static MessageBoxPlan LimitRows(MessageBoxPlan plan, int maxRows)
    {
        ArgumentNullException.ThrowIfNull(plan);
        var rows = Math.Max(1, maxRows);
        if (rows >= plan.Rows)
            return plan;
        var cut = plan.RowHeight * (plan.Rows - rows);
        return plan with { Height = plan.Height - cut, Rows = rows, ButtonY = plan.ButtonY - cut };
    }

    /// <summary>How many rows a box may have to fit into an area of that height.</summary>
    public static int RowsThatFit(MessageBoxPlan? plan, float areaHeight) =>
        plan is { RowHeight: >= 1 } && float.IsFinite(areaHeight)
            ? Math.Max(1, (int)((areaHeight - (plan.Height - plan.TextHeight)) / plan.RowHeight))
            : 1;

    /// <summary>The scale that makes a box fit an area; boxes are never enlarged.</summary>
    public static float FitScale(float boxWidth, float boxHeight, float areaWidth, float areaHeight) =>
        boxWidth > 0 && boxHeight > 0 && areaWidth > 0 && areaHeight > 0
            ? Math.Clamp(Math.Min(areaWidth / boxWidth, areaHeight / boxHeight), LeastScale, 1)
            : 1;
}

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

/// <summary>The kinds of message box, each a section of the message box layouts.</summary>
public enum MessageBoxShape : byte
{
    None = 0,
    Inif = 1,
    Store = 2,
    StoreMoney = 3,
    InsertMsg = 4,
    DivideCount = 5,
    StoreConfirm = 6,
    InsertCouponNumber = 7,
    MentorMatchRegister = 8,
    Simple = 9,
    TaxModify = 10,
    TaxLevy = 11,
    MakeItem = 12,
    MakeItemCancel = 13,
}
