/*
 * Lists the controls of the large map window, which LayoutFiles encodes into worldmapguide.2dt.
 * All places, including those of controls with a parent, are counted from the map's upper left
 * corner, so moving a group means moving each of its members.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The large map with the list beside it. The program lays its view over the window, and moves what stands on that.</summary>
static class MapLayout
{
    const int Width = 650, Height = 422, GuideWidth = 298, GuideHeight = 300;
    const string Pictures = @"interface\worldmap\wmap_", Frame = @"interface\frame\mframe_wnd_";

    public static List<Ui2dtControl> Controls() =>
    [
        Of(Ui2dtKind.Frame, 1, 0, 0, 0, Width, Height, Frame),
        Of(Ui2dtKind.Window, 11, 0, -GuideWidth, 0, GuideWidth, GuideHeight),
        Of(Ui2dtKind.Tile, 12, 11, -GuideWidth + 6, 6, GuideWidth - 12, GuideHeight - 12, @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj"),
        Of(Ui2dtKind.Frame, 14, 11, -GuideWidth, 0, GuideWidth, GuideHeight, @"interface\ifcommon\com_blacksquare_"),
        Of(Ui2dtKind.Static, 13, 0, -19, 1, 20, 290, @"interface\guide\gd_side_tab.ddj"),
        Of(Ui2dtKind.Button, 15, 0, -15, 96, 12, 60),
        Of(Ui2dtKind.Button, 7, 0, 606, 10, 16, 16, picture2: Pictures + "size_button.ddj"),
        Of(Ui2dtKind.Button, 6, 0, 567, 39, 36, 36, picture2: Pictures + "button_world.ddj"),
        Of(Ui2dtKind.Button, 20, 0, 605, 39, 36, 36, picture2: Pictures + "button_automatic.ddj"),
        Of(Ui2dtKind.Window, 4, 0, 611, 89, 29, 47),
        Of(Ui2dtKind.Button, 22, 4, 611, 89, 29, 14, picture2: Pictures + "up_button.ddj"),
        Of(Ui2dtKind.Static, 27, 4, 611, 104, 29, 16, Pictures + "floor.ddj", color: 0xFEFBD8, across: 1),
        Of(Ui2dtKind.Button, 24, 4, 611, 121, 29, 14, picture2: Pictures + "down_button.ddj"),
        Of(Ui2dtKind.Static, 26, 0, 430, Height - 2, 216, 26, Pictures + "bottom.ddj"),
        Of(Ui2dtKind.Static, 30, 0, 434, Height + 4, 182, 14, key: "UIIT_STT_WORLDMAP_MONSTERS", color: 0xFEFBD8),
        Of(Ui2dtKind.CheckBox, 31, 0, 622, Height + 2, 16, 16, picture2: @"interface\ifcommon\com_checkbutton02_on.ddj"),
    ];
}
