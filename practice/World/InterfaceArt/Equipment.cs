/*
 * Draws the slots for worn things, the two buttons that switch the equipment view, the quick
 * slot's handles and the cast bar with its gauge. Draw defines the silhouettes as Forms and gives
 * them to Place, which shows them faintly in a sunken slot, or to Button, which shows them bright
 * on raised wood. Pictures are made one at a time as the caller enumerates.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The places for what people wear, each with a shade of what belongs there, and the bar of a cast.</summary>
static class Equipment
{
    /// <summary>
    /// Silhouettes are drawn in these pixels: those of the weapon and the shield need the slot of
    /// 56, the others that of 40.
    /// </summary>
    const int Side = 40, WeaponSide = 56;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // Shared by mail, cloth and the avata button, so a change shows in all three.
        var tunic = Polygon(13, 9, 17, 11, 23, 11, 27, 9, 33, 15, 29, 19, 27, 17, 27, 31, 13, 31, 13, 17, 11, 19, 7, 15);
        var boot = Polygon(13, 9, 20, 9, 20, 22, 29, 25, 30, 30, 13, 30);
        var ring = Disc(20, 22, 8).Rim(3).Or(Polygon(20, 7, 24, 11, 20, 15, 16, 11));
        // The last part of the path is the key and must keep its spelling. In the helm, And cuts
        // the disc at y = 22 to leave a dome, and the cheek pieces are joined after that, because
        // they reach down to 30.
        foreach (var (name, form) in new (string, Form)[]
        {
            ("helm", Disc(20, 19, 10).And(Box(8, 8, 24, 14)).Or(Box(10, 20, 6, 10, 2)).Or(Box(24, 20, 6, 10, 2))),
            ("mail", tunic), ("cloth", tunic), ("boots", boot),
            ("shoulderguard", Disc(13, 20, 7).Or(Disc(27, 20, 7))),
            ("gauntlet", Box(14, 17, 13, 13, 4).Or(Box(14, 10, 3, 10, 1)).Or(Box(18, 8, 3, 12, 1)).Or(Box(22, 10, 3, 10, 1))),
            ("pants", Polygon(12, 9, 28, 9, 30, 31, 23, 31, 20, 17, 17, 31, 10, 31)),
            ("earring", Disc(20, 15, 5).Rim(2).Or(Polygon(20, 19, 25, 27, 20, 33, 15, 27))),
            ("necklace", Disc(20, 16, 10).Rim(2).Or(Disc(20, 28, 4))),
            ("l_ring", ring), ("r_ring", ring),
            ("pandernt", Disc(20, 20, 9).Without(Disc(20, 20, 5)).Or(Disc(20, 20, 3))),
            ("plag", Line(2.4f, 13, 8, 13, 32).Or(Polygon(14, 9, 30, 13, 14, 20))),
            ("specialdress", Polygon(17, 9, 23, 9, 31, 31, 9, 31)),
            ("extraneous01", Polygon(20, 7, 24, 17, 34, 17, 26, 23, 29, 33, 20, 27, 11, 33, 14, 23, 6, 17, 16, 17)),
        })
            yield return ($@"equipment\equip_slot_{name}", Place(Side, form).Picture());
        // The blade, a bar across its lower end and the grip are joined into one form, so that
        // overlaps are not shaded twice at strength 0.45.
        yield return (@"equipment\equip_slot_weapon", Place(WeaponSide, Polygon(44, 9, 42, 20, 23, 38, 18, 33, 36, 14).Or(Line(4, 15, 30, 26, 41)).Or(Line(5, 20, 36, 12, 44))).Picture());
        yield return (@"equipment\equip_slot_shield", Place(WeaponSide, Polygon(14, 14, 28, 10, 42, 14, 40, 32, 28, 46, 16, 32)).Picture());
        yield return (@"equipment\equip_slot_avata_button", Button(tunic));
        yield return (@"equipment\equip_slot_equipment_button", Button(Polygon(11, 11, 20, 8, 29, 11, 28, 23, 20, 32, 12, 23)));

        // The arrow points right on the handle that opens and left on the one that closes.
        foreach (var (name, opens) in new[] { ("qsl_hopen_button", true), ("qsl_hclose_button", false) })
            yield return (@"quick_slot\" + name, new Sketch(16, 35).Fill(Box(0, 0, 16, 35, 4), Ink.Night).Fill(Box(1, 1, 14, 33, 3), Ink.Post(Ink.Walnut, Ink.Oak))
                .Fill(opens ? Polygon(11, 17.5f, 5, 12, 5, 23) : Polygon(5, 17.5f, 11, 12, 11, 23), Ink.Candle).Picture());

        // The well at (9, 21) measures 158 × 8, exactly the size of the gauge picture below;
        // change both together, or the gauge will not fill it.
        var bar = Box(0, 0, 192, 36, 6);
        yield return (@"ifcommon\com_casting_window", new Sketch(192, 36, 2).Fill(bar, Ink.Night).Fill(bar.Grow(-1), Ink.Post(Ink.Shade, Ink.Walnut)).Emboss(bar.Grow(-1), 2, 0.4f)
            .Fill(Box(8, 20, 160, 10, 2), Ink.Brass).Fill(Box(9, 21, 158, 8, 1), Ink.Well).Picture());
        yield return (@"ifcommon\com_casting_gauge_return", new Sketch(158, 8).Fade(Box(0, 0, 158, 8), 0, 0xA9D8FF, 8, Ink.Lake).Picture());
    }

    /// <summary>
    /// Returns the Sketch so that Draw ends it with Picture. The negative relief makes the frame
    /// look sunken, and the well drawn after it leaves that relief visible only along the edge.
    /// </summary>
    static Sketch Place(int side, Form shade)
    {
        var outside = Box(0, 0, side, side, 4);
        return new Sketch(side, side).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Honey, 0.9f).Emboss(outside.Grow(-1), 2, -0.4f)
            .Fill(outside.Grow(-2.5f), Ink.Well).Fill(shade, Ink.Slate, 0.45f);
    }

    /// <summary>
    /// For forms in the 40 × 40 coordinates of Side. Relief is applied to the wood before the form
    /// is filled, so the sign itself stays flat and bright.
    /// </summary>
    static RgbaImage Button(Form shown)
    {
        var outside = Box(0, 0, Side, Side, 5);
        return new Sketch(Side, Side).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Brass).Fill(outside.Grow(-2), Ink.Wood(Ink.Walnut, Ink.Oak))
            .Emboss(outside.Grow(-2), 2, 0.4f).Fill(shown, Ink.Candle).Picture();
    }
}
