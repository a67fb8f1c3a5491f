/*
 * Builds the hawk's skeleton, skin and motions and hands them to a ModelKit. Write sets up the rig
 * first, since the sculpted patches are tied to its bones by name; it then gives the animated
 * model and the painted bird to the kit under the same model name. Feathers and Barred colour the
 * skin spot by spot. Motions makes hovering, flying and striking out of the one wing beat in Flap,
 * which differs only in phase, reach and lean.
 */
using System.Numerics;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Names.Motions;

namespace ZyrMobile.Practice.Art;

/// <summary>The hunters' hawk, who hovers over her owner.</summary>
public static class Hawk
{
    /// <summary>
    /// Half places both the joint of the wing tip and the third ring of the wing, so skin and bone
    /// bend at the same spot when it changes.
    /// </summary>
    const float Shoulder = 1.9f, Half = 2.3f, Span = 4.4f;

    /// <summary>She flies so far below her place, which is right behind her owner's name.</summary>
    const float BelowTheName = 3.2f;

    static readonly Vector3 back = Brush.Rgb(0x6B4A30), breast = Brush.Rgb(0xE4D3B4), dark = Brush.Rgb(0x2E241E), bill = Brush.Rgb(0xE0B040);

    public static void Write(ModelKit kit)
    {
        var rig = new Rig();
        rig.Add("Body", null, new(0, 1.7f, 0));
        rig.Add("Head", "Body", new(0, 2.3f, -1.1f));
        rig.Add("Tail", "Body", new(0, 1.5f, 1.1f));
        // X is 1 or -1 and mirrors each place: the joints of the tips come to 2.3 and -2.3.
        foreach (var (side, x) in Sides)
        {
            rig.Add($"{side} Wing", "Body", new(x * 0.4f, Shoulder, -0.2f), Vector3.UnitX * x);
            rig.Add($"{side} Tip", $"{side} Wing", new(x * Half, Shoulder, -0.1f), Vector3.UnitX * x);
        }
        // Comes after the last bone, because the names are read from the rig here.
        var bird = new Sculpture("feathers") { BoneNames = rig.Names, Density = 40, IsThinned = true };
        Add(Shape.Loft(
            [Ring.Round(0, 2.35f, -1.2f, 0.01f), new(new(0, 2.1f, -0.9f), 0.45f, 0.45f), new(new(0, 1.8f, -0.2f), 0.68f, 0.62f), new(new(0, 1.6f, 0.6f), 0.5f, 0.42f), Ring.Round(0, 1.5f, 1.3f, 0.01f)],
            Vector3.UnitY, 14, 12), "Body", Feathers);
        // The eye is measured in Y and Z alone, so this one test darkens a spot on both sides of
        // the head.
        Add(Shape.Ball(new(0, 2.45f, -1.25f), new(0.4f, 0.42f, 0.46f)), "Head", (in Spot spot) =>
            Vector2.Distance(new(spot.Place.Y, spot.Place.Z), new(2.55f, -1.42f)) < 0.1f ? dark : Feathers(spot));
        Add(Shape.Loft([Ring.Round(0, 2.45f, -1.55f, 0.16f), Ring.Round(0, 2.4f, -1.85f, 0.1f), Ring.Round(0, 2.2f, -1.95f, 0.01f)], Vector3.UnitY, 6, 4), "Head", static (in Spot _) => bill);
        Add(Shape.Loft([new(new(0, 1.55f, 0.9f), 0.3f, 0.12f), new(new(0, 1.45f, 2), 0.6f, 0.06f), new(new(0, 1.4f, 2.7f), 0.7f, 0.04f), new(new(0, 1.4f, 2.75f), 0.01f, 0.01f)], Vector3.UnitY, 10, 8), "Tail", Barred);
        foreach (var (side, x) in Sides)
        {
            // The wing hangs on a chain of three bones, where the patches of Add follow a single
            // one.
            var pull = rig.Chain(0.6f, "Body", $"{side} Wing", $"{side} Tip");
            bird.Add("body", Shape.Loft(
                [
                    new(new(x * 0.3f, Shoulder, 0), 0.75f, 0.16f), new(new(x * 1.3f, Shoulder, 0.15f), 0.95f, 0.1f), new(new(x * Half, Shoulder, 0.1f), 0.95f, 0.07f),
                    new(new(x * 3.5f, Shoulder, 0.35f), 0.62f, 0.05f), new(new(x * Span, Shoulder, 0.7f), 0.02f, 0.02f),
                ], Vector3.UnitY, 12, 14).Pulled(pull).Painted(Barred));
        }
        var model = new BsrResource();
        kit.Animate(Names.Models.Hawk, model, rig, Motions(rig));
        kit.Painted(Names.Models.Hawk, bird, model);

        void Add(Patch patch, string bone, Paint paint) => bird.Add("body", patch.Pulled(rig[bone]).Painted(paint));
    }

    static readonly (string Side, float X)[] Sides = [("L", 1), ("R", -1)];

    static Vector3 Feathers(in Spot spot)
    {
        // Goes by the way the surface faces: the pale breast below a normal Y of -0.3, the brown
        // back above 0.2, a blend between them.
        var color = Brush.Mix(breast, back, Brush.Smooth(-0.3f, 0.2f, spot.Normal.Y));
        return Dye.Fur(spot, color * 0.85f, color * 1.12f, Vector3.UnitZ);
    }

    /// <summary>
    /// Bars repeat about every 1.26 units along Z, which is Tau / 5. The absolute X gives both
    /// wings the same pattern.
    /// </summary>
    static Vector3 Barred(in Spot spot) =>
        Brush.Mix(Feathers(spot), dark, 0.55f * Brush.Smooth(0.55f, 0.9f, MathF.Sin(spot.Place.Z * 5 + MathF.Abs(spot.Place.X) * 2)));

    static IEnumerable<Motion> Motions(Rig rig)
    {
        yield return new(Stand, "hover", 700, true, t => Flap(rig, t, 28, -18));
        yield return new(Run, "fly", 420, true, t => Flap(rig, t, 36, 6));
        // Flap's second argument is the phase of the beat, not the time of the key. At 0.3 phase
        // 0.25 gives a beat of 1 with her leaning 46 degrees back; at 0.5 phase 0.75 gives -1 with
        // her leaning 44 forward, just when the hit falls.
        yield return new(Attack1, "strike", 900, false, Motion.Through(
            (0, Flap(rig, 0, 30, -20)), (0.3f, Flap(rig, 0.25f, 52, -46)), (0.5f, Flap(rig, 0.75f, 30, 44)), (1, Flap(rig, 0, 30, -20)))) { Events = [(0.5f, Motion.Hit, 0)] };
    }

    /// <param name="reach">Degrees that the wings rise and sink.</param>
    /// <param name="lean">Degrees, forward when positive.</param>
    static Pose Flap(Rig rig, float t, float reach, float lean)
    {
        // Both are whole sine waves, so t = 1 meets t = 0 and a loop closes without a jump. The
        // tips run 0.12 of a beat late.
        var (beat, follow) = (MathF.Sin(t * MathF.Tau), MathF.Sin((t - 0.12f) * MathF.Tau));
        var pose = new Pose(rig) { Shift = new(0, -BelowTheName - 0.18f * beat, 0) };
        // The head hangs on the body and takes back 0.8 of its lean: at 44 degrees it keeps only
        // 8.8.
        pose.Turn("Body", lean).Turn("Head", -lean * 0.8f).Turn("Tail", 6 * beat);
        foreach (var (side, x) in Sides)
            pose.Turn($"{side} Wing", roll: -x * reach * beat).Turn($"{side} Tip", roll: -x * reach * 0.6f * follow);
        return pose;
    }
}
