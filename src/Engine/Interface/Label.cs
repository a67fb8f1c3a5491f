using System.Numerics;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Engine.Interface;

/// <summary>Shows a text in its rectangle.</summary>
public class Label : Graphic
{
    // Beyond this nobody reads; it keeps one text from filling the buffers of all others.
    const int MostQuads = 1 << 14;

    const int FewLetters = 32;

    static readonly TextGenerator measure = new(256);

    readonly TextGenerator layout = new();
    // Null while nobody has asked for what was written.
    string? text = "";
    char[] written = [];
    int length;
    Font font = Font.Default;
    int size = 14, smallestSize;
    bool bold, italic, richText, wrap = true, cutsHeight;
    float lineSpacing = 1;
    Alignment alignment;

    // A text, or what was written.
    object? laidOut;
    TextStyle laidOutStyle;
    Area laidOutArea;

    // Layout groups ask again and again.
    float knownScale, knownWidth = float.NaN;
    (float Width, float Height) knownHeight = (float.NaN, 0);

    /// <summary>Null counts as empty.</summary>
    public string Text
    {
        get => text ??= new(written, 0, length);
        set
        {
            value ??= "";
            if (Letters.SequenceEqual(value))
                return;
            text = value;
            TextChanged();
        }
    }

    /// <summary>Changes <see cref="Text"/> without making a string. For numbers, which may change in every frame: letters stay in their order.</summary>
    public void Write(ReadOnlySpan<char> letters)
    {
        if (Letters.SequenceEqual(letters))
            return;
        if (written.Length < letters.Length)
            written = new char[Math.Max(letters.Length, FewLetters)];
        letters.CopyTo(written);
        (text, length) = (null, letters.Length);
        TextChanged();
    }

    public void Write(ref DefaultInterpolatedStringHandler letters)
    {
        Write(letters.Text);
        letters.Clear();
    }

    public Font Font { get => font; set => Set(ref font, value); }

    /// <summary>In units.</summary>
    public int Size { get => size; set => Set(ref size, Math.Clamp(value, 1, 1000)); }

    /// <summary>When above 0, the text shrinks down to this size until it fits.</summary>
    public int SmallestSize { get => smallestSize; set => Set(ref smallestSize, value); }
    public bool Bold { get => bold; set => Set(ref bold, value); }
    public bool Italic { get => italic; set => Set(ref italic, value); }

    /// <summary>Whether &lt;color=#RRGGBB&gt; and &lt;b&gt; are read as marks.</summary>
    public bool RichText { get => richText; set => Set(ref richText, value); }

    /// <summary>Lines end at the right edge; otherwise they run past it.</summary>
    public bool Wrap { get => wrap; set => Set(ref wrap, value); }

    /// <summary>Lines below the bottom edge are left out; otherwise they run past it.</summary>
    public bool CutsHeight { get => cutsHeight; set => Set(ref cutsHeight, value); }
    public float LineSpacing { get => lineSpacing; set => Set(ref lineSpacing, float.IsFinite(value) ? value : 1); }
    public Alignment Alignment { get => alignment; set => Set(ref alignment, value); }

    /// <summary>The label's settings, to lay out other texts like its own.</summary>
    public TextStyle Style => new(font, size)
    {
        Bold = bold, Italic = italic, RichText = richText, Alignment = alignment, Wrap = wrap, CutsHeight = cutsHeight,
        LineSpacing = lineSpacing, SmallestSize = smallestSize, Scale = Canvas?.Scale ?? 1,
    };

    /// <summary>The size the text takes when no edge stops it, rounded up to whole units.</summary>
    public Vector2 PreferredSize => new(PreferredWidth, PreferredHeight);

    public float PreferredWidth
    {
        get
        {
            CheckKnown();
            if (float.IsNaN(knownWidth))
            {
                measure.Layout(Drawn(Text, wraps: false), Style with { Wrap = false, CutsHeight = false, SmallestSize = 0 }, default);
                knownWidth = MathF.Ceiling(measure.Extent.X - 0.01f);
            }
            return knownWidth;
        }
    }

    /// <summary>The height the text takes at the present width.</summary>
    public float PreferredHeight
    {
        get
        {
            CheckKnown();
            var width = Rect.Size.X;
            if (knownHeight.Width != width)
            {
                measure.Layout(Drawn(Text, wrap), Style with { CutsHeight = false, SmallestSize = 0 }, new(0, 0, width, 0));
                knownHeight = (width, MathF.Ceiling(measure.Extent.Y - 0.01f));
            }
            return knownHeight.Height;
        }
    }

    /// <summary>Whether an underlined letter is at a point of the screen.</summary>
    public bool IsUnderlinedAt(Vector2 screenPoint) => Laid.CharacterAt(Rect.ToLocal(screenPoint)) is >= 0 and var at && Laid.Cells[at].IsUnderlined;

    /// <summary>How the text is laid out now.</summary>
    public TextGenerator Laid
    {
        get
        {
            var (style, area) = (Style, Rect.Area);
            var shown = text == null ? null : Drawn(text, wrap);
            if (!ReferenceEquals(shown ?? (object)written, laidOut) || style != laidOutStyle || area != laidOutArea)
            {
                layout.Layout(shown ?? Letters, style, area);
                (laidOut, laidOutStyle, laidOutArea) = (shown ?? (object)written, style, area);
            }
            return layout;
        }
    }

    /// <summary>What is drawn for a text: a place for putting scripts into their visual order.</summary>
    /// <param name="wraps">Whether lines end at the right edge; they don't while the whole width is measured.</param>
    protected virtual string Drawn(string text, bool wraps) => text;

    /// <summary>Where a place between the text's characters is among the drawn ones, and the way back.</summary>
    protected internal virtual int ToDrawn(int place) => place;
    protected internal virtual int FromDrawn(int place) => place;
    /// <summary>Where a character of the text is among the drawn ones.</summary>
    protected internal virtual int DrawnAt(int character) => character;

    /// <summary>Says that <see cref="Drawn"/> may give something else than before.</summary>
    protected void TextChanged()
    {
        (laidOut, knownScale) = (null, 0);
        MarkMesh();
        Layout.Changed(Rect);
    }

    protected internal override LayoutSize Wishes(int axis) => new(0, axis == 0 ? PreferredWidth : PreferredHeight, 0);

    protected override void Build(UiMesh mesh)
    {
        mesh.IsText = true;
        if (Letters.IsEmpty)
            return;
        var laid = Laid;
        ref readonly var world = ref Rect.World;
        var across = new Vector2(world.M11, world.M12).Length();
        if (across <= 0)
            return;
        // Inside a window that is scaled itself, letters are drawn at their real size, too.
        var ratio = across / laidOutStyle.Scale;
        if (Math.Abs(ratio - 1) < 1e-3f)
            ratio = 1;
        var pixels = ratio == 1 ? laid.Pixels : PixelsFor(ratio, laid.Pixels);
        var regular = font.Sized(pixels, false, italic);
        var heavy = font.Sized(pixels, true, italic);
        var atlas = GlyphAtlas.Shared;
        var unit = 1 / across;
        // Pictures of the largest letters are stretched.
        var stretch = Math.Max(1, pixels / (float)(heavy.Key >> 2));
        var area = Rect.Area;
        var corner = Canvas.Snap(Rect, new(area.Left, area.Top, 0, 0)).Min;
        var (bottom, top) = VisibleHeights(world);
        var color = PackedColor;
        var cells = laid.Cells;
        var rows = laid.Rows;
        for (var r = 0; r < rows.Length; r++)
        {
            ref readonly var row = ref rows[r];
            var baseline = corner.Y - MathF.Round((row.Top + Font.Baseline(laid.Pixels)) * ratio) * unit;
            if (baseline - row.Height * ratio * unit > top || baseline + row.Height * ratio * unit < bottom)
                continue;
            var end = r + 1 < rows.Length ? rows[r + 1].Start : cells.Length;
            var (pen, gaps, growth) = ratio == 1 ? default : Fit(cells[row.Start..end], row, ratio, stretch, regular, heavy);
            var (gap, before) = (0, 0);
            for (var i = row.Start; i < end && mesh.Quads < MostQuads; i++)
            {
                ref readonly var cell = ref cells[i];
                if (cell.Code == 0 || cell.Code == '\n')
                    continue;
                var glyph = (cell.IsBold ? heavy : regular).Of(cell.Code);
                var (at, advance) = ((float)row.Left + cell.X, (float)cell.Advance);
                if (ratio != 1)
                {
                    if (BeginsWord(ref before, cell))
                        gap++;
                    (at, advance) = (pen + growth * gap / Math.Max(gaps, 1), Advance(cell, glyph, ratio, stretch));
                    pen += advance;
                }
                if (!glyph.IsShown(atlas))
                    continue;
                var left = corner.X + (at + glyph.Left * stretch) * unit;
                var upper = baseline + (glyph.Top * stretch + MathF.Round(cell.Lift * ratio)) * unit;
                var (width, height) = (glyph.Width * stretch * unit, glyph.Height * stretch * unit);
                var its = cell.Color == 0 ? color : Marked(cell.Color, color);
                mesh.Add(new(left, upper - height, width, height), new(glyph.X, glyph.Y + glyph.Height, glyph.Width, -glyph.Height), its);
                if (cell.IsUnderlined && regular.Of('_') is var line && line.IsShown(atlas))
                {
                    // Its middle, stretched from pen to pen, so that neighbours touch.
                    var (from, to) = (corner.X + at * unit, corner.X + (at + advance) * unit);
                    var thick = line.Height * stretch * unit;
                    mesh.Add(new(from, baseline + line.Top * stretch * unit - thick, to - from, thick),
                        new(line.X + line.Width / 2f, line.Y + line.Height, 0, -line.Height), its);
                }
            }
        }
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (Label)source;
        (text, font, size, smallestSize, bold, italic) = (from.Text, from.font, from.size, from.smallestSize, from.bold, from.italic);
        (richText, wrap, cutsHeight, lineSpacing, alignment) = (from.richText, from.wrap, from.cutsHeight, from.lineSpacing, from.alignment);
    }

    /// <summary>The size nearest to a share of another one whose letters take hardly more than that share of its room.</summary>
    int PixelsFor(float ratio, int whole)
    {
        const float hardlyMore = 1.02f;
        var pixels = Math.Max(1, (int)MathF.Round(whole * ratio));
        return pixels > 1 && AlphabetWidth(pixels) > AlphabetWidth(whole) * ratio * hardlyMore ? pixels - 1 : pixels;
    }

    int AlphabetWidth(int pixels)
    {
        var (letters, width) = (font.Sized(pixels, bold, italic), 0);
        for (var letter = 'a'; letter <= 'z'; letter++)
            width += letters.Of(letter).Advance;
        return width;
    }

    /// <summary>
    /// Letters of another size have other widths. Tells where a line begins, how many gaps there are between its words, and by how many
    /// pixels these grow together, so that it ends where it was laid out.
    /// </summary>
    (float Start, int Gaps, int Growth) Fit(
        ReadOnlySpan<TextGenerator.Cell> line, in TextGenerator.Row row, float ratio, float stretch, SizedFont regular, SizedFont heavy)
    {
        var (gap, gaps, pen, width, before) = (0, 0, 0f, 0f, 0);
        foreach (ref readonly var cell in line)
        {
            if (BeginsWord(ref before, cell))
                gap++;
            pen += Advance(cell, (cell.IsBold ? heavy : regular).Of(cell.Code), ratio, stretch);
            // Spaces hang over the edge.
            if (cell.Advance > 0 && !Characters.IsSpace(cell.Code))
                (gaps, width) = (gap, pen);
        }
        // Words neither run together nor fall apart.
        var (slack, space) = (row.Width * ratio - width, regular.Of(' ').Advance * stretch);
        var growth = (int)MathF.Round(Math.Clamp(slack, gaps * space / -3, gaps * space));
        return (MathF.Round(row.Left * ratio + (slack - growth) * alignment.Across()), gaps, growth);
    }

    static bool BeginsWord(ref int before, in TextGenerator.Cell cell)
    {
        if (cell.Advance == 0)
            return false;
        var begins = before != 0 && (Characters.IsSpace(before) || Characters.MayBreak(before, cell.Code));
        before = cell.Code;
        return begins;
    }

    static float Advance(in TextGenerator.Cell cell, Glyph glyph, float ratio, float stretch) =>
        cell.Code == '\t' || cell.Advance == 0 ? MathF.Round(cell.Advance * ratio) : glyph.Advance * stretch;

    ReadOnlySpan<char> Letters => text != null ? text : written.AsSpan(0, length);

    /// <summary>The heights between which the screen lies, in the label's units.</summary>
    static (float Bottom, float Top) VisibleHeights(in Matrix4x4 world) => world.M12 != 0 || world.M22 <= 0
        ? (float.MinValue, float.MaxValue)
        : (-world.M42 / world.M22, (Canvas.ScreenSize.Y - world.M42) / world.M22);

    // A mark gives red, green and blue; transparency stays the label's.
    static uint Marked(uint rgb, uint color) => color & 0xff000000 | (rgb & 0xff) << 16 | rgb & 0xff00 | rgb >> 16 & 0xff;

    /// <summary>Forgets sizes that were measured for another text, style or scale.</summary>
    void CheckKnown()
    {
        var scale = Canvas?.Scale ?? 1;
        if (scale == knownScale)
            return;
        (knownScale, knownWidth, knownHeight) = (scale, float.NaN, (float.NaN, 0));
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        TextChanged();
    }
}
