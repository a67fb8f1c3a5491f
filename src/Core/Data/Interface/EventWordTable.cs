using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Items that are letters of an event's word, each with its box and its letter.</summary>
public sealed class EventWordTable
{
    public const string File = "eventword.txt";
    public const int MaxRows = 4096;

    const int Cells = 3;

    readonly Dictionary<string, ushort> values = [];

    /// <summary>How many boxes the word has.</summary>
    public byte PairCount => (byte)values.Count;

    public static EventWordTable Load(GameFileSystem? files) =>
        Parse(RefObjectTable.TextLinesPublic(files?.Read("Media", RefObjectTable.TextDataDir + File)));

    public static EventWordTable Parse(IEnumerable<string> lines)
    {
        var table = new EventWordTable();
        foreach (var line in lines.Take(MaxRows))
            table.Add(line);
        return table;
    }

    /// <summary>The box, from 1, in the high byte and the letter in the low one; 0 for other items.</summary>
    public ushort ValueOf(string? codeName) => codeName == null ? (ushort)0 : values.GetValueOrDefault(codeName);

    void Add(string line)
    {
        if (line.StartsWith("//", StringComparison.Ordinal) || line.Split('\t') is not { Length: >= Cells } cells)
            return;
        var (code, letter) = (cells[1].Trim(), cells[2].Trim());
        if (code.Length > 0 && letter.Length > 0 &&
            int.TryParse(cells[0].Trim().Trim('\uFEFF'), NumberStyles.Integer, CultureInfo.InvariantCulture, out var box))
            values.TryAdd(code, (ushort)(box << 8 | (byte)letter[0]));
    }
}
