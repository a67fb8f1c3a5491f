using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>
/// The bar along the bottom of the world with its slots and its experience, and the menu that opens above
/// it. The program knows the controls by their ids and moves the menu's rows by their distance.
/// </summary>
static class UnderBar
{
    const int Width = 640, Height = 66, MenuWidth = 168, Row = 27, Rule = 8, MenuTop = -506;
    const int Menu = 59, Icon = 100, Caption = 200, Stall = 117, Network = 120, Separator = 98;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Common = @"interface\ifcommon\", Bar = @"interface\underbar\";

    /// <summary>The menu's rows from its top, each with its icon; their captions name a key of the keyboard.</summary>
    static readonly (int Id, string Name)[] Rows =
    [
        (83, "party"), (93, "partymatch"), (96, "guild"), (99, "academy"), (102, "academymatch"), (6, "character"), (7, "inventory"), (8, "skill"), (104, "collection"),
        (105, "action"), (108, "community"), (111, "quest"), (114, "alchemy"), (115, "craft"), (Stall, "stall"), (123, "autopotion"), (Separator, ""), (126, "option"),
    ];

    public static List<Ui2dtControl> Controls()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height, Bar + "ub_window.ddj") };
        all[0].Class = "CNIFUnderMenuBar";

        // Experience: ten segments in a row, the skill's own below, and their numbers.
        all.Add(Of(Ui2dtKind.Static, 13, 0, 10, 4, 60, 12, color: 0xFFD953));
        for (var i = 0; i < 10; i++)
            all.Add(Of(Ui2dtKind.Gauge, 20 + i, 0, 74 + i * 40, 6, 38, 6, Bar + "ub_exp.ddj"));
        all.Add(Of(Ui2dtKind.Gauge, 5, 0, 74, 14, 398, 3, Bar + "ub_skillexp.ddj"));
        foreach (var (id, x, width) in new[] { (14, 478, 26), (15, 504, 50), (10, 556, 12), (17, 568, 28), (12, 592, 40), (16, 478, 10) })
            all.Add(Of(Ui2dtKind.Static, id, 0, x, 4, width, 12, color: Tan));

        for (var i = 0; i < 11; i++)
            all.Add(Of(Ui2dtKind.Slot, 40 + i, 0, 74 + i * 37, 25, 32, 32, @"interface\inventory\slot.ddj"));
        all.Add(Of(Ui2dtKind.Button, 18, 0, 10, 33, 16, 16, picture2: Common + "com_left_arrow.ddj"));
        all.Add(Of(Ui2dtKind.Static, 57, 0, 27, 33, 22, 16, color: Cream, across: 1));
        all.Add(Of(Ui2dtKind.Button, 19, 0, 50, 33, 16, 16, picture2: Common + "com_right_arrow.ddj"));
        all.Add(Of(Ui2dtKind.Static, 103, 0, 70, 22, 40, 38, Bar + "ub_focus.ddj"));
        all.Add(Of(Ui2dtKind.Button, 9, 0, 520, 29, 50, 24, "", Bar + "ub_button.ddj", "UIIT_MENU_MALL", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 4, 0, 576, 29, 54, 24, "", Bar + "ub_button.ddj", "UIIT_MENU_MENU", Cream, 1));

        AddMenu(all);
        return all;
    }

    static void AddMenu(List<Ui2dtControl> all)
    {
        const int Left = Width - MenuWidth, Pad = 8;
        var height = Pad * 2 + (Rows.Length - 1) * Row + Rule;
        all.Add(Of(Ui2dtKind.Frame, Menu, 0, Left, MenuTop, MenuWidth, height, @"interface\outer\panel_"));
        all.Add(Of(Ui2dtKind.Tile, 62, Menu, Left + 4, MenuTop + 4, MenuWidth - 8, height - 8, Common + @"bg_tile\com_bg_tile_b.ddj"));
        var y = MenuTop + Pad;
        foreach (var (id, name) in Rows)
        {
            if (id == Separator)
            {
                all.Add(Of(Ui2dtKind.Static, id, Menu, Left + 14, y, MenuWidth - 28, Rule, Bar + "ub_rule.ddj"));
                y += Rule;
                continue;
            }
            AddRow(id, name);
            // It has no room of its own: the program makes some when the server has such a network.
            if (id == Stall)
                AddRow(Network, "stallnetwork");
            y += Row;
        }

        void AddRow(int id, string name)
        {
            all.Add(Of(Ui2dtKind.Button, id, Menu, Left + Pad, y, MenuWidth - 2 * Pad, Row - 1, picture2: Bar + "ub_row.ddj"));
            all.Add(Of(Ui2dtKind.Static, Icon, id, Left + Pad + 4, y + 2, 20, 20, $"{Bar}ub_icon_{name}.ddj"));
            all.Add(Of(Ui2dtKind.Static, Caption, id, Left + Pad + 30, y, MenuWidth - 2 * Pad - 34, Row - 1, key: "UIIT_MENU_" + name.ToUpperInvariant(), color: Cream));
        }
    }
}
