using System.Buffers.Binary;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game;

/// <summary>The drawn pictures of the flag for a place on the map, and of the dots that lead there.</summary>
static class MapFlag
{
    public const int Width = 16, Height = 24;

    const int DotSide = 8;

    static Texture? flag, dot;

    public static Texture Picture => flag is { Gone: false } known ? known : flag = DrawFlag();
    public static Texture Dot => dot is { Gone: false } known ? known : dot = DrawDot();

    // Rows count from the bottom: a pole, and a pennant that is widest in its middle.
    static Texture DrawFlag()
    {
        var pixels = new byte[Width * Height * 4];
        for (var row = 0; row < Height; row++)
        {
            var cloth = row switch { < 12 => -1, <= 16 => 2 * row - 22, <= 22 => 46 - 2 * row, _ => -1 };
            for (var column = 1; column <= 3 + cloth; column++)
                Set(pixels, row * Width + column, column <= 2 ? 0x46280FFF : 0xD72319FF);
        }
        return Texture.From("map flag", Width, Height, pixels);
    }

    static Texture DrawDot()
    {
        var pixels = new byte[DotSide * DotSide * 4];
        for (var i = 0; i < DotSide * DotSide; i++)
        {
            var away = Vector2.Distance(new(i % DotSide + 0.5f, i / DotSide + 0.5f), new(DotSide / 2f));
            Set(pixels, i, away switch { <= 2.6f => 0xF5C442FF, <= 3.6f => 0x462D00E6, _ => 0 });
        }
        return Texture.From("map dot", DotSide, DotSide, pixels);
    }

    static void Set(byte[] pixels, int pixel, uint rgba) => BinaryPrimitives.WriteUInt32BigEndian(pixels.AsSpan(pixel * 4), rgba);
}
