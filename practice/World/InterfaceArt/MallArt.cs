/*
 * Draws the mall's rows, boards, scroll buttons, badges and menu signs. Draw lists them all at
 * once and leaves the repeated shapes to small helpers, which take the colours or the sign that
 * tell one picture from the next. The helpers share one way of working: a dark form first, then
 * smaller or brighter ones upon it, so the order of the calls is what makes the rims.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The item mall: its menu, the boards of its goods and their small signs.</summary>
static class MallArt
{
    const string Mall = @"mall\mall_";

    /// <summary>
    /// Signs handed to Badge are laid out on a field of 12, those for Menu on one of 20, and those
    /// for the scroll buttons on the size given to Buttons.Of. Scroll up and down are one triangle
    /// turned over in a height of 20: 6 and 13 become 14 and 7.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (Mall + "item_tab", Row(0x57361F, Ink.Brass)), (Mall + "item_tab_on", Row(0x8C5D34, Ink.Candle)),
        (Mall + "item_wnd", Board(Ink.DeepCloth, Ink.Shade)), (Mall + "item_wnd_focus", Board(Ink.LightCloth, Ink.Honey)),
        (Mall + "menu_bar", new Sketch(400, 20).Fade(Box(0, 0, 400, 19, 3), 0, 0x6F4829, 19, 0x3A2416).Fill(Box(0, 18, 400, 1), Ink.Brass, 0.7f).Picture()),
        (Mall + "mirel_icon", Coin(14)), (Mall + "arrow", new Sketch(10, 10).Fill(Polygon(9, 5, 4, 1, 4, 9), Ink.Candle).Fill(Box(0, 4, 5, 2), Ink.Candle).Picture()),
        (Mall + "pic", Sign()), (Mall + "sub_frame", new Sketch(263, 103).Fill(Box(0, 0, 263, 103, 3), Ink.Night).Fill(Box(1, 1, 261, 101, 2), Ink.Weave(Ink.DeepCloth)).Picture()),
        .. Buttons.Of(Mall + "scroll_up", 16, 20, 1, static (sketch, color) => sketch.Fill(Polygon(8, 6, 12.5f, 13, 3.5f, 13), color)),
        .. Buttons.Of(Mall + "scroll_down", 16, 20, 1, static (sketch, color) => sketch.Fill(Polygon(8, 14, 12.5f, 7, 3.5f, 7), color)),
        .. Buttons.Of(Mall + "scroll_bar", 14, 28, 1, static (sketch, color) => sketch.Fill(Box(4, 10, 6, 1).Or(Box(4, 13, 6, 1)).Or(Box(4, 16, 6, 1)), color)),

        (Mall + "icon_new", Badge(Ink.Leaf, Line(1.6f, 3.5f, 9, 3.5f, 3.5f, 8.5f, 9, 8.5f, 3.5f))), (Mall + "icon_limited", Badge(Ink.Brass, Polygon(6, 2, 7.5f, 5, 10, 5, 8, 7, 9, 10, 6, 8.2f, 3, 10, 4, 7, 2, 5, 4.5f, 5))),
        (Mall + "icon_sale", Badge(Ink.Ember, Line(1.4f, 3, 9, 9, 3).Or(Disc(4, 4, 1.3f)).Or(Disc(8, 8, 1.3f)))),
        (Mall + "icon_popular", Badge(0xB04A7A, Disc(4.4f, 4.8f, 2).Mirrored(6).Or(Polygon(2.5f, 5.6f, 9.5f, 5.6f, 6, 10)))),
        (Mall + "icon_recommendation ", Badge(Ink.Lake, Disc(6, 6, 3.4f).Rim(1).Or(Line(1.1f, 6, 3.8f, 6, 6, 7.6f, 7)))),

        (Mall + "menu_hot", Menu(Polygon(10, 2, 15, 10, 14, 16, 10, 18, 6, 16, 5, 11, 8, 9), Ink.Ember)),
        (Mall + "menu_wardrobe", Menu(Polygon(7, 3, 13, 3, 17, 17, 3, 17), 0xD04638)),
        (Mall + "menu_pantry", Menu(Disc(10, 13, 5).Or(Box(8, 3, 4, 6)), Ink.Leaf)),
        (Mall + "menu_basket", Menu(Polygon(3, 9, 17, 9, 15, 17, 5, 17).Or(Disc(10, 9, 6).Rim(1.5f)), Ink.Honey)),
    ];

    static RgbaImage Row(uint wood, uint trim)
    {
        // One unit less than the picture's height, so the lowest line stays empty.
        var row = Box(0, 0, 116, 31, 4);
        return new Sketch(116, 32).Fill(row, Ink.Night).Fill(row.Grow(-1), trim, 0.7f).Fill(row.Grow(-2), Ink.Wood(Ink.Shade, wood)).Emboss(row.Grow(-2), 2, 0.4f).Picture();
    }

    /// <summary>A good lies in a well on the left.</summary>
    static RgbaImage Board(uint cloth, uint trim)
    {
        var (outside, slot) = (Box(1, 1, 197, 79, 3), Box(6, 6, 49, 49, 3));
        // The well is the slot less one unit all round, 47 of 49, and what is left of the slot
        // makes its rim.
        return new Sketch(199, 81).Fill(outside, Ink.Night).Fill(outside.Grow(-1), trim, 0.8f).Fill(outside.Grow(-2), Ink.Weave(cloth))
            .Fill(slot, trim, 0.9f).Fill(slot.Grow(-1), Ink.Well).Picture();
    }

    /// <summary>Mirel: a coin with a hole.</summary>
    static RgbaImage Coin(int side)
    {
        // Halves are taken as float, so an odd side keeps its true middle. At 14 the radius is 6,
        // and the dark rim of 0.8 still fits within the 7 to the edge.
        var (middle, coin) = (side / 2f, Disc(side / 2f, side / 2f, side / 2f - 1));
        return new Sketch(side, side).Fill(coin.Grow(0.8f), Ink.Night).Fill(coin, Ink.Steel).Emboss(coin, 2, 0.4f).Fill(Box(middle - 1.8f, middle - 1.8f, 3.6f, 3.6f, 0.5f), Ink.Night).Picture();
    }

    /// <summary>
    /// The dark edge is 0.8 wide, so a sign should keep between 0.8 and 11.2.
    /// </summary>
    static RgbaImage Badge(uint color, Form sign) => new Sketch(12, 12).Fill(Box(0, 0, 12, 12, 3), Ink.Night).Fill(Box(0.8f, 0.8f, 10.4f, 10.4f, 2.4f), color).Fill(sign, Ink.Cream).Picture();

    /// <summary>
    /// The outline adds one unit, so a thing must stay that far from the edge of the 20 or lose
    /// part of it.
    /// </summary>
    static RgbaImage Menu(Form thing, uint color) => new Sketch(20, 20).Fill(thing.Grow(1), Ink.Night).Fill(thing, color).Emboss(thing, 2.5f, 0.4f).Picture();

    /// <summary>An awning over three coins.</summary>
    static RgbaImage Sign()
    {
        var sketch = new Sketch(148, 52).Fill(Box(10, 20, 128, 30, 3), Ink.Night).Fill(Box(12, 20, 124, 28, 2), Ink.Wood(Ink.Walnut, Ink.Oak));
        // Nine strips of 16 fill 2 to 146. An even count of steps between the first and the last
        // gives both ends the same colour.
        for (var i = 0; i < 9; i++)
        {
            // The disc hangs 8 below the box and gives the strip its round hem, down to 26.
            var cloth = Box(2 + 16 * i, 2, 16, 16).Or(Disc(10 + 16 * i, 18, 8));
            // Strip by strip, so that the dark rim of each falls 0.6 over its left neighbour and
            // parts the two.
            sketch.Fill(cloth.Grow(0.6f), Ink.Night).Fill(cloth, i % 2 == 0 ? Ink.Ember : Ink.Parchment);
        }
        for (var i = 0; i < 3; i++)
        {
            // At 52, 74 and 96 the coins lie evenly about 74, the middle of the picture; their
            // tops at 31 clear the hem of the awning.
            var coin = Disc(52 + 22 * i, 38, 7);
            sketch.Fill(coin.Grow(1), Ink.Night).Fill(coin, Ink.Steel).Emboss(coin, 2.5f, 0.4f).Fill(Box(50 + 22 * i, 36, 4, 4, 0.5f), Ink.Night);
        }
        return sketch.Picture();
    }
}
