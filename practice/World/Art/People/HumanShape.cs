/*
 * Builds the surfaces of a human figure, bare or dressed, as patches tied to the bones of a rig.
 * Cross-sections are given for a body whose Height is 1, so joint places are divided by Scale on
 * the way in and finished points multiplied by it on the way out. A caller asks for a stretch of
 * trunk or limb, or for a hip, foot or hand; sections are widened by thick, spanned into a patch,
 * scaled and only then pulled to bones, because the pulls measure in scaled lengths. The figure
 * faces −Z and its left side is +X.
 */
using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>The forms of a person's body. Clothes are the same forms, a little wider.</summary>
public sealed class HumanShape(HumanBuild build, Rig rig)
{
    static readonly Vector3 Front = -Vector3.UnitZ;

    public HumanBuild Build { get; } = build;
    public Rig Rig { get; } = rig;
    public float Scale => Build.Height;

    public Func<Vector3, Pull> TrunkPull => Rig.Chain(0.9f * Scale, "Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine1", "Bip01 Neck", "Bip01 Head");

    /// <summary>
    /// Starts at Spine1, so that the innermost section of an arm, which lies inside the shoulder,
    /// can go with the chest.
    /// </summary>
    public Func<Vector3, Pull> ArmPull(string side) =>
        Rig.Chain(0.55f * Scale, "Bip01 Spine1", $"Bip01 {side} Clavicle", $"Bip01 {side} UpperArm", $"Bip01 {side} Forearm", $"Bip01 {side} Hand");

    /// <summary>
    /// Runs on to the toes because Foot uses it too: a shoe has to bend where the toes do.
    /// </summary>
    public Func<Vector3, Pull> LegPull(string side) =>
        Rig.Chain(0.6f * Scale, "Bip01 Pelvis", $"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot", $"Bip01 {side} Toe0");

    /// <summary>The trunk between two heights (8.6 at the crotch, 15.2 at the neck).</summary>
    /// <param name="thick">How much wider than the skin.</param>
    public Patch Trunk(float from, float to, float thick, int columns = 20, int rows = 12)
    {
        float s = Build.Shoulders, w = Build.Waist, h = Build.Hips, belly = Build.Belly;
        Ring At(float y, float width, float front, float back, float z = 0) =>
            new(new(0, y, z), width + thick, front + thick, back + thick, 2.3f);
        // Build changes widths by shoulders, waist and hips, but the belly pushes only the front.
        // The section at 11.8 takes the mean of waist and shoulders: w = 0.9 and s = 1.1 give a
        // width of 1.66. OnRings needs the sections in rising order of height.
        Ring[] body =
        [
            At(8.5f, 1.35f * h, 0.85f, 1.0f), At(9.2f, 1.72f * h, 1.0f, 1.2f), At(10.0f, 1.66f * h, 1.02f + belly * 0.6f, 1.08f),
            At(10.9f, 1.5f * w, 0.98f + belly, 0.86f), At(11.8f, 1.66f * (w + s) / 2, 1.05f + belly * 0.8f, 0.95f),
            At(12.8f, 1.92f * s, 1.2f + belly * 0.2f, 1.1f), At(13.6f, 1.98f * s, 1.15f, 1.15f, 0.05f), At(14.25f, 1.78f * s, 0.92f, 1.0f, 0.15f),
            At(14.75f, 1.0f * s, 0.66f, 0.72f, 0.2f), At(15.2f, 0.6f, 0.56f, 0.58f, 0.18f), At(15.9f, 0.56f, 0.54f, 0.56f, 0.1f),
        ];
        // One point more than there are columns: the first and the last point of a row meet at the
        // middle of the back. Breast goes before the scaling because its measures are in the units
        // of the table.
        return Patch.Of(columns + 1, rows + 1, (u, v) => OnRings(body, u, Brush.Mix(from, to, v)))
            .Moved(p => p + Breast(p, thick))
            .Moved(p => p * Scale)
            .Pulled(TrunkPull);
    }

    /// <summary>A point around level cross-sections at a height.</summary>
    public static Vector3 OnRings(Ring[] rings, float u, float y, float frontDetail = 0)
    {
        // Finds the first section above y. Below the lowest one the index is raised to 1, above
        // the highest it becomes the last, so there is a section underneath in either case; this
        // takes at least two sections.
        var i = Array.FindIndex(rings, ring => ring.Centre.Y > y);
        i = i < 0 ? rings.Length - 1 : Math.Max(1, i);
        var t = (y - rings[i - 1].Centre.Y) / (rings[i].Centre.Y - rings[i - 1].Centre.Y);
        // Along counts sections evenly, whatever their distance, so the height is first turned
        // into an index. On the trunk y = 10.45 lies halfway between sections 2 and 3 of 0 to 10,
        // which gives 2.5 / 10 = 0.25.
        var ring = Shape.Along(rings, (i - 1 + Math.Clamp(t, 0, 1)) / (rings.Length - 1));
        // u = 0 is the middle of the back and 0.5 the middle of the front. A positive frontDetail
        // moves columns towards the front and leaves these two in place; it must stay below 1, or
        // columns would pass each other there.
        var (sin, cos) = MathF.SinCos(MathF.Tau * u + frontDetail * MathF.Sin(MathF.Tau * u));
        // Square = 2 gives a plain ellipse, larger values a boxier outline. The power is taken of
        // the absolute value and the sign put back, since a negative base would yield NaN.
        var power = 2 / ring.Square;
        return new(
            -MathF.Sign(sin) * MathF.Pow(Math.Abs(sin), power) * ring.Width,
            y,
            ring.Centre.Z + MathF.Sign(cos) * MathF.Pow(Math.Abs(cos), power) * (cos < 0 ? ring.Front : ring.BackReach));
    }

    Vector3 Breast(Vector3 p, float thick)
    {
        if (Build.Bust == 0 || p.Z > 0)
            return default;
        // Distance from the middle of a breast at x = ±0.68 and height 13.05, where the swell is
        // 1. Between the two, at x = 0 and the same height, it is about 0.34 on skin and 0.55
        // under cloth thicker than 0.05.
        var side = (Math.Abs(p.X) - 0.68f) / 0.62f;
        var height = (p.Y - 13.05f) / 0.72f;
        // Stuff spans the hollow between.
        var swell = MathF.Exp(-side * side * (thick > 0.05f ? 0.5f : 0.9f) - height * height);
        return new(0, -0.05f * swell, -Build.Bust * swell * 1.35f);
    }

    /// <summary>An arm from the shoulder (0) to the wrist (1).</summary>
    public Patch Arm(string side, float from, float to, float thick, float flare = 0, int columns = 12, int rows = 12)
    {
        // Mirrors the offsets that are written for the left side. Limbs thickens the sections but
        // leaves the joints where the rig has them.
        float x = side == "L" ? 1 : -1, l = Build.Limbs;
        Vector3 shoulder = Rig[Rig[$"Bip01 {side} UpperArm"]].Place / Scale, elbow = Rig[Rig[$"Bip01 {side} Forearm"]].Place / Scale;
        var wrist = Rig[Rig[$"Bip01 {side} Hand"]].Place / Scale;
        var way = Vector3.Normalize(elbow - shoulder);
        Ring At(Vector3 place, float radius) => Ring.Round(place, radius * l);
        Ring[] arm =
        [
            At(shoulder + new Vector3(-x * 0.85f, 0.02f, 0), 0.4f), At(shoulder + new Vector3(-x * 0.2f, -0.02f, 0), 0.64f),
            At(shoulder + way * 0.5f, 0.72f), At(shoulder + way * 1.3f, 0.64f), At(shoulder + way * 2.2f, 0.57f),
            At(elbow, 0.54f), At(Vector3.Lerp(elbow, wrist, 0.25f), 0.6f), At(Vector3.Lerp(elbow, wrist, 0.6f), 0.48f), At(wrist, 0.35f),
        ];
        // Takes nine new sections from the wanted stretch, so a short sleeve gets as many as a
        // whole arm. Positions count sections and not length: the elbow is number 5 of 0 to 8, so
        // it lies at 0.625.
        var rings = Enumerable.Range(0, 9).Select(i =>
        {
            var v = Brush.Mix(from, to, i / 8f);
            var ring = Shape.Along(arm, v);
            // The flare goes by the place along this patch, not along the whole arm, so a sleeve
            // that ends early still widens towards its own hem.
            var more = thick + flare * Brush.Smooth(0.55f, 1, i / 8f);
            return ring with { Width = ring.Width + more, Front = ring.Front + more, Back = ring.BackReach + more };
        }).ToArray();
        return Shape.Loft(rings, Front, columns, rows).Moved(p => p * Scale).Pulled(ArmPull(side));
    }

    /// <summary>A leg from the hip (0) to the ankle (1).</summary>
    public Patch Leg(string side, float from, float to, float thick, float flare = 0, int columns = 12, int rows = 12)
    {
        // Legs take only half of what Limbs changes: 1.2 makes them 1.1 times as thick.
        var l = (Build.Limbs + 1) / 2;
        Vector3 hip = Rig[Rig[$"Bip01 {side} Thigh"]].Place / Scale, knee = Rig[Rig[$"Bip01 {side} Calf"]].Place / Scale;
        var ankle = Rig[Rig[$"Bip01 {side} Foot"]].Place / Scale;
        Ring At(Vector3 place, float width, float front, float back) => new(place, width * l, front * l, back * l);
        Ring[] leg =
        [
            At(hip + new Vector3(0, 0.25f, 0), 0.78f, 0.86f, 1.0f), At(hip + new Vector3(0, -0.5f, 0), 0.98f, 0.98f, 1.1f),
            At(Vector3.Lerp(hip, knee, 0.35f), 0.93f, 0.95f, 0.98f), At(Vector3.Lerp(hip, knee, 0.75f), 0.72f, 0.78f, 0.72f),
            At(knee, 0.62f, 0.68f, 0.6f), At(Vector3.Lerp(knee, ankle, 0.28f), 0.66f, 0.6f, 0.84f),
            At(Vector3.Lerp(knee, ankle, 0.65f), 0.5f, 0.48f, 0.6f), At(ankle, 0.4f, 0.42f, 0.46f),
        ];
        // As with the arm, from and to count sections: the knee is number 4 of 0 to 7, so it lies
        // at about 0.57.
        var rings = Enumerable.Range(0, 9).Select(i =>
        {
            var ring = Shape.Along(leg, Brush.Mix(from, to, i / 8f));
            var more = thick + flare * Brush.Smooth(0.4f, 1, i / 8f);
            return ring with { Width = ring.Width + more, Front = ring.Front + more, Back = ring.BackReach + more };
        }).ToArray();
        return Shape.Loft(rings, Front, columns, rows).Moved(p => p * Scale).Pulled(LegPull(side));
    }

    /// <summary>The round of the hip, which fills the gap that a raised thigh leaves below the trunk.</summary>
    public Patch Hip(string side, float thick)
    {
        var l = (Build.Limbs + 1) / 2;
        var thigh = Rig[$"Bip01 {side} Thigh"];
        // Tied to the thigh bone alone, without blending, so the ball turns rigidly with the
        // raised leg.
        return Shape.Ball(Rig[thigh].Place / Scale + new Vector3(0, -0.25f, 0.04f), new Vector3(0.97f, 1, 1.05f) * l + new Vector3(thick), 14)
            .Moved(p => p * Scale)
            .Pulled(thigh);
    }

    /// <summary>A foot or shoe, sole on the ground.</summary>
    public Patch Foot(string side, float thick, int columns = 12)
    {
        var ankle = Rig[Rig[$"Bip01 {side} Foot"]].Place / Scale;
        var x = ankle.X;
        // Cross-sections from heel to toes; the second measure is their half height.
        Ring At(float z, float width, float height) => new(
            new(x + (0.3f - z) * 0.05f * MathF.Sign(x), height, z), width < 0.1f ? width : width + thick, width < 0.1f ? width : height, Square: 2.8f);
        // Each centre is as high as its section's half height, which puts the sole at 0: the one
        // of 0.64 reaches from 0 to 1.28. The sections narrower than 0.1 close heel and toes to a
        // point and take no thickness. Centres drift outwards to the front, so the toes turn out a
        // little.
        Ring[] foot =
        [
            At(0.92f + thick, 0.01f, 0.3f), At(0.86f + thick, 0.34f, 0.45f), At(0.5f, 0.46f, 0.62f), At(0.05f, 0.46f, 0.64f), At(-0.5f, 0.5f, 0.47f),
            At(-1.05f, 0.58f, 0.34f), At(-1.55f - thick, 0.5f, 0.25f), At(-1.78f - thick, 0.28f, 0.16f), At(-1.84f - thick, 0.01f, 0.12f),
        ];
        return Shape.Loft(foot, Vector3.UnitY, columns, 10, even: false)
            .Moved(p => p * Scale)
            .Pulled(LegPull(side));
    }

    /// <summary>The middle of the closed hand, seen from the wrist. What is held goes through it from back to front.</summary>
    public static Vector3 Fist(Rig rig, string side)
    {
        Vector3 elbow = rig[rig[$"Bip01 {side} Forearm"]].Place, wrist = rig[rig[$"Bip01 {side} Hand"]].Place;
        var way = Vector3.Normalize(wrist - elbow);
        var inward = side == "L" ? -Vector3.UnitX : Vector3.UnitX;
        // An offset from the wrist, not a place. The inward direction loses its share along the
        // forearm, so the two steps are at right angles; a forearm lying exactly along X would
        // leave nothing to normalize.
        return way * 0.88f + Vector3.Normalize(inward - way * Vector3.Dot(inward, way)) * 0.42f;
    }

    /// <summary>A hand, half closed as if it held something.</summary>
    public IEnumerable<Patch> Hand(string side, float thick)
    {
        var x = side == "L" ? 1f : -1f;
        Vector3 elbow = Rig[Rig[$"Bip01 {side} Forearm"]].Place / Scale, wrist = Rig[Rig[$"Bip01 {side} Hand"]].Place / Scale;
        var way = Vector3.Normalize(wrist - elbow);
        // The palm looks to the body.
        var palm = Vector3.Normalize(new Vector3(-x, 0, 0) - way * Vector3.Dot(new(-x, 0, 0), way));
        var size = 0.86f + 0.14f * Build.Limbs;
        // The cross product flips between left and right, and −x flips it back, so one set of
        // numbers serves both hands as mirror images.
        Vector3 At(float along, float inward, float ahead) =>
            wrist + (way * along + palm * inward + Vector3.Normalize(Vector3.Cross(way, palm)) * -x * ahead) * size;
        Ring Section(Vector3 place, float wide, float thin) => new(place, wide * size + thick, thin * size + thick, Square: 2.6f);
        // Both patches hang on this one bone, so the fingers keep their curl in every pose. The
        // curl comes from the sections: their way along the hand turns back after 1.3 while they
        // go on towards the palm.
        var bone = Rig[$"Bip01 {side} Hand"];

        // Sections are wide from front to back and thin from palm to back of the hand.
        yield return Shape.Loft(
            [
                Section(At(-0.1f, 0, 0), 0.3f, 0.27f), Section(At(0.25f, 0, 0), 0.42f, 0.24f), Section(At(0.7f, 0, 0), 0.5f, 0.23f),
                Section(At(1.05f, 0.12f, 0), 0.48f, 0.2f), Section(At(1.3f, 0.42f, 0), 0.44f, 0.17f), Section(At(1.25f, 0.78f, 0), 0.4f, 0.15f),
                Section(At(1.02f, 0.92f, 0), 0.3f, 0.1f), Section(At(1.0f, 0.93f, 0), 0.02f, 0.02f),
            ], palm, 10, 10).Moved(p => p * Scale).Pulled(bone);
        yield return Shape.Loft(
            [
                Ring.Round(At(0.2f, 0.05f, 0.25f), 0.17f * size + thick), Ring.Round(At(0.5f, 0.22f, 0.52f), 0.17f * size + thick),
                Ring.Round(At(0.85f, 0.48f, 0.55f), 0.14f * size + thick), Ring.Round(At(1.05f, 0.62f, 0.5f), 0.02f),
            ], palm, 7, 5).Moved(p => p * Scale).Pulled(bone);
    }
}
