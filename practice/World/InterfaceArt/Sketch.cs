using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>
/// A picture made of layers over each other. Its units are the pixels at which the interface shows it;
/// with a larger scale the picture holds more than one pixel for each.
/// </summary>
sealed class Sketch(int width, int height, int scale = 1)
{
    static readonly Vector2 Light = Vector2.Normalize(new(-0.5f, -1));

    readonly Vector4[] pixels = new Vector4[width * scale * height * scale]; // colour times cover, cover

    int Across => width * scale;
    int Down => height * scale;

    public Sketch Fill(Form form, uint color, float cover = 1)
    {
        var tint = Brush.Rgb(color);
        return Fill(form, _ => tint, cover);
    }

    public Sketch Fill(Form form, Func<Vector2, Vector3> paint, float cover = 1) =>
        Lay(at => Math.Clamp(0.5f - form(at) * scale, 0, 1) * cover, paint);

    /// <summary>Colours that run from the top of the sketch's span to its bottom.</summary>
    public Sketch Fade(Form form, float top, uint above, float bottom, uint below, float cover = 1)
    {
        Vector3 first = Brush.Rgb(above), last = Brush.Rgb(below);
        return Fill(form, at => Brush.Mix(first, last, (at.Y - top) / (bottom - top)), cover);
    }

    /// <summary>A soft edge that vanishes at that distance outside the form, or inside it when negative.</summary>
    public Sketch Glow(Form form, uint color, float reach, float cover)
    {
        var tint = Brush.Rgb(color);
        return Lay(at =>
        {
            var away = form(at);
            if (reach < 0)
                return away > 0 ? 0 : cover * Brush.Smooth(reach, 0, away);
            return away < 0 ? cover : cover * (1 - Brush.Smooth(0, reach, away));
        }, _ => tint);
    }

    /// <summary>Light on the edges that face it and shade on the others, as deep as given.</summary>
    public Sketch Emboss(Form form, float depth, float strength)
    {
        const float Step = 0.25f;
        Parallel.For(0, Down, y =>
        {
            for (var x = 0; x < Across; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f) / scale;
                var away = form(at);
                if (away > 0.5f / scale || away < -depth)
                    continue;
                var slope = new Vector2(form(at + new Vector2(Step, 0)) - away, form(at + new Vector2(0, Step)) - away) / Step;
                var light = Vector2.Dot(slope, Light) * strength * (1 + Math.Min(away, 0) / depth);
                ref var pixel = ref pixels[y * Across + x];
                var toward = light > 0 ? new Vector4(pixel.W, pixel.W, pixel.W, pixel.W) : new(0, 0, 0, pixel.W);
                pixel = Vector4.Lerp(pixel, toward, Math.Min(Math.Abs(light), 1));
            }
        });
        return this;
    }

    public Sketch Lay(Func<Vector2, float> cover, Func<Vector2, Vector3> paint)
    {
        Parallel.For(0, Down, y =>
        {
            for (var x = 0; x < Across; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f) / scale;
                var share = cover(at);
                if (share <= 0)
                    continue;
                ref var pixel = ref pixels[y * Across + x];
                pixel = new Vector4(paint(at), 1) * share + pixel * (1 - share);
            }
        });
        return this;
    }

    public RgbaImage Picture() => Cut(0, 0, width, height);

    /// <summary>A part of the picture, measured in units.</summary>
    public RgbaImage Cut(int left, int top, int wide, int high)
    {
        int across = wide * scale, down = high * scale;
        var rgba = new byte[across * down * 4];
        for (var y = 0; y < down; y++)
            for (var x = 0; x < across; x++)
            {
                var pixel = pixels[(top * scale + y) * Across + left * scale + x];
                if (pixel.W <= 0)
                    continue;
                var at = (y * across + x) * 4;
                (rgba[at], rgba[at + 1], rgba[at + 2], rgba[at + 3]) =
                    (Byte(pixel.X / pixel.W), Byte(pixel.Y / pixel.W), Byte(pixel.Z / pixel.W), Byte(pixel.W));
            }
        return new() { Width = across, Height = down, Rgba = rgba };
    }

    /// <summary>Pictures that follow each other in rows, each drawn for its share of the whole motion.</summary>
    public static RgbaImage Sheet(int columns, int rows, int width, int height, int frames, Func<float, Sketch> draw)
    {
        var sheet = new RgbaImage { Width = columns * width, Height = rows * height, Rgba = new byte[columns * rows * width * height * 4] };
        for (var i = 0; i < frames; i++)
        {
            var (cell, place) = (draw(i / (float)frames).Picture(), (i / columns * height * sheet.Width + i % columns * width) * 4);
            for (var y = 0; y < height; y++)
                cell.Rgba.AsSpan(y * width * 4, width * 4).CopyTo(sheet.Rgba.AsSpan(place + y * sheet.Width * 4));
        }
        return sheet;
    }

    static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
