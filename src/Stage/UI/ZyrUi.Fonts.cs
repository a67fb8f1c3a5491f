using ZyrMobile.IO;

namespace ZyrMobile.Stage.UI;

public static partial class ZyrUi
{
    const string FontFolder = "Fonts";

    static readonly string[] chinese = ["Noto Sans CJK SC", "Noto Sans CJK TC", "Noto Sans CJK JP", "Noto Sans CJK KR"];
    static readonly string[] otherScripts =
    [
        "Noto Sans Thai", "Noto Sans Thai UI", "Noto Naskh Arabic", "Noto Naskh Arabic UI", "Noto Sans Arabic",
        "Droid Sans Fallback", "Roboto",
    ];

    static Font? plainFont, vietnameseFont;
    static IReadOnlyList<string> ownFallbacks = [];

    /// <summary>The font of all labels.</summary>
    public static Font Font => Vietnamese ? VietnameseFont : PlainFont;

    public static bool Vietnamese => TextLanguage.Current == TextLanguage.Vietnam;

    /// <summary>Draws labels whose Vietnamese letters are single codes, as the game's texts hold them.</summary>
    public static Font VietnameseFont => vietnameseFont ??= PlainFont.Mapped(static code => code <= char.MaxValue ? Tcvn3.LetterOf((char)code) : code);

    /// <summary>The font for ordinary text: the program's own, or the best installed one.</summary>
    public static Font PlainFont => plainFont ??= LoadPlainFont();

    /// <summary>The size in units of a text that is so many desktop pixels high.</summary>
    public static int FontSize(float pcPixels, float scale) => Math.Max(1, (int)MathF.Round(pcPixels * scale));

    /// <summary>Replaces signs whose codes are letters for the Vietnamese font.</summary>
    public static string? Signs(string? text) => string.IsNullOrEmpty(text) || !Vietnamese
        ? text
        : text.Replace('\u00D7', 'x').Replace('\u00BB', '>').Replace('\u00AB', '<').Replace('\u00B7', '-');

    /// <summary>Makes a text safe for labels that read marks.</summary>
    public static string Plain(string? text) => text == null ? "" : text.Replace('<', '\u2039').Replace('>', '\u203A');

    /// <summary>Whether a font's name is that of a bold or slanted sister.</summary>
    public static bool IsStyleFace(string name) =>
        name.Contains("bold", StringComparison.OrdinalIgnoreCase) || name.Contains("italic", StringComparison.OrdinalIgnoreCase) ||
        name.Contains("oblique", StringComparison.OrdinalIgnoreCase);

    /// <summary>The font that gives a family its name: the shortest one that is no style of another.</summary>
    internal static string? BestFontName(IEnumerable<string> names) => names
        .Where(static name => !IsStyleFace(name))
        .OrderBy(static name => name.Length).ThenBy(static name => name, StringComparer.Ordinal)
        .FirstOrDefault();

    /// <summary>From now on, Han characters look as in the language that is shown.</summary>
    public static void LanguageChanged()
    {
        plainFont?.Fallbacks = [.. ownFallbacks, .. CjkFonts(), .. otherScripts];
        vietnameseFont = null;
    }

    static Font LoadPlainFont()
    {
        // Their licences lie beside them.
        var files = Resources.Below(FontFolder).Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc").ToLookup(static file => Path.GetFileNameWithoutExtension(file)!);
        var name = BestFontName(files.Select(static file => file.Key));
        var own = name != null && Resources.Read(files[name].First()) is { } bytes ? Font.Load(bytes, name) : null;
        var font = own ?? Font.Default;
        ownFallbacks = font.Fallbacks;
        font.Fallbacks = [.. ownFallbacks, .. CjkFonts(), .. otherScripts];
        return font;
    }

    // Han characters look different in each country: the player's own come first.
    static IEnumerable<string> CjkFonts()
    {
        var own = TextLanguage.Current switch
        {
            TextLanguage.Korean => "Noto Sans CJK KR",
            TextLanguage.Taiwan => "Noto Sans CJK TC",
            TextLanguage.Japan => "Noto Sans CJK JP",
            _ => chinese[0],
        };
        var rest = TextLanguage.Current == TextLanguage.Korean ? ["Noto Sans CJK JP", .. chinese] : chinese;
        return rest.Prepend(own).Distinct();
    }
}
