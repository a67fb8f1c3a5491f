using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Art;

/// <summary>What lies on the ground until somebody takes it, a sack with things or coins, and the booths of those who sell.</summary>
public static class GroundThings
{
    public static void Write(ModelKit kit)
    {
        Sack(kit, Names.Models.Sack);
        Sack(kit, DropVisuals.MissingModel);
        Coins(kit, Names.Models.Coins);
        Coins(kit, DropVisuals.GoldFallModel);
        Booth(kit, Names.Models.BoothEast, Dye.Wine);
        Booth(kit, Names.Models.BoothWest, Dye.Teal);
    }

    // A table before the seller, who stands at the origin, under a striped awning on four posts.
    static void Booth(ModelKit kit, string path, Vector3 color)
    {
        const float width = 9, front = -9, back = 5, table = 7.5f;
        var booth = new Sculpture("booth") { Density = 12, LargestPicture = 512, Reach = 3 };
        Paint wood = static (in Spot spot) => Dye.Timber(spot, Dye.Wood, new(1.4f, 0.3f, 1.4f));
        Paint cloth = (in Spot spot) => Dye.Cloth(spot, MathF.Floor(spot.Place.X / 3) % 2 == 0 ? color : Dye.Linen, 0.5f);
        foreach (var x in new[] { -width, width })
        {
            booth.Add("booth", Shape.Bar(new(x, 0, front), new(x, 19, front), 0.45f)).Painted(wood);
            booth.Add("booth", Shape.Bar(new(x, 0, back), new(x, 24, back), 0.45f)).Painted(wood);
        }
        for (var board = 0; board < 4; board++)
            booth.Add("booth", Shape.Bar(new(-width, table, front + board * 1.3f), new(width, table, front + board * 1.3f), 0.68f)).Painted(wood);
        Vector3 leftEdge = new(-width - 1, 18.6f, front - 2), rightEdge = new(width + 1, 18.6f, front - 2), leftTop = new(-width - 1, 24, back), rightTop = new(width + 1, 24, back);
        var hem = new Vector3(0, -2.2f, 0);
        booth.Add("booth", Shape.Sheet(leftEdge, rightEdge, leftTop, rightTop)).Painted(cloth);
        booth.Add("booth", Shape.Sheet(rightEdge, leftEdge, rightTop, leftTop)).Painted(cloth); // from below
        booth.Add("booth", Shape.Sheet(leftEdge + hem, rightEdge + hem, leftEdge, rightEdge)).Painted(cloth);
        booth.Add("booth", Shape.Sheet(rightEdge + hem, leftEdge + hem, rightEdge, leftEdge)).Painted(cloth);
        kit.Painted(path, booth);
    }

    static void Sack(ModelKit kit, string path)
    {
        var sack = new Sculpture("sack") { Density = 40, LargestPicture = 256, Reach = 1 };
        // Full below, tied with a cord, and open like a flower above.
        sack.Add("sack", Shape.Loft(
            [Ring.Round(0, 0, 0, 0.01f), Ring.Round(0, 0.05f, 0, 1.5f), Ring.Round(0, 0.9f, 0, 1.95f), Ring.Round(0.05f, 1.9f, 0, 1.6f), Ring.Round(0.1f, 2.6f, 0, 0.62f), Ring.Round(0.1f, 2.8f, 0, 0.55f), Ring.Round(0.15f, 3.4f, 0, 1.05f), Ring.Round(0.15f, 3.3f, 0, 0.01f)],
            -Vector3.UnitZ, 18, 22, even: false)).Painted(static (in Spot spot) => Dye.Cloth(spot, Dye.Linen * 0.85f, 1.6f));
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
            var (sin, cos) = MathF.SinCos(place * MathF.Tau / around + layer);
            var reach = (1.35f - layer * 0.45f) * (place == 0 && layer == 0 ? 0.2f : 1);
            Vector3 at = new(cos * reach, layer * 0.3f, sin * reach), up = Vector3.Normalize(new(cos * 0.25f, 1, sin * 0.25f));
            coins.Add("coins", Shape.Bar(at, at + up * 0.26f, 0.72f, 12)).Painted(static (in Spot spot) => Dye.Metal(spot, Dye.Brass * 1.15f));
        }
        kit.Painted(path, coins);
    }
}
