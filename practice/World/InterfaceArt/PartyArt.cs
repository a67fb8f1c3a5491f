/*
 * Paints the pieces of the party display: plates, faces, bars, crowns, padlocks, a blinking
 * warning and the overlays that darken a distant face. Draw hands them out with their paths and
 * paints each one as the caller asks for it, so walking the sequence twice paints everything
 * twice. Sizes are tied to one another: the face disc and the distance overlays share Face, and a
 * frame of the warning is as large as a well in the small plate.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The party's board and page: a plate for each member, bars, warnings, and signs for who leads and how is shared.</summary>
static class PartyArt
{
    /// <summary>
    /// Frames has to be a multiple of FramesAcross, since the rows of the sheet come from whole
    /// division: 8 / 4 gives 2 rows, but so would 9 / 4, and the ninth frame would fall below the
    /// sheet.
    /// </summary>
    const int Face = 34, Frames = 8, FramesAcross = 4;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // One outline serves the window and the selection rim, so the rim follows the window's
        // edge.
        var plate = Box(0, 0, 122, 40, 5);
        yield return (@"quickparty\qpt_window", new Sketch(122, 40, 2).Fill(plate, Ink.Night, 0.9f).Fill(plate.Grow(-1), Ink.Wood(Ink.Shade, Ink.Walnut), 0.9f)
            .Emboss(plate.Grow(-1), 2, 0.35f).Fill(Disc(20, 20, 18), Ink.Brass).Fill(Disc(20, 20, 17), Ink.Shade)
            // Somebody, until his face is drawn.
            .Fill(Disc(20, 16, 6).Or(Disc(20, 34, 11)).And(Disc(20, 20, 17)), Ink.Oak)
            .Fill(Box(40, 17, 78, 8, 2).Or(Box(40, 27, 78, 8, 2)), Ink.Well).Picture());
        yield return (@"quickparty\qpt_select", new Sketch(122, 40, 2).Fill(plate.Rim(1.5f), Ink.Candle).Picture());
        yield return (@"quickparty\qpt_leader", Crown(12));
        yield return (@"party\pt_leader", Crown(14));
        // Only its form counts.
        yield return (@"quickparty\qpt_face", new Sketch(Face, Face, 2).Fill(Disc(Face / 2f, Face / 2f, Face / 2f), 0xFFFFFF).Picture());
        // Two pixels less each way than the 78 by 8 wells of qpt_window, which leaves a dark pixel
        // all round when the bar is centred.
        yield return (@"quickparty\qpt_hp", Bar(76, 6, Ink.Ember));
        yield return (@"quickparty\qpt_mp", Bar(76, 6, Ink.Lake));
        yield return (@"party\pt_hp", Bar(92, 8, Ink.Ember));
        yield return (@"party\pt_mp", Bar(92, 8, Ink.Lake));
        yield return (@"party\pt_hp_disable", Bar(92, 8, Ink.Slate));
        yield return (@"party\pt_mp_disable", Bar(92, 8, Ink.Slate));
        yield return (@"quickparty\qpt_caution_hp", Blinks(0xFF7050));
        yield return (@"quickparty\qpt_caution_mp", Blinks(0x70B8FF));
        for (var far = 60; far <= 100; far += 10)
            yield return ($@"quickparty\qpt_face_faraway_{far}", Away(far));

        var picture = Box(0, 0, 32, 32, 4);
        yield return (@"party\pt_face", new Sketch(32, 32, 2).Fill(picture, Ink.Honey).Fill(picture.Grow(-1.2f), Ink.DeepCloth)
            .Fill(Disc(16, 12, 6).Or(Box(6, 20, 20, 20, 8)).And(picture.Grow(-1.2f)), Ink.Honey).Picture());
        yield return (@"party\pt_deco", new Sketch(12, 12, 2).Fill(Polygon(6, 1, 11, 6, 6, 11, 1, 6), Ink.Brass).Picture());
        // Two hands full from one pot, or two pots.
        yield return (@"party\pt_association", new Sketch(16, 16, 2).Fill(Disc(8, 8, 6.5f), Ink.Brass).Fill(Disc(5, 8, 2).Or(Disc(11, 8, 2)), Ink.Shade).Picture());
        yield return (@"party\pt_eachone", new Sketch(16, 16, 2).Fill(Disc(4.5f, 8, 3.8f).Or(Disc(11.5f, 8, 3.8f)), Ink.Steel).Fill(Disc(4.5f, 8, 1.5f).Or(Disc(11.5f, 8, 1.5f)), Ink.Shade).Picture());
        yield return (@"ifcommon\quickparty_move_lock", Padlock(isOpen: false));
        yield return (@"ifcommon\quickparty_move_unlock", Padlock(isOpen: true));
    }

    static RgbaImage Crown(int side)
    {
        // The corners lie on a grid of 12, so side 14 stretches them by 7/6. The dark outline is
        // grown after that and stays 0.8 at either size.
        float unit = side / 12f;
        var crown = Polygon(1 * unit, 3 * unit, 4 * unit, 6 * unit, 6 * unit, 1 * unit, 8 * unit, 6 * unit, 11 * unit, 3 * unit, 10 * unit, 10 * unit, 2 * unit, 10 * unit);
        return new Sketch(side, side, 2).Fill(crown.Grow(0.8f), Ink.Night).Fill(crown, Ink.Candle).Picture();
    }

    /// <summary>
    /// Both ends of the fade follow the height: a bar 6 high runs from cream at -3 to its colour at
    /// 4.2, so the top row is already tinted.
    /// </summary>
    static RgbaImage Bar(int width, int height, uint color) =>
        new Sketch(width, height).Fade(Box(0, 0, width, height), -height / 2f, Ink.Cream, height * 0.7f, color).Picture();

    /// <summary>A rim that swells and fades, frame by frame.</summary>
    static RgbaImage Blinks(uint color)
    {
        const int width = 78, height = 8;
        var sheet = new Sketch(width * FramesAcross, height * (Frames / FramesAcross));
        for (var i = 0; i < Frames; i++)
        {
            // One cosine turn over all frames: 0 at frame 0, 0.5 at 2, 1 at 4 and 0.5 at 6, so the
            // last frame leads back to the first without a jump.
            var light = 0.5f - 0.5f * MathF.Cos(i * MathF.Tau / Frames);
            // Frames run row by row: frame 5 is column 1, row 1, and its box starts at (78.5,
            // 8.5). The half pixel left on each side keeps neighbours apart.
            sheet.Fill(Box(i % FramesAcross * width + 0.5f, i / FramesAcross * height + 0.5f, width - 1, height - 1, 2).Rim(1.5f), color, light);
        }
        return sheet.Picture();
    }

    /// <summary>The farther somebody is, the darker his face, with a step more on the road below it. One still sees who it is.</summary>
    static RgbaImage Away(int far)
    {
        const float middle = Face / 2f, pace = 4.5f;

        var face = Disc(middle, middle, middle);
        // 60 gives one dot and 100 gives five; anything under 60 would give none.
        var steps = (far - 50) / 10;
        // The veil grows from 0.24 at 60 to 0.4 at 100. The band's box runs past the bottom of the
        // picture and is cut to the round face.
        var sketch = new Sketch(Face, Face, 2).Fill(face, Ink.Night, far / 250f).Fill(face.And(Box(0, 25, Face, Face)), Ink.Night, 0.7f);
        // Taking off half of steps - 1 centres the row: two dots lie 2.25 to either side of the
        // middle, five reach out to 9.
        for (var i = 0; i < steps; i++)
            sketch.Fill(Disc(middle + (i - (steps - 1) / 2f) * pace, 28.5f, 1.6f), Ink.Candle);
        return sketch.Picture();
    }

    static RgbaImage Padlock(bool isOpen)
    {
        var body = Box(4, 9, 12, 9, 2);
        // The ring is cut at y = 9, where the body begins; the open lock has the same bow, slid 4
        // pixels to the right.
        var bow = Disc(10, 8, 5).Rim(2).And(Box(0, 0, 20, 9)).Moved(isOpen ? 4 : 0, 0);
        // Body and bow are joined before they grow, so the outline follows the lock as a whole,
        // and both are then painted over it.
        return new Sketch(20, 20, 2).Fill(body.Or(bow).Grow(1), Ink.Night).Fill(bow, Ink.Steel).Fill(body, Ink.Brass).Emboss(body, 2, 0.4f).Fill(Box(9, 12, 2, 3), Ink.Shade).Picture();
    }
}
