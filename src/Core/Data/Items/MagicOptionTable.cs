using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One kind of magic option.</summary>
/// <param name="AttrType">Holds "+" for a good option and "-" for a bad one.</param>
public sealed record MagicOption(uint Id, string Name, string AttrType, int Param1, int Param2, int Param3)
{
    public bool Positive => AttrType.Contains('+');
    public bool Negative => AttrType.Contains('-');
}

/// <summary>The magic options by id.</summary>
public sealed class MagicOptionTable
{
    public static readonly MagicOptionTable Empty = new();

    const string File = "magicoption.txt";

    readonly Dictionary<uint, MagicOption> options = [];

    public int Count => options.Count;

    public static MagicOptionTable Load(GameFileSystem? files)
    {
        var table = new MagicOptionTable();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 7))
            if (TextCell.TryUInt(row[1], out var id) && TextCell.Key(row[2]) is { } name)
                table.options[id] = new(id, name, row[3].Trim().ToString(), RefObjectTable.Int(row[4]), RefObjectTable.Int(row[5]), RefObjectTable.Int(row[6]));
        return table;
    }

    public MagicOption? Get(uint id) => options.GetValueOrDefault(id);

    /// <summary>The option of a name with the lowest id.</summary>
    public MagicOption? FirstNamed(string? name) => options.Values.Where(option => option.Name == name).MinBy(static option => option.Id);
}

/// <summary>Which options alchemy may put on items of a type.</summary>
public sealed class MagicOptionAssignTable
{
    public static readonly MagicOptionAssignTable Empty = new();

    const string File = "magicoptionassign.txt";

    readonly Dictionary<(int T3, int T4), List<string>> names = [];

    public static MagicOptionAssignTable Load(GameFileSystem files)
    {
        var table = new MagicOptionAssignTable();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 4))
        {
            var type = (RefObjectTable.Int(row[1]), RefObjectTable.Int(row[2]));
            if (!table.names.TryGetValue(type, out var list))
                table.names[type] = list = [];
            for (var cell = 3; cell < row.Count; cell++)
                if (TextCell.Key(row[cell]) is { } name)
                    list.Add(name);
        }
        return table;
    }

    public IReadOnlyList<string>? Find(int t3, int t4) => names.GetValueOrDefault((t3, t4));
}
