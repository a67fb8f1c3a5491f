namespace ZyrMobile.Data;

/// <summary>One line of a tooltip.</summary>
/// <param name="Color">ARGB; all bits set is white.</param>
/// <param name="Icon">Path of a picture shown beside the line.</param>
public readonly record struct TooltipLine(string Text, uint Color, bool Bold, string? Icon)
{
    public TooltipLine(string text, uint color) : this(text, color, false, null)
    {
    }

    public TooltipLine(string text, uint color, bool bold) : this(text, color, bold, null)
    {
    }
}
