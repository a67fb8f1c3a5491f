using System.Text.RegularExpressions;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Tables;

/// <summary>
/// The game's texts. They stand in tab-separated files beside this one: a key, then a text for each
/// language named in the first line. Where a language has none, players read English. Of {two|words} the first
/// is for somebody with a mouse and a keyboard, the second for a finger. What windows show stands in interface.tsv, what
/// the player is told, asked or refused in messages.tsv.
/// </summary>
public static partial class TextTables
{
    const int Columns = 16;

    // These speak of what the player does with his hands.
    static readonly (string File, string[] Sources)[] spoken = [("textuisystem.txt", ["interface.tsv", "messages.tsv"]), ("texthelp.txt", ["help.tsv"])];

    public static void Write(PracticeFolder folder)
    {
        WriteFor(folder, finger: false);
        Table("textdataname_vale.txt", "names.tsv");
        Table("textzonename.txt", "zones.tsv");
        Table("textquest_speech&name.txt", "speech.tsv");
        Table("textevent.txt", "event.tsv");
        List("textdataname.txt", "textdataname_vale.txt");
        List("textquest.txt", "textquest_speech&name.txt");

        void Table(string file, string source) => TextTables.Table(folder, file, [source], finger: false);
        void List(string file, string part) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, part + "\r\n");
    }

    /// <summary>Has guide and tips speak to somebody with a mouse or with a finger.</summary>
    public static void WriteFor(PracticeFolder folder, bool finger)
    {
        foreach (var (file, sources) in spoken)
            Table(folder, file, sources, finger);
    }

    static void Table(PracticeFolder folder, string file, string[] sources, bool finger) =>
        folder.WriteText("Media", RefObjectTable.TextDataDir + file, TableRow.File(sources.SelectMany(source => Rows(source, finger))));

    static IEnumerable<TableRow> Rows(string source, bool finger)
    {
        using var stream = typeof(TextTables).Assembly.GetManifestResourceStream("Texts/" + source)
            ?? throw new FileNotFoundException($"{source} is not part of the program");
        using var reader = new StreamReader(stream);
        var columns = reader.ReadLine()!.Split('\t').Skip(1).Select(static name => TextLanguage.ColumnOf(Language(name))).ToArray();
        var keys = new HashSet<string>();
        while (reader.ReadLine() is { } line)
        {
            if (line == "")
                continue;
            var cells = TwoWords.Replace(line, finger ? "$2" : "$1").Split('\t');
            // Two people who change one text easily leave both of them.
            if (!keys.Add(cells[0]))
                throw new InvalidDataException($"{cells[0]} stands twice in {source}");
            var row = new TableRow(Columns).Set(1, cells[0]);
            for (var i = 1; i < cells.Length; i++)
                if (cells[i] != "")
                    row.Set(columns[i - 1], cells[i]);
            yield return row;
        }
    }

    [GeneratedRegex(@"\{([^{}|]*)\|([^{}|]*)\}")]
    private static partial Regex TwoWords { get; }

    static byte Language(string name)
    {
        for (var i = 0; i < TextLanguage.Choices.Count; i++)
            if (TextLanguage.ChoiceNames[i] == name)
                return TextLanguage.Choices[i];
        throw new InvalidDataException($"no language is called {name}");
    }
}
