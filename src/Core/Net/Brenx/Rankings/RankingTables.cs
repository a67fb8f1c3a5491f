using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The server's rankings, from three tables of the game's files.</summary>
public sealed class RankingTables
{
    public const string RankFile = Folder + "refranking.txt", ColumnFile = Folder + "refrankingcolumns.txt", ConfigFile = Folder + "refrankingconfig.txt";

    public const int MaxColumns = 6, MaxStyles = 64, MaxFileBytes = 4 << 20, MaxLines = 20_000, MaxCellsPerLine = 16;

    const string Folder = RefObjectTable.TextDataDir + @"tavix\";

    readonly Dictionary<uint, RankInfo> ranks = [];

    public int Count => ranks.Count;

    public RankInfo? Get(uint id) => ranks.GetValueOrDefault(id);

    /// <summary>Rows that say too little, or speak of an unknown ranking, don't count.</summary>
    public static RankingTables Parse(byte[]? ranks, byte[]? columns, byte[]? config)
    {
        var tables = new RankingTables();
        foreach (var row in ReadTable(ranks))
            if (row.Length >= 4 && ItemPointsChat.Atoi(row[0]) is >= 1 and var id)
            {
                if (!tables.ranks.TryGetValue((uint)id, out var info))
                    tables.ranks[(uint)id] = info = new(id);
                (info.NameKey, info.ObjectType) = (row[2].Trim(), (byte)ItemPointsChat.Atoi(row[3]));
                info.Hidden = row.Length > 4 && ItemPointsChat.Atoi(row[4]) != 0;
            }
        foreach (var row in ReadTable(columns))
            if (row.Length >= 3 && tables.Of(row) is { Columns.Count: < MaxColumns } info)
                info.Columns.Add(new(row[1].Trim(), (byte)ItemPointsChat.Atoi(row[2])));
        foreach (var row in ReadTable(config))
            if (row.Length >= 5 && tables.Of(row) is { Styles.Count: < MaxStyles } info)
                info.Styles.Add(new(Atoi64(row[1]), Atoi64(row[2]), row[3].Trim(), (uint)Strtol(row[4])));
        return tables;
    }

    /// <summary>The rows of such a table; none of a missing or huge file.</summary>
    public static List<string[]> ReadTable(byte[]? file) =>
        file is { Length: < MaxFileBytes } ? BrenxTitleText.Rows(file, MaxLines, MaxCellsPerLine) : [];

    /// <summary>The number that a text begins with, 0 for none.</summary>
    public static long Atoi64(ReadOnlySpan<char> text)
    {
        text = text.TrimStart(" \t\n\v\f\r");
        var isNegative = text is ['-', ..];
        if (text is ['+' or '-', ..])
            text = text[1..];
        ulong value = 0;
        foreach (var digit in text)
        {
            if (!char.IsAsciiDigit(digit) || value >= ulong.MaxValue / 10)
                break;
            value = value * 10 + (uint)(digit - '0');
        }
        return isNegative ? -(long)value : (long)value;
    }

    /// <summary>The same, kept within 32 bits. Opaque colours are written as negative numbers.</summary>
    public static int Strtol(ReadOnlySpan<char> text) => int.CreateSaturating(Atoi64(text));

    RankInfo? Of(string[] row) => Get((uint)ItemPointsChat.Atoi(row[0]));
}
