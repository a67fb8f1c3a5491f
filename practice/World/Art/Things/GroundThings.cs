using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Art;

/// <summary>What lies on the ground until somebody takes it: a sack with things, and coins.</summary>
public static class GroundThings
{
    public static void Write(ModelKit kit)
    {
        Sack(kit, Names.Models.Sack);
        Sack(kit, DropVisuals.MissingModel);
        Coins(kit, Names.Models.Coins);
        Coins(kit, DropVisuals.GoldFallModel);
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
