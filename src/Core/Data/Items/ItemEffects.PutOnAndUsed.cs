using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>When something shows on whoever has an item, as the game's table counts it.</summary>
public enum ItemMoment : byte
{
    PutOn, TakenOff, Used, RanOut,
}

/// <summary>The effect sets that show on somebody who puts an item on, takes it off or uses it, by item code or by type.</summary>
public sealed class ItemEffects
{
    const string File = "itemeffect.txt";

    readonly Dictionary<(string, ItemMoment), string> byCode = [];
    readonly Dictionary<(ushort, ItemMoment), string> byType = [];

    public static ItemEffects Load(GameFileSystem? files)
    {
        var effects = new ItemEffects();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 8))
        {
            if (TextCell.Key(row[7]) is not { } set)
                continue;
            var moment = (ItemMoment)RefObjectTable.Int(row[6]);
            if (TextCell.Key(row[1]) is { } code)
                effects.byCode[(code, moment)] = set;
            else
                effects.byType[(new TypeId(0, 0, RefObjectTable.Int(row[2]), RefObjectTable.Int(row[3]), RefObjectTable.Int(row[4]), RefObjectTable.Int(row[5])).Value, moment)] = set;
        }
        return effects;
    }

    public string? SetFor(RefObject? item, ItemMoment moment) =>
        item is null ? null :
        byCode.TryGetValue((item.CodeName, moment), out var set) || byType.TryGetValue(((ushort)(item.Type.Value & ~1), moment), out set) ? set : null;
}
