/*
 * Writes the collection book's two tables, one of themes and one of keepsakes, which are joined by
 * the theme's number. The list of keepsakes also feeds the prizes of the juggler's machine, where
 * a keepsake's place in it becomes the prize's row, so reordering the list renumbers those prizes.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>The themes of the collection book, and the keepsakes that belong to them.</summary>
public static class KeepsakeTables
{
    /// <param name="Index">Its number in the theme, from 1.</param>
    public sealed record Keepsake(uint Item, string Name, uint Theme, uint Index)
    {
        /// <summary>
        /// FEATHER gives ITEM_TALISMAN_FEATHER. The story's text key and the icon's file are built
        /// from the same Name, so renaming a keepsake moves all three.
        /// </summary>
        public string Code => "ITEM_TALISMAN_" + Name;
        public string Icon => Name.ToLowerInvariant();
    }

    const uint Lake = 1, Hearth = 2;

    static readonly (uint Id, string Name)[] themes = [(Lake, "LAKE"), (Hearth, "HEARTH")];

    public static readonly IReadOnlyList<Keepsake> Keepsakes =
    [
        new(Names.Objects.Feather, "FEATHER", Lake, 1), new(Names.Objects.Shell, "SHELL", Lake, 2), new(Names.Objects.Flute, "FLUTE", Lake, 3),
        new(Names.Objects.Spoon, "SPOON", Hearth, 1), new(Names.Objects.Nail, "NAIL", Hearth, 2),
    ];

    public static void Write(PracticeFolder folder)
    {
        // The last cell is counted from the list, 3 for LAKE and 2 for HEARTH, so it follows by
        // itself when a keepsake is added.
        Table(CollectionBook.ThemeFile, themes.Select(static theme => Row(theme.Id, "THEME_" + theme.Name, 0, "UIIT_COLLECTION_" + theme.Name, $"UIIT_COLLECTION_{theme.Name}_TEXT",
            Keepsakes.Count(keepsake => keepsake.Theme == theme.Id))));
        Table(CollectionBook.ItemFile, Keepsakes.Select(static keepsake => Row(keepsake.Code, 0, 0, keepsake.Theme, keepsake.Index, "UIIT_STORY_" + keepsake.Name, $@"interface\collection\{keepsake.Icon}.ddj")));

        void Table(string file, IEnumerable<string> rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Concat(rows.Select(static row => row + "\r\n")));
    }

    static string Row(params ReadOnlySpan<object> cells) => "1\t" + string.Join('\t', cells);
}
