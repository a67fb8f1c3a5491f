/*
 * Turns one row of an item table into an ItemInfo by fixed cell positions. Parse first turns away
 * rows that are too short, then fills the single values, the requirement pairs, the parameters and
 * the stat triples. Small helpers convert one cell each.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Reads the item columns of an item table's row.</summary>
public static class ItemInfoRows
{
    /// <summary>
    /// The last description lies in cell 151 + 7 = 158, so a row needs 159 cells.
    /// </summary>
    public const int Columns = 159;

    public const int FirstParam = 131, FirstDesc = 151;
    const int FirstRequirement = 32;
    public const int FirstStat = 70;
    /// <summary>
    /// Each ItemStat member takes three cells from 70 on, so a new member makes Parse read further.
    /// </summary>
    public static readonly int StatCount = Enum.GetValues<ItemStat>().Length;

    /// <summary>The item part, or null for a row that is too short to have one.</summary>
    public static ItemInfo? Parse(TextRow row)
    {
        if (row.Count < Columns)
            return null;
        var item = new ItemInfo
        {
            Rarity = (byte)Int(row, 15),
            CanTrade = Int(row, 16) != 0,
            CanBorrow = (byte)Int(row, 20),
            CanUse = Int(row, 24),
            MaxStack = Int(row, 57),
            Gender = Int(row, 58),
            ReqStr = Int(row, 59),
            ReqInt = Int(row, 60),
            ItemClass = Int(row, 61),
            SetId = Int(row, 62),
            TwoHanded = Int(row, 63) != 0,
            Range = Int(row, 64),
            MaxMagicOptions = Int(row, 65),
            CoolTimeKey = (byte)Int(row, 66),
            CoolTimeMs = Int(row, 67),
            Desc1 = Desc(row, 0), Desc2 = Desc(row, 1), Desc3 = Desc(row, 2), Desc4 = Desc(row, 3),
            Desc5 = Desc(row, 4), Desc6 = Desc(row, 5), Desc7 = Desc(row, 6), Desc8 = Desc(row, 7),
        };
        for (var i = 0; i < ItemInfo.RequirementCount; i++)
        {
            // Type and level alternate: index 2 reads cells 36 and 37.
            item.ReqLevelTypes[i] = Int(row, FirstRequirement + i * 2);
            item.ReqLevels[i] = Int(row, FirstRequirement + i * 2 + 1);
        }
        for (var i = 0; i < ItemInfo.ParamCount; i++)
            item.Params[i] = Int(row, FirstParam + i);
        for (var i = 0; i < StatCount; i++)
        {
            var at = FirstStat + i * 3;
            var stat = new ItemStatRange(Float(row, at), Float(row, at + 1), Float(row, at + 2));
            // The array is made only at the first triple that isn't all zero, so Stats stays null
            // for items without fighting values.
            if (stat != default)
                (item.Stats ??= new ItemStatRange[StatCount])[i] = stat;
        }
        return item;
    }

    static string? Desc(TextRow row, int index) => RefObjectTable.Column(row, FirstDesc + index);
    static int Int(TextRow row, int cell) => RefObjectTable.Int(row[cell]);
    // Most cells hold a plain 0.
    static float Float(TextRow row, int cell) => row[cell] is "0" or "" ? 0 : RegionInfo.F(row[cell]);
}
