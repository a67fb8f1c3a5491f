/*
 * Draws what surrounds and marks the small and the large map: frames, buttons, signs for persons
 * and places, the guide's list and the points of return. Draw joins five groups into one list, and
 * since it spreads them there, their iterators run to the end at once. Most signs come from a few
 * helpers: Dot for persons, Quill for quests, Seal for places and Tab for the guide. Seal and Tab
 * prepare the ground and pass the unfinished sketch to a function that adds the mark and must hand
 * the sketch back.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Frames, buttons and signs of both maps.</summary>
static class MapArt
{
    const string Large = @"worldmap\wmap_", Small = @"minimap\mm_", Guide = @"guide\gd_", OnMap = @"worldmap\map\";

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() => [.. Minimap(), .. Window(), .. Signs(), .. List(), .. ReturnPoints()];

    static IEnumerable<(string, RgbaImage)> Minimap()
    {
        // The ground shows through the round hole.
        var hole = Disc(66.5f, 109.5f, 51);
        var frame = Disc(66.5f, 109.5f, 58).Or(Box(4, 3, 125, 46, 6));
        // The frame shrinks before the hole is cut. The other way round, the hole would widen as
        // well and leave a dark rim on the inside too; so the wood reaches right up to the hole,
        // and the dark shows 1.2 wide on the outside alone.
        var wood = frame.Grow(-1.2f).Without(hole);
        yield return (Small + "window", new Sketch(140, 184, 2)
            .Fill(frame.Without(hole), Ink.Night)
            .Fill(wood, Ink.Wood(Ink.Walnut, Ink.Honey)).Emboss(wood, 2, 0.45f)
            .Fill(Disc(66.5f, 109.5f, 53.4f).Rim(2), Ink.Brass)
            .Fill(Box(9, 8, 115, 35, 3), Ink.Night, 0.7f).Picture());
        // Folded gets its middle and half its size, here 5 to 19. Its three panels stop 0.4 short
        // of each crease, at about 9.7 and 14.3, which leaves slits of 0.8, and their edges slant
        // by 1.5 in turn.
        foreach (var each in Buttons.Of(Small + "map_button", 24, 24, 2, static (sketch, color) => sketch.Fill(Folded(12, 12, 7), color)))
            yield return each;
        foreach (var each in Buttons.Of(@"minimap\mm_zoomin", 20, 20, 2, static (sketch, color) => sketch.Fill(Box(5, 9, 10, 2).Or(Box(9, 5, 2, 10)), color)))
            yield return each;
        foreach (var each in Buttons.Of(@"minimap\mm_zoomout", 20, 20, 2, static (sketch, color) => sketch.Fill(Box(5, 9, 10, 2), color)))
            yield return each;
        yield return (Small + "dungeonfloor", new Sketch(32, 32, 2).Fill(Disc(16, 16, 15), Ink.Night).Fill(Disc(16, 16, 13.6f), Ink.Brass).Fill(Disc(16, 16, 12), Ink.DeepCloth).Picture());

        // He looks to the right until he is turned.
        yield return (Small + "sign_character", new Sketch(16, 16, 2).Fill(Polygon(15, 8, 3, 14, 6, 8, 3, 2).Grow(0.8f), Ink.Night).Fill(Polygon(14, 8, 4, 13, 6.6f, 8, 4, 3), 0xFFF2A8).Picture());
        // These differ in colour alone, so the table holds nothing but the end of the path and the
        // tone.
        foreach (var (name, color) in new (string, uint)[] { ("monster", 0xFF4A30), ("unique", 0xFF66FF), ("npc", 0xFFEB30), ("otherplayer", 0xFFFFFF), ("animal", 0x99CCFF), ("party", 0x40D8FF), ("apprenticeship", 0x8FE35A) })
            yield return (Small + "sign_" + name, Dot(8, color));
        // What has an upper side lies on it in the game's files: the arrows on the rim point up.
        yield return (Small + "sign_questnpc", Quill(16, lies: true));
        // The arrow keeps its size and only the empty ground around it grows: its tip is at 8, 1
        // on the field of 16 and at 16, 9 on that of 32. The outline repeats the same polygon, so
        // a change to one must be made to both.
        foreach (var (name, size, color) in new (string, int, uint)[] { ("partyarrow", 16, 0x40D8FF), ("apprenticeshiparrow", 32, 0x8FE35A), ("questarrow", 32, Ink.Candle) })
            yield return (Small + "sign_" + name, new Sketch(size, size).Fill(Polygon(size / 2f, size / 2f - 7, size / 2f + 6, size / 2f + 5, size / 2f, size / 2f + 2, size / 2f - 6, size / 2f + 5).Grow(1), Ink.Night)
                .Fill(Polygon(size / 2f, size / 2f - 7, size / 2f + 6, size / 2f + 5, size / 2f, size / 2f + 2, size / 2f - 6, size / 2f + 5), color).Picture());
    }

    static IEnumerable<(string, RgbaImage)> Window()
    {
        // Only the signs of x and y count: they choose the corner of the 4 by 4 field where the
        // disc has its middle, and what the disc leaves free is filled. With 8, 8 the middle is 4,
        // 4 and the upper left is filled. The order goes clockwise from there, and the paths count
        // from 1.
        foreach (var (i, (x, y)) in new[] { (8f, 8f), (-4f, 8f), (-4f, -4f), (8f, -4f) }.Index())
            yield return ($"{Large}window_edge_{i + 1}", new Sketch(4, 4, 2).Fill(Everywhere.Without(Disc(x > 0 ? 4 : 0, y > 0 ? 4 : 0, 4)), Ink.Walnut).Picture());
        // The boxes begin 8 above the picture, so their upper corners are cut off and only the
        // lower ones look round.
        yield return (Large + "bottom", new Sketch(216, 26).Fill(Box(0, -8, 216, 34, 6), Ink.Night).Fill(Box(1, -8, 214, 33, 5), Ink.Wood(Ink.Walnut, Ink.Honey)).Fill(Box(4, -8, 208, 30, 4), Ink.DeepCloth).Picture());
        yield return (Large + "floor", new Sketch(29, 16).Fill(Box(0, 0, 29, 16, 2), Ink.Night, 0.85f).Picture());
        // The cast gives the list a type, which foreach alone would not. In the world button, the
        // discs at x 11 and 25 share a lens from 13 to 23, and its rim makes the curved lines of
        // the globe. The two calls of Side swap back and tip, so the first arrow points left and
        // the second right.
        foreach (var each in (IEnumerable<(string, RgbaImage)>)[
            .. Buttons.Of(Large + "size_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 4, 8, 8).Rim(1.4f).Or(Box(4, 4, 8, 2.6f)), color)),
            .. Buttons.Of(Large + "button_world", 36, 36, 1, static (sketch, color) => sketch
                .Fill(Disc(18, 18, 10).Rim(1.8f).Or(Box(8, 17.2f, 20, 1.6f)).Or(Box(17.2f, 8, 1.6f, 20)).Or(Disc(18, 18, 10).And(Disc(11, 18, 12)).And(Disc(25, 18, 12)).Rim(1.4f)), color)),
            .. Buttons.Of(Large + "button_automatic", 36, 36, 1, static (sketch, color) => sketch
                .Fill(Disc(18, 18, 3).Or(Disc(18, 18, 9).Rim(1.8f)).Or(Box(17, 5, 2, 6)).Or(Box(17, 25, 2, 6)).Or(Box(5, 17, 6, 2)).Or(Box(25, 17, 6, 2)), color)),
            .. Buttons.Of(Large + "button_passivity", 36, 36, 1, static (sketch, color) => sketch.Fill(Line(2.4f, 18, 8, 18, 28).Or(Line(2.4f, 8, 18, 28, 18))
                .Or(Polygon(18, 5, 22, 10, 14, 10)).Or(Polygon(18, 31, 22, 26, 14, 26)).Or(Polygon(5, 18, 10, 14, 10, 22)).Or(Polygon(31, 18, 26, 14, 26, 22)), color)),
            .. Buttons.Of(Large + "up_button", 29, 14, 1, static (sketch, color) => sketch.Fill(Polygon(14.5f, 3.5f, 20, 10, 9, 10), color)),
            .. Buttons.Of(Large + "down_button", 29, 14, 1, static (sketch, color) => sketch.Fill(Polygon(14.5f, 10.5f, 20, 4, 9, 4), color)),
            .. Side("com_side_button", 8, 4), .. Side("com_side02_button", 4, 8)])
            yield return each;

        // This lambda is not static, unlike its neighbours, because it needs tip and back from the
        // call.
        static IEnumerable<(string, RgbaImage)> Side(string name, float back, float tip) => Buttons.Of(@"ifcommon\" + name, 12, 60, 1, (sketch, color) => sketch.Fill(Polygon(tip, 30, back, 24, back, 36), color));
    }

    static IEnumerable<(string, RgbaImage)> Signs()
    {
        yield return (Large + "sign_party", Dot(16, 0x40D8FF));
        yield return (Large + "sign_apprenticeship", Dot(16, 0x8FE35A));
        yield return (Large + "sign_questnpc", Quill(16));
        yield return (Large + "sign_huntingpoint", new Sketch(16, 16, 2).Fill(Polygon(15, 8, 2, 14, 2, 2), Ink.Night).Fill(Polygon(13, 8, 3.4f, 12.4f, 3.4f, 3.6f), Ink.Ember).Picture());
        // Three strokes, each narrowing from a half width of 2.4 at the foot to 0.4 at the tip.
        yield return (Large + "monster_icon", new Sketch(32, 32, 2).Fill(Disc(16, 16, 14), Ink.Night).Fill(Disc(16, 16, 12.6f), Ink.Ember).Emboss(Disc(16, 16, 12.6f), 3, 0.5f)
            .Fill(Brushed(11, 21, 2.4f, 9.5f, 12, 0.4f).Or(Brushed(16, 22, 2.4f, 16, 10, 0.4f)).Or(Brushed(21, 21, 2.4f, 22.5f, 12, 0.4f)), Ink.Cream).Picture());
        yield return (Large + "quest_icon", Quill(32));
        // Barricades: one that has fallen, and two pictures in turn of one that stands.
        yield return (OnMap + "gate", new Sketch(20, 16, 2).Fill(Line(4, 2, 13, 13, 8).Or(Line(4, 4, 6, 14, 13)), Ink.Night).Fill(Line(2, 2, 13, 13, 8).Or(Line(2, 4, 6, 14, 13)), Ink.Oak).Picture());
        var standing = new Sketch(64, 32, 2);
        for (var i = 0; i < 2; i++)
        {
            // The second picture stands 17 to the right of the first and is otherwise the same
            // form; only its colour changes, which gives the flicker when they take turns.
            var posts = Line(2.2f, 17 * i + 4, 14, 17 * i + 4, 4).Or(Line(2.2f, 17 * i + 8.5f, 14, 17 * i + 8.5f, 4)).Or(Line(2.2f, 17 * i + 13, 14, 17 * i + 13, 4)).Or(Line(2, 17 * i + 2, 9, 17 * i + 15, 9));
            standing = standing.Fill(posts.Grow(1), Ink.Night).Fill(posts, i == 0 ? Ink.Honey : Ink.Candle);
        }
        yield return (OnMap + "gate_ani", standing.Picture());
        // The marks for Seal are laid out on a field of 24 about 12, 12.
        yield return (OnMap + "sign_smith", Seal(static seal => seal.Fill(Box(6, 6, 12, 5, 1).Or(Box(10.8f, 10, 2.4f, 9, 1)), Ink.Cream)));
        yield return (OnMap + "sign_inn", Seal(static seal => seal.Fill(Box(7, 7, 8, 11, 1.5f).Or(Disc(16, 12, 3.6f).Rim(1.5f)), Ink.Cream)));
        // Without takes the smaller arch out of everything joined before it, which opens the
        // gateway. Put ahead of an Or, it would spare what follows.
        yield return (OnMap + "sign_gate", Seal(static seal => seal.Fill(Box(6, 9, 12, 10).Or(Disc(12, 10, 6)).Without(Box(9, 11, 6, 9).Or(Disc(12, 11.5f, 3))), Ink.Cream)));
        yield return (OnMap + "sign_stones", Seal(static seal => seal.Fill(Box(5.5f, 9, 3, 9, 1).Or(Box(10.5f, 6, 3, 12, 1)).Or(Box(15.5f, 10, 3, 8, 1)), Ink.Cream)));
        yield return (OnMap + "sign_trader", Seal(static seal => seal.Fill(Disc(12, 14, 5).Or(Box(10, 6, 4, 5, 1)).Without(Box(8, 9, 8, 1)), Ink.Cream)));
        yield return (OnMap + "sign_juggler", Seal(static seal => seal.Fill(Disc(12, 7.5f, 2.5f).Or(Disc(7.5f, 14.5f, 2.5f)).Or(Disc(16.5f, 14.5f, 2.5f)), Ink.Cream)));
        yield return (OnMap + "sign_arena", Seal(static seal => seal.Fill(Line(2, 7, 7, 17, 17).Or(Line(2, 17, 7, 7, 17)).Or(Line(2, 6, 13, 10.5f, 17.5f)).Or(Line(2, 18, 13, 13.5f, 17.5f)), Ink.Cream)));
        yield return (OnMap + "sign_fortress", Seal(static seal => seal.Fill(Box(6, 9, 12, 9).Or(Box(6, 6, 2.8f, 4)).Or(Box(10.6f, 6, 2.8f, 4)).Or(Box(15.2f, 6, 2.8f, 4)).Without(Box(10, 13, 4, 6)), Ink.Cream)));
        // All three steps end at x 18, and each higher one begins 3 further right.
        yield return (OnMap + "sign_cellar", Seal(static seal => seal.Fill(Box(6, 15.5f, 12, 2.5f).Or(Box(9, 12, 9, 2.5f)).Or(Box(12, 8.5f, 6, 2.5f)), Ink.Cream)));
        // Not made by Seal, whose field is 24, but on one of 40 with a ground of its own.
        yield return (OnMap + "sign_village", new Sketch(40, 40, 2).Fill(Disc(20, 20, 19), Ink.Night, 0.8f).Fill(Disc(20, 20, 17.5f).Rim(2), Ink.Brass)
            .Fill(Polygon(20, 8, 31, 19, 9, 19), 0xC05A38).Fill(Box(11.5f, 19, 17, 10), Ink.Parchment).Fill(Box(18, 22.5f, 4.5f, 6.5f), Ink.Walnut).Picture());
    }

    /// <summary>
    /// The boxes of the side tab are 30 wide on a picture of 20. Their right corners begin beyond
    /// the edge, so the tab ends there in a straight cut.
    /// </summary>
    static IEnumerable<(string, RgbaImage)> List() =>
    [
        (Guide + "side_tab", new Sketch(20, 290).Fill(Box(0, 0, 30, 290, 8), Ink.Night).Fill(Box(1.2f, 1.2f, 30, 287.6f, 7), Ink.Post(Ink.Walnut, Ink.Honey)).Emboss(Box(1.2f, 1.2f, 30, 287.6f, 7), 2, 0.4f).Picture()),
        (Guide + "long_index_open", Row(0x5A3A22, Ink.Oak)), (Guide + "long_contents_event", Row(Ink.DeepCloth, Ink.LightCloth)),
        (Guide + "index_button_open", new Sketch(24, 24).Fill(Polygon(6, 9, 18, 9, 12, 16), Ink.Candle).Picture()),
        (Guide + "index_button_close", new Sketch(24, 24).Fill(Polygon(9, 6, 16, 12, 9, 18), Ink.Candle).Picture()),
        (Guide + "contents_lamp", new Sketch(8, 16).Glow(Disc(4, 8, 2), Ink.Candle, 2, 0.7f).Fill(Disc(4, 8, 2.2f), Ink.Cream).Picture()),
        .. Tab("places", static sketch => sketch.Fill(Folded(28, 12, 7), Ink.Cream)),
        .. Tab("beasts", static sketch => sketch.Fill(Brushed(23, 17, 2.2f, 21.5f, 8, 0.4f).Or(Brushed(28, 18, 2.2f, 28, 6, 0.4f)).Or(Brushed(33, 17, 2.2f, 34.5f, 8, 0.4f)), Ink.Cream)),
    ];

    /// <summary>Two halves that take turns, and the look under the pointer and after a press.</summary>
    static IEnumerable<(string, RgbaImage)> ReturnPoints()
    {
        // Sheet lays two cells side by side, and the number of the cell picks the colour. It takes
        // sketches, which is why Point stops short of Picture and the single looks below call it
        // themselves.
        yield return (OnMap + "xy_returnicon", Sketch.Sheet(2, 1, 32, 32, 2, static at => Point(at == 0 ? Ink.Lake : 0x7FC0F0)));
        yield return (OnMap + "xy_returnicon_focus", Point(Ink.Candle).Picture());
        yield return (OnMap + "xy_returnicon_press", Point(Ink.Ember).Picture());
        // No mark is passed, so these buttons get only what Buttons.Of draws by itself.
        foreach (var each in Buttons.Of(OnMap + "map_return", 155, 22, 1))
            yield return each;

        static Sketch Point(uint color) => new Sketch(32, 32).Glow(Disc(16, 16, 9), color, 6, 0.6f).Fill(Disc(16, 16, 9), Ink.Night).Fill(Disc(16, 16, 7.5f), color).Fill(Disc(16, 16, 3), Ink.Cream);
    }

    static IEnumerable<(string, RgbaImage)> Tab(string name, Func<Sketch, Sketch> mark)
    {
        foreach (var (state, above, below, trim) in new (string, uint, uint, uint)[] { ("_on", 0x8C5D34, 0x57361F, Ink.Brass), ("_off", 0x4C4843, 0x383532, 0x7A7064) })
        {
            // Ten units higher than the picture, so the lower rim and corners fall away and the
            // tab stays open at the foot. The fade ends at 24, the last line in view.
            var outside = Box(0, 0, 56, 34, 5);
            yield return ($"{Guide}tab_{name}{state}", mark(new Sketch(56, 24).Fill(outside, Ink.Night).Fill(outside.Grow(-1), trim).Fade(outside.Grow(-2), 2, above, 24, below)).Picture());
        }
    }

    /// <summary>
    /// The fade begins with the second colour at y 1 and arrives at the first at y 27, so callers
    /// give the tone of the lower edge first. The width changes only the length; the height stays
    /// 28.
    /// </summary>
    internal static RgbaImage Row(uint above, uint below, int width = 248)
    {
        var inside = Box(1, 1, width - 2, 26, 3);
        return new Sketch(width, 28).Fill(Box(0, 0, width, 28, 4), Ink.Night).Fade(inside, 1, below, 27, above).Emboss(inside, 1.5f, 0.3f).Picture();
    }

    static RgbaImage Dot(int size, uint color)
    {
        // Any size but 8 gets a radius of 5, so a dot of 16 covers 3 to 13 and one of 8 covers 0.8
        // to 7.2.
        var (middle, radius) = (size / 2f, size == 8 ? 3.2f : 5);
        return new Sketch(size, size, 2).Fill(Disc(middle, middle, radius), Ink.Night).Fill(Disc(middle, middle, radius - 0.9f), color).Picture();
    }

    /// <summary>An exclamation mark on a bright ground, for whatever belongs to a quest.</summary>
    static RgbaImage Quill(int size, bool lies = false)
    {
        // Measures are in sixteenths of the size, so the same mark serves 16 and 32. It reaches
        // 4.4 units above and below the middle: the bar ends 1 below it, and the dot runs from 2
        // to 4.4.
        var (middle, unit) = (size / 2f, size / 16f);
        var mark = Box(middle - unit, middle - 4.4f * unit, 2 * unit, 5.4f * unit, 0.6f).Or(Disc(middle, middle + 3.2f * unit, 1.2f * unit));
        // Lying down is done by swapping x and y of the point that is asked for. The top of the
        // mark at 8, 3.6 then shows at 3.6, 8, on the left. The discs look the same either way and
        // need no turning.
        return new Sketch(size, size, 2).Fill(Disc(middle, middle, 7.4f * unit), Ink.Night).Fill(Disc(middle, middle, 6.4f * unit), Ink.Candle)
            .Fill(lies ? at => mark(new(at.Y, at.X)) : mark, Ink.Night).Picture();
    }

    /// <summary>
    /// The mark comes after the embossing, so it stays flat upon the raised ground.
    /// </summary>
    static RgbaImage Seal(Func<Sketch, Sketch> mark) =>
        mark(new Sketch(24, 24, 2).Fill(Disc(12, 12, 11.5f), Ink.Night).Fill(Disc(12, 12, 10.4f), Ink.Oak).Emboss(Disc(12, 12, 10.4f), 2, 0.4f)).Picture();

    /// <summary>A map in three folds.</summary>
    static Form Folded(float x, float y, float half) =>
        Polygon(x - half, y - half + 1.5f, x - half / 3 - 0.4f, y - half, x - half / 3 - 0.4f, y + half - 1.5f, x - half, y + half)
            .Or(Polygon(x - half / 3 + 0.4f, y - half, x + half / 3 - 0.4f, y - half + 1.5f, x + half / 3 - 0.4f, y + half, x - half / 3 + 0.4f, y + half - 1.5f))
            .Or(Polygon(x + half / 3 + 0.4f, y - half + 1.5f, x + half, y - half, x + half, y + half - 1.5f, x + half / 3 + 0.4f, y + half));
}
