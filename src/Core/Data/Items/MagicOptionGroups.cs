using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which groups of magic options an item may take, by its code name.</summary>
public sealed class MagicOptionGroups
{
    public static readonly MagicOptionGroups Empty = new();

    const string File = "refmagicoptgroup.txt";

    readonly Dictionary<string, List<string>> groups = [];

    public static MagicOptionGroups Load(GameFileSystem? files)
    {
        var table = new MagicOptionGroups();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 3))
        {
            if (TextCell.Key(row[1]) is not { } code)
                continue;
            if (!table.groups.TryGetValue(code, out var names))
                table.groups[code] = names = [];
            for (var cell = 2; cell < row.Count; cell++)
                if (TextCell.Key(row[cell]) is { } name)
                    names.Add(name);
        }
        return table;
    }

    public IReadOnlyList<string>? Get(string? name) => name is null ? null : groups.GetValueOrDefault(name);
}
