using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>What the window of the item chest has for itself: buttons, tabs, and the bar over its columns.</summary>
static class ChestArt
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Buttons.Of(@"mall\mall_item_sub_button", 48, 20, 1), .. Buttons.Of(@"mall\mall_coice_button", 98, 24, 1),
        .. Buttons.Tabs(@"mall\mall_sub_tab", 96), .. Fields.Bar(@"ifcommon\com_bar07", Ink.Well),
        (@"ifcommon\bg_tile\com_bg_tile_t", new Sketch(32, 32).Fill(Everywhere, Ink.Weave(Ink.Cloth)).Picture()),
    ];
}
