using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What new characters wear who have not chosen any armour.</summary>
public sealed class LobbyDefaultCloth
{
    public const int ConditionDefaultCloth = 6, MaxRows = 4096, MaxPathLength = 260;

    const int Columns = 21, Chest = 3, Legs = 4, EuropeanKind = 9, EasternKind = 1;

    public List<Entry> Entries { get; } = [];

    /// <summary>Reads the rows of visual changes that are default clothes.</summary>
    public static LobbyDefaultCloth Parse(IEnumerable<string?>? lines)
    {
        var table = new LobbyDefaultCloth();
        foreach (var line in (lines ?? []).Take(MaxRows))
        {
            if (string.IsNullOrEmpty(line) || line.StartsWith("//"))
                continue;
            var row = line.Split('\t');
            if (row.Length < Columns || row[0].Trim() != "1" || !Int(row[3], out var condition) || condition != ConditionDefaultCloth
                || !Int(row[5], out var kind) || new TypeId((ushort)kind) is not { T1: 3, T2: 1 } type)
                continue;
            var entry = new Entry(type.T3, type.T4, TextCell.TryHex(row[13], out var piece) ? (int)piece : 0, Resource(row[19]), Resource(row[20]));
            if (entry.Male != null || entry.Female != null)
                table.Entries.Add(entry);
        }
        return table;
    }

    /// <summary>The body piece and the legs piece, as far as there are any.</summary>
    /// <param name="gender">0 female, else male.</param>
    public List<string> Robe(int race, int gender)
    {
        var robe = new List<string>();
        var kind = race == LobbyCreateCatalog.RaceEurope ? EuropeanKind : EasternKind;
        foreach (var part in (ReadOnlySpan<int>)[Chest, Legs])
            if (Entries.FirstOrDefault(entry => entry.T4 == part && entry.T3 == kind) is var found && (gender != 0 ? found.Male : found.Female) is { } piece)
                robe.Add(piece);
        return robe;
    }

    /// <summary>The path of a model in the game files, or null.</summary>
    public static string? Resource(string? text) =>
        text?.Trim() is { Length: > 0 and <= MaxPathLength } path && path != "xxx" && !path.Contains("..")
        && path.EndsWith(".bsr", StringComparison.OrdinalIgnoreCase) ? path : null;

    static bool Int(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <param name="T3">This and the next are type levels of the item that it stands for.</param>
    public readonly record struct Entry(int T3, int T4, int Slot, string? Male, string? Female);
}
