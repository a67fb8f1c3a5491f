using System.Globalization;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>What is said before there are game files to read texts from, in the player's language. Each line of texts.tsv has one text in the order of the languages' choice; what is not there stays English.</summary>
static class UpdaterTexts
{
    static readonly Dictionary<string, string[]> texts = Read();

    public static string Of(string text)
    {
        if (!texts.TryGetValue(text, out var all))
            return text;
        var said = all[TextLanguage.ChoiceIndex(TextLanguage.Current)];
        return ZyrUi.Vietnamese ? Tcvn3.FromUnicodeForScreen(said) : said;
    }

    /// <summary>A text with numbers or names in it.</summary>
    public static string Filled(FormattableString text) => string.Format(CultureInfo.InvariantCulture, Of(text.Format), text.GetArguments());

    static Dictionary<string, string[]> Read()
    {
        using var stream = typeof(UpdaterTexts).Assembly.GetManifestResourceStream("texts.tsv")!;
        using var reader = new StreamReader(stream);
        var all = new Dictionary<string, string[]>();
        while (reader.ReadLine()?.Split('\t') is { } line)
            all[line[0]] = line;
        return all;
    }
}
