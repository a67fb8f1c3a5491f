namespace ZyrMobile.Engine.Interface;

/// <summary>
/// A font and what stands in for the characters it lacks: first the named families, then whatever the system
/// offers, at last an empty box. For the main thread.
/// </summary>
public sealed class Font
{
    // Sizes come and go while something grows on the screen; characters come with players' names.
    const int MostSizes = 128, MostCharacters = 1 << 16;

    internal const int LargestPixels = 512;

    static readonly string[] defaultFamilies =
        ["Noto Sans", "Tahoma", "Segoe UI", "DejaVu Sans", "Liberation Sans", "Helvetica Neue", "Arial"];

    static readonly HashSet<string> namedPackages = [];
    static Font? builtIn;

    readonly FontFace? face;
    readonly Func<int, int>? map;
    readonly Dictionary<int, FontFace?> characters = [];
    readonly List<FontFace> others = [];
    readonly Dictionary<int, SizedFont> sizes = [];
    SizedFont? lastSize;
    string[] fallbacks = [];
    int ownFallbacks = -1;

    Font(FontFace? face, string name, Func<int, int>? map = null) => (this.face, Name, this.map) = (face, name, map);

    /// <summary>The best installed font of a short list; there is always one, if only with boxes.</summary>
    public static Font Default
    {
        get
        {
            if (builtIn != null)
                return builtIn;
            foreach (var family in defaultFamilies)
                if (Installed(family) is { } font)
                    return builtIn = font;
            Log.Warning("No common font is installed; on Debian and Ubuntu: apt-get install fonts-noto-core");
            return builtIn = new(FontFace.Any(), "any");
        }
    }

    public string Name { get; }

    /// <summary>Families asked, in this order, for characters that the font lacks.</summary>
    public IReadOnlyList<string> Fallbacks
    {
        get => fallbacks;
        set
        {
            fallbacks = [.. value];
            Forget();
        }
    }

    /// <summary>An installed font by its family's name; null when there is none.</summary>
    public static Font? Installed(string family) =>
        FontFace.Installed(family) is { } face ? new(face, family) : null;

    /// <summary>A font from the bytes of its file; null, with a line in the log, when it can't be read.</summary>
    public static Font? Load(ReadOnlySpan<byte> file, string name)
    {
        if (FontFace.Load(file) is { } face)
            return new(face, name);
        Log.Warning($"The font \"{name}\" can't be read");
        return null;
    }

    public static Font? Load(string path)
    {
        try
        {
            return Load(File.ReadAllBytes(path), Path.GetFileNameWithoutExtension(path));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The font \"{path}\" can't be read", failure);
            return null;
        }
    }

    /// <summary>The same font drawing each character as another, for texts in a code of their own.</summary>
    public Font Mapped(Func<int, int> map) => new(face, Name, map) { fallbacks = fallbacks };

    /// <summary>Whole pixels that the pen moves on after a character of a size in screen pixels.</summary>
    public int Advance(int codePoint, int pixels, bool bold = false) =>
        Sized(pixels, bold, false).Of(codePoint).Advance;

    /// <summary>Height of a line, and how far below its top letters stand, at a size in pixels: the same for all fonts.</summary>
    internal static int LineHeight(int pixels) => (int)MathF.Round(pixels * 1.2f);
    internal static int Baseline(int pixels) => (int)MathF.Round(pixels * 0.95f);

    internal SizedFont Sized(int pixels, bool bold, bool italic)
    {
        pixels = Math.Clamp(pixels, 1, LargestPixels);
        var key = pixels << 2 | (bold ? 2 : 0) | (italic ? 1 : 0);
        if (lastSize?.Key == key)
            return lastSize;
        if (!sizes.TryGetValue(key, out var sized))
        {
            if (sizes.Count >= MostSizes)
                sizes.Clear();
            sizes[key] = sized = new(this, key);
        }
        return lastSize = sized;
    }

    internal int Map(int codePoint) => map?.Invoke(codePoint) ?? codePoint;

    /// <summary>The face that has a character; null when none has.</summary>
    internal FontFace? Find(int codePoint)
    {
        if (characters.TryGetValue(codePoint, out var found))
            return found;
        if (characters.Count >= MostCharacters)
            characters.Clear();
        found = Search(codePoint);
        if (found == null)
            NamePackage(codePoint);
        return characters[codePoint] = found;
    }

    FontFace? Search(int codePoint)
    {
        if (face?.Has(codePoint) == true)
            return face;
        if (ownFallbacks < 0)
        {
            foreach (var family in fallbacks)
                if (FontFace.Installed(family) is { } other)
                    others.Add(other);
            ownFallbacks = others.Count;
        }
        foreach (var other in others)
            if (other.Has(codePoint))
                return other;
        var last = FontFace.With(codePoint);
        if (last != null)
            others.Add(last);
        return last;
    }

    void Forget()
    {
        characters.Clear();
        others.Clear();
        sizes.Clear();
        (lastSize, ownFallbacks) = (null, -1);
    }

    static void NamePackage(int codePoint)
    {
        // Unassigned, private and broken characters have no font anywhere.
        if (codePoint is < 0x80 or >= 0xd800 and < 0xf900 or Characters.Broken or >= 0xf0000)
            return;
        var package = codePoint is >= 0x1100 and < 0x1200 or >= 0x2e80 and < 0xa4d0 or >= 0xac00 and < 0xd7b0 or >= 0xf900 and < 0xfb00
            or >= 0xff00 and < 0xfff0 or >= 0x20000 and < 0x40000 ? "fonts-noto-cjk" : "fonts-noto-core";
        if (namedPackages.Add(package))
            Log.Warning($"No installed font has \"{char.ConvertFromUtf32(codePoint)}\" (U+{codePoint:X4}); on Debian and Ubuntu: apt-get install {package}");
    }
}

/// <summary>A font at one size and style, with the glyphs used so far.</summary>
sealed class SizedFont(Font font, int key)
{
    // Latin with Vietnamese, which most texts are made of.
    const int Common = 0x250;

    readonly Glyph?[] common = new Glyph?[Common];
    readonly Dictionary<int, Glyph> others = [];

    public int Key => key;
    int Pixels => key >> 2;
    bool IsBold => (key & 2) != 0;
    bool IsItalic => (key & 1) != 0;

    public Glyph Of(int codePoint)
    {
        if ((uint)codePoint < Common)
            return common[codePoint] ??= Make(codePoint);
        if (others.TryGetValue(codePoint, out var glyph))
            return glyph;
        return others[codePoint] = Make(codePoint);
    }

    Glyph Make(int codePoint)
    {
        var drawn = font.Map(codePoint);
        if (drawn == codePoint && Characters.IsInvisible(codePoint))
            return Glyph.None;
        if (font.Find(drawn) is not { } face)
            return new(Pixels);
        return face.Draw(drawn, Pixels, IsBold, IsItalic);
    }
}
