/*
 * Draws the summer calendar with its rewards, the event table's tiles, and the medals, counters
 * and job signs of the rankings. Draw joins four iterators, Month, Rewards, Events and Best, into
 * one finished collection. Writing goes through Centred, which places a word around a point; Word
 * adds an edge and makes a picture of it, while medals and flags put the word on their own shapes.
 * Sheet and Square give the framed backgrounds. Paths are put together from Summer, Timer and
 * short names, so those strings are part of the result.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>A calendar on parchment, the table of events, medals of the best, and the scores of hunters and thieves.</summary>
static class CalendarArt
{
    const string Summer = @"event\summer_", Timer = @"eventtimer\";

    /// <summary>
    /// Used twice over: as the end of the path and, in capitals, as the word that is drawn.
    /// </summary>
    static readonly string[] months = ["jan", "feb", "mar", "apr", "may", "jun", "jul", "aug", "sep", "oct", "nov", "dec"];
    static readonly string[] days = ["sun", "mon", "tue", "wed", "thu", "fri", "sat"];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() => [.. Month(), .. Rewards(), .. Events(), .. Best()];

    static IEnumerable<(string, RgbaImage)> Month()
    {
        // Every digit is drawn in four kinds, which differ in size and colour; a holiday is a day
        // in Ember.
        for (var digit = 0; digit < 10; digit++)
        {
            var sign = $"{digit}";
            yield return (Summer + "year_" + sign, Word(sign, 20, 20, 13, Ink.Candle));
            yield return (Summer + "count_" + sign, Word(sign, 36, 44, 32, Ink.Candle));
            yield return (Summer + "day_" + sign, Word(sign, 24, 20, 11, Ink.Shade));
            yield return (Summer + "holiday_" + sign, Word(sign, 24, 20, 11, Ink.Ember));
        }
        foreach (var month in months)
            yield return (Summer + month, Word(month.ToUpperInvariant(), 56, 24, 15, Ink.Candle));
        // The first entry of days is treated as the holiday: it is 36 wide and in Ember, the
        // others are 40 wide and in Cream. Reordering days would move that look to another day.
        foreach (var (i, day) in days.Index())
            yield return (Summer + day, Word(day.ToUpperInvariant(), i == 0 ? 36 : 40, 16, 11, i == 0 ? Ink.Ember : Ink.Cream));

        foreach (var (name, arrow) in new[] { ("left", Polygon(4, 6, 11, 1.5f, 11, 10.5f)), ("right", Polygon(12, 6, 5, 1.5f, 5, 10.5f)) })
            yield return ($"{Summer}month_{name}_arrow", new Sketch(16, 12, 2).Fill(arrow.Grow(1), Ink.Night, 0.8f).Fill(arrow, Ink.Candle).Picture());
        yield return (Summer + "day_tab", Sheet(557, 26, Ink.Walnut));
        // Both boxes have the same parchment and edge; the ordinary day is dimmed to 0.62, so the
        // chosen one stands out by its light.
        yield return (Summer + "day_box", Square(Ink.Parchment, 0.62f));
        yield return (Summer + "select_box", Square(Ink.Parchment, 1));
        yield return (Summer + "start_icon", Flag("START", Ink.Leaf));
        yield return (Summer + "end_icon", Flag("END", Ink.Ember));
        var seal = Disc(22, 22, 17);
        var mark = Line(4, 14, 22, 20, 29, 31, 15);
        yield return (Summer + "stamp", new Sketch(44, 44, 2).Fill(seal.Rim(2.6f), Ink.Ember, 0.9f).Fill(mark, Ink.Ember, 0.9f).Picture());
    }

    static IEnumerable<(string, RgbaImage)> Rewards()
    {
        foreach (var state in Buttons.Of(Summer + "button", 129, 24, 1).Concat(Buttons.Of(Summer + "close", 16, 16, 1, static (sketch, color) =>
            sketch.Fill(Line(2, 4.5f, 4.5f, 11.5f, 11.5f).Or(Line(2, 11.5f, 4.5f, 4.5f, 11.5f)), color))))
            yield return state;
        // The open tab goes by the plain name here: "summer_tab_on" becomes "summer_tab", while
        // "summer_tab_off" stays as Buttons.Tabs made it.
        foreach (var (path, picture) in Buttons.Tabs(Summer + "tab", 96))
            yield return (path.EndsWith("_on", StringComparison.Ordinal) ? Summer + "tab" : path, picture);
        yield return (Summer + "main_box", Sheet(580, 304, Ink.Cloth));
        yield return (Summer + "present_wnd", Sheet(276, 284, Ink.DeepCloth));
        var row = Box(0, 0, 268, 47, 3);
        // The well is 32 × 32 at (103, 6), inside a brass box one pixel larger on each side.
        yield return (Summer + "item_tab", new Sketch(268, 47).Fill(row, Ink.Night).Fill(row.Grow(-1), Ink.Weave(Ink.LightCloth)).Fill(Box(102, 5, 34, 34, 3), Ink.Brass).Fill(Box(103, 6, 32, 32, 2), Ink.Well).Picture());
        yield return (@"event\premium_star", new Sketch(12, 12, 2).Fill(Hud.Star(6, 6.4f, 5.6f), Ink.Candle).Picture());
    }

    static IEnumerable<(string, RgbaImage)> Events()
    {
        foreach (var (name, color) in new[] { ("main", Ink.Cloth), ("list", Ink.DeepCloth) })
            yield return ($"{Timer}com_bg_tile_{name}", new Sketch(32, 32).Fill(Everywhere, Ink.Weave(color)).Picture());
        yield return (Timer + "gil_shape", new Sketch(15, 24).Fill(Box(0, 0, 15, 24, 3), Ink.Night).Fill(Box(1, 1, 13, 22, 2), Ink.Well).Picture());
    }

    static IEnumerable<(string, RgbaImage)> Best()
    {
        foreach (var (place, color) in new[] { ("1", 0xF2C14Eu), ("2", Ink.Steel), ("3", 0xC98350u) })
        {
            // The two ribbon strips cross and end at y = 8. The coin starts at y = 5 and is drawn
            // later, so it hides their lower ends.
            var medal = Disc(10, 12, 7);
            yield return (@"ranking\medal_" + place, new Sketch(20, 20, 2).Fill(Polygon(5, 0, 10, 0, 12, 7, 8, 8).Or(Polygon(15, 0, 10, 0, 8, 7, 12, 8)), Ink.Ember)
                .Fill(medal.Grow(0.8f), Ink.Night).Fill(medal, color).Emboss(medal, 2, 0.5f).Fill(Centred(place, 10, 12, 8), Ink.Night).Picture());
        }

        for (var digit = 0; digit < 10; digit++)
            yield return ($@"guild\gil_small_count_{digit}", Word($"{digit}", 12, 24, 16, Ink.Candle));
        // Two dots, one above the other, in a picture of the same 12 × 24 as the digits, so that
        // they line up in a row.
        yield return (@"guild\gil_small_count", new Sketch(12, 24, 2).Fill(Disc(6, 9, 1.8f).Or(Disc(6, 16, 1.8f)), Ink.Candle).Picture());
        var plate = Box(0, 0, 252, 162, 5);
        yield return (@"guild\gil_list_frame", new Sketch(252, 162).Fill(plate, Ink.Night, 0.72f).Fill(plate.Rim(1), Ink.Brass, 0.8f).Fill(Box(6, 133, 240, 1), Ink.Brass, 0.6f).Picture());
        // A bow, and a mask.
        var bow = Line(2.2f, 6, 3, 13, 6, 15, 10, 13, 14, 6, 17).Or(Line(1, 6, 3, 6, 17)).Or(Line(1.4f, 3, 10, 17, 10));
        // The eye hole is mirrored at x = 10 before it is cut out, which opens both eyes at once.
        // The cords at the sides are joined afterwards and are mirrored on their own.
        var mask = Box(2.5f, 6.5f, 15, 6.5f, 3).Without(Disc(6.6f, 9.6f, 1.6f).Mirrored(10)).Or(Line(1.4f, 2.6f, 8, 1, 15).Mirrored(10));
        foreach (var (name, sign, color) in new[] { ("hunter02", bow, Ink.Leaf), ("teaf02", mask, Ink.Steel) })
            yield return ($@"ifcommon\com_job_{name}_icon", new Sketch(20, 20, 2).Fill(sign.Grow(0.9f), Ink.Night, 0.9f).Fill(sign, color).Picture());
    }

    /// <summary>
    /// Turns a middle point into the left and top that Lettering.Text takes: a word 13 tall around
    /// y = 10 starts at y = 3.5. The value 0.14 goes to Width and to Text alike; if they differed,
    /// the word would sit off its middle.
    /// </summary>
    static Form Centred(string word, float x, float y, float tall) =>
        Lettering.Text(word, x - Lettering.Width(word, tall, 0.14f) / 2, y - tall / 2, tall, 0.14f, 1.25f);

    /// <summary>
    /// The colour decides the edge: Shade gets none, Ember a faint one of 0.2, other colours a
    /// strong one of 0.85. A new kind of word in one of those two colours gets the same treatment.
    /// </summary>
    static RgbaImage Word(string word, int width, int height, float tall, uint color)
    {
        var sign = Centred(word, width / 2f, height / 2f, tall);
        var sketch = new Sketch(width, height, 2);
        // Ink on parchment needs no edge.
        return (color == Ink.Shade ? sketch : sketch.Fill(sign.Grow(0.8f), Ink.Night, color == Ink.Ember ? 0.2f : 0.85f)).Fill(sign, color).Picture();
    }

    /// <summary>
    /// Two frames of one pixel, dark and then Honey, around a woven middle.
    /// </summary>
    static RgbaImage Sheet(int width, int height, uint color)
    {
        var sheet = Box(0, 0, width, height, 3);
        return new Sketch(width, height).Fill(sheet, Ink.Night).Fill(sheet.Grow(-1), Ink.Honey).Fill(sheet.Grow(-2), Ink.Weave(color)).Picture();
    }

    /// <summary>
    /// The fill takes a function of the place, but this one gives the same colour everywhere,
    /// scaled by light, where 1 leaves it as it is.
    /// </summary>
    static RgbaImage Square(uint color, float light)
    {
        var square = Box(0, 0, 80, 48, 2);
        return new Sketch(80, 48).Fill(square, Ink.Shade).Fill(square.Grow(-0.8f), at => Art.Brush.Rgb(color) * light).Picture();
    }

    static RgbaImage Flag(string word, uint color)
    {
        // The right side is notched to x = 61 and the left 26 pixels stay clear. The word is
        // centred on 44, about the middle between 26 and 61.
        var flag = Polygon(26, 5, 66, 5, 61, 12, 66, 19, 26, 19);
        return new Sketch(68, 24, 2).Fill(flag.Grow(0.8f), Ink.Night, 0.8f).Fill(flag, color).Fill(Centred(word, 44, 12, 8), Ink.Cream).Picture();
    }
}
