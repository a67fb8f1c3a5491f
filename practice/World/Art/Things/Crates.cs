using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Art;

/// <summary>A small crate, in which everything lies that somebody dropped.</summary>
static class Crates
{
    public static void Write(ModelKit kit)
    {
        const float x = 1.3f, z = 0.9f, top = 1.5f;
        var crate = new Sculpture("crate") { Density = 40, Reach = 2 };
        Paint wood = (in Spot spot) =>
        {
            var p = spot.Place;
            var along = MathF.Abs(spot.Normal.Y) > 0.7f ? p.Z : p.Y;
            var edge = MathF.Max(MathF.Abs(p.X) - x + 0.25f, MathF.Abs(p.Y - top / 2) - top / 2 + 0.2f);
            var gap = Brush.Smooth(0.02f, 0.05f, MathF.Abs(along / 0.5f - MathF.Round(along / 0.5f)));
            return Dye.Timber(spot, Dye.Wood * (edge > 0 ? 0.7f : 1), new(0.3f, 3, 3)) * (edge > 0 ? 1 : 0.5f + 0.5f * gap);
        };
        Vector3 At(int right, int up, int back) => new(right == 0 ? -x : x, up == 0 ? 0 : top, back == 0 ? -z : z);
        foreach (var side in new[]
        {
            Shape.Sheet(At(0, 0, 0), At(1, 0, 0), At(0, 1, 0), At(1, 1, 0)), Shape.Sheet(At(1, 0, 1), At(0, 0, 1), At(1, 1, 1), At(0, 1, 1)),
            Shape.Sheet(At(1, 0, 0), At(1, 0, 1), At(1, 1, 0), At(1, 1, 1)), Shape.Sheet(At(0, 0, 1), At(0, 0, 0), At(0, 1, 1), At(0, 1, 0)),
            Shape.Sheet(At(0, 1, 0), At(1, 1, 0), At(0, 1, 1), At(1, 1, 1)),
        })
            crate.Add("crate", side).Painted(wood);
        kit.Painted(Names.Models.Crate, crate);
        // Gold would fall before it lies there; here it doesn't move.
        kit.Painted(DropVisuals.GoldFallModel, crate);
    }
}
