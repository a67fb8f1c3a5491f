using SkiaSharp;

namespace ZyrMobile.Engine.Interface;

/// <summary>One font file of the system or the program, with its bold sister if it has one.</summary>
sealed class FontFace
{
    const int LeastBoldWeight = 600;

    // Slant of letters drawn italic without an italic font.
    const float Slant = -0.22f;

    static readonly Dictionary<string, FontFace?> installed = new(StringComparer.OrdinalIgnoreCase);

    readonly SKFont regular;
    readonly SKFont? bold;
    readonly Dictionary<(int Pixels, bool IsBold, bool Emboldens, bool IsItalic), SKFont> sized = [];

    FontFace(SKTypeface regular, SKTypeface? bold = null) => (this.regular, this.bold) = (new(regular), bold == null ? null : new(bold));

    public static FontFace? Installed(string family)
    {
        if (installed.TryGetValue(family, out var known))
            return known;
        var regular = SKFontManager.Default.MatchFamily(family, SKFontStyle.Normal);
        if (regular == null || !regular.FamilyName.Equals(family, StringComparison.OrdinalIgnoreCase))
            return installed[family] = null;
        var bold = SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold);
        return installed[family] = new(regular, bold?.FontWeight >= LeastBoldWeight ? bold : null);
    }

    /// <summary>An installed face that has a character.</summary>
    public static FontFace? With(int codePoint)
    {
        if (SKFontManager.Default.MatchCharacter(codePoint) is not { } match)
            return null;
        var face = Installed(match.FamilyName);
        if (face?.Has(codePoint) != true)
            face = new(match);
        return face.Has(codePoint) ? face : null;
    }

    public static FontFace? Any() => SKTypeface.Default is { } face ? new(face) : null;

    public static FontFace? Load(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        return SKTypeface.FromData(data) is { GlyphCount: > 0 } face ? new(face) : null;
    }

    public bool Has(int codePoint) => regular.GetGlyph(codePoint) > 0;

    /// <summary>The glyph at a size; bold and italic ones are drawn so where there is no font for them.</summary>
    public Glyph Draw(int codePoint, int pixels, bool wantsBold, bool italic)
    {
        var isBold = wantsBold && bold?.GetGlyph(codePoint) > 0;
        var from = isBold ? bold! : regular;
        var key = (pixels, isBold, wantsBold && !isBold, italic);
        if (!sized.TryGetValue(key, out var font))
            sized[key] = font = new(from.Typeface, pixels)
            {
                Embolden = wantsBold && !isBold,
                SkewX = italic ? Slant : 0,
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.Slight,
                Subpixel = false,
            };
        return new(font, from.GetGlyph(codePoint));
    }
}
