/*
 * Draws the parts of input controls and meters: typing fields, check and radio marks, slider
 * grooves, coloured gauges, list bars and the loading frame. Draw yields them one by one with
 * their paths and leaves the repeated shapes to the helpers below it. Field hands back an
 * unfinished Sketch, so a caller can draw more on it before calling Picture; Track and Gauge
 * return finished pictures, and Bar returns three pieces of one drawing.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Fields, check boxes, tracks, gauges and bars.</summary>
static class Fields
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"outer\field", Field(162, 26, Ink.Honey).Picture());
        yield return (@"store\str_slot_02", new Sketch(54, 16).Fill(Box(0, 0, 54, 16, 2), Ink.Honey).Fill(Box(1, 1, 52, 14, 1), Ink.Well).Picture());
        yield return (@"outer\server_select", Ribbon(204, 20, 2));
        yield return (@"recovery\re_selectbar", Track(150, 24, 28, 94));
        yield return (@"outer\slider", Track(140, 16, 20, 116, 2));
        yield return (@"fortress\tax_rail", Track(294, 24, 24, 246));
        yield return (@"ifcommon\com_slider_rail", Track(149, 24, 24, 101));
        // The boxes begin 4 above the picture and end 4 below it, so their end edges fall outside
        // and the rail shows no ends.
        yield return (@"ifcommon\com_scroll_bar", new Sketch(16, 64).Fill(Box(5, -4, 6, 72), Ink.Night).Fill(Box(6, -4, 4, 72), Ink.DeepCloth).Fill(Box(6, -4, 1, 72), Ink.Honey, 0.35f).Picture());

        foreach (var (name, round) in new[] { ("com_checkbutton", 2), ("com_checkbutton02", 2), ("com_radiobutton", 7) })
        {
            // One picture serves both paths of com_checkbutton, the bare one and the one with
            // _off; the two entries share the same object.
            var empty = Tick(round, on: false);
            if (name == "com_checkbutton")
                yield return (@"ifcommon\com_checkbutton", empty);
            yield return ($@"ifcommon\{name}_off", empty);
            yield return ($@"ifcommon\{name}_on", Tick(round, on: true));
        }

        yield return (@"outer\gauge_hp", Gauge(177, 12, 2, Ink.Ember));
        yield return (@"outer\gauge_mp", Gauge(177, 12, 2, Ink.Lake));
        yield return (@"outer\gauge_time", Gauge(316, 12, 2, Ink.Leaf));
        yield return (@"playerminiinfo\pmi_hp", Gauge(124, 12, 1, Ink.Ember));
        yield return (@"playerminiinfo\pmi_mp", Gauge(124, 12, 1, Ink.Lake));
        yield return (@"ifcommon\quick_hp", Gauge(72, 4, 1, Ink.Ember));
        yield return (@"ifcommon\quick_mp", Gauge(72, 3, 1, Ink.Lake));
        yield return (@"ifcommon\quick_back", new Sketch(76, 12).Fill(Box(0, 0, 76, 12, 2), Ink.Night, 0.8f).Picture());
        yield return (@"ifcommon\quick_half", new Sketch(76, 8).Fill(Box(0, 0, 76, 8, 2), Ink.Night, 0.8f).Picture());
        yield return (@"underbar\ub_new_exp_bar", Gauge(124, 24, 1, Ink.Leaf));

        // Four bars in four folders with three pieces each give 48 pictures; the bar is drawn anew
        // for each folder.
        foreach (var bar in new[] { ("com_bar01", Ink.DeepCloth), ("com_bar01select", Ink.Honey), ("com_bar02", Ink.Well), ("com_bar05", Ink.DeepCloth) })
            foreach (var piece in new[] { "ifcommon", "vuve", "eventtimer", "uniquehistory" }.SelectMany(folder => Bar($@"{folder}\{bar.Item1}", bar.Item2)))
                yield return piece;
        foreach (var piece in Bar(@"achievements\com_bar", Ink.Well))
            yield return piece;

        // Loading: its frame, what fills it, and what is filled at the start.
        var hollow = Box(27, 12, 1064, 20, 5);
        var frame = Box(6, 4, 1109, 36, 12);
        yield return (@"loading\loading_form", new Sketch(1121, 64).Glow(frame, Ink.Night, 8, 0.6f).Fill(frame, Ink.Night)
            .Fill(frame.Grow(-1.5f), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(frame.Grow(-1.5f), 4, 0.5f)
            .Fill(hollow.Grow(2.5f), Ink.Brass).Emboss(hollow.Grow(2.5f).Without(hollow), 2, 0.5f).Fill(hollow, Ink.Well).Picture());
        // Its 1064 by 20 is the size of the hollow above. Change the two together, or the filling
        // no longer fits the frame.
        yield return (@"loading\gauge_loading", Gauge(1064, 20, 1, Ink.Brass));
    }

    /// <summary>A sunken field to type in.</summary>
    public static Sketch Field(int width, int height, uint edge)
    {
        var outside = Box(0, 0, width, height, 4);
        return new Sketch(width, height, 2).Fill(outside, edge).Emboss(outside, 2, -0.5f)
            .Fill(outside.Grow(-1), Ink.Night).Fill(outside.Grow(-1.5f), Ink.Well);
    }

    static RgbaImage Tick(int round, bool on)
    {
        var outside = Box(1, 1, 14, 14, round);
        var sketch = new Sketch(16, 16).Fill(outside, Ink.Honey).Emboss(outside, 2, -0.4f).Fill(outside.Grow(-1), Ink.Well);
        // The corner radius also chooses the mark: 7, half the side of 14, turns the outline into
        // a circle and gets a dot, while 2 gets a brushed tick.
        if (on)
            sketch.Fill(round > 2 ? Disc(8, 8, 3.3f) : Brushed(4.2f, 8, 0.9f, 7, 11, 1.3f, 12.4f, 4.4f, 0.7f), Ink.Candle);
        return sketch.Picture();
    }

    /// <summary>A groove with marks, between places for the buttons at its ends.</summary>
    public static RgbaImage Track(int width, int height, int from, int length, int scale = 1)
    {
        var middle = height / 2f;
        var sketch = new Sketch(width, height, scale).Fill(Box(from, middle - 2.5f, length, 5, 2), Ink.Honey, 0.7f).Fill(Box(from + 1, middle - 1.5f, length - 2, 3, 1), Ink.Well);
        // Marks stand at the quarters in whole units: a length of 94 from 28 gives 28 + 23 - 1 =
        // 50, then 74 and 97. Multiplying before dividing keeps the loss below one unit. They
        // reach down to middle + 6, so a height under 12 would cut them off.
        for (var i = 1; i < 4; i++)
            sketch.Fill(Box(from + length * i / 4 - 1, middle + 4, 1, 2), Ink.Brass, 0.6f);
        return sketch.Picture();
    }

    /// <summary>A liquid with light on it.</summary>
    public static RgbaImage Gauge(int width, int height, int scale, uint color)
    {
        var tint = Brush.Rgb(color);
        return new Sketch(width, height, scale).Fill(Everywhere, at =>
        {
            var down = at.Y / height;
            // Brightness climbs from 1.25 to 1.45 over the upper 35 percent, drops at once to 1.05
            // and sinks to 0.62 at the bottom; the jump makes the edge of the reflection. Only the
            // height counts, so the columns are alike.
            var light = down < 0.35f ? Brush.Mix(1.25f, 1.45f, down / 0.35f) : Brush.Mix(1.05f, 0.62f, (down - 0.35f) / 0.65f);
            // Light above 1 can push a channel past its limit, as 0.8 * 1.45 = 1.16 does, hence
            // the clamp.
            return Vector3.Clamp(tint * light + new Vector3(down is > 0.12f and < 0.35f ? 0.08f : 0), default, Vector3.One);
        }).Picture();
    }

    /// <summary>A glow behind the chosen line of a list.</summary>
    static RgbaImage Ribbon(int width, int height, int scale) => new Sketch(width, height, scale).Lay(
        at => 0.6f * Brush.Smooth(0, 24, at.X) * Brush.Smooth(width, width - 60, at.X), static _ => Brush.Rgb(Ink.Honey))
        .Lay(at => (at.Y < 1 || at.Y > height - 1 ? 0.7f : 0) * Brush.Smooth(0, 24, at.X) * Brush.Smooth(width, width - 60, at.X), static _ => Brush.Rgb(Ink.Candle)).Picture();

    public static IEnumerable<(string, RgbaImage)> Bar(string path, uint color)
    {
        // The rounding of 4 lies within the 8 units cut off at either end, so the middle 24 hold
        // no corner. The three widths must add up to the 40 drawn here.
        var outside = Box(0, 0, 40, 24, 4);
        var sketch = new Sketch(40, 24).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Honey, 0.8f).Fill(outside.Grow(-2), Ink.Weave(color)).Emboss(outside.Grow(-2), 2, 0.25f);
        return [(path + "_left", sketch.Cut(0, 0, 8, 24)), (path + "_mid", sketch.Cut(8, 0, 24, 24)), (path + "_right", sketch.Cut(32, 0, 8, 24))];
    }
}
