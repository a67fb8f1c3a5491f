using System.Numerics;

namespace ZyrMobile.Data;

/// <summary>A line or picture of a question box, in desktop pixels from the box's top left.</summary>
/// <param name="Align">One of nine anchors in reading order; 0 is the upper left.</param>
/// <param name="Ddj">A picture under the text.</param>
public readonly record struct BoxLine(
    string Text, int X, int Y, int Width, int Height, int Align, string? Ddj, Vector4 Color, int PadLeft, int PadTop, int PadRight, int PadBottom)
{
    public BoxLine(string text, int x, int y, int width, int height, int align, Vector4 color)
        : this(text, x, y, width, height, align, null, color, 0, 0, 0, 0)
    {
    }

    /// <summary>The text has the marks of labels for colours and bold letters.</summary>
    public bool IsRich { get; init; }
}
