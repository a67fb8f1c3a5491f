/*
 * Draws the target window: one 1024 by 512 picture with all its frames, the health strip, the gems
 * and the job signs. Frames paints each entry of the table as a sketch of its own and copies it to
 * its place. Layouts address those places by position, so an entry's X, Y and size can't change
 * alone. Draw yields the pictures one by one as the caller enumerates.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The window of the target: all its frames on one picture, whose places layouts and game name, and small signs.</summary>
static class TargetArt
{
    const int Across = 1024, Down = 512, Width = 236;

    // From the top left. The first five are the layout's own; older looks of monsters stand at the right.
    static readonly (int X, int Y, int Wide, int High, bool Bar, uint Dark, uint Light)[] frames =
    [
        (0, 0, Width, 35, false, Ink.Walnut, Ink.Oak), (0, 40, Width, 58, false, Ink.Walnut, Ink.Oak), (0, 102, Width, 78, true, 0x4A2420, 0x6F3A2C),
        (0, 184, Width, 51, true, Ink.Walnut, Ink.Oak), (0, 240, Width, 51, true, 0x3A3A3E, 0x56565C),
        (741, 453, Width, 36, false, 0x2F4A3A, 0x466A50), (504, 367, Width, 35, false, 0x33465A, 0x4A6480), (543, 0, 196, 51, true, Ink.Walnut, Ink.Oak),
        (741, 113, Width, 51, true, 0x2F4A3A, 0x466A50), (741, 321, Width, 50, true, 0x4A2420, 0x6F3A2C), (741, 374, Width, 78, true, 0x4A2420, 0x6F3A2C),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"targetwindow\tw_window", Frames());
        // Scale 2 makes this 416 by 8 pixels, though the interface counts it as 208 by 4.
        yield return (@"targetwindow\tw_hp", new Sketch(208, 4, 2).Fade(Box(0, 0, 208, 4, 1), 0, 0xF07850, 4, Ink.Ember).Picture());
        foreach (var (name, color) in new (string, uint)[] { ("weak2", 0x6FB8E8u), ("weak1", 0x8FD0B8), ("normal", Ink.Cream), ("strong1", 0xF0A060), ("strong2", Ink.Ember), ("player", Ink.Leaf), ("animal", Ink.Brass) })
        {
            // One shape serves all the names, so only the colour tells them apart.
            var gem = Polygon(8, 1, 14, 6, 8, 15, 2, 6);
            yield return ($@"targetwindow\tw_gem_{name}", new Sketch(16, 16, 2).Fill(gem.Grow(0.8f), Ink.Night).Fill(gem, color).Emboss(gem, 4, 0.5f).Picture());
        }
        foreach (var (name, color, sign) in new (string, uint, Form)[]
            { ("merchant", Ink.Brass, Disc(9, 10, 5)), ("thief", Ink.Steel, Line(3, 4, 14, 14, 4)), ("hunter", Ink.Leaf, Line(2, 4, 14, 13, 11, 14, 4)),
                ("wanted_rank", Ink.Ember, Polygon(9, 3, 10.8f, 7, 15, 7.4f, 11.8f, 10.2f, 12.8f, 14.4f, 9, 12.2f, 5.2f, 14.4f, 6.2f, 10.2f, 3, 7.4f, 7.2f, 7)) })
            yield return ($@"targetwindow\tw_job_{name}", new Sketch(18, 18, 2).Fill(Disc(9, 9, 8.5f), Ink.Night).Fill(Disc(9, 9, 7.5f), Ink.Shade).Fill(sign, color).Emboss(sign, 2, 0.4f).Picture());
    }

    static RgbaImage Frames()
    {
        var all = new RgbaImage { Width = Across, Height = Down, Rgba = new byte[Across * Down * 4] };
        foreach (var frame in frames)
        {
            // The half unit of inset puts the edge through the centres of the outermost pixels.
            // They get half cover, which softens the outline inside the frame's own area.
            var body = Box(0.5f, 0.5f, frame.Wide - 1, frame.High - 1, 6);
            // The scale must stay 1, because the rows below are copied as frame.Wide pixels. The
            // dark field for the text begins at 32, where the disc ends (20 + 12), and stops 22
            // before the right edge: at 214 for a width of 236.
            var sketch = new Sketch(frame.Wide, frame.High)
                .Fill(body, Ink.Night).Fill(body.Grow(-1), Ink.Wood(frame.Dark, frame.Light)).Emboss(body.Grow(-1), 2.5f, 0.4f)
                .Fill(Box(32, 8, frame.Wide - 54, 18, 3), Ink.Night, 0.4f).Fill(Disc(20, 17, 12), Ink.Night, 0.4f);
            if (frame.Bar)
            {
                // The well takes y from 35 to 43, so only frames higher than that can have a bar;
                // the lowest with one is 50 high. Its width follows the frame: 214 for 236, 174
                // for 196.
                var well = Box(11, 35, frame.Wide - 22, 8, 3);
                sketch.Fill(well.Grow(0.8f), Ink.Brass, 0.6f).Fill(well, Ink.Well);
            }
            var picture = sketch.Picture();
            // A row of the frame goes to (Y + y) * 1024 + X, times 4 bytes. For the frame at (741,
            // 453) the first row starts at pixel 464613, byte 1858452. Copying replaces and does
            // not blend, so frames that overlapped would cut into each other.
            for (var y = 0; y < frame.High; y++)
                picture.Rgba.AsSpan(y * frame.Wide * 4, frame.Wide * 4).CopyTo(all.Rgba.AsSpan(((frame.Y + y) * Across + frame.X) * 4));
        }
        return all;
    }
}
