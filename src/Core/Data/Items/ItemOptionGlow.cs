using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How an item glows from a plus level on.</summary>
/// <param name="ScrollU">Texture units per 20 ms.</param>
/// <param name="PeriodMs">From the first colour to the second; 0 keeps the texture's own.</param>
public sealed record ItemGlowRow(
    int MinPlus, float ScrollU, float ScrollV, string Texture, byte Op0, byte Op1,
    float AR, float AG, float AB, float BR, float BG, float BB, int PeriodMs, bool AlphaTest);

/// <summary>The glow of reinforced items: items have a glow type, and types have rows by plus level.</summary>
public sealed class ItemOptionGlow
{
    public const int MaxCodes = 100_000, MaxRowsPerType = 64, MaxOperation = 26;

    readonly Dictionary<string, int> typeOf = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<int, List<ItemGlowRow>> rowsOf = [];

    public static ItemOptionGlow Parse(string? itemToType, string? rows)
    {
        var glow = new ItemOptionGlow();
        foreach (var cells in Lines(itemToType, 2))
            if (glow.typeOf.Count < MaxCodes && cells[0].Trim() is not "" and var code && SpanNumber.TryParse(cells[1], out int type))
                glow.typeOf[code] = type;
        foreach (var cells in Lines(rows, 10))
        {
            if (!SpanNumber.TryParse(cells[0], out int type) || cells[3].Trim() is "")
                continue;
            if (!glow.rowsOf.TryGetValue(type, out var list))
                glow.rowsOf[type] = list = [];
            if (list.Count == MaxRowsPerType)
                continue;
            float[] scroll = Floats(cells[2]), a = Floats(cells[6]), b = Floats(cells[7]);
            list.Add(new(
                RefObjectTable.Int(cells[1]), scroll[0], scroll[1], cells[3].Trim(), Operation(cells[4]), Operation(cells[5]),
                a[0], a[1], a[2], b[0], b[1], b[2], Math.Max(0, RefObjectTable.Int(cells[8])), RefObjectTable.Int(cells[9]) != 0));
        }
        return glow;
    }

    /// <summary>The row with the highest plus that the item has reached.</summary>
    public ItemGlowRow? For(RefObject? item, int plus)
    {
        if (item is null || plus < 1 || !rowsOf.TryGetValue(TypeOf(item), out var rows))
            return null;
        ItemGlowRow? best = null;
        foreach (var row in rows)
            if (row.MinPlus <= plus && (best is null || row.MinPlus > best.MinPlus))
                best = row;
        return best;
    }

    int TypeOf(RefObject item)
    {
        if (typeOf.TryGetValue(item.CodeName, out var type))
            return type;
        // Weapons and shields glow like the item they derive from.
        return item.Type is { IsEquipment: true, T3: 6 } or { IsEquipment: true, T3: 4, T4: 1 or 2 } && !string.IsNullOrEmpty(item.OriginCodeName)
            ? typeOf.GetValueOrDefault(item.OriginCodeName)
            : 0;
    }

    static IEnumerable<string[]> Lines(string? text, int columns)
    {
        foreach (var line in text?.Split('\n') ?? [])
            if (line.TrimEnd('\r') is { Length: > 0 } row && !row.StartsWith("//") && row.Split('\t') is var cells && cells.Length >= columns)
                yield return cells;
    }

    static float[] Floats(string cell)
    {
        var parts = new CellParts(cell);
        return [parts.NextFloat(), parts.NextFloat(), parts.NextFloat()];
    }

    static byte Operation(string cell) => (byte)Math.Clamp(RefObjectTable.Int(cell), 0, MaxOperation);
}
