using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Parameters and description keys of an item, for features that look them up by id alone.</summary>
public sealed record ItemParams(int[] Params, string?[] Descs, int Sockets)
{
    public const int ParamCount = 5, DescCount = 4;

    /// <summary>Parameter 1 to 5, 0 outside.</summary>
    public int Param(int number) => number is >= 1 and <= ParamCount ? Params[number - 1] : 0;

    /// <summary>Description key 1 to 4.</summary>
    public string? Desc(int number) => number is >= 1 and <= DescCount ? Descs[number - 1] : null;

    /// <summary>Whether a recovery item heals a share rather than an amount.</summary>
    public bool HealsByPercent => Param(2) != 0 || Param(4) != 0;
}

/// <summary>The extra parameters of items that have any.</summary>
public sealed class ItemParamTable
{
    const int Sockets = 68;

    readonly Dictionary<uint, ItemParams> rows = [];

    public int Count => rows.Count;

    public ItemParams? Get(uint itemId) => rows.GetValueOrDefault(itemId);
    public int SocketCount(uint itemId) => Get(itemId)?.Sockets ?? 0;

    public void AddRow(TextRow row)
    {
        if (TextCell.Skipped(row) || row.Count < ItemInfoRows.Columns || !SpanNumber.TryParse(row[1], out uint id) || !row.Is(0, "1") && rows.ContainsKey(id))
            return;
        var sockets = RefObjectTable.Int(row[Sockets]);
        var any = sockets != 0;
        for (var i = 0; i < ItemParams.ParamCount; i++)
            any |= row[ItemInfoRows.FirstParam + i] is not ("0" or "");
        for (var i = 0; i < ItemParams.DescCount; i++)
            any |= row[ItemInfoRows.FirstDesc + i] is not ("0" or "" or "xxx");
        if (!any)
            return;
        var parameters = new int[ItemParams.ParamCount];
        for (var i = 0; i < parameters.Length; i++)
            parameters[i] = RefObjectTable.Int(row[ItemInfoRows.FirstParam + i]);
        var descriptions = new string?[ItemParams.DescCount];
        for (var i = 0; i < descriptions.Length; i++)
            descriptions[i] = RefObjectTable.Column(row, ItemInfoRows.FirstDesc + i);
        rows[id] = new(parameters, descriptions, sockets);
    }
}
