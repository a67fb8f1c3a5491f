using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>A square picture that the program draws itself, at its first use.</summary>
/// <param name="draw">Gives the colours of all pixels, as <see cref="Rgba"/> makes them, the lowest row first.</param>
/// <param name="border">Pixels at all sides that keep their size when the sprite is drawn sliced.</param>
sealed class DrawnSprite(string name, int side, Func<uint[]> draw, float border = 0)
{
    Sprite? sprite;

    /// <param name="pixel">Gives the colour at a column and a row from the bottom.</param>
    public DrawnSprite(string name, int side, Func<int, int, uint> pixel, float border = 0) : this(name, side, () => Draw(side, pixel), border) { }

    public Sprite Sprite => sprite is { Texture.Gone: false } ? sprite : sprite = Make();

    public static uint Rgba(byte red, byte green, byte blue, byte alpha = 255) => (uint)(red | green << 8 | blue << 16 | alpha << 24);

    /// <param name="coverage">How much of the pixel is covered, 0 to 1.</param>
    public static uint White(float coverage) => Rgba(255, 255, 255, (byte)MathF.Round(Math.Clamp(coverage, 0, 1) * 255));

    /// <summary>Draws a sign of the HUD's round buttons with smooth edges.</summary>
    /// <param name="at">Gives the colour at a point from the middle, x to the right and y down, each up to 31; 0 for none.</param>
    public static DrawnSprite Sign(string name, Func<Vector2, uint> at)
    {
        const int side = 128, samples = 4;
        const float units = 62;
        return new(name, side, () =>
        {
            // Most pixels have one colour, and their corners tell, which neighbours share.
            var corners = Draw(side + 1, (x, y) => At(x, y));
            return Draw(side, (column, row) =>
            {
                var lower = corners.AsSpan(row * (side + 1) + column, 2);
                var upper = corners.AsSpan((row + 1) * (side + 1) + column, 2);
                var color = lower[0];
                return color == lower[1] && color == upper[0] && color == upper[1] ? color : Mixed(column, row);
            });
        });

        uint Mixed(int column, int row)
        {
            int hits = 0, red = 0, green = 0, blue = 0;
            for (var i = 0; i < samples * samples; i++)
            {
                if (At(column + (i % samples + 0.5f) / samples, row + (i / samples + 0.5f) / samples) is not (not 0 and var color))
                    continue;
                hits++;
                red += (byte)color;
                green += (byte)(color >> 8);
                blue += (byte)(color >> 16);
            }
            return hits == 0 ? 0 : Rgba((byte)(red / hits), (byte)(green / hits), (byte)(blue / hits), (byte)MathF.Round(hits * 255f / (samples * samples)));
        }

        uint At(float x, float y)
        {
            var point = new Vector2(x, y) * units / side - new Vector2(units / 2);
            return at(point with { Y = -point.Y });
        }
    }

    Sprite Make() => new(Texture.From(name, side, side, MemoryMarshal.AsBytes(draw().AsSpan())), new Margins(border));

    static uint[] Draw(int side, Func<int, int, uint> pixel)
    {
        var pixels = new uint[side * side];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = pixel(i % side, i / side);
        return pixels;
    }
}
