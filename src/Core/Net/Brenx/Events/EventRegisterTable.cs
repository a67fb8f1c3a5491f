using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>An event as the player sees it.</summary>
/// <param name="Status">0 while nobody can register, 1 while one can, 2 while it can be entered.</param>
/// <param name="SubWindowRef">The page that registering opens, for events which do that.</param>
/// <param name="NameKey">A text's key, as is <paramref name="DescKey"/>.</param>
/// <param name="GoldFee">0 for none.</param>
public sealed record EventRegisterEntry(int Id, byte Status = 0, bool Registered = false, int SubWindow = 0, int SubWindowRef = 0,
    string NameKey = "", string DescKey = "", int GoldFee = 0);

/// <summary>Names, descriptions and fees of the events for which one registers.</summary>
public sealed class EventRegisterTable
{
    public const string FilePath = RefObjectTable.TextDataDir + @"tavix\refeventregister.txt";
    public const int MaxFileBytes = 1 << 20, MaxLines = 10_000;

    const int Cells = 4;

    readonly Dictionary<int, (string NameKey, string DescKey, int Fee)> _rows = [];

    public int Count => _rows.Count;

    /// <summary>Reads the lines "id, name, description, fee" with tabs between; an empty table for a missing or huge file.</summary>
    public static EventRegisterTable Parse(byte[]? file)
    {
        var table = new EventRegisterTable();
        if (file is not { Length: < MaxFileBytes })
            return table;
        foreach (var row in BrenxTitleText.Rows(file, MaxLines, Cells))
            if (Cell(row, 0) is { Length: > 0 } id)
                table._rows[RankingTables.Strtol(id)] = (Cell(row, 1), Cell(row, 2), RankingTables.Strtol(Cell(row, 3)));
        return table;

        static string Cell(string[] row, int cell) => cell < row.Length ? row[cell].Trim() : "";
    }

    public bool TryGet(int id, out string nameKey, out string descKey, out int fee)
    {
        var known = _rows.TryGetValue(id, out var row);
        (nameKey, descKey, fee) = known ? row : ("", "", 0);
        return known;
    }

    /// <summary>Joins what the server says with the table; null for an event that isn't in it.</summary>
    public EventRegisterEntry? Entry(in EventRegisterRow row) => TryGet((int)row.Id, out var name, out var description, out var fee)
        ? new((int)row.Id, row.Status, row.Registered != 0, (int)row.SubWindow, (int)row.SubWindowRef, name, description, fee)
        : null;
}
