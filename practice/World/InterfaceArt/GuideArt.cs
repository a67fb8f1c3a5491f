/*
 * Draws the guide's paper, menu, rows and scroll lines, and a scene for each of its six pages.
 * Draw returns a finished list, so the whole set is drawn before the caller sees the first
 * picture. A scene method takes a new canvas from Scene, adds to it and returns it. Person and
 * House return nothing, for they change the sketch they are given. What is filled later covers
 * what was there, so the order of calls is the order of depth.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The game guide: its paper and menu, and a small scene for each page.</summary>
static class GuideArt
{
    /// <summary>
    /// Ground places just the upper edge of the meadow, at 80 - 6 = 74. The scenes give the heights
    /// of their figures as plain numbers, which do not follow when it changes.
    /// </summary>
    const int Width = 280, Height = 96, Ground = 80;
    const string Guide = @"guide\gd_", Page = @"guide\page_";
    const uint Dark = 0x3A2A1E, Red = 0xA8452F, Blue = 0x3F6A86, Green = 0x4F7A4A;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (Guide + "paper", new Sketch(404, 408).Fill(Everywhere, Ink.Wood(Ink.Walnut, Ink.Oak)).Fill(Box(10, 8, 384, 390, 4), Ink.Shade)
            .Fade(Box(12, 10, 380, 386, 3), 10, Ink.Parchment, 396, 0xD2BC8C)
            .Fill(Line(1.2f, 60, 44, 176, 44).Or(Line(1.2f, 204, 44, 320, 44)).Or(Polygon(190, 37, 197, 44, 190, 51, 183, 44)), Ink.Honey).Picture()),
        (Guide + "menu", new Sketch(200, 398).Fill(Box(0, 0, 200, 398, 6), Ink.Night).Fill(Box(1.5f, 1.5f, 197, 395, 5), Ink.Wood(Ink.Walnut, Ink.Honey)).Emboss(Box(1.5f, 1.5f, 197, 395, 5), 2, 0.4f)
            .Fill(Box(5, 35, 190, 358, 3), Ink.DeepCloth).Picture()),
        (Guide + "index", MapArt.Row(0x5A3A22, Ink.Oak, 164)), (Guide + "contents", MapArt.Row(Ink.DeepCloth, Ink.LightCloth, 164)), (Guide + "contents_event", MapArt.Row(Ink.DeepCloth, Ink.LightCloth, 164)),
        (Guide + "scroll_line", new Sketch(12, 64).Fill(Box(3, -4, 6, 72), Ink.Honey).Fill(Box(4, -4, 4, 72), Ink.Walnut).Picture()), (@"quest\qst_scroll_line", new Sketch(12, 64).Fill(Box(3, -4, 6, 72), Ink.Honey).Fill(Box(4, -4, 4, 72), Ink.Walnut).Picture()),
        (Page + "walk", Walk().Picture()), (Page + "fight", Fight().Picture()), (Page + "trade", Trade().Picture()),
        (Page + "learn", Learn().Picture()), (Page + "ride", Ride().Picture()), (Page + "friends", Friends().Picture()),
    ];

    static Sketch Walk()
    {
        // The path is 54 wide at the frame's lower edge, y 94, and 6 wide at y 76, so it seems to
        // run off toward the houses.
        var scene = Scene().Fill(Polygon(96, 94, 150, 94, 202, 76, 196, 76), 0xD9C08A);
        House(scene, 206, 76);
        House(scene, 238, 79);
        Person(scene, 116, 84, Red);
        return scene.Fill(Disc(143, 86, 1.6f).Or(Disc(151, 84, 1.5f)).Or(Disc(158, 85, 1.4f)).Or(Disc(166, 82, 1.3f)), Dark, 0.5f);
    }

    static Sketch Fight()
    {
        var scene = Scene();
        Person(scene, 100, 82, Blue);
        var wolf = Brushed(168, 68, 6, 192, 69, 5).Or(Brushed(165, 64, 4.4f, 157, 63, 2.2f)).Or(Polygon(164, 62, 166, 54, 169, 62))
            .Or(Brushed(195, 67, 2.4f, 207, 59, 1)).Or(Line(2.6f, 166, 70, 164, 83)).Or(Line(2.6f, 172, 72, 172, 83)).Or(Line(2.6f, 188, 71, 187, 83)).Or(Line(2.6f, 194, 70, 196, 83));
        // The eye comes after the wolf, for it lies within the head and would be covered. The
        // blade starts near the hand, which Person ends at (108, 68).
        return scene.Fill(Line(2.6f, 106, 64, 126, 48), Ink.Steel).Fill(Line(2.4f, 107, 58, 113, 65), Ink.Brass).Fill(wolf, 0x55524E).Fill(Disc(163, 62.5f, 0.9f), Ink.Candle);
    }

    static Sketch Trade()
    {
        var scene = Scene().Fill(Line(3, 112, 40, 112, 84).Or(Line(3, 184, 40, 184, 84)), Ink.Oak).Fill(Box(108, 66, 80, 18, 1), Ink.Honey).Fill(Box(108, 66, 80, 3), Ink.Shade, 0.5f);
        // Stripes stand 13.5 apart and touch at the top, but are 3 wider at the foot, so
        // neighbours overlap there and leave no gap. The first runs from 106.5 to 123 below, the
        // second starts at 120 and covers the rest.
        for (var i = 0; i < 6; i++)
            scene.Fill(Polygon(108 + i * 13.5f, 34, 121.5f + i * 13.5f, 34, 123 + i * 13.5f, 48, 106.5f + i * 13.5f, 48), i % 2 == 0 ? Red : Ink.Cream);
        scene.Fill(Disc(122, 63, 4).Or(Disc(131, 63, 4)).Or(Disc(126.5f, 57, 4)), Green).Fill(Box(150, 55, 9, 11, 2), Blue).Fill(Box(164, 58, 12, 8, 1), Ink.Brass);
        Person(scene, 210, 84, Green);
        return scene;
    }

    static Sketch Learn()
    {
        var left = Polygon(98, 40, 138, 46, 138, 84, 98, 78);
        var right = Polygon(182, 40, 142, 46, 142, 84, 182, 78);
        // The pages mirror each other about x 140 and leave 4 open between them. The box bridges
        // that gap, so that the grown form makes one red cover behind both.
        var scene = Scene().Fill(left.Or(right).Or(Box(137, 46, 6, 38)).Grow(4), Red).Fill(left.Or(right), Ink.Cream);
        for (var i = 0; i < 4; i++)
            scene.Fill(Line(1.6f, 104, 49 + i * 7, 132, 53 + i * 7), Ink.Honey);
        return scene.Glow(Disc(162, 62, 7), Ink.Candle, 8, 0.8f).Fill(Polygon(162, 50, 165, 59, 174, 62, 165, 65, 162, 74, 159, 65, 150, 62, 159, 59), Ink.Brass);
    }

    static Sketch Ride()
    {
        var scene = Scene();
        Person(scene, 141, 62, Blue);
        var horse = Brushed(122, 63, 8, 158, 63, 8).Or(Brushed(160, 59, 6, 173, 43, 3.8f)).Or(Brushed(173, 42, 4, 184, 48, 2.6f)).Or(Polygon(170, 40, 172, 33, 175, 40))
            .Or(Line(3.6f, 119, 66, 113, 86)).Or(Line(3.6f, 126, 67, 128, 86)).Or(Line(3.6f, 155, 67, 152, 86)).Or(Line(3.6f, 161, 66, 170, 84));
        // The horse goes over the rider and hides his legs below its back. The saddle and one leg
        // are then filled on top, which seats him; drawn earlier they would vanish under the
        // horse.
        return scene.Fill(horse, 0x7A4A2A).Fill(Curved(116, 60, 3, 107, 64, 3, 104, 76, 1).Or(Brushed(156, 52, 2.4f, 168, 38, 2)), Dark).Fill(Box(133, 54, 16, 7, 2), Red).Fill(Line(3.4f, 141, 56, 144, 70), Dark);
    }

    static Sketch Friends()
    {
        var scene = Scene().Glow(Disc(140, 72, 8), 0xFFC25A, 26, 0.8f);
        foreach (var (x, color) in new (float, uint)[] { (92, Red), (114, Blue), (168, Green), (190, Ink.Brass) })
            Person(scene, x, 84, color);
        return scene.Fill(Line(4, 129, 86, 151, 82).Or(Line(4, 129, 82, 151, 86)), Ink.Walnut)
            .Fill(Polygon(140, 56, 148, 72, 145, 82, 135, 82, 132, 72, 137, 68), Ink.Ember).Fill(Polygon(140, 66, 144, 76, 142, 82, 138, 82, 136, 76), Ink.Candle);
    }

    /// <summary>Meadows and hills in the evening.</summary>
    static Sketch Scene()
    {
        // Hills and meadow are larger than the picture and are cut by this frame, which keeps the
        // oak border 2 wide. The hills are discs whose tops show at 176 - 128 = 48 and 196 - 142 =
        // 54. Nothing cuts what the scenes add later, so they must keep within the frame
        // themselves.
        var frame = Box(2, 2, Width - 4, Height - 4, 3);
        return new Sketch(Width, Height, 2).Fill(Box(0, 0, Width, Height, 4), Ink.Oak).Fade(frame, 0, 0xA9C6C4, 70, 0xF5E0B4)
            .Fill(Disc(232, 30, 9), 0xFFF3CE).Fill(Disc(50, 176, 128).And(frame), 0xA8BA94).Fill(Disc(224, 196, 142).And(frame), 0x93AC80).Fill(Box(0, Ground - 6, Width, 40).And(frame), 0x7C9A66);
    }

    /// <param name="y">Where he stands.</param>
    static void Person(Sketch scene, float x, float y, uint color) => scene
        .Fill(Line(3.4f, x - 2, y - 10, x - 4, y).Or(Line(3.4f, x + 2, y - 10, x + 4, y)), Dark)
        .Fill(Brushed(x, y - 21, 4, x, y - 11, 5.4f).Or(Line(3, x - 3, y - 21, x - 8, y - 12)).Or(Line(3, x + 3, y - 21, x + 8, y - 14)), color)
        .Fill(Disc(x, y - 29, 4.4f), 0xE4B88C).Fill(Disc(x, y - 30.6f, 4.6f).And(Box(x - 6, y - 36, 12, 5.4f)), Dark);

    /// <summary>
    /// Here x is the left edge of the wall, not the middle as for Person. The roof reaches from x -
    /// 4 to x + 28, so houses closer than 32 overlap.
    /// </summary>
    static void House(Sketch scene, float x, float y) => scene.Fill(Box(x, y - 15, 24, 16), Ink.Parchment).Fill(Polygon(x - 4, y - 14, x + 12, y - 29, x + 28, y - 14), Red).Fill(Box(x + 9, y - 9, 6, 10), Ink.Walnut);
}
