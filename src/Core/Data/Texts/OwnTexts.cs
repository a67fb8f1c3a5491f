using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// What the program says in the player's language where the game's texts can't: before there are any, and of things they have no
/// word for. Each line of OwnTexts.tsv has one text in the order of the languages' choice; what is not there stays English.
/// </summary>
public static class OwnTexts
{
    static readonly Dictionary<string, string[]> texts = Read();

    public static string Of(string text)
    {
        if (!texts.TryGetValue(text, out var all))
            return text;
        var said = all[TextLanguage.ChoiceIndex(TextLanguage.Current)];
        return TextLanguage.Current == TextLanguage.Vietnam ? Tcvn3.FromUnicodeForScreen(said) : said;
    }

    /// <summary>A text with numbers or names in it.</summary>
    public static string Filled(FormattableString text) => string.Format(CultureInfo.InvariantCulture, Of(text.Format), text.GetArguments());

    static Dictionary<string, string[]> Read()
    {
        using var stream = typeof(OwnTexts).Assembly.GetManifestResourceStream("OwnTexts.tsv")!;
        using var reader = new StreamReader(stream);
        var all = new Dictionary<string, string[]>();
        while (reader.ReadLine()?.Split('\t') is { } line)
            all[line[0]] = line;
        return all;
    }
}
