using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Layouts;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>
/// The older look of some windows, which ships with the program for servers that want it: slate and iron, and signs in
/// place of words. Captions come from the game's own files, so these have none.
/// </summary>
static class OldWindows
{
    const uint Iron = 0x97A4AC, Dark = 0x11161A, Slate = 0x232B31, Light = 0x3A464E, Lit = 0x52626C, Pale = 0xE4ECEF, White = 0xFFFFFF;
    const string Alchemy = @"interface\alchemy\alcm_", Guild = @"interface\guild\gil_";

    static readonly Form flask = Polygon(34, 5, 34, 10, 40, 19, 28, 19, 34, 10, 34, 5).Or(Line(3, 32, 5, 36, 5)), hammer = Line(2.4f, 30, 19, 35, 11).Or(Line(5, 32, 7, 39, 11)),
        parts = Box(27, 7, 5, 5, 1).Or(Box(36, 7, 5, 5, 1)).Or(Box(31.5f, 14, 5, 5, 1)), star = Hud.Star(34, 12.5f, 7.5f);

    /// <summary>Writes all of them into a folder, where they lie as in the Media archive.</summary>
    public static void Save(string folder)
    {
        var made = Pictures().ToDictionary(static each => each.Path + ".ddj", static each => TextureFiles.AsPng(each.Picture), StringComparer.OrdinalIgnoreCase);
        foreach (var (file, controls) in Layouts())
            made.Add(@"res_ui\" + file, ControlFile.Encode(controls));
        foreach (var file in BrenxOldUiFiles.Files)
        {
            var path = Path.Combine(folder, BrenxOldUiFiles.ResourceFolder, file.Path.Replace('\\', '/'));
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, made[file.Path]);
        }
    }

    static IEnumerable<(string File, List<Ui2dtControl> Controls)> Layouts() =>
        (((string File, List<Ui2dtControl> Controls)[])
        [
            .. AlchemyLayout.Files().Take(1), .. CommunityLayout.Files(), ("guild.2dt", GuildLayout.Window()), ("guild_r.2dt", GuildLayout.Relations()),
            ("guild_w.2dt", GuildLayout.Wars()), ("worldmapguide.2dt", MapLayout.Controls()),
        ]).Select(static each => (each.File, FrameBehind(each.Controls.ConvertAll(control => Restyle(control, each.File)))));

    /// <summary>The game's frames bring a ground of their own: the older one has to cover it.</summary>
    static List<Ui2dtControl> FrameBehind(List<Ui2dtControl> controls)
    {
        for (var i = 1; i < controls.Count; i++)
            if (controls[i].Picture.EndsWith("mframe_wnd_", StringComparison.Ordinal) && controls[i - 1].Picture.EndsWith(".ddj", StringComparison.Ordinal))
                (controls[i - 1], controls[i]) = (controls[i], controls[i - 1]);
        return controls;
    }

    static Ui2dtControl Restyle(Ui2dtControl control, string file)
    {
        var isAlchemy = file.StartsWith("nif", StringComparison.Ordinal);
        var old = control.Clone();
        old.TextKey = "";
        if (file == "worldmapguide.2dt")
            old.Picture = old.Picture.Replace("com_bg_tile_b", "com_bg_tile_e", StringComparison.Ordinal);
        else if (control.Kind == Ui2dtKind.Tile)
            (old.KindCode, old.Picture) = ((int)Ui2dtKind.Window, isAlchemy ? Alchemy + "window_new.ddj" : Guild + "windo01.ddj");
        else if (isAlchemy && control.Picture.EndsWith("com_blacksquare_", StringComparison.Ordinal))
            old.Picture = Alchemy + "slot_open.ddj";
        else if (control.Picture.EndsWith("com_blacksquare_", StringComparison.Ordinal) || control.Picture.EndsWith("int_window_", StringComparison.Ordinal))
            // The second is made for one line: the edge of a list would become a band.
            old.Picture = Guild + (control.Height > 60 ? "windo01.ddj" : "windo02.ddj");
        else if (control.Class.EndsWith("Slot", StringComparison.Ordinal))
            old.Picture = Guild + "bar01.ddj";
        else if (isAlchemy && control.Kind == Ui2dtKind.Button)
            old.Picture2 = Alchemy + (control.Id switch { 4 => "menu_button1", 3 => "menu_button2", _ => "menu_button3" }) + ".ddj";
        return old;
    }

    static IEnumerable<(string Path, RgbaImage Picture)> Pictures()
    {
        yield return (@"icon\alchemy_slot_nothing", Plate(32, 32, 3, Dark).Fill(Line(2, 10, 10, 22, 22).Or(Line(2, 22, 10, 10, 22)), Light).Picture());
        yield return (@"interface\frame\mframe_alc_right_up", Plate(40, 40, 4, Slate).Picture());
        foreach (var (name, lit) in new[] { ("button_01_disable", false), ("menu_button", true), ("tab_off", false), ("tab_on", true) })
            yield return (Alchemy + name, Plate(76, 24, 4, lit ? Light : Slate).Picture());
        foreach (var (state, face) in new[] { ("", Light), ("_focus", Lit), ("_press", Dark) })
            yield return ($"{Alchemy}menu_button3{state}", Plate(106, 24, 4, face).Picture());
        // Pressed, these two lead to the open page: it is lit, as the tabs are. The sign stands left of the caption.
        foreach (var (i, sign) in new[] { flask, Disc(34, 12, 7).Rim(2.4f).Or(Disc(34, 12, 2)) }.Index())
            foreach (var (state, face, mark) in new[] { ("", Slate, Iron), ("_focus", Light, Pale), ("_press", Lit, White) })
                yield return ($"{Alchemy}menu_button{i + 1}{state}", Plate(106, 24, 4, face).Fill(sign.Moved(-22, 0), mark).Picture());
        foreach (var (i, sign) in new[] { parts, hammer, flask, star }.Index())
            foreach (var (state, face, mark) in new[] { ("_off", Slate, Iron), ("_on", Lit, White) })
                yield return ($"{Alchemy}tabbutton{i + 1}{state}", Plate(AlchemyLayout.TabWidths[i], 24, 4, face).Fill(sign.Moved((AlchemyLayout.TabWidths[i] - 68) / 2f, 0), mark).Picture());
        yield return (Alchemy + "slot_open", Plate(38, 38, 3, Dark).Picture());
        foreach (var name in new[] { "window_1", "window_2", "window_experiment", "window_experiment01", "window_experiment02", "window_new", "window_new2", "window_quick mastery" })
            yield return (Alchemy + name, Plate(284, 360, 6, Slate, grain: true).Picture());

        yield return (Guild + "bar01", Plate(418, 26, 2, Dark).Picture());
        yield return (Guild + "windo01", Plate(454, 452, 6, Slate, grain: true).Picture());
        foreach (var (state, face) in new[] { ("", Dark), ("_off", Dark), ("_on", Light) })
            yield return ($"{Guild}windo02{state}", Plate(358, 28, 3, face).Picture());
    }

    static Sketch Plate(int width, int height, float round, uint face, bool grain = false)
    {
        var outside = Box(0, 0, width, height, round);
        var sketch = new Sketch(width, height).Fill(outside, Dark).Fill(outside.Grow(-1), Iron);
        return (grain ? sketch.Fill(outside.Grow(-2), Ink.Weave(face, 0.12f)) : sketch.Fill(outside.Grow(-2), face)).Emboss(outside.Grow(-2), 2, 0.35f);
    }
}
