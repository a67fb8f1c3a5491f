/*
 * Draws the pictures that carry lettering: the logo, the loading caption, two sets of digits and
 * the keys of a number pad. Letters holds one row of numbers for each sign; Text walks these rows,
 * turns the strokes into forms and joins them into one. Width measures the same rows, so that Name
 * can centre the title before Text sets it. Draw and its helpers then lay such forms on a Sketch
 * in layers, the later over the earlier. Text and Width must step from letter to letter alike, or
 * centred words drift aside.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Letters and digits drawn with a broad brush, and the name of the game made of them.</summary>
static class Lettering
{
    /// <summary>Strokes of that many places are round, shorter ones have corners.</summary>
    const int Curve = 5;

    /// <summary>
    /// Strokes on a field one high: x, y and half width of each place; several strokes are parted by a
    /// place of no width. The first number is the letter's width.
    /// </summary>
    static readonly Dictionary<char, float[]> Letters = new()
    {
        ['A'] = [0.78f, 0.02f, 1, 0.05f, 0.39f, 0, 0.035f, 0, 0, 0, 0.35f, 0, 0.05f, 0.74f, 1, 0.085f, 0, 0, 0, 0.16f, 0.66f, 0.035f, 0.6f, 0.66f, 0.035f],
        ['B'] = [0.66f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.34f, 0.04f, 0.04f, 0.5f, 0.14f, 0.07f, 0.5f, 0.34f, 0.07f, 0.34f, 0.47f, 0.04f, 0.1f, 0.49f, 0.035f, 0, 0, 0, 0.1f, 0.49f, 0.035f, 0.38f, 0.5f, 0.04f, 0.56f, 0.62f, 0.075f, 0.56f, 0.84f, 0.075f, 0.38f, 0.96f, 0.04f, 0.1f, 0.97f, 0.035f],
        ['C'] = [0.7f, 0.64f, 0.17f, 0.05f, 0.42f, 0.03f, 0.035f, 0.18f, 0.16f, 0.06f, 0.08f, 0.5f, 0.085f, 0.18f, 0.84f, 0.06f, 0.42f, 0.97f, 0.035f, 0.64f, 0.85f, 0.055f],
        ['D'] = [0.72f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.36f, 0.05f, 0.04f, 0.6f, 0.25f, 0.07f, 0.64f, 0.5f, 0.08f, 0.58f, 0.77f, 0.07f, 0.36f, 0.95f, 0.04f, 0.1f, 0.97f, 0.035f],
        ['E'] = [0.58f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.52f, 0.04f, 0.05f, 0, 0, 0, 0.1f, 0.49f, 0.035f, 0.44f, 0.49f, 0.045f, 0, 0, 0, 0.1f, 0.97f, 0.035f, 0.56f, 0.95f, 0.055f],
        ['F'] = [0.56f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.52f, 0.04f, 0.05f, 0, 0, 0, 0.1f, 0.49f, 0.035f, 0.42f, 0.49f, 0.045f],
        ['G'] = [0.74f, 0.64f, 0.17f, 0.05f, 0.42f, 0.03f, 0.035f, 0.18f, 0.16f, 0.06f, 0.08f, 0.5f, 0.085f, 0.18f, 0.84f, 0.06f, 0.42f, 0.97f, 0.035f, 0.64f, 0.87f, 0.055f, 0.64f, 0.57f, 0.065f, 0.44f, 0.57f, 0.035f],
        ['H'] = [0.74f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.64f, 0, 0.075f, 0.64f, 1, 0.075f, 0, 0, 0, 0.1f, 0.49f, 0.035f, 0.64f, 0.49f, 0.035f],
        ['I'] = [0.2f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f],
        ['J'] = [0.5f, 0.4f, 0, 0.075f, 0.4f, 0.74f, 0.075f, 0.27f, 0.95f, 0.055f, 0.05f, 0.88f, 0.045f],
        ['K'] = [0.72f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.6f, 0, 0.035f, 0.14f, 0.54f, 0.04f, 0, 0, 0, 0.28f, 0.42f, 0.05f, 0.5f, 0.78f, 0.085f, 0.7f, 1.03f, 0.04f],
        ['L'] = [0.56f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.97f, 0.035f, 0.54f, 0.94f, 0.055f],
        ['M'] = [0.94f, 0.08f, 1, 0.04f, 0.14f, 0, 0.05f, 0, 0, 0, 0.14f, 0, 0.075f, 0.47f, 0.84f, 0.05f, 0.8f, 0, 0.05f, 0, 0, 0, 0.8f, 0, 0.075f, 0.86f, 1, 0.08f],
        ['N'] = [0.76f, 0.08f, 1, 0.04f, 0.08f, 0, 0.04f, 0.66f, 1, 0.08f, 0.66f, 0, 0.04f],
        ['O'] = [0.8f, 0.4f, 0.03f, 0.04f, 0.15f, 0.17f, 0.06f, 0.08f, 0.5f, 0.085f, 0.15f, 0.83f, 0.06f, 0.4f, 0.97f, 0.04f, 0.65f, 0.83f, 0.06f, 0.72f, 0.5f, 0.085f, 0.65f, 0.17f, 0.06f, 0.4f, 0.03f, 0.04f],
        ['P'] = [0.64f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.36f, 0.04f, 0.04f, 0.53f, 0.14f, 0.07f, 0.53f, 0.38f, 0.07f, 0.36f, 0.52f, 0.04f, 0.1f, 0.54f, 0.035f],
        ['R'] = [0.7f, 0.1f, 0, 0.075f, 0.1f, 1, 0.075f, 0, 0, 0, 0.1f, 0.03f, 0.035f, 0.36f, 0.04f, 0.04f, 0.53f, 0.14f, 0.07f, 0.53f, 0.36f, 0.07f, 0.36f, 0.5f, 0.04f, 0.1f, 0.52f, 0.035f, 0, 0, 0, 0.32f, 0.52f, 0.05f, 0.5f, 0.8f, 0.08f, 0.68f, 1.03f, 0.04f],
        ['S'] = [0.6f, 0.5f, 0.13f, 0.045f, 0.32f, 0.03f, 0.04f, 0.13f, 0.12f, 0.06f, 0.11f, 0.3f, 0.075f, 0.28f, 0.45f, 0.085f, 0.46f, 0.6f, 0.085f, 0.5f, 0.78f, 0.075f, 0.38f, 0.94f, 0.05f, 0.2f, 0.97f, 0.04f, 0.04f, 0.86f, 0.045f],
        ['T'] = [0.68f, 0.34f, 0, 0.075f, 0.34f, 1, 0.075f, 0, 0, 0, 0.02f, 0.08f, 0.05f, 0.1f, 0.03f, 0.04f, 0.58f, 0.03f, 0.04f, 0.66f, 0.08f, 0.05f],
        ['U'] = [0.74f, 0.1f, 0, 0.075f, 0.1f, 0.62f, 0.075f, 0.19f, 0.9f, 0.06f, 0.37f, 0.97f, 0.045f, 0.55f, 0.9f, 0.05f, 0.64f, 0.62f, 0.055f, 0.64f, 0, 0.05f],
        ['V'] = [0.76f, 0.04f, 0, 0.085f, 0.4f, 1, 0.045f, 0.74f, 0, 0.04f],
        ['W'] = [1.1f, 0.04f, 0, 0.08f, 0.32f, 1, 0.045f, 0.55f, 0.1f, 0.04f, 0.8f, 1, 0.05f, 1.08f, 0, 0.04f],
        ['Y'] = [0.72f, 0.04f, 0, 0.08f, 0.36f, 0.5f, 0.06f, 0.36f, 1, 0.075f, 0, 0, 0, 0.68f, 0, 0.04f, 0.36f, 0.5f, 0.05f],
        ['0'] = [0.62f, 0.31f, 0.05f, 0.06f, 0.11f, 0.25f, 0.07f, 0.11f, 0.75f, 0.07f, 0.31f, 0.95f, 0.06f, 0.51f, 0.75f, 0.07f, 0.51f, 0.25f, 0.07f, 0.31f, 0.05f, 0.06f],
        ['1'] = [0.62f, 0.13f, 0.22f, 0.06f, 0.33f, 0.05f, 0.07f, 0.33f, 0.95f, 0.08f],
        ['2'] = [0.62f, 0.11f, 0.22f, 0.065f, 0.3f, 0.05f, 0.065f, 0.5f, 0.22f, 0.075f, 0.44f, 0.45f, 0.075f, 0.12f, 0.94f, 0.065f, 0.52f, 0.94f, 0.07f],
        ['3'] = [0.62f, 0.12f, 0.06f, 0.065f, 0.5f, 0.06f, 0.065f, 0.28f, 0.42f, 0.065f, 0.48f, 0.55f, 0.075f, 0.5f, 0.76f, 0.075f, 0.32f, 0.95f, 0.065f, 0.1f, 0.84f, 0.065f],
        ['4'] = [0.62f, 0.42f, 0.95f, 0.08f, 0.42f, 0.05f, 0.07f, 0.08f, 0.68f, 0.06f, 0.56f, 0.68f, 0.065f],
        ['5'] = [0.62f, 0.5f, 0.06f, 0.065f, 0.15f, 0.06f, 0.065f, 0.13f, 0.44f, 0.07f, 0.36f, 0.4f, 0.07f, 0.52f, 0.6f, 0.075f, 0.48f, 0.84f, 0.075f, 0.28f, 0.95f, 0.065f, 0.1f, 0.86f, 0.065f],
        ['6'] = [0.62f, 0.46f, 0.07f, 0.065f, 0.2f, 0.3f, 0.07f, 0.11f, 0.65f, 0.075f, 0.2f, 0.9f, 0.065f, 0.42f, 0.92f, 0.065f, 0.52f, 0.7f, 0.075f, 0.38f, 0.48f, 0.065f, 0.15f, 0.56f, 0.065f],
        ['7'] = [0.62f, 0.1f, 0.06f, 0.07f, 0.52f, 0.06f, 0.07f, 0.25f, 0.95f, 0.08f],
        ['8'] = [0.62f, 0.31f, 0.05f, 0.06f, 0.13f, 0.16f, 0.07f, 0.18f, 0.38f, 0.07f, 0.46f, 0.58f, 0.07f, 0.52f, 0.8f, 0.07f, 0.31f, 0.95f, 0.06f, 0.1f, 0.8f, 0.07f, 0.16f, 0.58f, 0.07f, 0.44f, 0.38f, 0.07f, 0.49f, 0.16f, 0.07f, 0.31f, 0.05f, 0.06f],
        ['9'] = [0.62f, 0.16f, 0.93f, 0.065f, 0.42f, 0.7f, 0.07f, 0.51f, 0.35f, 0.075f, 0.42f, 0.1f, 0.065f, 0.2f, 0.08f, 0.065f, 0.1f, 0.3f, 0.075f, 0.24f, 0.52f, 0.065f, 0.47f, 0.44f, 0.065f],
    };

    /// <summary>
    /// An iterator: a picture is drawn only when the caller asks for it, and drawn again if the
    /// result is walked twice. The paths are relative and bear no extension.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"outer\logo", Name());

        // The W adds its gap before the blank adds its own step, so the two words stand 0.14 + 0.4
        // = 0.54 heights apart, which is 9.18 at a height of 17.
        var caption = Text("NOW LOADING", 8, 8, 17, 0.14f);
        yield return (@"loading\nowloading", new Sketch(252, 35, 2).Glow(caption, Ink.Night, 3, 0.8f).Fill(caption, Ink.Candle).Picture());

        for (var digit = 0; digit < 10; digit++)
        {
            var sign = (char)('0' + digit);
            // A digit is 0.62 of its height wide, so this one runs from 0.9 to 7.1 and keeps
            // nearly a whole unit on both sides of the 8 for the dark rim that Grow(1) adds.
            var large = Text(sign.ToString(), 0.9f, 1, 10, 0, 1.35f);
            yield return ($@"effect\icon\cool_time_{digit}", new Sketch(8, 12).Fill(large.Grow(1), Ink.Night, 0.85f).Fill(large, 0xFFFFFF).Picture());
            // The next digit stands 5 further, upon what is left free.
            var small = Text(sign.ToString(), 0.6f, 1, 7, 0, 1.2f);
            yield return ($@"item_number\item_number_{digit}", new Sketch(8, 9).Fill(small.Grow(1), Ink.Night, 0.85f).Fill(small, 0xFFFFFF).Picture());
            // 13.02 wide from 15.5, the digit has its middle at 22, that of the key.
            yield return ($@"2secret\sec_num_0{digit}", Key(Text(sign.ToString(), 15.5f, 11, 21, 0)));
        }
        // Letters has no row for X, so these two signs are made of lines. The first is an angle
        // with its tip to the left, the second a cross whose diagonals meet at 22, 22, the middle
        // of the key.
        yield return (@"2secret\sec_num_x", Key(Line(3.4f, 27, 13, 17, 22, 27, 31)));
        yield return (@"2secret\sec_num_c", Key(Line(3.4f, 15, 15, 29, 29).Or(Line(3.4f, 29, 15, 15, 29))));
    }

    /// <param name="gap">Between letters, in parts of their height.</param>
    /// <param name="weight">How broad the brush is.</param>
    public static Form Text(string text, float x, float y, float height, float gap, float weight = 1)
    {
        // Stays null until a stroke is finished. A text that is empty or all blanks therefore
        // returns null in spite of the return type, so callers must pass at least one letter.
        Form? all = null;
        foreach (var sign in text)
        {
            // Must come before the lookup, as the blank has no row in Letters.
            if (sign == ' ')
            {
                x += height * 0.4f;
                continue;
            }
            // A sign without a row, such as Q, X, Z or a small letter, throws a
            // KeyNotFoundException here.
            var letter = Letters[sign];
            var stroke = new List<float>();
            for (var i = 1; i <= letter.Length; i += 3)
            {
                // The length is tested first, since on the closing round letter[i + 2] lies
                // outside the row.
                if (i < letter.Length && letter[i + 2] > 0)
                {
                    // Weight broadens the brush alone and leaves places and spacing as they are.
                    // The foot of a large 1 has a half width of 0.08 * 10 * 1.35 = 1.08.
                    stroke.AddRange([x + letter[i] * height, y + letter[i + 1] * height, letter[i + 2] * height * weight]);
                    continue;
                }
                // Count is in numbers, three to a place, so the border is 15. The V with 3 places
                // keeps its corners, while the O with 9 becomes a curve that ends where it began.
                var part = stroke.Count < Curve * 3 ? Brushed([.. stroke]) : Curved([.. stroke]);
                all = all == null ? part : all.Or(part);
                // The spread above has copied the numbers, so the list can be used again for the
                // next stroke.
                stroke.Clear();
            }
            x += (letter[0] + gap) * height;
        }
        return all!;
    }

    /// <summary>
    /// Takes off the gap behind the last letter, which Text adds too but which shows nothing. For
    /// KESTRAVA the widths make 5.6 and seven gaps of 0.13 make 0.91, so at 57 high it is about 371
    /// wide. Unlike Text it has no case for a blank, and a text with one throws. The weight of the
    /// brush is not counted.
    /// </summary>
    public static float Width(string text, float height, float gap) => (text.Sum(sign => Letters[sign][0] + gap) - gap) * height;

    static RgbaImage Key(Form sign)
    {
        var outside = Box(0, 0, 44, 44, 5);
        // Each Grow takes one unit more off the edge, which leaves a dark and a golden rim of one
        // unit each. The fade runs from 2 to 42, just the height of the field that remains.
        return new Sketch(44, 44, 2).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Honey).Fade(outside.Grow(-2), 2, 0x3A2A1E, 42, 0x1F1610)
            .Emboss(outside.Grow(-2), 2, 0.35f).Fill(sign, Ink.Cream).Picture();
    }

    /// <summary>The game's name under a kestrel that stands in the wind.</summary>
    static RgbaImage Name()
    {
        const string Kestrava = "KESTRAVA";
        const float Tall = 57, Gap = 0.13f, Middle = 220;
        // Width and Text must be given the same height and gap. The name then runs from about 34.5
        // to 405.5, evenly about 220 on a picture 440 wide.
        var letters = Text(Kestrava, Middle - Width(Kestrava, Tall, Gap) / 2, 57, Tall, Gap, 1.08f);

        // One half; the other is its image.
        var wing = Polygon(Middle, 30, Middle + 10, 24, Middle + 30, 14, Middle + 62, 9, Middle + 98, 13, Middle + 122, 23, Middle + 100, 21.5f, Middle + 110, 28, Middle + 88, 25, Middle + 95, 32, Middle + 72, 28, Middle + 76, 35, Middle + 52, 31, Middle + 30, 34, Middle + 12, 40, Middle, 44);
        // The tip reaches 59 while the letters begin at 57, so the tail lies a little over them;
        // the bird is filled after the letters for that.
        var tail = Polygon(Middle, 38, Middle + 6, 40, Middle + 11, 57, Middle + 4, 55, Middle, 59);
        // It looks to the right, with a hooked beak.
        var head = Disc(Middle, 20.5f, 6.6f).Or(Polygon(Middle - 6, 22, Middle - 5, 34, Middle + 5, 34, Middle + 5, 23))
            .Or(Polygon(Middle + 3, 15.5f, Middle + 9, 17.5f, Middle + 12.5f, 21.5f, Middle + 12, 26, Middle + 9.5f, 23.5f, Middle + 4, 24.5f));
        // The head joins after the mirroring, because its beak points to one side and would
        // otherwise appear on both.
        var bird = wing.Or(tail).Mirrored(Middle).Or(head);

        var all = letters.Or(bird);
        Vector3 light = Brush.Rgb(0xFFF0BE), gold = Brush.Rgb(0xE2AC50), deep = Brush.Rgb(0x9A5F26);
        // The wider outlines come first, so the brown one at 1.6 leaves 1.4 of the dark one at 3
        // in view. The two fades on the letters meet at 88, where both give pure gold, so no seam
        // shows; at the foot, 114, the lower one is 65 percent of the way to the deep tone. The
        // eye comes last, or the bird would cover it.
        return new Sketch(440, 132, 2)
            .Glow(all, Ink.Night, 9, 0.55f)
            .Fill(all.Grow(3), Ink.Night)
            .Fill(all.Grow(1.6f), 0x6B3F1C)
            .Fill(letters, at => at.Y < 88 ? Brush.Mix(light, gold, (at.Y - 56) / 32) : Brush.Mix(gold, deep, (at.Y - 88) / 40))
            .Emboss(letters, 4, 0.5f)
            .Fill(bird, at => Brush.Mix(light, gold, (at.Y - 8) / 40))
            .Emboss(bird, 3, 0.45f)
            .Fill(Disc(Middle + 2.6f, 19.2f, 1.4f), Ink.Night)
            .Picture();
    }
}
