/*
 * Holds a table of small icons, each with a path, a ground colour and a function that draws it.
 * The functions only add shapes to the Drawing they are given; the ground stands beside them as a
 * plain value for whoever reads the table. Head, Face and Cape draw the parts that several icons
 * share and return the same Drawing, so a chain can go on after them. Later shapes cover earlier
 * ones, which makes the order within a chain part of the picture.
 */
namespace ZyrMobile.Practice.Files;

/// <summary>The icons of what players do by a button: figures on green, what is done with others on blue, emotions on red.</summary>
static class ActionIcons
{
    /// <summary>Where the game looks for those that change with what the player does.</summary>
    public const string Folder = @"action\icon_cha_";

    /// <summary>
    /// Grounds, which sort the icons into kinds. Fight is also under select and the two frpvp
    /// icons, not just under the attacks, while Pets serves charm alone.
    /// </summary>
    const uint Alone = 0x2F5A43, Together = 0x3A4A66, Pets = 0x4D4334, Feeling = 0x5A3036, Fight = 0x6A2E2A;
    /// <summary>
    /// Colours of the shapes. Coat mostly clothes the figure that acts and Friend another person,
    /// but both are also used for things, such as the heap in pickup and the flask in alchemy, so a
    /// new shade reaches further than the names suggest.
    /// </summary>
    const uint Skin = 0xF0C49A, Coat = 0xE5B44E, Friend = 0x8FD6E8, Dark = 0x20150F, Cream = 0xF6EACB, Steel = 0xCBD6DF, Wood = 0xA56A38, Red = 0xD04638;

    /// <summary>
    /// Folder ends in the beginning of a file name, so "sit" gives action\icon_cha_sit, with no
    /// ending. Places lie in a field of 32 by 32 units whose middle is 16, 16. In Line the first
    /// number is the thickness and the rest are pairs of x and y: the leg in sit is 4.5 thick and
    /// bends at 22, 22. In party the innermost Head is drawn first, so the middle figure comes last
    /// and lies over its two neighbours.
    /// </summary>
    public static readonly (string Path, uint Ground, Action<Drawing> Draw)[] All =
    [
        (Folder + "sit", Alone, static d => Head(d, 13, 8).Line(Coat, 6, 13, 14, 13, 21).Line(Coat, 4.5f, 13, 22, 22, 22, 22, 28).Line(Wood, 2.4f, 7, 25, 18, 25).Line(Wood, 2.4f, 8, 25, 8, 29)),
        (Folder + "stand", Alone, static d => Head(d, 16, 7).Line(Coat, 6.5f, 16, 13, 16, 19).Line(Coat, 3.4f, 14, 20, 13.5f, 28).Line(Coat, 3.4f, 18, 20, 18.5f, 28).Line(Cream, 2, 26, 14, 26, 6).Line(Cream, 2, 23, 9, 26, 6, 29, 9)),
        (Folder + "walk", Alone, static d => Head(d, 16, 7).Line(Coat, 6, 16, 13, 16, 19).Line(Coat, 3.2f, 16, 20, 12, 28).Line(Coat, 3.2f, 16, 20, 20, 28).Line(Coat, 2.6f, 16, 14, 21, 18)),
        (Folder + "run", Alone, static d => Head(d, 20, 7).Line(Coat, 6, 18, 13, 15, 19).Line(Coat, 3.2f, 15, 20, 20, 23, 18, 29).Line(Coat, 3.2f, 14, 20, 9, 23, 4, 22).Line(Coat, 2.6f, 18, 14, 24, 17).Line(Cream, 1.6f, 3, 10, 10, 10).Line(Cream, 1.6f, 2, 15, 8, 15)),
        (Folder + "attack", Fight, static d => d.Polygon(Steel, 28, 3, 26, 10, 13, 22, 10, 19, 22, 5).Line(Coat, 3, 8, 17, 15, 24).Line(Wood, 3.6f, 10, 22, 6, 26)),
        (Folder + "auto_attack", Fight, static d => d.Ring(Cream, 16, 16, 12.5f, 2).Line(Skin, 6, 11, 13, 21, 13).Line(Skin, 6, 11, 18, 21, 18).Line(Skin, 3.4f, 12, 22, 18, 22).Line(Dark, 1, 12, 15.5f, 20, 15.5f)),
        (Folder + "follow", Alone, static d => Head(d, 22, 8).Line(Friend, 6, 22, 14, 22, 23).Line(Cream, 2.6f, 3, 23, 14, 23).Line(Cream, 2.6f, 10, 18, 15, 23, 10, 28)),
        (Folder + "select", Fight, static d => d.Ring(Cream, 16, 16, 9, 2).Line(Cream, 2, 16, 3, 16, 10).Line(Cream, 2, 16, 22, 16, 29).Line(Cream, 2, 3, 16, 10, 16).Line(Cream, 2, 22, 16, 29, 16).Ellipse(Red, 16, 16, 2.6f, 2.6f)),
        (Folder + "pickup", Alone, static d => d.Ellipse(Coat, 16, 25, 6, 4).Line(Cream, 3, 16, 18, 16, 5).Line(Cream, 3, 11, 10, 16, 5, 21, 10)),
        (Folder + "alchemy", Alone, static d => d.Polygon(Friend, 13, 5, 19, 5, 19, 13, 26, 27, 6, 27, 13, 13).Polygon(0x63B06A, 10.5f, 19, 21.5f, 19, 25, 26, 7, 26).Ellipse(Cream, 14, 22, 1.4f, 1.4f).Ellipse(Cream, 19, 23, 1.8f, 1.8f)),
        (Folder + "potion", Alone, static d => d.Ellipse(Red, 14, 20, 7.5f, 7.5f).Polygon(0xBFD9DF, 11, 7, 17, 7, 17, 14, 11, 14).Line(Cream, 2.2f, 22, 6, 27, 6, 27, 13).Line(Cream, 2.2f, 24, 11, 27, 14, 30, 11)),
        (Folder + "fortress", Alone, static d => d.Polygon(Steel, 6, 28, 6, 11, 9, 11, 9, 14, 13, 14, 13, 11, 19, 11, 19, 14, 23, 14, 23, 11, 26, 11, 26, 28).Polygon(Dark, 13, 28, 13, 21, 16, 18, 19, 21, 19, 28).Line(Wood, 1.6f, 16, 11, 16, 3).Polygon(Red, 16, 3, 23, 5.5f, 16, 8)),
        (Folder + "frpvp_on", Fight, static d => Cape(d, Red)),
        (Folder + "frpvp_off", Fight, static d => Cape(d, 0x8C8F94).Line(Cream, 2.6f, 6, 27, 26, 5)),

        (Folder + "exchange", Together, static d => d.Line(Cream, 3, 5, 11, 24, 11).Line(Cream, 3, 20, 6, 26, 11, 20, 16).Line(Coat, 3, 27, 21, 8, 21).Line(Coat, 3, 12, 16, 6, 21, 12, 26)),
        (Folder + "party", Together, static d => Head(Head(Head(d, 8, 12).Line(Friend, 6, 8, 19, 8, 25), 24, 12).Line(Friend, 6, 24, 19, 24, 25), 16, 9).Line(Coat, 7, 16, 17, 16, 25)),
        (Folder + "stall", Together, static d => d.Polygon(Red, 4, 7, 28, 7, 30, 14, 2, 14).Polygon(Cream, 9, 7, 14, 7, 14, 14, 8, 14).Polygon(Cream, 19, 7, 24, 7, 25, 14, 19, 14).Line(Wood, 2.2f, 6, 14, 6, 28).Line(Wood, 2.2f, 26, 14, 26, 28).Polygon(Wood, 4, 20, 28, 20, 28, 24, 4, 24)),
        (Folder + "helper", Together, static d => d.Ellipse(Coat, 16, 16, 11, 11).Line(Dark, 3, 12, 12, 14, 9.5f, 18, 9.5f, 20, 12.5f, 16, 16, 16, 18).Ellipse(Dark, 16, 23, 1.8f, 1.8f)),
        (Folder + "academy", Together, static d => d.Polygon(Cream, 16, 8, 29, 6, 29, 24, 16, 27, 3, 24, 3, 6).Line(Wood, 1.8f, 16, 8, 16, 27).Line(Dark, 1, 6, 11, 13, 12).Line(Dark, 1, 6, 15, 13, 16).Line(Dark, 1, 19, 12, 26, 11).Line(Dark, 1, 19, 16, 26, 15)),
        (Folder + "matching", Together, static d => Head(d, 11, 10).Line(Friend, 6.5f, 11, 17, 11, 26).Ring(Cream, 21, 17, 5.5f, 2.4f).Line(Cream, 3, 25, 21, 29, 26)),

        (Folder + "charm", Pets, static d => d.Ellipse(Wood, 16, 21, 6, 5).Ellipse(Wood, 8, 15, 2.6f, 3.4f).Ellipse(Wood, 13, 10, 2.6f, 3.6f).Ellipse(Wood, 19, 10, 2.6f, 3.6f).Ellipse(Wood, 24, 15, 2.6f, 3.4f)),

        (Folder + "greet", Feeling, static d => Face(d).Line(Dark, 1.6f, 11, 20, 16, 22.5f, 21, 20).Line(Cream, 2.6f, 27, 12, 29, 4)),
        (Folder + "laugh", Feeling, static d => Face(d).Polygon(Dark, 10, 18, 22, 18, 19, 24, 13, 24).Polygon(Cream, 11.5f, 18, 20.5f, 18, 20, 20, 12, 20)),
        (Folder + "bow", Feeling, static d => Head(d, 24, 15).Line(Coat, 6, 12, 12, 19, 13).Line(Coat, 4, 11, 13, 10, 28)),
        (Folder + "clap", Feeling, static d => d.Line(Skin, 6, 6, 24, 15, 13).Line(Skin, 6, 26, 24, 17, 13).Line(Cream, 2, 16, 8, 16, 3).Line(Cream, 2, 9, 9, 6, 5).Line(Cream, 2, 23, 9, 26, 5)),
        (Folder + "yes", Feeling, static d => d.Line(0x63B06A, 5, 6, 17, 13, 24, 27, 8)),
        (Folder + "no", Feeling, static d => d.Line(Red, 5, 8, 8, 24, 24).Line(Red, 5, 24, 8, 8, 24)),
        (Folder + "joy", Feeling, static d => Head(d, 16, 9).Line(Coat, 6, 16, 15, 16, 21).Line(Coat, 3, 15, 15, 7, 6).Line(Coat, 3, 17, 15, 25, 6).Line(Coat, 3.2f, 15, 21, 11, 28).Line(Coat, 3.2f, 17, 21, 21, 28)),
    ];

    /// <summary>
    /// The place is the middle of the head, which reaches 4 units each way. In sit it ends at 12,
    /// while the body, 6 thick and starting at 14, has a round end reaching up to 11; the overlap
    /// closes the neck.
    /// </summary>
    static Drawing Head(Drawing drawing, float x, float y) => drawing.Ellipse(Skin, x, y, 4, 4);

    /// <summary>
    /// A disc with two eyes, 4 units to either side of the middle. It has no mouth: greet and laugh
    /// add their own, at 18 or lower, and must do so afterwards, or the disc would cover it.
    /// </summary>
    static Drawing Face(Drawing drawing) => drawing.Ellipse(Coat, 16, 16, 11, 11).Ellipse(Dark, 12, 13.5f, 1.5f, 2).Ellipse(Dark, 20, 13.5f, 1.5f, 2);

    /// <summary>
    /// The clasp is drawn after the cloth so that it lies on top. The caller's colour goes to the
    /// cloth only; frpvp_off passes a grey and then lays a stroke across the whole, so the two
    /// states differ in shape as well as in colour.
    /// </summary>
    static Drawing Cape(Drawing drawing, uint color) =>
        drawing.Polygon(color, 11, 6, 21, 6, 27, 27, 21, 25, 16, 28, 11, 25, 5, 27).Line(Coat, 2.4f, 11, 7, 21, 7).Ellipse(Coat, 16, 8, 2.4f, 2.4f);
}
