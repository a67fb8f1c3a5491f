/*
 * Draws icons for weapons and for beginners' clothing. Arms and BeginnersCoats yield a path, a
 * ground colour and a drawing function for each piece, and nothing is painted until that function
 * is called. Legs, Feet and Crossbow are shapes that take their colour from the caller. CoatOf and
 * Matching build the names by which pieces are told apart, such as east_woman_1 or boots_west.
 */
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Files;

// What the smith has much of: each piece is told from its neighbours at a glance.
public static partial class IconArt
{
    /// <summary>What a beginner wears on his body, by people and cut.</summary>
    internal static string CoatOf(bool west, bool woman, int cut) => $"{(west ? "west" : "east")}_{(woman ? "woman" : "man")}_{cut}";

    /// <summary>Trousers or boots of a beginner.</summary>
    internal static string Matching(string piece, string? cut) => (cut == null ? piece : $"{piece}_{cut}").ToLowerInvariant();

    /// <summary>
    /// The corner at 16, 13 parts the two legs; the belt lies over the waist.
    /// </summary>
    static void Legs(Drawing d, uint dye) => d.Polygon(dye, 9, 5, 23, 5, 25, 28, 18, 28, 16, 13, 14, 28, 7, 28).Line(Brass, 2, 9.5f, 7, 22.5f, 7);

    static void Feet(Drawing d, uint dye) => d.Polygon(dye, 8, 5, 15, 5, 15, 18, 25, 21, 26, 26, 8, 26).Line(Cream, 2.4f, 8, 7, 15, 7).Line(Edge, 1.6f, 8, 26, 26, 26);

    static IEnumerable<(string, uint, Action<Drawing>)> Arms()
    {
        yield return (Items + "crossbow", 0x4D4334, static d => Crossbow(d, Steel));
        // The object an arm is modelled after picks the shape, and its own dye colours the part
        // that stands out. The functions capture arm, which is new in each round, so each keeps
        // its own dye. Whatever is not named falls to the last case, a sword.
        foreach (var arm in Armoury.All)
            yield return (Items + arm.Icon, 0x2E3440, arm.After switch
            {
                Names.Objects.Staff => d => d.Line(Wood, 2.8f, 4, 28, 21, 11).Polygon(arm.Dye, 30, 2, 28, 12, 20, 15, 17, 12, 20, 4).Line(Brass, 3, 15, 11, 21, 17),
                Names.Objects.Bow => d => d.Line(arm.Dye, 3.8f, 6, 27, 17, 26, 26, 17, 27, 6).Line(Cream, 1.1f, 6, 27, 27, 6).Line(Leather, 4.6f, 20, 24, 24, 20),
                Names.Objects.WestStaff => d => d.Line(Wood, 3.2f, 5, 28, 21, 11).Polygon(arm.Dye, 24, 2, 30, 8, 24, 14, 18, 8).Line(Brass, 2.2f, 16, 9, 23, 16),
                Names.Objects.WestBow => d => Crossbow(d, arm.Dye),
                Names.Objects.WestSword => d => d.Polygon(arm.Dye, 29, 3, 27, 11, 13, 24, 8, 19, 21, 5).Line(Cream, 1.2f, 26, 6, 12, 20).Line(Steel, 4, 4, 14, 18, 28).Line(Leather, 3.6f, 10, 22, 5, 27),
                _ => d => d.Polygon(arm.Dye, 29, 2, 27, 9, 13, 23, 9, 19, 22, 5).Line(Brass, 3.8f, 6, 15, 17, 26).Line(Red, 3.6f, 10, 22, 5, 27).Ellipse(Brass, 5, 27, 2.4f, 2.4f),
            });
    }

    /// <summary>
    /// The string is drawn after the bow and shares its two ends, 9, 5 and 28, 24.
    /// </summary>
    static void Crossbow(Drawing d, uint bow) =>
        d.Line(Wood, 4, 6, 27, 24, 9).Line(bow, 3.4f, 9, 5, 19, 7, 26, 14, 28, 24).Line(Cream, 1.1f, 9, 5, 15, 18, 28, 24).Line(Leather, 2.6f, 9, 20, 13, 24);

    static IEnumerable<(string, uint, Action<Drawing>)> BeginnersCoats()
    {
        // Two peoples, two sexes and three cuts make twelve icons, starting with the eastern
        // man's.
        foreach (var west in new[] { false, true })
            foreach (var woman in new[] { false, true })
            {
                // The jerkin colour is used by cut 0 alone; the other cuts have fixed dyes, and
                // their ground tells the people.
                var (ground, jerkin) = west ? (0x54413Bu, 0x9AA4AEu) : (0x48534Au, woman ? 0xB03A52u : 0x6C9A4Au);
                yield return (Items + CoatOf(west, woman, 0), ground, d => Trim(d.Polygon(jerkin, 10, 6, 13, 8, 19, 8, 22, 6, 28, 11, 25, 16, 22, 14, 23, 27, 9, 27, 10, 14, 7, 16, 4, 11).Line(Brass, 1.6f, 9, 26, 23, 26)));
                yield return (Items + CoatOf(west, woman, 1), ground, d => Trim(d.Polygon(0x3E8A8C, 10, 4, 22, 4, 29, 17, 25, 19, 22, 13, 24, 29, 8, 29, 10, 13, 7, 19, 3, 17).Line(Linen, 2.4f, 16, 18, 16, 29)));
                yield return (Items + CoatOf(west, woman, 2), ground, d => Trim(d.Polygon(0x7A5C9E, 11, 3, 21, 3, 30, 19, 23, 18, 27, 30, 5, 30, 9, 18, 2, 19).Line(Brass, 1.6f, 6, 29, 26, 29)));
            }

        // Runs after the coat it is given is complete, so belt and collar lie on top; in cut 1 the
        // belt crosses the linen stripe.
        static void Trim(Drawing d) => d.Line(Leather, 2.2f, 10, 19, 22, 19).Line(Cream, 1.4f, 14, 7, 16, 11, 18, 7);
    }
}
