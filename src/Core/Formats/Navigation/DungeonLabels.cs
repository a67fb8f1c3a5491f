using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>What players read for the room and floor names of a dungeon.</summary>
public sealed class DungeonLabels
{
    readonly Dictionary<string, string> texts = new(StringComparer.OrdinalIgnoreCase);

    public int Count => texts.Count;

    /// <param name="textZoneName">The table of zone names.</param>
    public static DungeonLabels Load(DofFile? dof, byte[]? textZoneName)
    {
        var labels = new DungeonLabels();
        var names = new HashSet<string>(
            [.. dof?.RoomNames ?? [], .. dof?.FloorNames ?? []], StringComparer.OrdinalIgnoreCase);
        names.Remove("");
        if (names.Count > 0)
            foreach (var line in TextRows.Lines(textZoneName))
                if (line.Split('\t') is ["1", var name, _, ..] cells && names.Contains(name) && TextLanguage.Pick(cells) is { } text)
                    labels.texts[name] = text;
        return labels;
    }

    /// <summary>Empty for a name without a text.</summary>
    public string Text(string? name) => name != null && texts.TryGetValue(name, out var text) ? text : "";
}
