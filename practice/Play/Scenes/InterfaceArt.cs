using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Pictures and plain pieces for the interface's test scenes, made in code.</summary>
static class InterfaceArt
{
    public static readonly Vector4 Ground = Rgb(0x14171f), Panel = Rgb(0x1f2430), Line = Rgb(0x8a7344),
        Gold = Rgb(0xf2d17a), Pale = Rgb(0xe6e8ee), Dim = Rgb(0x9aa3b5);

    public static Vector4 Rgb(int rgb) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, 1);

    /// <summary>A rounded box of 32 x 32 pixels that can be sliced.</summary>
    public static Sprite Box(string name, Vector4 top, Vector4 bottom, Vector4 rim)
    {
        const int size = 32, radius = 6;
        return new(Paint(name, size, size, (x, y) =>
        {
            Vector2 inner = new(Math.Clamp(x, radius, size - radius), Math.Clamp(y, radius, size - radius));
            var outside = Vector2.Distance(new(x, y), inner) - radius;
            var fill = Vector4.Lerp(bottom, top, y / size);
            return Vector4.Lerp(fill, rim, Math.Clamp(outside + 2, 0, 1)) with { W = Math.Clamp(0.5f - outside, 0, 1) };
        }), new Margins(8));
    }

    /// <summary>A picture whose sides can be told apart: a hill under a sun, the sun at the right.</summary>
    public static Texture Landscape() => Paint("landscape", 64, 64, static (x, y) =>
    {
        var sky = Vector4.Lerp(Rgb(0xf0b070), Rgb(0x3a5a9a), y / 64);
        var sun = Math.Clamp(9.5f - Vector2.Distance(new(x, y), new(46, 44)), 0, 1);
        var hill = Math.Clamp(16 + 10 * MathF.Sin(x / 9) - y + 0.5f, 0, 1);
        return Vector4.Lerp(Vector4.Lerp(sky, Rgb(0xfff2c0), sun), Rgb(0x2f5a3a), hill);
    });

    /// <param name="colour">Gives a pixel's colour from its middle, counted from the bottom left.</param>
    public static Texture Paint(string name, int width, int height, Func<float, float, Vector4> colour)
    {
        var bytes = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            var c = Vector4.Clamp(colour(i % width + 0.5f, i / width + 0.5f), Vector4.Zero, Vector4.One) * 255;
            (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = ((byte)c.X, (byte)c.Y, (byte)c.Z, (byte)c.W);
        }
        return Texture.From(name, width, height, bytes);
    }

    public static UiRect Canvas(Vector4 ground)
    {
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var back = UiRect.New("Ground", canvas);
        back.Fill();
        back.Owner.Add<Picture>(picture => picture.Color = ground);
        return canvas;
    }

    /// <summary>Places a child by its distance from the parent's top left corner.</summary>
    public static UiRect At(UiRect parent, string name, float x, float y, float width, float height)
    {
        var rect = UiRect.New(name, parent);
        rect.Hang(new(0, 1), new(x, -y), new(width, height));
        return rect;
    }

    public static Label Text(UiRect rect, string text, int size, Vector4 colour, Alignment alignment = Alignment.MiddleLeft) =>
        rect.Owner.Add<Label>(label =>
        {
            (label.Text, label.Size, label.Color, label.Alignment) = (text, size, colour, alignment);
            (label.Wrap, label.TakesTouches) = (false, false);
        });
}
