using SkiaSharp;

namespace ZyrMobile.Engine.Interface;

/// <summary>One character of a font at one size: known by its advance, drawn when first shown.</summary>
sealed class Glyph
{
    /// <summary>Empty pixels around each picture, for smooth edges.</summary>
    public const int Rim = 1;

    readonly SKFont? font;
    readonly ushort id;
    readonly int boxSize;
    int generation = -1;

    public static readonly Glyph None = new();

    Glyph() => generation = int.MaxValue;

    public Glyph(SKFont font, ushort id)
    {
        (this.font, this.id) = (font, id);
        Span<float> width = stackalloc float[1];
        Span<SKRect> bounds = stackalloc SKRect[1];
        font.GetGlyphWidths([id], width, bounds);
        // Whole pixels keep every glyph as sharp as the first one.
        Advance = (int)MathF.Round(width[0]);
        if (bounds[0].Width <= 0 || bounds[0].Height <= 0)
        {
            generation = int.MaxValue;
            return;
        }
        Left = (int)MathF.Floor(bounds[0].Left) - Rim;
        Top = -(int)MathF.Floor(bounds[0].Top) + Rim;
        Width = (int)MathF.Ceiling(bounds[0].Right) + Rim - Left;
        Height = (int)MathF.Ceiling(bounds[0].Bottom) + Rim + Top;
    }

    /// <summary>The box that stands for a character no font has.</summary>
    public Glyph(int fontPixels)
    {
        boxSize = Math.Max(4, fontPixels);
        (Width, Height) = (Math.Max(3, boxSize * 5 / 10), Math.Max(4, boxSize * 7 / 10));
        (Left, Top, Advance) = (1, Height, Width + 2);
    }

    public int Advance { get; }

    /// <summary>Size of the picture, and its top left corner from the pen; up is positive.</summary>
    public int Width { get; }
    public int Height { get; }
    public int Left { get; }
    public int Top { get; }
    public int Bottom => Top - Height;

    /// <summary>Drawn over or under the letter before it.</summary>
    public bool IsMark => Advance == 0 && Width > 0;

    /// <summary>Where the picture lies in the atlas.</summary>
    public int X { get; private set; }
    public int Y { get; private set; }

    /// <summary>Draws the picture if it is not there yet; false when there is nothing to show.</summary>
    public bool IsShown(GlyphAtlas atlas)
    {
        if (generation == atlas.Generation)
            return true;
        if (Width == 0 || !atlas.TryPlace(Width, Height, out var x, out var y))
            return false;
        (X, Y, generation) = (x, y, atlas.Generation);
        if (font == null)
            DrawBox(atlas);
        else
            Draw(atlas, font);
        return true;
    }

    unsafe void Draw(GlyphAtlas atlas, SKFont font)
    {
        fixed (byte* pixels = atlas.Pixels)
        {
            var info = new SKImageInfo(Width, Height, SKColorType.Alpha8, SKAlphaType.Premul);
            using var surface = SKSurface.Create(info, (nint)(pixels + Y * GlyphAtlas.Width + X), GlyphAtlas.Width);
            using var builder = new SKTextBlobBuilder();
            builder.AddRun([id], font, new(-Left, Top));
            using var blob = builder.Build();
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            surface.Canvas.DrawText(blob, 0, 0, paint);
            surface.Canvas.Flush();
        }
    }

    void DrawBox(GlyphAtlas atlas)
    {
        for (var row = 0; row < Height; row++)
        {
            var line = atlas.Pixels.AsSpan((Y + row) * GlyphAtlas.Width + X, Width);
            if (row == 0 || row == Height - 1)
                line.Fill(255);
            else
                (line[0], line[^1]) = (255, 255);
        }
    }
}
