/*
 * Describes the juggler's machine in three tables of the Media folder: the prizes of its one set,
 * the juggler's link to that set, and the kinds by which prizes are sought. Write builds all of
 * them through Row, and the item of each kind has to be in ObjectTables.ItemKinds, where its type
 * is looked up.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the juggler's machine gives.</summary>
static class GachaTables
{
    const byte Set = 1;

    /// <summary>The kinds by which one looks for a prize, each with an item of that kind.</summary>
    static readonly (string Category, string Entry, uint Item, int Degrees)[] tree =
    [
        ("KEEPSAKES", "BOOK", Names.Objects.Feather, 0), ("SUPPLIES", "POTIONS", Names.Objects.Potion, 0), ("SUPPLIES", "HORNS", Names.Objects.Horn, 0), ("WEAPONS", "BLADES", Names.Objects.Sword, 1),
    ];

    /// <summary>
    /// Keepsakes take rows 1 to 5 from their place in the book's list, so there is room up to 10
    /// before they would meet the fixed 11.
    /// </summary>
    public static readonly IReadOnlyList<GachaPrize> Prizes =
    [
        .. KeepsakeTables.Keepsakes.Select(static (keepsake, i) => new GachaPrize(keepsake.Item, (uint)i + 1, 1)),
        new(Names.Objects.Potion, 11, 30), new(Names.Objects.Horn, 12, 10), new(Names.Objects.FineSword, 13, 1),
    ];

    public static void Write(PracticeFolder folder)
    {
        Table(GachaData.ItemSetFile, Prizes.Select(static prize => Row(Set, prize.ItemId, 0, prize.Count, prize.RowId)));
        Table(GachaData.NpcMapFile, [Row(Names.Objects.Juggler, Set, 0)]);
        // Categories are numbered as they first appear: KEEPSAKES 1, SUPPLIES 2, WEAPONS 3. HORNS
        // thus becomes entry 3 under category 2.
        var categories = tree.Select(static row => row.Category).Distinct().ToList();
        Table(GachaData.TreeFile, tree.Select((row, i) => ObjectTables.ItemKinds[row.Item].Type is var type
            ? Row(type.T1, type.T2, type.T3, type.T4, categories.IndexOf(row.Category) + 1, "UIIT_GACHA_" + row.Category, i + 1, "UIIT_GACHA_" + row.Entry, row.Degrees) : ""));

        void Table(string file, IEnumerable<string> rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Concat(rows.Select(static row => row + "\r\n")));
    }

    static string Row(params ReadOnlySpan<object> cells) => "1\t" + string.Join('\t', cells);
}
