using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>
/// The pictures that the program itself ships: those it shows before it has its game files, and the
/// controls around the world. They are drawn once and kept beside the code.
/// </summary>
public static class OwnPictures
{
    static readonly string[] Carried = [@"ifcommon\com_button", @"frame\frameg_wnd_", @"loading\loading_form", @"loading\gauge_loading", @"loading\loading_default"];

    // Two stacks become one; a row from small to large; things go from one bag into another.
    static readonly Form
        sorted = Box(13, 6, 7, 7, 1).Or(Box(22, 6, 7, 7, 1)).Or(Line(1.6f, 33, 9.5f, 39, 9.5f)).Or(Polygon(38, 6, 43, 9.5f, 38, 13)).Or(Box(46, 4.5f, 10, 10, 1.5f)),
        ordered = Box(19, 12, 4, 3, 0.5f).Or(Box(25, 10, 4, 5, 0.5f)).Or(Box(31, 8, 4, 7, 0.5f)).Or(Box(37, 6, 4, 9, 0.5f)).Or(Box(43, 4, 4, 11, 0.5f)),
        moved = Box(10, 5, 11, 9, 2).Or(Line(1.6f, 25, 9.5f, 36, 9.5f)).Or(Polygon(35, 6, 40, 9.5f, 35, 13)).Or(Box(43, 3.5f, 13, 12, 2.5f));

    static readonly (string Name, Func<Sketch> Draw)[] Controls =
    [
        ("function_button", static () => Knob(68)), ("function_button_hd", static () => Knob(68, 2)),
        ("menu", static () => new Sketch(50, 50, 2).Fill(Box(14, 15, 22, 3.6f, 1.6f).Or(Box(14, 23.2f, 22, 3.6f, 1.6f)).Or(Box(14, 31.4f, 22, 3.6f, 1.6f)), Ink.Cream)),
        ("joystick_base", static () => new Sketch(160, 160, 2).Fill(Disc(80, 80, 78), Ink.Night, 0.32f).Fill(Disc(80, 80, 78).Rim(3), Ink.Brass, 0.75f)
            .Fill(Four(Polygon(80, 12, 88, 24, 72, 24), 80), Ink.Candle, 0.7f)),
        ("joystick_knob", static () => Knob(72, 2)),
        ("switch_target", static () => Target(1)), ("switch_target_hd", static () => Target(2)),
        ("skill_page_1", static () => Page("1")), ("skill_page_2", static () => Page("2")),
        ("auto_off", static () => new Sketch(46, 46).Fill(Blades.Mirrored(23), Ink.Cream).Emboss(Blades.Mirrored(23), 2, 0.3f)),
        ("auto_settings", static () => Wheel(new Sketch(42, 42), 21)),
        ("skill_slot", static () => Socket(76, 11)), ("item_slot", static () => Socket(60, 9)),
        ("slot_plus", static () => new Sketch(44, 44, 2).Fill(Box(20, 12, 4, 20, 1.5f).Or(Box(12, 20, 20, 4, 1.5f)), Ink.Candle, 0.55f)),
        ("ride_on", static () => Shoe(Ink.Candle)), ("ride_off", static () => Shoe(Ink.Steel)),
        ("quest_go", static () => Go(Ink.Candle)), ("quest_go_press", static () => Go(Ink.Brass)),
        ("guide_go", static () => Go(Ink.Candle)), ("guide_go_press", static () => Go(Ink.Brass)),
        .. Tidy("auto_sort", sorted), .. Tidy("auto_order", ordered),
        ("weapon_set_frame", static () => Socket(58, 8)),
        ("weapon_set_glow", static () => new Sketch(80, 80, 2).Glow(Edge(Box(13, 13, 54, 54, 7)), 0xFFFFFF, 12, 0.9f)),
        ("weapon_set_fist", static () => Fist()),
        ("weapon_set_refuse", static () => new Sketch(58, 58, 2).Fill(Disc(29, 29, 22).Rim(5).Or(Line(5, 14, 14, 44, 44)), Ink.Ember, 0.9f)),
        ("weapon_set_number", static () => new Sketch(30, 20, 2).Fill(Box(0, 0, 30, 20, 6), Ink.Night, 0.85f).Fill(Box(0, 0, 30, 20, 6).Rim(1.2f), Ink.Brass, 0.8f)),
        ("weapon_set_badge", static () => new Sketch(36, 36, 2).Fill(Disc(18, 18, 18), Ink.Night).Fill(Disc(18, 18, 17).Rim(2.4f), Ink.Brass)),
        ("weapon_set_plate", static () => new Sketch(184, 96, 2).Fill(Box(0, 0, 184, 96, 12), Ink.Night, 0.85f).Fill(Box(1, 1, 182, 94, 11).Rim(1.6f), Ink.Brass, 0.85f)),
    ];

    /// <summary>Writes them into the folder of the program's resources.</summary>
    public static void Save(string folder)
    {
        var early = Directory.CreateDirectory(Path.Combine(folder, "ZyrUpdater")).FullName;
        foreach (var (path, picture) in InterfacePictures.All().Where(static each => Carried.Any(each.Path.StartsWith) && !each.Path.Contains("button02")))
            File.WriteAllBytes(Path.Combine(early, path[(path.LastIndexOf('\\') + 1)..] + ".ddj"), TextureFiles.AsPng(picture));
        foreach (var (name, draw) in Controls)
            Png.Save(Path.Combine(folder, "ZyrMobileHud", name + ".png"), draw().Picture());
        var containers = Directory.CreateDirectory(Path.Combine(folder, "ZyrDll", "SortButtons")).FullName;
        foreach (var (name, draw) in Tidy("autosort", sorted).Concat(Tidy("autoorder", ordered)).Concat(Tidy("automove", moved)))
            File.WriteAllBytes(Path.Combine(containers, $"vzyrguard_{name}.ddj"), TextureFiles.AsPng(draw().Picture()));
        OldWindows.Save(folder);
    }

    internal static IEnumerable<(string Path, RgbaImage Picture)> Draw() => Controls.Select(static each => ("own\\" + each.Name, each.Draw().Picture()));

    /// <summary>Its inside is away, too, and sooner: a glow around what one presses leaves it to be seen.</summary>
    static Form Edge(Form form) => at => Math.Max(form(at), -3 * form(at));

    static Form Blades => Brushed(10, 8, 0.8f, 31, 31, 2.4f).Or(Line(2.6f, 26, 36, 36, 26)).Or(Line(3.6f, 32, 32, 38, 38));

    /// <summary>The form and its images turned by a quarter, a half and three quarters.</summary>
    static Form Four(Form form, float middle)
    {
        var whole = middle * 2;
        return form.Or(at => form(new(whole - at.Y, at.X))).Or(at => form(whole * Vector2.One - at)).Or(at => form(new(at.Y, whole - at.X)));
    }

    internal static Sketch Knob(float size, int scale = 1)
    {
        var middle = size / 2;
        var face = Disc(middle, middle, middle - 4);
        return new Sketch((int)size, (int)size, scale).Fill(Disc(middle, middle, middle), Ink.Night, 0.85f).Fade(Disc(middle, middle, middle - 1.5f), 0, Ink.Candle, size, Ink.Honey)
            .Fill(face, Ink.Night).Fade(face.Grow(-1), 4, 0x7E5432, size - 4, 0x442A19).Emboss(face.Grow(-1), middle / 4, 0.3f);
    }

    static Sketch Socket(int size, float round)
    {
        var outside = Box(0, 0, size, size, round);
        return new Sketch(size, size, 2).Fill(outside, Ink.Night, 0.85f).Fade(outside.Grow(-1.5f), 0, Ink.Candle, size, Ink.Honey)
            .Fill(outside.Grow(-3.5f), Ink.Night).Fade(outside.Grow(-4.5f), 4, 0x141A18, size - 4, 0x26332E, 0.96f);
    }

    static Sketch Target(int scale) => new Sketch(62, 62, scale).Fill(Disc(31, 31, 17).Rim(3).Or(Four(Line(3, 31, 7, 31, 19), 31)), Ink.Cream).Fill(Disc(31, 31, 3.4f), Ink.Ember);

    static Sketch Page(string number) => new Sketch(60, 60).Fill(Disc(30, 30, 30), Ink.Night, 0.85f).Fade(Disc(30, 30, 28.5f), 0, Ink.Candle, 60, Ink.Honey)
        .Fill(Disc(30, 30, 26), Ink.Night).Fade(Disc(30, 30, 25), 4, 0x7E5432, 56, 0x442A19).Fill(Lettering.Text(number, 30 - 0.31f * 26, 17, 26, 0, 1.2f), Ink.Cream);

    static Sketch Wheel(Sketch sketch, float middle)
    {
        var wheel = Disc(middle, middle, 12);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            wheel = wheel.Or(Line(5, middle + sin * 11, middle + cos * 11, middle + sin * 15.5f, middle + cos * 15.5f));
        }
        wheel = wheel.Without(Disc(middle, middle, 5.4f));
        return sketch.Fill(wheel, Ink.Cream).Emboss(wheel, 2, 0.3f);
    }

    /// <summary>A horseshoe.</summary>
    static Sketch Shoe(uint color)
    {
        var shoe = Curved(25, 66, 5, 20, 45, 6, 26, 25, 6.4f, 46, 16, 6.6f, 66, 25, 6.4f, 72, 45, 6, 67, 66, 5);
        var nails = Disc(24, 52, 1.8f).Or(Disc(24, 38, 1.8f)).Or(Disc(33, 23, 1.8f)).Mirrored(46);
        return Knob(92, 2).Fill(shoe, color).Emboss(shoe, 4, 0.4f).Fill(nails, Ink.Shade);
    }

    /// <summary>A small button in its three states.</summary>
    static IEnumerable<(string Name, Func<Sketch> Draw)> Tidy(string name, Form sign) =>
        new (string, uint, uint)[] { ("", Ink.Walnut, Ink.Cream), ("_focus", Ink.Oak, 0xFFFFFF), ("_press", Ink.Shade, Ink.Candle) }
            .Select(state => (name + state.Item1, (Func<Sketch>)(() =>
            {
                var outside = Box(0, 0, 64, 19, 4);
                return new Sketch(64, 19, 2).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Brass).Fill(outside.Grow(-2), state.Item2)
                    .Fill(sign, state.Item3);
            })));

    static Sketch Go(uint color)
    {
        var arrow = Polygon(1, 8, 7, 8, 7, 3, 13.5f, 11, 7, 19, 7, 14, 1, 14);
        return new Sketch(14, 22, 2).Fill(arrow.Grow(0.8f), Ink.Night).Fill(arrow, color).Emboss(arrow, 2, 0.4f);
    }

    static Sketch Fist()
    {
        var hand = Box(9, 13, 23, 19, 6).Or(Box(13, 28, 14, 8, 2));
        var sketch = new Sketch(40, 40, 2).Fill(hand, Ink.Steel, 0.5f);
        foreach (var x in new[] { 14.5f, 20, 25.5f })
            sketch.Fill(Line(1.2f, x, 15, x, 23), Ink.Night, 0.6f);
        return sketch;
    }
}
