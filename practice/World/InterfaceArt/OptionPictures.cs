using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Tabs, rows and sliders of the options.</summary>
static class OptionPictures
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Buttons.Tabs(@"option\opt_long_tab", 106), .. Buttons.Tabs(@"option\opt_game_tab", 106), .. Buttons.Tabs(@"option\opt_video_tab_long01", 106),
        (@"option\opt_slot", new Sketch(312, 28).Fill(Box(0, 0, 312, 28, 3), Ink.Night, 0.35f).Fill(Box(1, 1, 310, 26, 2), Ink.DeepCloth, 0.45f).Picture()),
        (@"option\opt_key2_long", new Sketch(260, 28).Fill(Box(0, 0, 260, 28, 3), Ink.Night, 0.6f).Fill(Box(1, 1, 258, 26, 2), Ink.DeepCloth, 0.8f).Picture()),
        (@"option\opt_key_select", new Sketch(66, 24).Fill(Box(0, 0, 66, 24, 3), Ink.Candle).Fill(Box(1.5f, 1.5f, 63, 21, 2), Ink.Honey).Picture()),
        (@"option\opt_volume2", Fields.Track(390, 24, 24, 366)), (@"option\opt_volume", Fields.Track(248, 28, 48, 200)),
        (@"option\opt_selectbar_1", new Sketch(176, 24).Fill(Box(0, 0, 176, 24, 3), Ink.Honey, 0.7f).Fill(Box(1, 1, 174, 22, 2), Ink.Well)
            .Fill(Polygon(9, 12, 17, 7, 17, 17), Ink.Honey).Fill(Polygon(167, 12, 159, 7, 159, 17), Ink.Honey).Picture()),
        .. Buttons.Of(@"option\opt_volume2_prev", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(6.5f, 12, 15.5f, 6, 15.5f, 18), color)),
        .. Buttons.Of(@"option\opt_volume2_next", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(17.5f, 12, 8.5f, 6, 8.5f, 18), color)),
        .. Buttons.Of(@"option\opt_volume2_thumb", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(6, 4, 1.4f, 8).Or(Box(8.6f, 4, 1.4f, 8)), color)),
    ];
}
