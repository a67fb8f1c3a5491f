/*
 * Finds the effect set for an item's wear state. Load sorts the table's rows into two
 * dictionaries, by item code where a row has one and otherwise by type, and SetFor asks for the
 * code first, then the type.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The effect sets that worn-out items show, by item code or by type.</summary>
public sealed class ItemEffects
{
    const string File = "itemeffect.txt";

    readonly Dictionary<(string, EquipState), string> byCode = [];
    readonly Dictionary<(ushort, EquipState), string> byType = [];

    public static ItemEffects Load(GameFileSystem? files)
    {
        var effects = new ItemEffects();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 8))
        {
            if (TextCell.Key(row[7]) is not { } set)
                continue;
            var state = (EquipState)RefObjectTable.Int(row[6]);
            if (TextCell.Key(row[1]) is { } code)
                effects.byCode[(code, state)] = set;
            else
                effects.byType[(new TypeId(0, 0, RefObjectTable.Int(row[2]), RefObjectTable.Int(row[3]), RefObjectTable.Int(row[4]), RefObjectTable.Int(row[5])).Value, state)] = set;
        }
        return effects;
    }

    /// <summary>
    /// Load builds its type keys with 0 in the first two fields, so the item's lowest type bit is
    /// cleared here to match them.
    /// </summary>
    public string? SetFor(RefObject? item, EquipState state) =>
        item is null ? null :
        byCode.TryGetValue((item.CodeName, state), out var set) || byType.TryGetValue(((ushort)(item.Type.Value & ~1), state), out set) ? set : null;
}
