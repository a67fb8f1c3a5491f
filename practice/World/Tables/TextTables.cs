using ZyrMobile.Data;

namespace ZyrMobile.Practice.Tables;

/// <summary>
/// The game's texts. They stand in tab-separated files beside this one: a key, then a text for each
/// language named in the first line. Where a language has none, players read English.
/// </summary>
public static class TextTables
{
    const int Columns = 16;

    public static void Write(PracticeFolder folder)
    {
        Table("textuisystem.txt", "interface.tsv");
        Table("textdataname_vale.txt", "names.tsv");
        Table("textzonename.txt", "zones.tsv");
        Table("texthelp.txt", "help.tsv");
        Table("textquest_speech&name.txt", "speech.tsv");
        List("textdataname.txt", "textdataname_vale.txt");
        List("textquest.txt", "textquest_speech&name.txt");

        void Table(string file, string source) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, TableRow.File(Rows(source)));
        void List(string file, string part) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, part + "\r\n");
    }

    static IEnumerable<TableRow> Rows(string source)
    {
        using var stream = typeof(TextTables).Assembly.GetManifestResourceStream("Texts/" + source)
            ?? throw new FileNotFoundException($"{source} is not part of the program");
        using var reader = new StreamReader(stream);
        var columns = reader.ReadLine()!.Split('\t').Skip(1).Select(static name => TextLanguage.ColumnOf(Language(name))).ToArray();
        while (reader.ReadLine() is { } line)
        {
            if (line == "")
                continue;
            var cells = line.Split('\t');
            var row = new TableRow(Columns).Set(1, cells[0]);
            for (var i = 1; i < cells.Length; i++)
                if (cells[i] != "")
                    row.Set(columns[i - 1], cells[i]);
            yield return row;
        }
    }

    static byte Language(string name)
    {
        for (var i = 0; i < TextLanguage.Choices.Count; i++)
            if (TextLanguage.ChoiceNames[i] == name)
                return TextLanguage.Choices[i];
        throw new InvalidDataException($"no language is called {name}");
    }
}
