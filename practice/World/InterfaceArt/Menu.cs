using System.Numerics;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The bar at the bottom of the world and the small pictures of its menu.</summary>
static class Menu
{
    static readonly (string Name, Func<Form> Draw)[] Icons =
    [
        ("character", static () => Disc(10, 6.5f, 3.6f).Or(Box(4.5f, 11.2f, 11, 10, 4).And(Box(0, 0, 20, 17.5f)))),
        ("inventory", static () => Box(3.2f, 6.5f, 13.6f, 11, 2.6f).Or(Box(7, 3.4f, 6, 5, 2).Rim(1.4f)).Without(Line(1, 3, 11, 8.2f, 12, 11.8f, 12, 17, 11)).Or(Box(8.8f, 10.6f, 2.4f, 3.2f, 0.8f))),
        ("skill", static () => Hud.Star(10, 10.3f, 8)),
        ("party", static () => Disc(6.6f, 7.5f, 2.8f).Or(Box(2.4f, 11.2f, 8.2f, 8, 3)).Mirrored(10).And(Box(0, 0, 20, 17))),
        ("partymatch", static () => Glass.Or(Disc(8.4f, 8.4f, 2))),
        ("guild", static () => Polygon(4, 3, 16, 3, 16, 10, 10, 17.5f, 4, 10).Without(Box(9, 5, 2, 7)).Without(Box(6.5f, 7, 7, 2))),
        ("academy", static () => Polygon(1.5f, 8, 10, 4, 18.5f, 8, 10, 12).Or(Box(5.5f, 10.5f, 9, 5.4f, 1.5f)).Or(Line(1.2f, 17, 8.5f, 17, 15))),
        ("academymatch", static () => Glass.Or(Polygon(5, 8.4f, 8.4f, 6.4f, 11.8f, 8.4f, 8.4f, 10.4f))),
        ("collection", static () => Box(3, 4, 6.4f, 12.5f, 1).Mirrored(10).Without(Box(5, 7, 2.8f, 1.1f).Or(Box(5, 9.5f, 2.8f, 1.1f)).Mirrored(10))),
        ("action", static () => Disc(11.5f, 4.5f, 2.5f).Or(Line(2.3f, 10.5f, 8, 9.5f, 12.5f, 13, 14.5f, 12, 18)).Or(Line(2.1f, 9.5f, 12.5f, 5, 16.5f)).Or(Line(2, 5, 10.5f, 10.3f, 8.6f, 15.5f, 10))),
        ("community", static () => Box(2.5f, 4, 15, 9, 3).Or(Polygon(5.5f, 12, 10, 12, 5.5f, 17)).Without(Disc(6.7f, 8.5f, 1).Or(Disc(10, 8.5f, 1)).Or(Disc(13.3f, 8.5f, 1)))),
        ("quest", static () => Box(4.5f, 3, 11, 14, 1.5f).Without(Box(7, 6, 6, 1.2f).Or(Box(7, 9, 6, 1.2f)).Or(Box(7, 12, 4, 1.2f)))),
        ("alchemy", static () => Disc(10, 12.4f, 5.2f).Or(Box(8.2f, 3.5f, 3.6f, 6)).Or(Box(7, 2.6f, 6, 1.8f, 0.6f))),
        ("craft", static () => Line(2.6f, 6, 16.5f, 11.5f, 9).Or(Polygon(6.5f, 6.5f, 11.5f, 2.5f, 17.5f, 8, 14.5f, 11.5f))),
        ("stall", static () => Polygon(3, 8.5f, 5, 3.5f, 15, 3.5f, 17, 8.5f).Or(Box(4, 9.4f, 1.8f, 7.6f).Mirrored(10)).Or(Box(4, 12.6f, 12, 2))),
        ("stallnetwork", static () => Disc(10, 5, 2.6f).Or(Disc(4.8f, 14.5f, 2.6f).Mirrored(10)).Or(Line(1.2f, 10, 5, 4.8f, 14.5f, 15.2f, 14.5f, 10, 5))),
        ("autopotion", static () => Disc(9, 12.8f, 4.6f).Or(Box(7.4f, 5, 3.2f, 5)).Or(Line(1.7f, 13.5f, 5, 17.5f, 5).Or(Line(1.7f, 15.5f, 3, 15.5f, 7)))),
        ("option", static () => Cog),
        ("mall", static () => Polygon(10, 2.5f, 17, 8, 10, 17.5f, 3, 8).Without(Line(0.8f, 3, 8, 17, 8))),
    ];

    static Form Glass => Disc(8.4f, 8.4f, 5.8f).Rim(1.8f).Or(Line(2.4f, 13, 13, 17, 17));

    static Form Cog
    {
        get
        {
            var cog = Disc(10, 10, 5.4f);
            for (var i = 0; i < 8; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
                cog = cog.Or(Line(2.6f, 10, 10, 10 + sin * 6.8f, 10 + cos * 6.8f));
            }
            return cog.Without(Disc(10, 10, 2.5f));
        }
    }

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var (name, draw) in Icons)
        {
            var form = draw();
            yield return (name == "mall" ? @"underbar\ub_new_icon_mall" : @"underbar\ub_icon_" + name,
                new Sketch(20, 20, 2).Fill(form.Moved(0.5f, 0.8f), Ink.Night, 0.7f).Fade(form, 2, Ink.Candle, 18, Ink.Brass).Emboss(form, 1.2f, 0.25f).Picture());
        }

        foreach (var (file, icon) in new[] { ("inventory", "inventory"), ("icon_stall", "stall"), ("icon_guild", "guild") })
            foreach (var (state, cover) in new[] { ("", 0f), ("_focus", 0.25f), ("_press", -0.4f) })
                yield return ($@"underbar\ub_new_{file}{state}", Large(icon, cover));
        foreach (var (state, cover) in new[] { ("", 0f), ("_focus", 0.25f), ("_press", -0.4f) })
            yield return (@"underbar\ub_option_button" + state, Large("option", cover));

        var bar = Box(0, 0, 640, 90, 8);
        yield return (@"underbar\ub_window", new Sketch(640, 66).Fill(bar, Ink.Night).Fill(bar.Grow(-1), Ink.Wood(Ink.Shade, Ink.Walnut)).Emboss(bar.Grow(-1), 2.5f, 0.4f)
            .Fill(Box(73, 5, 400, 8, 1).Or(Box(73, 13, 400, 5, 1)), Ink.Well).Fill(Box(8, 20, 624, 1), Ink.Honey, 0.7f).Picture());
        yield return (@"underbar\ub_exp", new Sketch(38, 6).Fade(Everywhere, 0, 0x9CD070, 6, 0x4A7E34).Picture());
        yield return (@"underbar\ub_skillexp", new Sketch(398, 3).Fade(Everywhere, 0, 0xF2D060, 3, 0xB0802C).Picture());
        yield return (@"underbar\ub_focus", new Sketch(40, 38).Glow(Box(4, 3, 32, 32, 3).Rim(1), Ink.Candle, 3, 0.8f).Picture());
        yield return (@"underbar\ub_rule", new Sketch(140, 8).Fill(Box(0, 3, 140, 1), Ink.Brass, 0.55f).Picture());

        // Rows are plain until the mouse is on them.
        yield return (@"underbar\ub_row", new Sketch(152, 24).Fill(Box(0, 0, 152, 24, 3), Ink.Night, 0.12f).Picture());
        yield return (@"underbar\ub_row_focus", new Sketch(152, 24).Fill(Box(0, 0, 152, 24, 3), Ink.Honey, 0.5f).Picture());
        yield return (@"underbar\ub_row_press", new Sketch(152, 24).Fill(Box(0, 0, 152, 24, 3), Ink.Night, 0.5f).Picture());
    }

    /// <summary>A button of its own with a sign of the menu.</summary>
    /// <param name="light">Lighter, or darker when negative.</param>
    static RgbaImage Large(string icon, float light)
    {
        const float growth = 1.9f, middle = 32;
        var small = Array.Find(Icons, each => each.Name == icon).Draw();
        Form sign = at => small((at - new Vector2(middle)) / growth + new Vector2(10)) * growth;
        return OwnPictures.Knob(64, 2).Fill(sign.Moved(0.8f, 1.2f), Ink.Night, 0.7f).Fade(sign, 14, Ink.Cream, 50, Ink.Candle).Emboss(sign, 2, 0.3f)
            .Fill(Disc(middle, middle, 28), light > 0 ? Ink.Candle : Ink.Night, Math.Abs(light)).Picture();
    }
}
