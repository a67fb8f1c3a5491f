using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A looping effect that an item shows from one plus level to another.</summary>
/// <param name="Scale">1 is the effect's own size.</param>
/// <param name="Bone">Bone of the item it hangs on, or null for the item's own place.</param>
public sealed record ItemOptionEffect(string Code, string Effect, float Scale, string? Bone, Vec3 Offset, byte MinPlus, byte MaxPlus)
{
    public const int MaxRowsPerItem = 8;

    const float LargestPercent = 10000;

    public bool Applies(int plus) => plus >= 1 && plus >= MinPlus && plus <= MaxPlus;

    /// <summary>The effects by item code, in any letter case.</summary>
    public static Dictionary<string, List<ItemOptionEffect>> Parse(string? text)
    {
        var effects = new Dictionary<string, List<ItemOptionEffect>>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in text?.Split('\n') ?? [])
        {
            var cells = line.TrimEnd('\r').Split('\t');
            if (cells.Length < 2 || cells[0].StartsWith("//") || cells[0].Trim() is "" || Word(cells[1]) is not { } effect)
                continue;
            var code = cells[0].Trim();
            if (!effects.TryGetValue(code, out var rows))
                effects[code] = rows = [];
            if (rows.Count == MaxRowsPerItem)
                continue;
            var percent = TextCell.Float(Cell(2)) is > 0 and < LargestPercent and var scale ? scale : 100;
            rows.Add(new(code, effect, percent / 100, Word(Cell(3)), new CellParts(Cell(4)).NextVector(), Plus(Cell(5), 0), Plus(Cell(6), byte.MaxValue)));

            string Cell(int index) => index < cells.Length ? cells[index] : "";
        }
        return effects;
    }

    static string? Word(string cell) => cell.Trim() is var word && (word == "" || word.Equals("none", StringComparison.OrdinalIgnoreCase)) ? null : word;

    static byte Plus(string cell, byte otherwise) =>
        SpanNumber.TryParse(cell.Trim(), out int value) ? (byte)Math.Clamp(value, 0, byte.MaxValue) : otherwise;
}
