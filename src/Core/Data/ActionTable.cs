using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Something that a player can do by a button, such as sitting down.</summary>
/// <param name="Icon">Path of its picture.</param>
/// <param name="Group">1 to 4.</param>
/// <param name="Place">In its group, from 0.</param>
public sealed record ActionInfo(uint Id, string TooltipKey, string Icon, int Group, int Place)
{
    /// <summary>Its control on the page of actions.</summary>
    public int SlotId => Group * 100 + Place;

    /// <summary>The group as quick places keep it.</summary>
    public byte BarGroup => (byte)(Group + 99);
}

/// <summary>The actions that a player can do or put on a bar.</summary>
public sealed class ActionTable
{
    public const string File = "actionwnddata.txt";

    const int Columns = 7;

    static readonly int[] places = [18, 8, 8, 18];

    readonly List<ActionInfo> rows = [];
    readonly Dictionary<uint, ActionInfo> byId = [];

    /// <summary>How many each group has room for.</summary>
    public static IReadOnlyList<int> Places => places;

    /// <summary>In the file's order.</summary>
    public IReadOnlyList<ActionInfo> Rows => rows;

    public static ActionTable Load(GameFileSystem? files) => Parse(RefObjectTable.TextLines(files?.Read("Media", RefObjectTable.TextDataDir + File)));

    public static ActionTable Parse(IEnumerable<string>? lines)
    {
        var table = new ActionTable();
        foreach (var line in lines ?? [])
            if (Read(line) is { } row && table.byId.TryAdd(row.Id, row))
                table.rows.Add(row);
        return table;
    }

    public ActionInfo? Get(uint id) => byId.GetValueOrDefault(id);

    static ActionInfo? Read(string line)
    {
        if (line.StartsWith("//", StringComparison.Ordinal))
            return null;
        var cells = line.Split('\t', StringSplitOptions.TrimEntries);
        return cells.Length >= Columns && Number(cells[0], out uint id) && cells[1] == "1"
            && Number(cells[5], out int group) && group >= 1 && group <= places.Length
            && Number(cells[6], out int place) && place >= 0 && place < places[group - 1]
            ? new(id, cells[3], cells[4], group, place)
            : null;

        static bool Number<T>(string cell, out T value) where T : struct, System.Numerics.INumber<T> =>
            T.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }
}
