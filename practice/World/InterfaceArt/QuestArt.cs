/*
 * Paints the quest windows' page, their buttons and the light that runs round a slot. Draw gathers
 * everything into one list, so a call paints it all before it returns. Contents and the map button
 * leave the set of button pictures to Buttons.Of and add only the sign, while Sketch.Sheet calls
 * Edge for the frames of the light.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Pictures of the quests' windows.</summary>
static class QuestArt
{
    /// <summary>
    /// Contents puts its first argument into the path and its second into the written page, so each
    /// call needs its own first argument or the paths would collide.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Contents("", Ink.Cream), .. Contents("blue", 0x7FD0C0), .. Contents("red", 0xF08060),
        .. Buttons.Of(@"quest\qst_map_button", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(5, 7, 9.7f, 5.5f, 9.7f, 17, 5, 18.5f).Or(Polygon(10.3f, 5.5f, 13.7f, 7, 13.7f, 18.5f, 10.3f, 17)).Or(Polygon(14.3f, 7, 19, 5.5f, 19, 17, 14.3f, 18.5f)), color)),
        (@"quest\qst_page", Page()),
        (@"pet\pt_edge_effect", Sketch.Sheet(9, 1, 32, 32, 9, static at => Edge(at))),
    ];

    /// <summary>A written page, in the colour of how hard the quest is.</summary>
    static IEnumerable<(string, RgbaImage)> Contents(string hardness, uint ink) =>
        Buttons.Of($@"quest\qst_contentview{hardness}_button", 24, 24, 1, (sketch, color) =>
            sketch.Fill(Box(7, 5, 10, 14, 1), hardness == "" ? color : ink).Fill(Box(9, 8, 6, 1).Or(Box(9, 11, 6, 1)).Or(Box(9, 14, 4, 1)), Ink.Shade));

    /// <summary>A sheet of parchment in a wooden frame.</summary>
    static RgbaImage Page() => new Sketch(360, 420)
        .Fill(Box(0, 0, 360, 420, 6), Ink.Night)
        .Fill(Box(2, 2, 356, 416, 5), Ink.Wood(Ink.Walnut, Ink.Honey)).Emboss(Box(2, 2, 356, 416, 5), 2, 0.4f)
        .Fill(Box(10, 36, 340, 374, 3), Ink.Shade).Fade(Box(12, 38, 336, 370, 2), 38, Ink.Parchment, 408, 0xD2BC8C)
        .Picture();

    /// <summary>A light that runs round a slot.</summary>
    static Sketch Edge(float at)
    {
        // One turn as at goes from 0 to 1, clockwise since y grows downward: the light is centred
        // at (34, 16) for 0 and at (16, 34) for 0.25. Only its overlap with the rim is painted, so
        // the slot's middle stays clear.
        var (sin, cos) = MathF.SinCos(at * MathF.Tau);
        return new Sketch(32, 32).Fill(Box(0, 0, 32, 32, 2).Rim(2), Ink.Brass, 0.9f).Fill(Box(0, 0, 32, 32, 2).Rim(2.5f).And(Disc(16 + 18 * cos, 16 + 18 * sin, 11)), Ink.Cream);
    }
}
