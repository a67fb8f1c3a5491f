using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The pages about the character: what his bars are filled with.</summary>
static class PagesArt
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (@"playerinfo\pi_gauge_hp", Bar(132, Ink.Ember)),
        (@"playerinfo\pi_gauge_mp", Bar(132, Ink.Lake)),
        (@"playerinfo\pi_gauge_job", Bar(336, Ink.Brass)),
    ];

    static RgbaImage Bar(int width, uint color) =>
        new Sketch(width, 14).Fade(Box(0, 0, width, 14), -6, Ink.Cream, 10, color).Fill(Box(0, 9, width, 5), Ink.Night, 0.2f).Picture();
}
