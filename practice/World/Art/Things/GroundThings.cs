/*
 * Builds models of things that lie or stand on the ground: sacks, coin heaps, booths and a
 * pavilion. Write calls the builders, and each fills a Sculpture of its own with patches, gives
 * them paints and hands the result to the kit under the given path. The builders pass nothing to
 * one another. Stripes, seams and hems are worked out from a spot's place in the model, so whoever
 * moves or resizes a shape must check the limits inside its paint too.
 */
using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Art;

/// <summary>What lies on the ground until somebody takes it, a sack with things or coins, and the booths of those who sell.</summary>
public static class GroundThings
{
    public static void Write(ModelKit kit)
    {
        // The same shape is built afresh for each of two paths, so a change in Sack shows in both
        // models; the coins below work likewise.
        Sack(kit, Names.Models.Sack);
        Sack(kit, DropVisuals.MissingModel);
        Coins(kit, Names.Models.Coins);
        Coins(kit, DropVisuals.GoldFallModel);
        Booth(kit, Names.Models.BoothEast, Dye.Wine);
        Booth(kit, Names.Models.BoothWest, Dye.Teal);
        Pavilion(kit, Names.Models.Pavilion);
    }

    // A table before the seller, who stands at the origin, under a striped awning on four posts.
    static void Booth(ModelKit kit, string path, Vector3 color)
    {
        // Height is Y and the buyer's side is negative Z: the table starts at z = -9, before the
        // seller at the origin, and the back posts stand at z = 5.
        const float width = 9, front = -9, back = 5, table = 7.5f;
        var booth = new Sculpture("booth") { Density = 12, LargestPicture = 512, Reach = 3 };
        Paint wood = static (in Spot spot) => Dye.Timber(spot, Dye.Wood, new(1.4f, 0.3f, 1.4f));
        // Stripes are 3 wide. Floor is needed left of the middle: x = -1 gives -1 and so linen, x
        // = 1 gives 0 and so the colour, whereas a plain cast would make both 0 and the middle
        // stripe twice as wide.
        Paint cloth = (in Spot spot) => Dye.Cloth(spot, MathF.Floor(spot.Place.X / 3) % 2 == 0 ? color : Dye.Linen, 0.5f);
        foreach (var x in new[] { -width, width })
        {
            booth.Add("booth", Shape.Bar(new(x, 0, front), new(x, 19, front), 0.45f)).Painted(wood);
            booth.Add("booth", Shape.Bar(new(x, 0, back), new(x, 24, back), 0.45f)).Painted(wood);
        }
        // Boards lie at z = -9, -7.7, -6.4 and -5.1. Their 0.68 is a little over half the step of
        // 1.3, which closes the table top.
        for (var board = 0; board < 4; board++)
            booth.Add("booth", Shape.Bar(new(-width, table, front + board * 1.3f), new(width, table, front + board * 1.3f), 0.68f)).Painted(wood);
        // The awning rises from 18.6 at z = -11 to 24 at z = 5, so above the front posts it is
        // about 19.3 high and clears their tops at 19. It juts out 1 at the sides and 2 in front.
        Vector3 leftEdge = new(-width - 1, 18.6f, front - 2), rightEdge = new(width + 1, 18.6f, front - 2), leftTop = new(-width - 1, 24, back), rightTop = new(width + 1, 24, back);
        var hem = new Vector3(0, -2.2f, 0);
        booth.Add("booth", Shape.Sheet(leftEdge, rightEdge, leftTop, rightTop)).Painted(cloth);
        booth.Add("booth", Shape.Sheet(rightEdge, leftEdge, rightTop, leftTop)).Painted(cloth); // from below
        booth.Add("booth", Shape.Sheet(leftEdge + hem, rightEdge + hem, leftEdge, rightEdge)).Painted(cloth);
        booth.Add("booth", Shape.Sheet(rightEdge + hem, leftEdge + hem, rightEdge, leftEdge)).Painted(cloth);
        kit.Painted(path, booth);
    }

    // A round tent open on all sides, with a pennant over its top; before the seller a table under a fringed cloth.
    static void Pavilion(ModelKit kit, string path)
    {
        const float eaves = 20, top = 36, reach = 13, post = 7.8f, waist = 11, table = 7.5f, front = -9.5f, gores = 12;
        Vector3 violet = Brush.Rgb(0x5B3F8F), gold = Dye.Brass * 1.2f;
        var tent = new Sculpture("pavilion") { Density = 12, LargestPicture = 512, Reach = 3 };
        void Add(Patch patch, Paint paint) => tent.Add("pavilion", patch).Painted(paint);
        // Takes a maker instead of a patch because cloth is seen from both sides: two separate
        // patches are needed, one as made and one turned.
        void Sheer(Func<Patch> make, Paint paint)
        {
            Add(make(), paint);
            Add(make().Turned(), paint);
        }

        Paint gilt = (in Spot spot) => Dye.Metal(spot, gold), plain = (in Spot spot) => Dye.Cloth(spot, violet, 0.8f);
        // Violet and linen by turns, with a golden seam between them and a golden hem.
        Paint roof = (in Spot spot) =>
        {
            // Runs from 0 to 12 around the tent, with whole numbers at the seams. The number of
            // gores must stay even, or two of one colour would meet where the count wraps.
            var gore = (MathF.Atan2(spot.Place.X, spot.Place.Z) / MathF.Tau + 0.5f) * gores;
            // Distance to the nearest seam as a length along the circle, not an angle, so a seam
            // keeps its width all the way up. Near the top, where half a gore is narrower than
            // 0.22, everything turns gold.
            var seam = MathF.Abs(gore - MathF.Round(gore)) * MathF.Tau / gores * new Vector2(spot.Place.X, spot.Place.Z).Length();
            return Dye.Cloth(spot, seam < 0.22f || spot.Place.Y < eaves + 0.5f ? gold : (int)gore % 2 == 0 ? violet : Dye.Linen, 0.5f);
        };
        Sheer(() => Shape.Loft([Ring.Round(0, eaves, 0, reach), Ring.Round(0, eaves + 3.5f, 0, 8.6f), Ring.Round(0, eaves + 8.5f, 0, 4), Ring.Round(0, top, 0, 0.3f)], -Vector3.UnitZ, 24, 9, even: false), roof);
        // A scalloped edge below the eaves: it hangs 1.2 at the seams and 2.8 between them. Four
        // steps per scallop hit its ends and its lowest point, and the extra column closes the
        // circle.
        Sheer(() => Patch.Of(4 * (int)gores + 1, 2, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * u);
            return new(-sin * reach, eaves - (1 - v) * (1.2f + 1.6f * MathF.Abs(MathF.Sin(MathF.PI * gores * u))), cos * reach);
        }), (in Spot spot) => Dye.Cloth(spot, spot.V < 0.25f ? gold : violet, 0.5f));

        Add(Shape.Bar(new(0, top - 0.5f, 0), new(0, top + 7, 0), 0.25f), gilt);
        Add(Shape.Ball(new(0, top + 0.4f, 0), new(0.9f)), gilt);
        Sheer(() => Shape.Sheet(new(0, top + 3.6f, 0), new(6.5f, top + 4.9f, 0), new(0, top + 6.8f, 0), new(6.5f, top + 5.1f, 0)), (in Spot spot) => Dye.Cloth(spot, Dye.Wine, 0.5f));

        foreach (var x in new[] { -post, post })
            foreach (var z in new[] { -post, post })
            {
                Add(Shape.Bar(new(x, 0, z), new(x, eaves, z), 0.45f), gilt);
                // A curtain, tied to its post.
                Add(Shape.Loft([Ring.Round(x, 0.3f, z, 1.5f), Ring.Round(x, waist - 3, z, 1.1f), Ring.Round(x, waist, z, 0.65f), Ring.Round(x, waist + 4, z, 1.2f), Ring.Round(x, eaves, z, 1.5f)], -Vector3.UnitZ, 12, 10, even: false), plain);
                // The band is wider than the curtain's waist, 0.95 against 0.65, so it shows as a
                // tie around it.
                Add(Shape.Bar(new(x, waist - 0.4f, z), new(x, waist + 0.4f, z), 0.95f, 12), gilt);
            }

        const float side = 6.8f, back = front + 4;
        Paint cover = (in Spot spot) => Dye.Cloth(spot, spot.Place.Y is < 1.6f and > 0.9f || spot.Place.Y is > 6.6f and < 7 ? gold : Dye.Wine, 0.8f);
        // Corners go from the lower edge to the upper. The four calls run around the table, each
        // starting where the last ended; swapping the ends of one would turn its face inward.
        void Side(float x0, float z0, float x1, float z1) => Add(Shape.Sheet(new(x0, 0.2f, z0), new(x1, 0.2f, z1), new(x0, table, z0), new(x1, table, z1)), cover);
        Side(-side, front, side, front);
        Side(side, front, side, back);
        Side(side, back, -side, back);
        Side(-side, back, -side, front);
        Add(Shape.Sheet(new(-side, table, front), new(side, table, front), new(-side, table, back), new(side, table, back)), (in Spot spot) => Dye.Cloth(spot, Dye.Linen, 0.5f));
        kit.Painted(path, tent);
    }

    static void Sack(ModelKit kit, string path)
    {
        // The first ring is almost a point and closes the bottom. The last lies at 3.3, under the
        // rim at 3.4, so the mouth is a shallow hollow and not a flat lid.
        var sack = new Sculpture("sack") { Density = 40, LargestPicture = 256, Reach = 1 };
        // Full below, tied with a cord, and open like a flower above.
        sack.Add("sack", Shape.Loft(
            [Ring.Round(0, 0, 0, 0.01f), Ring.Round(0, 0.05f, 0, 1.5f), Ring.Round(0, 0.9f, 0, 1.95f), Ring.Round(0.05f, 1.9f, 0, 1.6f), Ring.Round(0.1f, 2.6f, 0, 0.62f), Ring.Round(0.1f, 2.8f, 0, 0.55f), Ring.Round(0.15f, 3.4f, 0, 1.05f), Ring.Round(0.15f, 3.3f, 0, 0.01f)],
            -Vector3.UnitZ, 18, 22, even: false)).Painted(static (in Spot spot) => Dye.Cloth(spot, Dye.Linen * 0.85f, 1.6f));
        // The cord's end rings, 0.5 wide, lie inside the neck, which hides its open edges; the
        // rings of 0.74 between them stand out.
        sack.Add("sack", Shape.Stacked([Ring.Round(0.1f, 2.5f, 0, 0.5f), Ring.Round(0.1f, 2.52f, 0, 0.74f), Ring.Round(0.1f, 2.86f, 0, 0.74f), Ring.Round(0.1f, 2.88f, 0, 0.5f)],
            -Vector3.UnitZ, 14)).Painted(static (in Spot spot) => Dye.Hide(spot, Dye.Leather));
        kit.Painted(path, sack);
    }

    static void Coins(ModelKit kit, string path)
    {
        var coins = new Sculpture("coins") { Density = 50, LargestPicture = 256, Reach = 1 };
        for (var i = 0; i < 14; i++)
        {
            // A heap: seven below, five on them, two on top.
            var (layer, place, around) = i < 7 ? (0, i, 7) : i < 12 ? (1, i - 7, 5) : (2, i - 12, 2);
            // Adding the layer turns each level by one more radian, so coins don't lie straight
            // above one another. Coin 8 is place 1 of 5 in layer 1: angle 1.26 + 1 = 2.26.
            var (sin, cos) = MathF.SinCos(place * MathF.Tau / around + layer);
            // Levels have radii 1.35, 0.9 and 0.45. The very first coin is drawn in to 0.27 to
            // fill the middle of the heap.
            var reach = (1.35f - layer * 0.45f) * (place == 0 && layer == 0 ? 0.2f : 1);
            // Levels are 0.3 apart and a coin is 0.26 thick. The axis leans outward by about 14
            // degrees, so coins slope down from the middle.
            Vector3 at = new(cos * reach, layer * 0.3f, sin * reach), up = Vector3.Normalize(new(cos * 0.25f, 1, sin * 0.25f));
            coins.Add("coins", Shape.Bar(at, at + up * 0.26f, 0.72f, 12)).Painted(static (in Spot spot) => Dye.Metal(spot, Dye.Brass * 1.15f));
        }
        kit.Painted(path, coins);
    }
}
