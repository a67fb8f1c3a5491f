using System.Text;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The page of actions: a place for each, group by group. The game draws the ground below the middle ones.</summary>
static class ActionLayout
{
    const int Columns = 9, Pitch = 37, Side = 32, Left = 17, Width = 356;

    // First id and count of each group, its heading and where that stands.
    static readonly (int Id, int Count, string Key, int Y)[] Groups =
    [
        (100, 18, "UIIT_STT_ACTION_BASIC", 9), (200, 8, "UIIT_STT_ACTION_COMMUNITY", 121), (300, 8, "UIIT_STT_ACTION_PET", 180), (400, 18, "UIIT_STT_ACTION_EMOTION", 247),
    ];

    // Around the ground of the middle groups.
    static readonly (int X, int Y, int Width, int Height)[] Grounds = [(3, 0, Width, 115), (3, 115, 24, 126), (335, 115, 24, 126), (3, 241, Width, 113)];

    public static string Text()
    {
        var text = new StringBuilder("#section : Create\n");
        foreach (var (first, count, key, y) in Groups)
        {
            Add($"HEAD_{first}", first - 1, "CIFStatic", (0, y, 362, 14), caption: key);
            // Shorter groups stand in the middle.
            var left = Left + (Columns - Math.Min(count, Columns)) * Pitch / 2;
            for (var i = 0; i < count; i++)
                Add($"SLOT_{first + i}", first + i, "CIFStatic", (left + i % Columns * Pitch, y + 18 + i / Columns * Pitch, Side, Side), @"interface\\inventory\\slot.ddj");
        }
        foreach (var (i, ground) in Grounds.Index())
            Add($"GROUND_{i}", 900 + i, "CIFNormalTile", ground, @"interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj");
        return text.ToString();

        void Add(string name, int id, string kind, (int X, int Y, int Width, int Height) place, string picture = "", string caption = "") =>
            text.Append($"[GDR_ACTION_{name}, {id}, {kind}, 0, 0, {{{place.X}, {place.Y}, {place.Width}, {place.Height}}}, {{0, 0, 0, 0}}, 0, \"{caption}\", 1, 1, 0, 255, 255, 225, 148, \"{picture}\"]\n");
    }
}
