using System.Globalization;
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
            var percent = cells.Length > 2 && Float(cells[2]) is > 0 and var scale ? scale : 100;
            var bone = cells.Length > 3 && cells[3].Trim() is not ("" or "none") ? cells[3].Trim() : null;
            effects[cells[0].Trim()] = new(cells[0].Trim(), cells[1].Trim(), percent / 100, bone, cells.Length > 4 ? Offset3(cells[4]) : default);
        }
        return effects;
    }

    static Vec3 Offset3(string cell)
    {
        var parts = cell.Split(',');
        return new(Part(0), Part(1), Part(2));

        float Part(int index) => index < parts.Length ? Float(parts[index]) : 0;
    }

    static float Float(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : 0;
}
