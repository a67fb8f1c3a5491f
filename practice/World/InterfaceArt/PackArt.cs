using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Signs of the extra features that a server may have: those of their menu, and those that call the player.</summary>
static class PackArt
{
    const int Side = 40;

    static readonly (string Name, Func<Form> Draw)[] Signs =
    [
        ("chest", static () => Box(3, 5, 14, 5, 2.4f).Or(Box(3, 10.8f, 14, 6, 1)).Without(Box(8.8f, 9, 2.4f, 5, 0.8f))),
        ("title_manager", static () => Polygon(3, 5, 17, 5, 14.5f, 8.5f, 17, 12, 3, 12, 5.5f, 8.5f).Or(Line(1.6f, 10, 12, 10, 17))),
        ("achievements", static () => Polygon(5, 3, 15, 3, 13.5f, 10, 6.5f, 10).Or(Line(1.8f, 10, 9, 10, 15)).Or(Box(6, 14.6f, 8, 2.2f, 0.6f)).Or(Disc(4.6f, 5.6f, 2.6f).Rim(1.2f).Mirrored(10))),
        ("ranking", static () => Box(7.6f, 5, 4.8f, 12).Or(Box(2.4f, 9, 4.6f, 8)).Or(Box(13, 11.5f, 4.6f, 5.5f))),
        ("unique_history", static () => Disc(10, 10, 7).Rim(1.8f).Or(Line(1.6f, 10, 5.6f, 10, 10, 13.4f, 12))),
        ("schedules", static () => Box(3, 4.5f, 14, 12.5f, 1.4f).Without(Box(4.6f, 8, 10.8f, 7.4f)).Or(Box(6, 2.6f, 1.6f, 3).Mirrored(10)).Or(Box(6, 9.6f, 3, 3))),
        // A globe, two friends, a headset, a heart and a camera.
        ("website", static () => Disc(10, 10, 7.4f).Rim(1.4f).Or(Line(1.2f, 3, 10, 17, 10)).Or(Line(1.2f, 10, 3, 10, 17)).Or(Disc(3, 10, 8.6f).Rim(1.1f).Mirrored(10).And(Disc(10, 10, 7.4f)))),
        ("facebook", static () => Disc(6.4f, 7, 2.8f).Or(Box(2.2f, 10.8f, 8, 8, 3)).Mirrored(10).And(Box(0, 0, 20, 16.5f))),
        ("discord", static () => Disc(10, 10.5f, 7).Rim(1.6f).And(Box(0, 0, 20, 11)).Or(Box(2, 10, 3.6f, 6, 1.4f).Mirrored(10))),
        ("social1", static () => Disc(6.8f, 7.6f, 3.6f).Mirrored(10).Or(Polygon(3.6f, 9.4f, 16.4f, 9.4f, 10, 17))),
        ("social2", static () => Box(2.6f, 6, 14.8f, 10.6f, 2).Or(Box(7, 4, 6, 4, 1)).Without(Disc(10, 11.2f, 3.6f)).Or(Disc(10, 11.2f, 2))),
        ("menu", static () => Box(3.4f, 9, 13.2f, 8, 1.2f).Or(Line(1.6f, 4.6f, 9, 4.6f, 4, 15.4f, 4, 15.4f, 9)).Or(Line(1.2f, 10, 4, 10, 7.4f))),
        ("stall", static () => Polygon(3, 8.5f, 5, 3.5f, 15, 3.5f, 17, 8.5f).Or(Box(4, 9.4f, 1.8f, 7.6f).Mirrored(10)).Or(Box(4, 12.6f, 12, 2))),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        var ribbon = Polygon(0, 2, 336, 2, 328, 14, 336, 26, 0, 26, 8, 14);
        yield return (@"quest\qst_subwindow_title", new Sketch(336, 28, 2).Fill(ribbon, Ink.Shade).Fade(ribbon.Grow(-1), 2, 0x9C4A34, 26, 0x6E2E20).Emboss(ribbon.Grow(-1), 2, 0.3f).Picture());
        foreach (var (name, draw) in Signs)
        {
            var sign = draw();
            yield return (@"underbar\ub_new_icon_" + name,
                new Sketch(20, 20, 2).Fill(sign.Moved(0.5f, 0.8f), Ink.Night, 0.7f).Fade(sign, 2, Ink.Candle, 18, Ink.Brass).Emboss(sign, 1.2f, 0.25f).Picture());
            yield return ($@"ifcommon\tavix\{name}_guide_1", Guide(sign, glows: false));
            yield return ($@"ifcommon\tavix\{name}_guide_2", Guide(sign, glows: true));
        }
        foreach (var each in DrawUniques().Concat(DrawPings()).Concat(DrawRays()))
            yield return each;
    }

    /// <summary>The history of great monsters, and the board of those who hurt them.</summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> DrawUniques()
    {
        const string history = "uniquehistory\\";

        var horns = Disc(8, 9.6f, 3.4f).Or(Line(1.8f, 5.6f, 8, 3.4f, 6.4f, 3.4f, 3).Mirrored(8));
        var globe = Disc(8, 8, 5.4f).Rim(1.2f).Or(Line(1, 3, 8, 13, 8)).Or(Line(1, 8, 3, 8, 13));
        var swords = Line(1.6f, 4, 4, 12, 12).Mirrored(8);
        var arrow = Polygon(2, 2, 6.5f, 6, 2, 10);
        Form back = at => arrow(at with { X = 8 - at.X });
        foreach (var state in Buttons.Of(history + "qst_damage_button", 16, 16, 1, (sketch, color) => sketch.Fill(swords, color))
            .Concat(Buttons.Of(history + "qst_world_button", 16, 16, 1, (sketch, color) => sketch.Fill(globe, color)))
            .Concat(Buttons.Of(@"ifcommon\com_rarrow_button", 8, 12, 1, (sketch, color) => sketch.Fill(arrow, color)))
            .Concat(Buttons.Of(@"ifcommon\com_larrow_button", 8, 12, 1, (sketch, color) => sketch.Fill(back, color)))
            .Concat(Buttons.Of(@"ifcommon\com_plus_smallbutton", 14, 14, 1, static (sketch, color) => sketch.Fill(Box(3.5f, 6, 7, 2).Or(Box(6, 3.5f, 2, 7)), color))))
            yield return state;

        foreach (var (name, color) in new[] { (history + "com_bg_tile_main", Ink.Cloth), (history + "com_bg_tile_list", Ink.DeepCloth), (@"ifcommon\bg_tile\com_bg_tile_p", Ink.Cloth) })
            yield return (name, new Sketch(32, 32).Fill(Everywhere, Ink.Weave(color)).Picture());
        foreach (var folder in new[] { history, @"guild\" })
            yield return (folder + "gil_shape", new Sketch(15, 24).Fill(Box(0, 0, 15, 24, 3), Ink.Night).Fill(Box(1, 1, 13, 22, 2), Ink.Well).Picture());
        yield return (@"ifcommon\com_grayline", new Sketch(230, 4).Fill(Box(2, 1.4f, 226, 1.2f, 0.5f), 0xA89F90, 0.45f).Picture());
        yield return (@"ifcommon\tavix\map_dead_unique_location", new Sketch(16, 16, 2).Fill(horns.Grow(1), Ink.Night, 0.9f).Fill(horns, Ink.Ember).Emboss(horns, 1.2f, 0.3f).Picture());

        // Two rings that take turns.
        var (small, wide) = (Disc(16, 16, 7).Rim(2.4f), Disc(48, 16, 12).Rim(2.4f));
        var rings = small.Or(wide).Or(Disc(16, 16, 2.4f)).Or(Disc(48, 16, 2.4f));
        yield return (history + "xy_locationicon", new Sketch(64, 32, 2).Fill(rings.Grow(1), Ink.Night, 0.8f).Fill(rings, Ink.Candle).Picture());
    }

    /// <summary>Buttons of the map, and the signs of the places that somebody points to: rings that widen, in a strip.</summary>
    static IEnumerable<(string Path, RgbaImage Picture)> DrawPings()
    {
        const string map = @"worldmap\wmap_";
        const int frames = ZyrMobile.Net.WorldMapPingProtocol.SignFrames, side = ZyrMobile.Net.WorldMapPingProtocol.SignSize;

        var pin = Disc(18, 14, 6).Or(Polygon(12.8f, 17, 23.2f, 17, 18, 28)).Without(Disc(18, 14, 2.4f));
        var banner = Line(2, 12, 7, 12, 29).Or(Polygon(13, 8, 26, 8, 22, 13, 26, 18, 13, 18));
        var cross = Line(3, 11, 11, 25, 25).Mirrored(18);
        foreach (var (name, sign) in new[] { ("button_location", pin), ("button_guild_location", banner), ("button_cancel_location", cross) })
            foreach (var state in Buttons.Of(map + name, 36, 36, 1, (sketch, color) => sketch.Fill(sign, color)))
                yield return state;

        foreach (var (name, color) in new (string, uint)[] { ("sign_location", Ink.Candle), ("member_sign_location", 0x40D8FF), ("guild_sign_location", 0x8FE35A) })
        {
            var strip = new Sketch(frames * side, side);
            for (var i = 0; i < frames; i++)
            {
                var (x, y) = (i * side + side / 2f, side / 2f);
                strip.Fill(Disc(x, y, 4.6f), Ink.Night).Fill(Disc(x, y, 3.4f), color).Fill(Disc(x, y, 4 + i).Rim(2), color, 1 - i / (float)frames);
            }
            yield return (map + name, strip.Picture());
        }
    }

    /// <summary>Rays that open around something rare. The last picture shows first.</summary>
    static IEnumerable<(string Path, RgbaImage Picture)> DrawRays()
    {
        const int side = 82, last = ZyrMobile.Net.PickupEffect.LastFrame;
        for (var i = 0; i <= last; i++)
        {
            var (open, sketch) = (1 - i / (float)last, new Sketch(side, side));
            for (var ray = 0; ray < 12; ray++)
            {
                var (way, middle) = (new System.Numerics.Vector2(MathF.Cos(ray * MathF.PI / 6 + open), MathF.Sin(ray * MathF.PI / 6 + open)), new System.Numerics.Vector2(side / 2f));
                var (from, to) = (middle + way * (8 + 14 * open), middle + way * (12 + 27 * open));
                sketch.Fill(Line(2.4f, from.X, from.Y, to.X, to.Y), Ink.Candle, 1 - 0.8f * open);
            }
            var box = Box(33.5f, 33.5f, 15, 15, 2);
            yield return (ZyrMobile.Net.PickupEffect.Frame(i)["interface\\".Length..^".ddj".Length], sketch.Fill(box, Ink.Night).Fill(box.Rim(1.4f), Ink.Brass).Picture());
        }
    }

    /// <summary>Those that have one picture only.</summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> DrawSingle() =>
    [
        (@"ifcommon\tavix\party_join_guide_0", Guide(Disc(6.4f, 7, 2.8f).Or(Box(2.2f, 10.8f, 8, 8, 3)).And(Box(0, 0, 20, 16.5f)).Or(Line(2, 11.5f, 10, 17.5f, 10)).Or(Line(2, 14.5f, 7, 14.5f, 13)), glows: false)),
        (@"ifcommon\tavix\auto_equip_guide_0", Guide(Polygon(6, 4, 14, 4, 18, 8, 15.6f, 10.4f, 14, 9, 14, 16.5f, 6, 16.5f, 6, 9, 4.4f, 10.4f, 2, 8), glows: false)),
        (@"ifcommon\tavix\summer_event_calendar", Guide(Box(3, 4.5f, 14, 12.5f, 1.4f).Without(Box(4.6f, 8, 10.8f, 7.4f)).Or(Line(1.8f, 6.6f, 11.4f, 9, 14, 13.6f, 9.4f)), glows: false)),
        (@"ifcommon\tavix\fw_counter_guide_0", Guide(Line(2.2f, 4, 4, 16, 16).Or(Line(1.6f, 4, 13, 8, 17)).Mirrored(10), glows: false)),
    ];

    /// <summary>A round icon below the map.</summary>
    static RgbaImage Guide(Form small, bool glows)
    {
        const float growth = 1.4f;
        var tile = Disc(Side / 2, Side / 2, 19);
        Form sign = at => small((at - new System.Numerics.Vector2(Side / 2)) / growth + new System.Numerics.Vector2(10)) * growth;
        return new Sketch(Side, Side, 2).Fill(tile, Ink.Night).Fill(tile.Grow(-1.2f), glows ? Ink.Honey : Ink.DeepCloth).Fill(tile.Grow(-1).Rim(1.6f), Ink.Brass)
            .Fill(sign.Moved(0.7f, 1), Ink.Night, 0.7f).Fade(sign, 6, Ink.Cream, 34, Ink.Candle).Emboss(sign, 1.6f, 0.3f).Picture();
    }
}
