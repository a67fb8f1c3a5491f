/*
 * Draws small pictures from tables of shapes and writes them into a practice folder as .ddj
 * textures under "Media". Icons and Marks pair a path with a delegate that draws the subject;
 * Icons also gives the colour of the tile behind it. Helpers such as Portraits, Scrolls and Works
 * build rows for these tables when the class is first used, but their delegates run only later,
 * when Write hands them a fresh Drawing. Write sends marks out without a tile, and passes the rest
 * through Draw, which outlines the subject and blends it onto its ground. Paths in Icons are
 * relative to an icon folder, while those in Marks already start at their top folder.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Files;

/// <summary>Draws the icons of items and skills, each on a tile of its own.</summary>
public static partial class IconArt
{
    /// <summary>
    /// Each prefix ends in a backslash so that a bare name can be joined to it, and none has the
    /// leading folder or the extension, which Write adds: Items + "sword" ends up as
    /// icon\item\vale\sword.ddj. Items has a second role, as Write tests for it to choose which
    /// icons also get a larger picture. A row moved under another prefix therefore loses or gains
    /// that second file.
    /// </summary>
    public const string Items = @"item\vale\", Skills = @"skill\vale\", Faces = @"char\vale\";

    /// <summary>
    /// Pixels along one side of an ordinary icon, and also the span of the coordinates in the
    /// tables: x runs from 0 at the left to 32 at the right, y from 0 at the top to 32 at the
    /// bottom. Zoom enlarges the pixels and not these numbers. Because y grows downward, rising
    /// angles in Arc turn clockwise: Arc(16, 14, 9, 180, 360) starts at (7, 14), passes the top at
    /// (16, 5) and ends at (25, 14), in 13 points.
    /// </summary>
    const int Side = 32;
    /// <summary>
    /// Colours are 0xRRGGBB with no alpha byte, so Red is 208, 70, 56. Edge does double duty: it
    /// outlines subjects and borders tiles, and some drawings use it for dark details such as eyes,
    /// so a change to it shows on all tiles and marks.
    /// </summary>
    const uint Edge = 0x20150F, Steel = 0xCBD6DF, Wood = 0xA56A38, Brass = 0xE5B44E, Linen = 0xD9C7A0, Leather = 0x8A5A36, Red = 0xD04638, Blue = 0x4C8FD0, Green = 0x63B06A, Cream = 0xF6EACB;

    /// <summary>
    /// A row's delegate draws only the subject, back to front, as later shapes cover earlier ones;
    /// border, ground and outline come from Draw. The spread helpers and the Wardrobe and
    /// HumanBuild lists are read while this field is being initialised, so the rows are fixed from
    /// then on. Marks is initialised after it, which means that a helper called here must not read
    /// Marks, as it would still be null. Paths should stay distinct, since two rows with one path
    /// would be written to the same name.
    /// </summary>
    static readonly (string Path, uint Ground, Action<Drawing> Draw)[] Icons =
    [
        .. Portraits(HumanBuild.Men, 0x3F5140, Green), .. Portraits(HumanBuild.Ladies, 0x4A4257, Red),
        (Items + "sword", 0x3B4A54, static d => d.Polygon(Steel, 27, 4, 26, 10, 14, 22, 10, 18, 22, 6).Line(Brass, 3, 8, 16.5f, 15.5f, 24).Line(Wood, 3.6f, 10, 22, 6, 26)),
        (Items + "finesword", 0x54413B, static d => d.Polygon(Steel, 29, 2, 27, 9, 13, 23, 9, 19, 22, 5).Line(Cream, 1.2f, 26, 6, 13, 20).Line(Brass, 3.8f, 6, 15, 17, 26).Line(Red, 3.6f, 10, 22, 5, 27).Ellipse(Brass, 5, 27, 2.4f, 2.4f)),
        (@"skillmastery\china\mastery_sword", 0x3B4A54, static d => d.Polygon(Steel, 27, 4, 26, 10, 14, 22, 10, 18, 22, 6).Line(Brass, 3, 8, 16.5f, 15.5f, 24).Line(Wood, 3.6f, 10, 22, 6, 26)),
        (@"skillmastery\china\mastery_bow", 0x3F5140, static d => d.Line(Wood, 3.2f, 8, 26, 17, 25, 25, 17, 26, 8).Line(Cream, 1.1f, 8, 26, 26, 8)),
        .. Masteries(),
        (Items + "bow", 0x3F5140, static d => d.Line(Wood, 3.2f, 8, 26, 17, 25, 25, 17, 26, 8).Line(Cream, 1.1f, 8, 26, 26, 8).Line(Leather, 4, 20, 23, 23, 20)),
        (Items + "staff", 0x4A4257, static d => d.Line(Wood, 3.2f, 6, 27, 22, 10).Ellipse(0x8FD6E8, 24, 8, 4.5f, 4.5f).Ring(Brass, 23.5f, 8.5f, 5.5f, 1.6f)),
        (Items + "shield", 0x4D4334, static d => d.Polygon(Wood, 6, 6, 16, 4, 26, 6, 25, 17, 16, 28, 7, 17).Line(Steel, 2.2f, 16, 5, 16, 27).Line(Steel, 2.2f, 7, 13, 25, 13).Ellipse(Brass, 16, 13, 3.4f, 3.4f)),
        (Items + "chest", 0x48534A, static d => d.Polygon(Linen, 10, 6, 13, 8, 19, 8, 22, 6, 28, 11, 25, 16, 22, 14, 22, 27, 10, 27, 10, 14, 7, 16, 4, 11).Line(Leather, 2, 10, 21, 22, 21).Line(Leather, 1.2f, 16, 9, 16, 19)),
        (Items + "legs", 0x48534A, static d => d.Polygon(Leather, 9, 5, 23, 5, 25, 28, 18, 28, 16, 13, 14, 28, 7, 28).Line(Brass, 2, 9.5f, 7, 22.5f, 7)),
        (Items + "feet", 0x48534A, static d => d.Polygon(Leather, 8, 5, 15, 5, 15, 18, 25, 21, 26, 26, 8, 26).Line(Linen, 2.4f, 8, 7, 15, 7).Line(Edge, 1.6f, 8, 26, 26, 26)),
        .. Arms(),
        .. BeginnersCoats(),
        .. Wardrobe.All.SelectMany(static set => new (string, uint, Action<Drawing>)[]
        {
            (Items + set.IconOf("CHEST"), 0x48534A, d => d.Polygon(set.Dye, 10, 6, 13, 8, 19, 8, 22, 6, 28, 11, 25, 16, 22, 14, 22, 27, 10, 27, 10, 14, 7, 16, 4, 11).Line(Leather, 2, 10, 21, 22, 21).Line(Cream, 1.2f, 16, 9, 16, 19)),
            (Items + set.IconOf("LEGS"), 0x48534A, d => Legs(d, set.Dye)),
            (Items + set.IconOf("FEET"), 0x48534A, d => Feet(d, set.Dye)),
        }),
        .. Wardrobe.BeginnersCuts.SelectMany(static each => new (string, uint, Action<Drawing>)[]
        {
            (Items + Matching("LEGS", each.Cut), 0x48534A, d => Legs(d, each.Dye)),
            (Items + Matching("FEET", each.Cut), 0x48534A, d => Feet(d, each.Dye)),
        }),
        .. Scrolls(),
        (Items + "unlearning", 0x54413B, static d => d.Ellipse(0x9A6FB8, 16, 20, 8, 8).Polygon(0xBFD9DF, 13, 6, 19, 6, 19, 14, 13, 14).Line(Brass, 3.6f, 14, 5, 18, 5).Line(Cream, 2, 12, 20, 15, 23, 20, 17)),
        (Items + "broth", 0x4D4334, static d => d.Polygon(Wood, 5, 14, 27, 14, 23, 26, 9, 26).Ellipse(Brass, 16, 14, 11, 3.4f).Line(Cream, 1.6f, 12, 9, 13, 5).Line(Cream, 1.6f, 19, 9, 20, 5)),
        (Items + "herb", 0x3F5140, static d => d.Line(Wood, 2, 16, 29, 16, 10).Ellipse(Green, 11, 17, 5, 3).Ellipse(Green, 21, 14, 5, 3).Ellipse(Green, 16, 8, 3.4f, 5)),
        (Items + "cape", 0x563B3B, static d => d.Polygon(Red, 11, 6, 21, 6, 27, 27, 21, 25, 16, 28, 11, 25, 5, 27).Line(Brass, 2.4f, 11, 7, 21, 7).Ellipse(Brass, 16, 8, 2.4f, 2.4f)),
        (Items + "potion", 0x3E4A50, static d => d.Ellipse(Red, 16, 20, 8, 8).Polygon(0xBFD9DF, 13, 6, 19, 6, 19, 14, 13, 14).Line(Wood, 3.6f, 14, 5, 18, 5).Ellipse(0xFF9A8C, 13, 17, 2, 2.6f)),
        (Items + "manapotion", 0x3E4A50, static d => d.Ellipse(Blue, 16, 20, 8, 8).Polygon(0xBFD9DF, 13, 6, 19, 6, 19, 14, 13, 14).Line(Wood, 3.6f, 14, 5, 18, 5).Ellipse(0xA8CDF2, 13, 17, 2, 2.6f)),
        (Items + "bitters", 0x4A4030, static d => d.Polygon(Green, 10, 13, 22, 13, 25, 27, 7, 27).Polygon(0xBFD9DF, 13, 6, 19, 6, 19, 13, 13, 13).Line(Wood, 3.6f, 14, 5, 18, 5).Line(Cream, 2, 12, 20, 20, 20)),
        (Items + "scroll", 0x4A4257, static d => d.Polygon(Linen, 8, 7, 24, 7, 24, 25, 8, 25).Line(Wood, 3.6f, 6, 7, 26, 7).Line(Wood, 3.6f, 6, 25, 26, 25).Line(Leather, 1.4f, 12, 12, 20, 12).Line(Leather, 1.4f, 12, 16, 20, 16).Ellipse(Red, 16, 21, 2.4f, 2.4f)),
        (Items + "arrows", 0x3F5140, static d => d.Line(Wood, 1.8f, 7, 27, 22, 8).Line(Wood, 1.8f, 12, 28, 26, 11).Polygon(Steel, 26, 3, 25, 10, 20, 7).Polygon(Steel, 30, 6, 28, 13, 24, 10).Line(Cream, 3, 7, 27, 10, 23).Line(Cream, 3, 12, 28, 15, 24)),
        (Items + "bolts", 0x4D4334, static d => d.Line(Wood, 3.4f, 7, 21, 17, 11).Line(Wood, 3.4f, 13, 27, 23, 17).Polygon(Steel, 23, 5, 21, 13, 15, 7).Polygon(Steel, 29, 11, 27, 19, 21, 13).Line(Red, 5, 6, 22, 9, 19).Line(Red, 5, 12, 28, 15, 25)),
        (Items + "ringcoin", 0x563B3B, static d => d.Ellipse(Brass, 16, 16, 11, 11).Ring(Cream, 16, 16, 9, 1.4f).Line(Edge, 2, 11, 11, 21, 21).Line(Edge, 2, 21, 11, 11, 21)),
        (Items + "horn", 0x504729, static d => d.Polygon(Cream, 5, 10, 12, 15, 20, 17, 29, 11, 27, 25, 17, 25, 9, 20).Line(Brass, 2.4f, 28, 11, 27, 25).Line(Brass, 2, 15, 16, 14, 24).Ellipse(Wood, 5, 10, 2.4f, 2.4f)),
        (Items + "pelt", 0x3F5140, static d => d
            .Polygon(0x9A958C, 11, 2, 13.5f, 4.5f, 18.5f, 4.5f, 21, 2, 21, 8, 19.5f, 10, 28, 8.5f, 29, 12, 22.5f, 15, 22, 20, 28, 22.5f, 27, 26, 19, 24, 13, 24, 5, 26, 4, 22.5f, 10, 20, 9.5f, 15, 3, 12, 4, 8.5f, 12.5f, 10, 11, 8)
            .Line(0x9A958C, 4, 16, 24, 17, 28.5f).Line(0x5B5650, 2.6f, 17, 28, 17.2f, 29.5f).Line(0x6E6962, 4.6f, 16, 12, 16, 22).Line(0xC9C4B8, 1, 11.5f, 14, 12.5f, 17).Line(0xC9C4B8, 1, 20.5f, 14, 19.5f, 17).Line(0xC9C4B8, 1, 12, 19, 13, 22).Line(0xC9C4B8, 1, 20, 19, 19, 22)
            .Ellipse(Edge, 14.2f, 7, 0.9f, 0.8f).Ellipse(Edge, 17.8f, 7, 0.9f, 0.8f)),
        (Items + "collar", 0x504729, static d => d.Ring(Leather, 16, 14, 10, 3.6f).Ellipse(Brass, 16, 25, 3.4f, 3.4f).Ellipse(Edge, 16, 25, 1.2f, 1.2f).Ellipse(Brass, 9, 7.5f, 1.4f, 1.4f).Ellipse(Brass, 23, 7.5f, 1.4f, 1.4f)),
        (Items + "meat", 0x54413B, static d => d.Line(Cream, 3.4f, 6, 26, 12, 20).Ellipse(Cream, 5, 24, 2.2f, 2.2f).Ellipse(Cream, 8, 27, 2.2f, 2.2f).Ellipse(0xA8523A, 19, 13, 9, 8).Ellipse(0xD98A66, 17, 10, 3.4f, 2.6f)),
        (Items + "spear", 0x4A4257, static d => d.Line(Wood, 2.8f, 4, 28, 21, 11).Polygon(Steel, 29, 3, 27, 11, 20, 14, 18, 12, 21, 5).Line(Red, 2.8f, 17, 11, 21, 15)),
        (Items + "whistle", 0x504729, static d => d.Polygon(Steel, 4, 12, 20, 12, 20, 17, 4, 17).Ellipse(Steel, 21, 18, 7, 7).Ellipse(Edge, 21, 18, 3, 3).Line(Red, 1.8f, 27, 22, 29, 28, 22, 29)),
        (Items + "spirit", 0x33415A, static d => d.Polygon(Red, 16, 4, 24, 15, 22, 25, 16, 28, 10, 25, 8, 15).Polygon(0xFFD873, 16, 10, 20, 18, 19, 24, 13, 24, 12, 18).Ellipse(0x33415A, 14, 19, 1.3f, 2).Ellipse(0x33415A, 18, 19, 1.3f, 2)),
        (Items + "lantern", 0x4A4257, static d => d.Ring(Steel, 16, 7, 4, 1.6f).Polygon(Steel, 10, 10, 22, 10, 24, 27, 8, 27).Polygon(0xFFD873, 12, 13, 20, 13, 21, 24, 11, 24).Polygon(Red, 16, 14, 19, 20, 16, 24, 13, 20)),
        (Items + "lantern_off", 0x33333A, static d => d.Ring(Steel, 16, 7, 4, 1.6f).Polygon(Steel, 10, 10, 22, 10, 24, 27, 8, 27).Polygon(Edge, 12, 13, 20, 13, 21, 24, 11, 24)),
        (Items + "ticket", 0x3F5140, static d => d.Polygon(Linen, 4, 10, 28, 7, 28, 22, 4, 25).Line(Red, 2.4f, 9, 14, 9, 21).Line(Leather, 1.6f, 13, 14, 24, 13).Line(Leather, 1.6f, 13, 19, 24, 18)),
        (Items + "hamper", 0x4D4334, static d => d.Polygon(Wood, 5, 14, 27, 14, 25, 27, 7, 27).Line(Brass, 1.6f, 5, 18, 27, 18).Line(Leather, 2.4f, Arc(16, 14, 9, 180, 360)).Ellipse(Red, 13, 12, 3, 3).Ellipse(Green, 19, 12, 3, 3)),
        (Items + "wool", 0x3F5140, static d => d.Ellipse(Cream, 11, 19, 6, 6).Ellipse(Cream, 21, 19, 6, 6).Ellipse(Cream, 16, 13, 7, 6).Ellipse(Cream, 16, 22, 7, 5).Line(Leather, 2, 6, 18, 26, 18)),
        (Items + "flour", 0x4D4334, static d => d.Polygon(Linen, 8, 12, 24, 12, 27, 27, 5, 27).Polygon(Cream, 11, 5, 21, 5, 18, 12, 14, 12).Line(Leather, 2.2f, 12, 12, 20, 12).Line(Brass, 1.8f, 16, 16, 16, 24).Line(Brass, 1.4f, 13, 18, 16, 21, 19, 18)),
        (Items + "honey", 0x504729, static d => d.Polygon(Brass, 8, 11, 24, 11, 25, 26, 7, 26).Line(Linen, 4, 9, 9, 23, 9).Polygon(Cream, 11, 15, 21, 15, 21, 21, 11, 21)),
        (Items + "mare", 0x48534A, static d => d.Polygon(Leather, 6, 27, 9, 13, 17, 5, 19, 9, 27, 16, 25, 20, 18, 18, 18, 27).Line(Edge, 1.6f, 12, 12, 9, 20).Ellipse(Edge, 20, 13, 1.2f, 1.2f).Line(Red, 2, 16, 13, 21, 20)),
        // Smaller, behind the sack that it carries.
        (Items + "packhorse", 0x5A4A2E, static d => d
            .Polygon(0x8C8F94, 10, 24, 13, 11, 20, 4, 22, 8, 30, 14, 28, 18, 21, 16, 21, 24).Line(Edge, 1.6f, 15, 10, 13, 17).Ellipse(Edge, 23, 11.5f, 1.2f, 1.2f)
            .Polygon(Cream, 4, 18, 8, 15, 16, 15, 20, 18, 22, 29, 2, 29).Line(Leather, 2.2f, 8, 17, 16, 17).Line(Brass, 1.8f, 12, 20, 12, 27)),
        (Items + "tamewolf", 0x3F5140, static d => d.Polygon(0x8C8F94, 5, 3, 12, 9, 20, 9, 27, 3, 27, 16, 20, 24, 16, 29, 12, 24, 5, 16).Polygon(Cream, 8, 17, 16, 14, 24, 17, 19, 23, 16, 27, 13, 23).Ellipse(Brass, 11, 15, 1.8f, 1.6f).Ellipse(Brass, 21, 15, 1.8f, 1.6f).Ellipse(Edge, 16, 26, 2.4f, 2)),
        (Items + "letter", 0x4A4257, static d => d.Polygon(Wood, 6, 5, 26, 5, 26, 27, 6, 27).Line(Cream, 2.4f, 11, 10, 16, 22, 21, 10)),
        // No flask: those are for drinking.
        (Items + "elixir", 0x3B4A54, static d => d.Polygon(Steel, 29, 3, 28, 9, 17, 20, 12, 15, 23, 4).Line(Cream, 1.2f, 27, 5, 15, 17).Polygon(Blue, 10, 12, 16, 22, 4, 22).Ellipse(Blue, 10, 23, 6.4f, 6).Ellipse(0xA8CDF2, 8, 22, 1.8f, 2.2f)),
        (Items + "highelixir", 0x54413B, static d => d.Polygon(Steel, 29, 3, 28, 9, 17, 20, 12, 15, 23, 4).Line(Cream, 1.2f, 27, 5, 15, 17).Polygon(Red, 10, 12, 16, 22, 4, 22).Ellipse(Red, 10, 23, 6.4f, 6).Polygon(Brass, 10, 17, 11.6f, 21, 16, 22, 11.6f, 23.6f, 10, 28, 8.4f, 23.6f, 4, 22, 8.4f, 21)),
        (Items + "cube", 0x3B4A54, static d => d.Polygon(Blue, 16, 4, 27, 10, 16, 16, 5, 10).Polygon(0x3A6C9C, 5, 10, 16, 16, 16, 29, 5, 22).Polygon(0x2E587F, 27, 10, 16, 16, 16, 29, 27, 22).Line(Brass, 1.6f, 5, 10, 16, 16, 27, 10).Line(Brass, 1.6f, 16, 16, 16, 29)),
        (Items + "powder", 0x504729, static d => d.Polygon(Linen, 8, 14, 24, 14, 27, 27, 5, 27).Ellipse(Green, 16, 14, 8, 4).Ellipse(Cream, 13, 9, 1.4f, 1.4f).Ellipse(Cream, 19, 6, 1.8f, 1.8f)),
        (Items + "oxstone", 0x54413B, static d => d.Polygon(0x8C8F94, 7, 12, 14, 6, 24, 9, 27, 19, 20, 27, 9, 25, 4, 18).Line(Red, 2.4f, 10, 12, 12, 18, 20, 18, 22, 12)),
        (Items + "whetstone", 0x3B4A54, static d => d.Polygon(0x8C8F94, 4, 20, 20, 14, 28, 18, 12, 25).Polygon(Steel, 10, 15, 26, 4, 24, 10, 13, 17)),
        (Items + "rondo", 0x4A4257, static d => d.Ring(Steel, 16, 16, 10, 4).Ellipse(Blue, 16, 16, 3, 3)),
        (Items + "redrondo", 0x4A4257, static d => d.Ring(Brass, 16, 16, 10, 4).Ellipse(Red, 16, 16, 3, 3)),
        (Items + "ore", 0x4D4334, static d => d.Polygon(0x8C8F94, 5, 22, 9, 11, 19, 7, 27, 15, 25, 25, 12, 27).Ellipse(Brass, 13, 16, 2.4f, 2).Ellipse(Brass, 20, 20, 2.8f, 2.2f)),
        (Items + "cinder", 0x5A2B1E, static d => d.Polygon(Edge, 6, 23, 11, 15, 22, 14, 27, 23, 17, 28).Polygon(Red, 16, 5, 21, 13, 19, 20, 13, 20, 11, 13).Ellipse(Brass, 16, 17, 2.4f, 3)),
        (Items + "dew", 0x2F5A43, static d => d.Polygon(Green, 3, 25, 13, 17, 29, 19, 21, 27).Ellipse(0xBFD9DF, 16, 13, 6, 7).Ellipse(Cream, 14, 10, 1.8f, 2)),
        (Items + "tablet", 0x504729, static d => d.Polygon(Linen, 7, 6, 25, 5, 26, 27, 6, 27).Ring(Leather, 16, 13, 4, 1.6f).Line(Leather, 1.6f, 10, 21, 22, 21).Line(Leather, 1.6f, 10, 24, 19, 24)),
        (Items + "gem", 0x3A4654, static d => d.Polygon(Blue, 8, 11, 12, 6, 20, 6, 24, 11, 16, 27).Polygon(Cream, 12, 11, 14, 7, 18, 7, 20, 11)),
        (Items + "tongs", 0x48534A, static d => d.Line(Steel, 2.8f, 7, 27, 14, 14, 12, 5).Line(Steel, 2.8f, 25, 27, 18, 14, 20, 5).Ellipse(Brass, 16, 15, 2.6f, 2.6f)),
        (Items + "drill", 0x48534A, static d => d.Polygon(Steel, 13, 14, 19, 14, 16, 29).Polygon(Wood, 9, 8, 23, 8, 23, 13, 9, 13).Line(Brass, 3, 16, 3, 16, 9)),
        (Items + "faircard", 0x4A4257, static d => d.Polygon(Cream, 8, 5, 24, 5, 24, 27, 8, 27).Polygon(Red, 16, 9, 21, 16, 16, 23, 11, 16).Line(Brass, 1.4f, 8, 5, 24, 5, 24, 27, 8, 27, 8, 5)),
        (Items + "woncard", 0x504729, static d => d.Polygon(0xFFD873, 8, 5, 24, 5, 24, 27, 8, 27).Polygon(Red, 16, 8, 18.5f, 13.5f, 24, 14, 20, 18, 21, 24, 16, 20.5f, 11, 24, 12, 18, 8, 14, 13.5f, 13.5f).Line(Leather, 1.4f, 8, 5, 24, 5, 24, 27, 8, 27, 8, 5)),
        (Items + "feather", 0x3A4654, static d => d.Polygon(0xBFD9DF, 27, 4, 26, 14, 17, 23, 9, 25, 10, 16, 19, 7).Line(Steel, 1.6f, 27, 4, 5, 29).Line(Blue, 1.2f, 21, 8, 20, 14, 14, 15)),
        (Items + "shell", 0x3A4654, static d => d.Polygon(0xE8B48C, 16, 27, 4, 15, 8, 7, 16, 4, 24, 7, 28, 15).Line(Leather, 1.2f, 16, 27, 9, 9).Line(Leather, 1.2f, 16, 27, 16, 5).Line(Leather, 1.2f, 16, 27, 23, 9)),
        (Items + "flute", 0x2F5A43, static d => d.Line(Wood, 4.6f, 5, 27, 27, 5).Ellipse(Edge, 13, 19, 1.4f, 1.4f).Ellipse(Edge, 17, 15, 1.4f, 1.4f).Ellipse(Edge, 21, 11, 1.4f, 1.4f).Line(Green, 2, 7, 21, 11, 25)),
        (Items + "spoon", 0x4D4334, static d => d.Line(Wood, 3.4f, 6, 27, 18, 14).Ellipse(Wood, 22, 10, 6, 6).Ellipse(Leather, 22, 10, 3.6f, 3.6f)),
        (Items + "nail", 0x48534A, static d => d.Line(Steel, 3, 10, 10, 24, 27).Polygon(Green, 4, 9, 9, 3, 16, 5, 14, 12, 7, 14).Line(Edge, 1.2f, 6, 12, 13, 6)),
        (Items + "gold", 0x504729, static d => d.Ellipse(Brass, 12, 20, 7, 6).Ellipse(Brass, 20, 22, 7, 6).Ellipse(0xFFD873, 17, 14, 7, 6).Ellipse(Brass, 17, 14, 3.4f, 2.8f)),

        .. Works("tower", static d => d.Polygon(Wood, 9, 12, 23, 12, 23, 16, 9, 16).Line(Wood, 2.6f, 11, 15, 8, 28).Line(Wood, 2.6f, 21, 15, 24, 28).Line(Leather, 1.6f, 10, 22, 22, 17), static d => d.Polygon(Red, 16, 3, 27, 11, 5, 11)),
        .. Works("hightower", static d => d.Polygon(Wood, 10, 10, 22, 10, 22, 14, 10, 14).Line(Wood, 2.4f, 12, 13, 9, 29).Line(Wood, 2.4f, 20, 13, 23, 29).Line(Leather, 1.6f, 11, 24, 22, 17), static d => d.Polygon(Blue, 16, 1, 25, 9, 7, 9)),
        .. Works("fortgate", static d => d.Polygon(Steel, 5, 8, 10, 8, 10, 28, 5, 28).Polygon(Steel, 22, 8, 27, 8, 27, 28, 22, 28).Polygon(Wood, 10, 14, 17, 14, 17, 28, 10, 28), static d => d.Polygon(Wood, 15, 14, 22, 14, 22, 28, 15, 28).Line(Brass, 2, 10, 11, 22, 11)),

        (Skills + "punch", 0x5A4536, static d => d.Ellipse(0xE8B48C, 17, 17, 9, 8).Line(0xE8B48C, 5, 10, 12, 10, 21).Line(Leather, 1, 14, 10, 14, 17).Line(Leather, 1, 19, 10, 19, 17)),
        (Skills + "slash", 0x6A2E2A, static d => d.Polygon(Cream, 5, 27, 11, 14, 27, 4, 17, 15, 9, 26).Line(Red, 1.6f, 9, 29, 22, 15, 29, 7)),
        (Skills + "whirl", 0x6A2E2A, static d => d.Line(Cream, 3.6f, Arc(16, 17, 9, 10, 290)).Polygon(Cream, 17, 3, 26, 8, 17.5f, 13.5f)),
        (Skills + "lunge", 0x6A2E2A, static d => d.Polygon(Steel, 29, 4, 24, 13, 11, 23, 9, 20, 19, 8).Line(Brass, 3, 7, 17, 14, 25).Line(Cream, 1.6f, 3, 12, 9, 9).Line(Cream, 1.6f, 20, 29, 24, 22)),
        (Skills + "sweep", 0x4F4A2B, static d => d.Line(Wood, 3, 6, 27, 24, 9).Line(Cream, 3, Arc(15, 17, 11, 200, 330)).Ellipse(Brass, 25, 8, 3.2f, 3.2f)),
        (Skills + "footing", 0x3A4654, static d => d.Polygon(Leather, 9, 5, 16, 5, 16, 18, 26, 21, 27, 25, 9, 25).Line(Cream, 2, 5, 28, 28, 28)),
        (Skills + "breath", 0x3A4654, static d => d.Line(Cream, 2.6f, 4, 12, 20, 12, 24, 9, 21, 6).Line(Cream, 2.6f, 4, 17, 26, 17).Line(Cream, 2.6f, 4, 22, 17, 22, 21, 25, 18, 28)),
        (Skills + "volley", 0x4F4A2B, static d => d.Line(Wood, 1.8f, 4, 22, 17, 9).Line(Wood, 1.8f, 10, 27, 23, 14).Polygon(Steel, 21, 5, 19, 12, 14, 8).Polygon(Steel, 27, 10, 25, 17, 20, 13).Line(Cream, 2.4f, 4, 22, 7, 19).Line(Cream, 2.4f, 10, 27, 13, 24)),
        (Skills + "eye", 0x4F4A2B, static d => d.Polygon(Cream, 3, 16, 10, 9, 16, 7, 22, 9, 29, 16, 22, 23, 16, 25, 10, 23).Ellipse(Green, 16, 16, 6, 6).Ellipse(Edge, 16, 16, 2.6f, 2.6f)),
        (Skills + "hawk", 0x4F4A2B, static d => d.Polygon(Linen, 1, 15, 7, 8, 13, 10, 16, 12, 19, 10, 25, 8, 31, 15, 24, 14, 19, 18, 13, 18, 8, 14).Polygon(Linen, 14, 17, 18, 17, 21, 27, 16, 25, 11, 27).Ellipse(Cream, 16, 10, 2.8f, 3.4f).Polygon(Brass, 15, 7, 17, 7, 16, 3.5f).Line(Leather, 1.2f, 13, 24, 19, 24)),
        (Skills + "guard", 0x3A4654, static d => d.Polygon(Steel, 7, 6, 16, 4, 25, 6, 24, 18, 16, 28, 8, 18).Polygon(Blue, 11, 9, 16, 8, 21, 9, 20, 17, 16, 23, 12, 17)),
        (Skills + "mend", 0x2F5A43, static d => d.Line(Cream, 6, 16, 8, 16, 24).Line(Cream, 6, 8, 16, 24, 16)),
        (Skills + "haste", 0x2F5A43, static d => d.Polygon(Green, 5, 7, 16, 16, 5, 25, 9, 16).Polygon(Cream, 15, 7, 27, 16, 15, 25, 19, 16)),
        (Skills + "stride", 0x2F5A43, static d => d.Polygon(Cream, 12, 6, 19, 6, 19, 17, 28, 20, 28, 25, 12, 25).Line(Green, 2.4f, 3, 9, 10, 9).Line(Green, 2.4f, 5, 16, 10, 16).Line(Green, 2.4f, 2, 23, 10, 23)),
        (Skills + "snare", 0x4F4A2B, static d => d.Ring(Wood, 16, 18, 10, 3.4f).Line(Steel, 2, 8, 12, 11, 18).Line(Steel, 2, 16, 8, 16, 15).Line(Steel, 2, 24, 12, 21, 18).Line(Cream, 1.6f, 16, 18, 28, 28)),
        (Skills + "bond", 0x2F5A43, static d => d.Ring(Brass, 12, 16, 7, 3).Ring(Cream, 20, 16, 7, 3)),
        (Skills + "bear", 0x5A2B1E, static d => d.Ellipse(Leather, 16, 20, 8, 7).Ellipse(Leather, 7, 12, 3, 4).Ellipse(Leather, 13, 8, 3, 4).Ellipse(Leather, 20, 8, 3, 4).Ellipse(Leather, 26, 12, 3, 4)),
        (Skills + "ember", 0x5A2B1E, static d => d.Polygon(Red, 16, 3, 24, 14, 23, 24, 16, 29, 9, 24, 8, 15, 12, 11).Polygon(Brass, 16, 12, 20, 19, 19, 25, 16, 27, 12, 24, 12, 19)),
        (Skills + "arrow", 0x4F4A2B, static d => d.Line(Wood, 2.4f, 5, 27, 23, 9).Polygon(Steel, 28, 4, 26, 13, 19, 6).Line(Cream, 3, 5, 27, 9, 23).Line(Brass, 1.4f, 4, 18, 12, 12).Line(Brass, 1.4f, 14, 28, 20, 20)),
    ];

    // Small signs beside names: on no ground of their own.
    static readonly (string Path, Action<Drawing> Draw)[] Marks =
    [
        (@"icon\mini_gold_icon", static d => d.Ellipse(Brass, 11, 20, 8, 7).Ellipse(Brass, 21, 22, 8, 7).Ellipse(0xFFD873, 17, 13, 8, 7).Ellipse(Brass, 17, 13, 4, 3.2f)),
        (@"icon\strut_effect", static d => d.Ring(Brass, 16, 16, 15, 2.4f)),
        (@"icon\etc\icon_rudiment", static d => d.Polygon(Green, 16, 28, 5, 14, 8, 6, 15, 12).Polygon(Green, 16, 28, 27, 14, 24, 6, 17, 12)),
        (@"icon\etc\eventguide_1", static d => d.Polygon(Leather, 3, 7, 16, 10, 29, 7, 29, 26, 16, 29, 3, 26).Polygon(Linen, 5, 9, 15, 12, 15, 26, 5, 23).Polygon(Linen, 27, 9, 17, 12, 17, 26, 27, 23)),
        (@"icon\etc\eventguide_2", static d => d.Polygon(Brass, 2, 6, 16, 9, 30, 6, 30, 27, 16, 30, 2, 27).Polygon(Cream, 5, 9, 15, 12, 15, 26, 5, 23).Polygon(Cream, 27, 9, 17, 12, 17, 26, 27, 23)),
        .. Blinking("letteralarm", static (d, edge, paper) => d.Polygon(edge, 2, 7, 30, 7, 30, 26, 2, 26).Polygon(paper, 4, 9, 28, 9, 28, 24, 4, 24).Line(edge, 2.2f, 4, 9, 16, 18, 28, 9)),
        .. Blinking("sell_icon", static (d, edge, paper) => d.Polygon(edge, 3, 13, 14, 3, 29, 3, 29, 18, 18, 29).Polygon(paper, 6, 13, 15, 5, 27, 5, 27, 17, 18, 26).Ellipse(edge, 23, 9, 2.2f, 2.2f)),
        .. Blinking("wintereventguide", static (d, edge, paper) => d.Polygon(edge, 16, 4, 30, 11, 16, 18, 2, 11).Polygon(paper, 8, 16, 16, 20, 24, 16, 24, 24, 16, 28, 8, 24).Line(edge, 2, 28, 12, 28, 24)),
        (@"icon\etc\icon_safetrade_progress", static d => d.Polygon(Blue, 6, 5, 26, 5, 25, 18, 16, 28, 7, 18).Ellipse(Brass, 16, 14, 5, 5)),
        (@"icon\etc\fort_heronwatch", static d => d.Polygon(Steel, 6, 9, 10, 9, 10, 12, 14, 12, 14, 9, 18, 9, 18, 12, 22, 12, 22, 9, 26, 9, 26, 28, 6, 28).Polygon(Wood, 13, 19, 19, 19, 19, 28, 13, 28).Polygon(Red, 16, 2, 25, 4.5f, 16, 7)),
        (@"icon\etc\icon_trade_timer", static d => d.Polygon(Cream, 8, 4, 24, 4, 18, 16, 24, 28, 8, 28, 14, 16).Line(Wood, 3, 7, 4, 25, 4).Line(Wood, 3, 7, 28, 25, 28).Polygon(Brass, 11, 26, 16, 21, 21, 26)),
        .. Enumerable.Range(1, 6).Select(static rank => ($@"icon\fortress\battlerank_{rank}", (Action<Drawing>)(d =>
        {
            // Ranks come in two groups of three: 1 to 3 have a steel shield, 4 to 6 a brass one.
            // The stripes below start again at one in the second group, so the colour of the
            // shield is what tells rank 1 from rank 4.
            d.Polygon(rank > 3 ? Brass : Steel, 5, 4, 27, 4, 27, 20, 16, 29, 5, 20);
            // Gives one to three chevrons: rank 5 makes (5 - 1) % 3 + 1 = 2. Each lies 5 units
            // below the one before, the first from y 9 down to 13 and the third from 19 down to
            // 23, which still ends above the tip of the shield at 29. A fourth would start at 24,
            // where the shield has already narrowed too far to hold it.
            for (var i = 0; i < (rank - 1) % 3 + 1; i++)
                d.Line(Red, 2.6f, 9, 9 + i * 5, 16, 13 + i * 5, 23, 9 + i * 5);
        }))),
        (@"icon\etc\qstinfoic_1", static d => d.Polygon(Leather, 5, 4, 27, 4, 27, 28, 5, 28).Polygon(Linen, 8, 7, 24, 7, 24, 25, 8, 25).Line(Red, 4, 16, 10, 16, 17).Ellipse(Red, 16, 22, 2.2f, 2.2f)),
        (@"icon\etc\qstinfoic_2", static d => d.Polygon(Brass, 4, 3, 28, 3, 28, 29, 4, 29).Polygon(Cream, 8, 7, 24, 7, 24, 25, 8, 25).Line(Red, 4.6f, 16, 10, 16, 17).Ellipse(Red, 16, 22, 2.6f, 2.6f)),
        .. new[] { "aggressive", "defensive", "fortress" }.SelectMany(static (kind, i) => new[] { 2, 3 }.Select(rank =>
            ($@"icon\etc\mark_{kind}{rank}", (Action<Drawing>)(d => d.Polygon(new[] { Red, Blue, Brass }[i], 6, 5, 26, 5, 25, 18, 16, 28, 7, 18).Line(Cream, 3, 10, 11, 22, 11).Line(Cream, rank == 3 ? 3 : 0.1f, 12, 17, 20, 17))))),
        (@"interface\ifcommon\com_job_merchant", static d => d.Ellipse(Brass, 16, 18, 9, 9).Line(Leather, 3, 11, 8, 21, 8)),
        (@"interface\ifcommon\com_job_hunter", static d => d.Line(Wood, 3, 9, 26, 22, 22, 26, 9).Line(Cream, 1.2f, 9, 26, 26, 9)),
        (@"interface\ifcommon\com_job_thief", static d => d.Polygon(Steel, 26, 5, 24, 13, 14, 22, 10, 18, 19, 8).Line(Leather, 4, 12, 20, 6, 26)),
        (@"icon\item\etc\europe_partymob", static d => d.Ellipse(Red, 10, 12, 5, 5).Ellipse(Red, 22, 12, 5, 5).Ellipse(Red, 16, 21, 6, 6)),
        .. new[] { ("normal", Linen, 0), ("champion", Steel, 1), ("giant", Green, 2), ("titan", Blue, 3), ("elite", Brass, 4), ("unique", Red, 5) }.Select(static kind =>
            ($@"interface\targetwindow\tw_icon_{kind.Item1}", (Action<Drawing>)(d =>
            {
                // Item1 is the end of the file name, Item2 the colour of this pentagon and Item3
                // the number of dots on it. The pentagon goes first because the dots would
                // otherwise be hidden beneath it.
                d.Polygon(kind.Item2, 16, 3, 28, 12, 24, 27, 8, 27, 4, 12);
                // Sets the dots 4 units apart in a row centred on x 16. Two dots land at 14 and
                // 18, five at 8, 12, 16, 20 and 24, and "normal" with its count of 0 gets none.
                // The division by 2f has to stay fractional: with whole numbers, two dots would
                // fall at 16 and 20, off centre. Five is about the limit, since at y 17 the
                // pentagon reaches only from about 5.3 to 26.7.
                for (var i = 0; i < kind.Item3; i++)
                    d.Ellipse(Cream, 16 + (i - (kind.Item3 - 1) / 2f) * 4, 17, 1.6f, 1.6f);
            }))),
    ];

    /// <summary>
    /// Draws and writes everything anew at each call, from tables that don't change between calls.
    /// Nothing is caught here, so an exception from a drawing or from the folder ends the run, and
    /// the pictures that would have followed are not written.
    /// </summary>
    public static void Write(PracticeFolder folder)
    {
        // Marks carry their whole path, under either icon\ or interface\, so only the extension is
        // added here. A row moved from Marks to Icons must lose its leading icon\, or it would be
        // written under icon\icon\. Blinking supplies two rows for one name, ending in _1 and _2,
        // which differ only in the two colours handed to the same drawing.
        foreach (var (path, draw) in Marks)
        {
            // Each mark needs a drawing of its own, because shapes pile up in the Drawing they are
            // called on; a shared one would show the earlier marks beneath the later ones.
            var mark = new Drawing(Side, Side);
            // The delegate returns nothing, so its shapes reach the file only because Polygon,
            // Line and the others change the drawing itself, besides returning one for the next
            // call in the chain.
            draw(mark);
            // The outline can be made only now, when the whole shape is known. With no ground
            // blended in, the picture keeps its transparent surroundings, and this dark rim is
            // what sets the mark off from whatever it is shown on. It is 1.2 wide, against 0.8 for
            // subjects on tiles.
            folder.Write("Media", path + ".ddj", TextureFiles.Plain(mark.Outline(Edge, 1.2f).Picture()));
        }
        // The icons of actions share the tile and the size of the others, but join only this pass.
        // The second pass goes over Icons alone and keeps the paths that start with Items,
        // compared by exact characters and case. So the sword is written twice, as
        // icon\item\vale\sword.ddj at 32 by 32 and as icon64\item\vale\sword.ddj at 64 by 64,
        // while skills, masteries, faces and actions have only the small one. The large picture is
        // drawn afresh from the same shapes, not stretched from the small one, which keeps its
        // edges sharp.
        foreach (var (path, ground, draw) in Icons.Concat(ActionIcons.All))
            folder.Write("Media", $@"icon\{path}.ddj", TextureFiles.Plain(Draw(ground, draw)));
        // Larger ones for the item mall.
        foreach (var (path, ground, draw) in Icons)
            if (path.StartsWith(Items, StringComparison.Ordinal))
                folder.Write("Media", $@"icon64\{path}.ddj", TextureFiles.Plain(Draw(ground, draw, zoom: 2)));
    }

    /// <summary>Each has its own seal and sign, so that nobody reads the wrong one.</summary>
    static IEnumerable<(string, uint, Action<Drawing>)> Scrolls()
    {
        // The sheet and its two coloured rods are built as the argument of sign, so they are
        // finished before the sign is drawn over them. Signs belong in the space between the rods,
        // which lie at y 7 and 25. The sign delegates are static and can't see the row's colour,
        // so they name it again themselves: to recolour a scroll, change both places. Each pass of
        // the loop has its own color and sign, which lets the returned delegate run long after the
        // loop has moved on.
        foreach (var (name, color, sign) in new (string, uint, Action<Drawing>)[]
        {
            ("wayback", Blue, static d => d.Line(Blue, 2.4f, 21, 12, 12, 12, 12, 20, 20, 20).Line(Blue, 2.4f, 17, 17, 20, 20, 17, 23)),
            ("body", 0x9A6FB8, static d => d.Ellipse(0x9A6FB8, 16, 12.5f, 2.8f, 2.8f).Line(0x9A6FB8, 4, 16, 17, 16, 21)),
            ("haste", Green, static d => d.Line(Green, 2.4f, 11, 11, 15, 16, 11, 21).Line(Green, 2.4f, 17, 11, 21, 16, 17, 21)),
            ("emblem", Brass, static d => d.Polygon(Brass, 11, 11, 21, 11, 20, 18, 16, 22, 12, 18)),
            ("eraser", Edge, static d => d.Line(Edge, 2.4f, 12, 12, 20, 21).Line(Edge, 2.4f, 20, 12, 12, 21)),
            ("contract", Leather, static d => d.Line(Leather, 1.4f, 12, 12, 20, 12).Line(Leather, 1.4f, 12, 15, 20, 15).Line(Blue, 1.8f, 11, 21, 14, 19, 17, 21, 21, 18)),
        })
            yield return (Items + name, 0x4A4257, d => sign(d.Polygon(Linen, 8, 7, 24, 7, 24, 25, 8, 25).Line(color, 3.6f, 6, 7, 26, 7).Line(color, 3.6f, 6, 25, 26, 25)));
    }

    /// <summary>What others have learned, who are of no people in this valley.</summary>
    static IEnumerable<(string, uint, Action<Drawing>)> Masteries()
    {
        // All five share one shape and one ground, so the colour alone tells them apart. The u
        // suffix gives the plain numbers the same type as the named colours, so that the rows form
        // one array without its type being spelled out. Sword and bow have rows of their own in
        // Icons under the same folder; adding either name here would produce its path twice.
        foreach (var (name, color) in new[] { ("cold", 0xBFD9DFu), ("fire", Red), ("lightning", 0xFFD873u), ("water", Blue), ("spear", Steel) })
            yield return ($@"skillmastery\china\mastery_{name}", 0x3A4654, d => d.Polygon(color, 16, 4, 23, 16, 22, 24, 16, 28, 10, 24, 9, 16));
        // Again one shape for all six, this time a shield with a brass centre. A new row needs a
        // colour that is not yet taken, and not Brass, against which the centre would vanish.
        foreach (var (name, color) in new[] { ("bard", Green), ("cleric", Cream), ("rog", Steel), ("warlock", 0x9A6FB8u), ("warrior", Red), ("wizard", Blue) })
            yield return ($@"skillmastery\europe\eu_{name}", 0x4A4257, d => d.Polygon(color, 6, 6, 26, 6, 25, 18, 16, 28, 7, 18).Ellipse(Brass, 16, 14, 3.4f, 3.4f));
    }

    /// <summary>A sign that calls the player, dim and lit.</summary>
    static (string, Action<Drawing>)[] Blinking(string name, Action<Drawing, uint, uint> draw) =>
        [($@"icon\etc\{name}_1", d => draw(d, Leather, Linen)), ($@"icon\etc\{name}_2", d => draw(d, Brass, Cream))];

    /// <summary>
    /// The figure counts from 0 but the file name from 1: Face(true, 0) gives char\vale\woman1 and
    /// Face(false, 2) gives char\vale\man3. Portraits passes each build's place in its array, so
    /// anyone asking for a face must use that same index, and reordering HumanBuild.Men or
    /// HumanBuild.Ladies gives the existing names to other faces. Like other paths in Icons, the
    /// result has no icon\ in front and no extension.
    /// </summary>
    public static string Face(bool woman, int figure) => $"{Faces}{(woman ? "woman" : "man")}{figure + 1}";

    /// <summary>The faces that a new character can have, each as its figure has them.</summary>
    static IEnumerable<(string, uint, Action<Drawing>)> Portraits(HumanBuild[] figures, uint ground, uint clothes) =>
        figures.Select((build, number) => (Face(build.Woman, number), ground, (Action<Drawing>)(d =>
        {
            // Brush.Hex turns the colours of the build into the number form that the shapes take.
            // This happens inside the delegate, so the build is read whenever the face is drawn
            // and not when the row is made.
            uint skin = Brush.Hex(build.Skin), hair = Brush.Hex(build.Hair);
            // The bun comes before the rest of the hair so that the head covers its lower part. It
            // spans y 1 to 9 and the hair below starts at 3.5, which leaves a small knot standing
            // out on top.
            if (build.Style == HairStyle.Bun)
                d.Ellipse(hair, 16, 5, 4.5f, 4);
            // Gives the centre height of the hair and its half width and half height. The braid,
            // 12 around 16, hangs from y 4 to 28, and the bob, 10 around 14, ends at 24. The
            // fringe covers only 12 to 22, lower than the top of the face, so it shows at the
            // sides. Styles not listed, Bun among them, take the last case, from 3.5 to 20.5; a
            // new style gets that short cut until it has a case here.
            var (y, wide, high) = build.Style switch
            {
                HairStyle.Braid => (16f, 9.5f, 12f),
                HairStyle.Bob => (14, 9.5f, 10),
                HairStyle.Fringe => (17, 8.5f, 5),
                _ => (12, 8.5f, 8.5f),
            };
            // The order makes the head: hair at the back, then the shoulders, which hide the end
            // of a braid below y 26, then the face, which leaves the hair showing only around it.
            // The shoulders run down to 32, the very edge, and so cover part of the tile's lower
            // border. A woman's face is half a unit smaller than a man's in both half sizes.
            d.Ellipse(hair, 16, y, wide, high).Polygon(clothes, 4, 32, 7, 26, 25, 26, 28, 32).Ellipse(skin, 16, 16.5f, build.Woman ? 6 : 6.5f, build.Woman ? 7.5f : 8);
            // Built in three layers on top of the face: a patch of hair over the chin from y 17.5
            // to 26.5, a patch of skin that opens the area around the mouth again, and a thin line
            // of hair across its lower part as a moustache. In another order the skin would wipe
            // out the moustache or the beard would fill the mouth.
            if (build.Beard)
                d.Ellipse(hair, 16, 22, 5.5f, 4.5f).Ellipse(skin, 16, 18, 4.6f, 2.6f).Line(hair, 1.4f, 13, 20.5f, 16, 19.8f, 19, 20.5f);
            // The eyes come last because the skin patch of a beard starts at y 15.4, while the
            // eyes reach down to 16.7: drawn earlier, they would lose their lower part on bearded
            // faces. They stand 2.5 units to either side of the middle at x 16.
            d.Ellipse(Edge, 13.5f, 15.5f, 1, 1.2f).Ellipse(Edge, 18.5f, 15.5f, 1, 1.2f);
        })));

    /// <summary>A structure on the map of its fortress: whole, damaged without its better part, and in ruins.</summary>
    static (string, uint, Action<Drawing>)[] Works(string name, Action<Drawing> rest, Action<Drawing> best) =>
    [
        (Items + name, 0x3F5140, rest + best),
        (Items + name + "_r", 0x7A5A1E, rest + (static d => d.Polygon(Brass, 22, 18, 26, 24, 23, 29, 19, 27, 19, 22))),
        (Items + name + "_d", 0x5A1E1E, static d => d.Line(Wood, 3, 5, 27, 20, 20).Line(Wood, 3, 9, 19, 27, 27).Line(Leather, 2.4f, 13, 28, 17, 14)),
    ];

    /// <summary>Places along a circle, from one angle clockwise to another; 0 is right.</summary>
    static float[] Arc(float x, float y, float radius, int from, int to) =>
        [.. Enumerable.Range(0, 13).Select(i => (from + (to - from) * i / 12f) * MathF.PI / 180)
            .SelectMany(angle => new[] { x + radius * MathF.Cos(angle), y + radius * MathF.Sin(angle) })];

    /// <summary>
    /// Makes a finished tile, Side * zoom pixels square. Subject and tile are drawn apart and
    /// joined only at the end, because the outline must follow the subject; on a shared drawing the
    /// full square would be part of the shape to be outlined.
    /// </summary>
    static RgbaImage Draw(uint ground, Action<Drawing> draw, int zoom = 1)
    {
        // The size is in pixels, and the third argument scales the coordinates to match it, so the
        // same delegate serves both sizes: at zoom 2 a corner at (27, 4) lands at (54, 8) in a
        // picture of 64 by 64. Both drawings must get the same size and zoom, as the blending
        // below walks their bytes side by side.
        var subject = new Drawing(Side * zoom, Side * zoom, zoom);
        // One call may run two delegates: Works joins its parts with +, and they then draw on this
        // same subject in the order in which they were joined. That puts the better part of a
        // structure over the rest, and the damage over what is left.
        draw(subject);
        // The full square in Edge is covered by the ground from 1 to 31, which leaves a border one
        // unit wide, or two pixels at zoom 2. Filling the whole square also leaves no transparent
        // pixels for the subject to be blended over.
        var picture = new Drawing(Side * zoom, Side * zoom, zoom).Polygon(Edge, 0, 0, Side, 0, Side, Side, 0, Side).Polygon(ground, 1, 1, Side - 1, 1, Side - 1, Side - 1, 1, Side - 1).Picture();
        // Outlined only after the subject is complete, so that the rim follows the joint shape and
        // not each part. The alpha of this picture, zero where nothing was drawn, is what guides
        // the blending.
        var front = subject.Outline(Edge, 0.8f).Picture();
        // Four bytes make a pixel, with alpha at i + 3. Each colour channel mixes tile and subject
        // by that alpha: 59 under 203 at alpha 128 gives (59 * 127 + 203 * 128) / 255 = 131. Alpha
        // 0 keeps the tile exactly and 255 takes the subject exactly, and the result can't pass
        // 255, so the cast to byte loses nothing but the fraction. The subject's colours must not
        // be multiplied by their alpha beforehand, as that happens here. Channel 3 is skipped,
        // which leaves the tile's own alpha in place.
        for (var i = 0; i < front.Rgba!.Length; i += 4)
            for (var channel = 0; channel < 3; channel++)
                picture.Rgba![i + channel] = (byte)((picture.Rgba[i + channel] * (255 - front.Rgba[i + 3]) + front.Rgba[i + channel] * front.Rgba[i + 3]) / 255);
        // The blending wrote into the tile's own image, so this is the joined picture; the
        // subject's drawing is no longer needed.
        return picture;
    }
}
