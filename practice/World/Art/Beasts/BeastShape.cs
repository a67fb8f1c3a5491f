/*
 * Builds the skin of an animal as painted patches, each tied to one bone or blended along a chain
 * of bones. Measures come from the build and bones from the rig, both in the resting pose, so the
 * two must belong together. The left side is the one measured, at positive X, and the right is
 * made by turning X round. The methods are lazy: patches are made only as the caller goes through
 * them, and once more if it does so again.
 */
using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>The skin of a four-legged animal.</summary>
public sealed class BeastShape(BeastBuild build, Rig rig)
{
    /// <summary>
    /// Callers give this same rig to the sculpture and the motions, so that the bones found here by
    /// name are the same ones there.
    /// </summary>
    public Rig Rig { get; } = rig;

    /// <summary>Body, neck, head, jaw, legs and tail, all painted with one coat.</summary>
    public IEnumerable<Patch> Body(Paint coat, Paint head)
    {
        // The trunk's length sets the scale of the bone chains. A wolf is about 9.7 long and gets
        // 1.26 for the trunk, a horse 15 and 1.95.
        var size = Vector3.Distance(build.Trunk[0].Centre, build.Trunk[^1].Centre);
        var along = Rig.Chain(size * 0.13f, "Bip01 Pelvis", "Bip01", Names.Bones.Spine, "Bip01 Spine1");
        yield return Shape.Loft(build.Trunk, Vector3.UnitY, 18, 20, even: false).Pulled(along).Painted(coat);
        yield return Shape.Loft(build.Neck, Vector3.UnitY, 14, 10)
            .Pulled(Rig.Chain(size * 0.1f, "Bip01 Spine1", "Bip01 Neck", "Bip01 Neck1", Names.Bones.Head)).Painted(coat);
        yield return Shape.Loft(build.Head, Vector3.UnitY, 18, 16).Pulled(Rig[Names.Bones.Head]).Painted(head, 2);
        // The jaw's end is hidden in the throat.
        var throat = Ring.Round(build.Jaw[0].Centre * 1.5f - build.Jaw[1].Centre * 0.5f + new Vector3(0, build.Jaw[0].Width * 0.6f, 0), 0.001f);
        // The added ring lies half a step behind the jaw's first two rings and a little higher,
        // and is nearly a point, so it closes the end.
        yield return Shape.Loft([throat, .. build.Jaw], Vector3.UnitY, 12, 9).Pulled(Rig["Jaw"]).Painted(head, 1.6f);
        // Must stay the fifth patch: Beasts.Horse picks the tail out by its index to paint it as
        // hair.
        yield return Shape.Loft(build.Tail, new(0, 1, 1), 10, 12).Pulled(Rig.Chain(size * 0.1f, "Bip01 Pelvis", "Tail", "Tail1")).Painted(coat);
        foreach (var side in Rig.Sides)
        {
            yield return Leg(side, build.Foreleg, build.ForelegSize, "Bip01 Spine1", ["UpperArm", "Forearm", "Hand", "Finger0"]).Painted(coat, 0.9f);
            yield return Leg(side, build.Hindleg, build.HindlegSize, "Bip01 Pelvis", ["Thigh", "Calf", "Foot", "Toe0"]).Painted(coat, 0.9f);
        }
    }

    /// <summary>
    /// Takes four joints, from the top of the leg to the toe, with a size for each. The root bone
    /// joins the chain so that the top of the leg bends along with the trunk.
    /// </summary>
    Patch Leg(string side, Vector3[] joints, float[] sizes, string root, string[] names)
    {
        var x = side == "L" ? 1f : -1f;
        // X is turned round last, so an offset of -0.3 points inward on both sides.
        Ring At(Vector3 place, float width, float deep) => new(place with { X = place.X * x }, width, deep);
        var (a, b, c, d) = (joints[0], joints[1], joints[2], joints[3]);
        // Down to the ankle; feet are made by themselves.
        Ring[] rings =
        [
            At(a + new Vector3(-0.3f, 0.9f, 0) * sizes[0], sizes[0] * 0.4f, sizes[0] * 0.9f), At(a, sizes[0] * 0.72f, sizes[0] * 1.3f),
            At(Vector3.Lerp(a, b, 0.55f), (sizes[0] + sizes[1]) * 0.38f, (sizes[0] + sizes[1]) * 0.58f), At(b, sizes[1] * 0.85f, sizes[1] * 1.1f),
            At(Vector3.Lerp(b, c, 0.4f), sizes[1] * 0.66f, sizes[1] * 0.8f), At(c, sizes[2], sizes[2] * 1.12f),
            At(Vector3.Lerp(c, d, 0.4f), sizes[2] * 0.78f, sizes[2] * 0.86f), At(d - new Vector3(0, Math.Min(0.1f, d.Y - build.Ground), 0), sizes[3] * 0.86f, sizes[3] * 0.9f),
        ];
        return Shape.Loft(rings, -Vector3.UnitZ, 10, 18).Pulled(Rig.Chain(sizes[2] * 1.1f, [root, .. names.Select(name => $"Bip01 {side} {name}")]));
    }

    /// <summary>A paw with toes.</summary>
    public IEnumerable<Patch> Paws(Paint paint, float size)
    {
        foreach (var (bone, place) in Feet())
        {
            // The sole is put on the ground whatever the height of the toe joint; the rings count
            // from there, in parts of size.
            var at = place with { Y = build.Ground };
            yield return Shape.Loft(
                [
                    new(at + new Vector3(0, 0.3f, 0.75f) * size, 0.02f, 0.02f), new(at + new Vector3(0, 0.36f, 0.6f) * size, 0.5f * size, 0.34f * size),
                    new(at + new Vector3(0, 0.4f, 0) * size, 0.66f * size, 0.4f * size, Square: 2.6f), new(at + new Vector3(0, 0.32f, -0.75f) * size, 0.7f * size, 0.32f * size, Square: 2.8f),
                    new(at + new Vector3(0, 0.26f, -1.1f) * size, 0.5f * size, 0.24f * size), new(at + new Vector3(0, 0.22f, -1.2f) * size, 0.02f, 0.02f),
                ], Vector3.UnitY, 10, 8, even: false).Pulled(bone).Painted((in Spot spot) =>
            {
                // Darkens the gaps between toes, only at the front. The sine peaks at 0.34 of size
                // on either side of the middle, and the next peaks lie outside the paw, so two
                // gaps make three toes.
                var toes = Brush.Smooth(-0.3f, -0.7f, (spot.Place.Z - at.Z) / size) * Brush.Smooth(0.75f, 0.97f, MathF.Abs(MathF.Sin((spot.Place.X - at.X) / size * 4.6f)));
                return paint(spot) * (1 - 0.45f * toes);
            });
        }
    }

    /// <summary>A hoof, wider below.</summary>
    public IEnumerable<Patch> Hooves(Paint paint, float size)
    {
        foreach (var (bone, place) in Feet())
        {
            var at = place with { Y = build.Ground };
            // The first ring, almost a point, closes the sole. The hoof hangs on one bone, so it
            // stays stiff while the leg above it bends.
            yield return Shape.Stacked(
                [
                    Ring.Round(at + new Vector3(0, 0.005f, -0.1f) * size, 0.01f), Ring.Round(at + new Vector3(0, 0, -0.1f) * size, 0.78f * size),
                    Ring.Round(at + new Vector3(0, 0.85f, 0) * size, 0.58f * size), Ring.Round(at + new Vector3(0, 1.1f, 0.02f) * size, 0.4f * size),
                ], -Vector3.UnitZ, 10).Pulled(bone).Painted(paint);
        }
    }

    /// <summary>Eyes that look ahead and a little aside.</summary>
    public IEnumerable<Patch> Eyes(Vector3 place, float size, Vector3 iris)
    {
        foreach (var x in new[] { 1f, -1f })
        {
            var at = place with { X = place.X * x };
            var look = Vector3.Normalize(new Vector3(x * 0.85f, 0.12f, -0.5f));
            yield return Shape.Ball(at, new(size), 12, 10).Pulled(Rig[Names.Bones.Head]).Painted((in Spot spot) =>
            {
                // Colours go by the angle from the line of sight, in radians: pupil up to about
                // 0.32, then iris darkening outward, black again from 1.05. The two dark ranges
                // don't meet, so their sum stays within 1.
                var from = Vector3.Normalize(spot.Place - at);
                // Rounding can bring the product of two unit vectors just above 1, where Acos
                // gives no number; the clamp prevents it.
                var off = MathF.Acos(Math.Clamp(Vector3.Dot(from, look), -1, 1));
                var color = Brush.Mix(iris, iris * 0.35f, Brush.Smooth(0.62f, 0.85f, off));
                color = Brush.Mix(color, new(0.04f, 0.03f, 0.04f), Brush.Smooth(0.42f, 0.32f, off) + Brush.Smooth(0.95f, 1.05f, off));
                var glint = Vector3.Dot(from, Vector3.Normalize(look + new Vector3(0, 0.35f, -0.2f)));
                return Brush.Mix(color, Vector3.One, Brush.Smooth(0.975f, 0.99f, glint));
            }, 2);
        }
    }

    /// <summary>Ears, horns, tusks: pointed things of the head, one a side.</summary>
    public IEnumerable<Patch> Pair(Ring[] rings, Vector3 front, Paint paint, string bone = Names.Bones.Head, int columns = 8)
    {
        var left = Shape.Loft(rings, front, columns, 8).Pulled(Rig[bone]).Painted(paint, 1.2f);
        yield return left;
        yield return left.Mirrored();
    }

    /// <summary>
    /// Gives the toe's place but the bone of the joint above it, so paws and hooves turn with the
    /// tilt that BeastMotions gives the foot.
    /// </summary>
    IEnumerable<(int Bone, Vector3 Place)> Feet()
    {
        foreach (var (side, x) in new[] { ("L", 1f), ("R", -1f) })
        {
            yield return (Rig[$"Bip01 {side} Hand"], build.Foreleg[3] with { X = build.Foreleg[3].X * x });
            yield return (Rig[$"Bip01 {side} Foot"], build.Hindleg[3] with { X = build.Hindleg[3].X * x });
        }
    }
}
