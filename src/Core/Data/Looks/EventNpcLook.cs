/*
 * Reads the table of event looks and applies them to NPCs. Load fetches the lines and Parse keeps
 * the rows that ParseRow accepts, by code name. A caller gets a row from Find and passes it to
 * Apply, ModelScale and Yaw, which all accept null for an NPC without a look.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How an NPC looks during an event. A scale of 0 hides model and name.</summary>
public sealed record EventNpcLookRow(
    string CodeName, string? ModelPath, string? NameStrId, int ScalePercent, float NameHeight, float RotateRadians);

/// <summary>Event looks of NPCs by code name.</summary>
public sealed class EventNpcLook
{
    public const string FilePath = RefObjectTable.ServerDir + @"event\event_npc_look.txt";
    public const int MaxRows = 4096, MaxText = 260;

    const int Columns = 9;
    const float MaxNumber = 1_000_000, Degree = 0.017453292f;

    readonly Dictionary<string, EventNpcLookRow> rows = [];

    public int Count => rows.Count;

    public static EventNpcLook Load(GameFileSystem? fs) => Parse(RefObjectTable.TextLines(fs?.Read("Media", FilePath)));

    public static EventNpcLook Parse(IEnumerable<string> lines)
    {
        var looks = new EventNpcLook();
        foreach (var line in lines)
        {
            // Counts the rows kept, not the lines read, so skipped lines don't use up the limit.
            if (looks.Count == MaxRows)
                break;
            // The first row of a code name wins; later ones are dropped.
            if (ParseRow(line) is { } row)
                looks.rows.TryAdd(row.CodeName, row);
        }
        return looks;
    }

    public static EventNpcLookRow? ParseRow(string line)
    {
        var row = TextRow.Of(line);
        // A 0 in the first cell switches the row off.
        if (row.Count < Columns || Int(row[0]) == 0)
            return null;
        string code = row[1].Trim().ToString(), model = row[4].Trim().ToString(), name = row[5].Trim().ToString();
        if (code.Length is 0 or > MaxText || model.Length > MaxText || name.Length > MaxText)
            return null;
        // An empty model or "xxx" means none. The last cell is in degrees: 90 becomes about 1.5708
        // radians.
        return new(
            code, model is "" or "xxx" ? null : model.TrimStart('\\', '/'), name == "" ? null : name,
            Int(row[6]), Float(row[7]), Float(row[8]) * Degree);
    }

    public static int Int(ReadOnlySpan<char> cell) => RefObjectTable.Int(cell);

    /// <summary>
    /// Unreadable text, NaN and anything beyond a million either way become 0.
    /// </summary>
    public static float Float(ReadOnlySpan<char> cell) =>
        float.TryParse(cell, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && Math.Abs(value) <= MaxNumber ? value : 0;

    public EventNpcLookRow? Find(string? codeName) => string.IsNullOrEmpty(codeName) ? null : rows.GetValueOrDefault(codeName);

    /// <summary>Gives the shared reference row the look's model and name.</summary>
    public static void Apply(RefObject? row, EventNpcLookRow? look)
    {
        if (row is null || look is null)
            return;
        // Overwrites the row that others share, even with null when the look names no model.
        row.ModelPath = look.ModelPath;
        row.NameStrId = look.ScalePercent == 0 ? "" : look.NameStrId ?? "";
    }

    /// <summary>
    /// 150 percent gives 1.5; without a look the model keeps its size.
    /// </summary>
    public static float ModelScale(EventNpcLookRow? look) => look is null ? 1 : look.ScalePercent / 100f;

    /// <summary>The direction of a spawned NPC in radians, from the angle word of its spawn.</summary>
    public static float Yaw(ushort angle, EventNpcLookRow? look) => DirectionWord.ToYaw(angle) + (look?.RotateRadians ?? 0);
}
