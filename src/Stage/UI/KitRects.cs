namespace ZyrMobile.Stage.UI;

static class KitRects
{
    /// <summary>Screen pixels of a unit of the canvas that a rectangle stands on; 1 without one.</summary>
    public static float CanvasScale(this UiRect rect) => rect.Owner.GetAbove<Canvas>()?.Scale ?? 1;

    /// <summary>
    /// How far a letter moves the next one in a label of this canvas, in units. Letters take whole pixels of the screen, so
    /// that a line made of several labels has to be measured on the screen it stands on.
    /// </summary>
    /// <param name="size">Of the label, in units.</param>
    public static float LetterWidth(this UiRect rect, int letter, int size, bool bold = false)
    {
        var unit = rect.CanvasScale();
        return ZyrUi.Font.Advance(letter, new TextStyle { Size = size, Scale = unit }.Pixels, bold) / unit;
    }
}
