using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A looping effect that an item always shows.</summary>
/// <param name="Scale">1 is the effect's own size.</param>
/// <param name="Bone">Bone of the item it hangs on, or null for the item's own place.</param>
public sealed record ItemRareEffect(string Code, string Effect, float Scale, string? Bone, Vec3 Offset)
{
    /// <summary>The effects by item code, in any letter case.</summary>
    public static Dictionary<string, ItemRareEffect> Parse(string? text)
    {
        var effects = new Dictionary<string, ItemRareEffect>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in text?.Split('\n') ?? [])
        {
            var cells = line.TrimEnd('\r').Split('\t');
            if (cells.Length < 2 || cells[0] == "" || cells[0].StartsWith("//") || cells[1].Trim() == "none")
                continue;
            var percent = cells.Length > 2 && TextCell.Float(cells[2]) is > 0 and var scale ? scale : 100;
            var bone = cells.Length > 3 && cells[3].Trim() is not ("" or "none") ? cells[3].Trim() : null;
            effects[cells[0].Trim()] = new(cells[0].Trim(), cells[1].Trim(), percent / 100, bone, new CellParts(cells.ElementAtOrDefault(4)).NextVector());
        }
        return effects;
    }
}
