namespace ZyrMobile.Data;

/// <summary>
/// Where the help bubbles of a slot go, in desktop pixels from the screen's top left. What is no number
/// counts as 0, and so do sizes below it.
/// </summary>
public static class SlotBubblePlace
{
    /// <summary>Between the slot and the bubble's text.</summary>
    public const int Gap = 8;

    /// <summary>What must stay free right of a bubble, and below one.</summary>
    public const int RightRoom = 20, BottomRoom = 15;

    /// <summary>How far the bubble's frame reaches around its text.</summary>
    public const int Frame = 8;

    public const int SecondRectExtra = 16;

    /// <summary>The corner of a bubble's frame: right of the slot if there is room, else left of it.</summary>
    public static (float X, float Y) FrameTopLeft(float slotX, float slotY, float slotWidth, float textWidth, float textHeight,
        float screenWidth, float screenHeight)
    {
        (slotX, slotY, slotWidth) = (Finite(slotX), Finite(slotY), Size(slotWidth));
        (textWidth, textHeight, screenWidth, screenHeight) = (Size(textWidth), Size(textHeight), Size(screenWidth), Size(screenHeight));
        var x = slotX + slotWidth + textWidth + RightRoom <= screenWidth ? slotX + slotWidth + Gap : slotX - textWidth - Gap;
        var y = slotY + Gap;
        if (y + textHeight >= screenHeight - BottomRoom)
            y = screenHeight - textHeight - BottomRoom;
        return (x - Frame, y - Frame);
    }

    /// <summary>The span beside which a second bubble goes, so that it covers neither the first nor the slot.</summary>
    public static (float X, float Y, float Width) SecondBubbleRect(float mainX, float mainY, float mainWidth, float slotX, float slotY, float slotWidth) =>
        (Math.Min(Finite(mainX), Finite(slotX)), Math.Min(Finite(mainY), Finite(slotY)), Size(mainWidth) + Size(slotWidth) + SecondRectExtra);

    /// <summary>Whether a slot's menu is too tall for the screen and goes into rows beside the slot.</summary>
    public static bool RowsBeside(float menuHeight, int rows, float screenHeight) => rows > 0 && Size(menuHeight) > Size(screenHeight);

    /// <summary>The left edge of a panel left of a menu, or right of it all where there is no room.</summary>
    public static float RowsPanelLeft(float menuLeft, float rightmost, float width, float screenLeft)
    {
        var left = Finite(menuLeft) - Size(width);
        return left >= Finite(screenLeft) ? left : Math.Max(Finite(menuLeft), Finite(rightmost));
    }

    public static float Finite(float value) => float.IsFinite(value) ? value : 0;

    static float Size(float value) => Math.Max(0, Finite(value));
}
