using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// One large coverage picture with all glyphs in use, so that texts need no texture changes. It grows downwards,
/// which leaves every place valid; when it is full, everything is cleared and drawn anew.
/// </summary>
sealed class GlyphAtlas
{
    public const int Width = 2048;
    const int FirstHeight = 256, MostHeight = 4096;

    // Between glyphs, so that smooth scaling never shows a neighbour.
    const int Gap = 1;

    // A row takes glyphs down to this share of its height.
    const float LeastFill = 0.7f;

    public static readonly GlyphAtlas Shared = new();

    readonly List<Shelf> shelves = [];
    int bottom;

    public GlyphAtlas() => Clear();

    /// <summary>The middle of a white block: plain colours are drawn with it.</summary>
    public static Vector2 White { get; } = new(2, 2);

    public int Height { get; private set; } = FirstHeight;
    public byte[] Pixels { get; private set; } = new byte[Width * FirstHeight];

    /// <summary>Rows written since the last upload.</summary>
    public (int First, int End) Changed { get; set; }

    /// <summary>Counts clearings; glyph places of an older count are void.</summary>
    public int Generation { get; private set; }
    public bool WasCleared { get; set; }

    /// <summary>Set while texts are drawn after a clearing: what does not fit any more is left out.</summary>
    public bool KeepAll { get; set; }

    /// <summary>Finds room for a picture; false when there is none.</summary>
    public bool TryPlace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        var (w, h) = (width + Gap, height + Gap);
        if (w > Width || h > MostHeight)
            return false;
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (shelf.Height >= h && h >= shelf.Height * LeastFill && shelf.Used + w <= Width && (best < 0 || shelf.Height < shelves[best].Height))
                best = i;
        }
        if (best < 0)
        {
            if (bottom + h > Height && !Grow(bottom + h))
            {
                if (KeepAll || WasCleared)
                    return false;
                Clear();
                WasCleared = true;
            }
            best = shelves.Count;
            shelves.Add(new(bottom, h, 0));
            bottom += h;
        }
        var into = shelves[best];
        (x, y) = (into.Used, into.Top);
        shelves[best] = into with { Used = into.Used + w };
        var changed = Changed;
        Changed = changed.First == changed.End ? (y, y + height) : (Math.Min(changed.First, y), Math.Max(changed.End, y + height));
        return true;
    }

    bool Grow(int needed)
    {
        if (needed > MostHeight)
            return false;
        while (Height < needed)
            Height *= 2;
        var larger = new byte[Width * Height];
        Pixels.CopyTo(larger, 0);
        Pixels = larger;
        return true;
    }

    void Clear()
    {
        Generation++;
        Array.Clear(Pixels);
        shelves.Clear();
        for (var row = 0; row < 4; row++)
            Pixels.AsSpan(row * Width, 4).Fill(255);
        shelves.Add(new(0, 5, 5));
        bottom = 5;
        Changed = (0, Height);
    }

    readonly record struct Shelf(int Top, int Height, int Used);
}
