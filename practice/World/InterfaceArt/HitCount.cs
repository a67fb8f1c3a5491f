/*
 * Draws the digits and words shown over those who are hit, and the winged flame of a rebirth.
 * Digits and words go through Pair, which yields the white form and then its shadow from the same
 * outline, so the two line up when laid over each other.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The numbers and words over those who are hit, white to be dyed, and what a dead player is shown.</summary>
static class HitCount
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        for (var digit = 0; digit < 10; digit++)
        {
            const float tall = 27;
            var sign = $"{digit}";
            // Half the measured width is taken from the middle, 12, to centre the digit; 6.5 is
            // (40 - 27) / 2. Width must get the same height and spacing as Text.
            foreach (var picture in Pair($"hitcount_{digit}", 24, 40, Lettering.Text(sign, 12 - Lettering.Width(sign, tall, 0) / 2, 6.5f, tall, 0, 1.5f)))
                yield return picture;
        }
        foreach (var (name, word, width, height, tall) in new[] { ("critical", "CRITICAL", 96, 24, 14f), ("blocking", "BLOCK", 60, 28, 13f), ("resist", "RESIST", 60, 28, 12f), ("ignore", "PIERCED", 96, 24, 14f) })
            foreach (var picture in Pair(name, width, height, Lettering.Text(word, (width - Lettering.Width(word, tall, 0.14f)) / 2, (height - tall) / 2, tall, 0.14f, 1.5f)))
                yield return picture;

        var wing = Polygon(74, 34, 80, 20, 98, 9, 122, 6, 108, 15, 116, 15, 102, 24, 108, 26, 92, 32, 74, 40);
        var flame = Polygon(74, 4, 80, 15, 82, 26, 78, 36, 74, 40, 70, 36, 66, 26, 68, 15);
        // The wing is drawn for the right side and mirrored at x 74, half the width of 148.
        var soul = wing.Mirrored(74).Or(wing).Or(flame);
        yield return (@"messagebox\msgbox_rebirth", new Sketch(148, 52, 2).Glow(soul, Ink.Candle, 10, 0.5f).Fill(soul.Grow(1), Ink.Honey).Fade(soul, 4, 0xFFFFFF, 44, Ink.Candle).Picture());
    }

    /// <summary>The form itself, and what lies dark behind it.</summary>
    static IEnumerable<(string, RgbaImage)> Pair(string name, int width, int height, Form form)
    {
        yield return ($@"hitcount\{name}", new Sketch(width, height, 2).Fill(form, 0xFFFFFF).Picture());
        yield return ($@"hitcount\{name}_shadow", new Sketch(width, height, 2).Glow(form.Grow(1.4f), 0xFFFFFF, 2, 0.9f).Fill(form.Grow(1.6f), 0xFFFFFF).Picture());
    }
}
