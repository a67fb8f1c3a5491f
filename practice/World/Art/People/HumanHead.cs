/*
 * Makes the patches of a head: face, ears, hair and beard. Make samples the Skull rings, lets Face
 * push the points into features, and chooses hair by style; locks, braid and bun are separate
 * shapes. Nearly everything is modelled in the measures of a man's head and brought to the person
 * by Placed, which also binds it to the head bone; the braid alone does this itself. Skin paints
 * eyes, brows and mouth by position, and needs Unplaced to get back to those measures. Shape and
 * paint share the height constants, so that painted features sit on the modelled ones.
 */
using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>Heads: the skull, a painted face, ears, and hair cut to the person.</summary>
public sealed class HumanHead(HumanShape shape)
{
    /// <summary>
    /// NeckY is the height of the head bone in HumanBuild.Rig. Sizes change around it, so the head
    /// stays on the neck joint.
    /// </summary>
    const float NeckY = 15.6f, Size = 1.12f;
    const float EyeY = 16.66f, MouthY = 16.02f, BrowY = 16.97f;

    readonly HumanBuild build = shape.Build;

    /// <summary>
    /// Rings from chin to crown, in rising order. The last one is almost a point and closes the
    /// skull. The heights sampled below stay between the first and last ring.
    /// </summary>
    static readonly Ring[] Skull =
    [
        Level(15.42f, -0.42f, 0.12f, 0.2f, 0.2f), Level(15.5f, -0.4f, 0.36f, 0.4f, 0.42f), Level(15.68f, -0.25f, 0.58f, 0.64f, 0.66f),
        Level(15.98f, -0.08f, 0.78f, 0.84f, 0.84f), Level(16.35f, 0, 0.92f, 0.93f, 0.98f), Level(16.75f, 0.04f, 0.98f, 0.94f, 1.08f),
        Level(17.15f, 0.06f, 0.99f, 0.96f, 1.13f), Level(17.55f, 0.08f, 0.88f, 0.84f, 1.02f), Level(17.85f, 0.1f, 0.62f, 0.58f, 0.72f),
        Level(18.0f, 0.1f, 0.3f, 0.28f, 0.34f), Level(18.04f, 0.1f, 0.02f, 0.02f, 0.02f),
    ];

    static Ring Level(float y, float z, float width, float front, float back) => new(new(0, y, z), width, front, back, 2.15f);

    /// <summary>
    /// An iterator: nothing is built until the caller walks through it, and every walk builds new
    /// patches.
    /// </summary>
    public IEnumerable<Patch> Make()
    {
        // Shape first, then place: Face works in the measures of a man's head, so it has to run
        // before Placed.
        var face = Placed(Patch.Of(29, 23, (u, v) => Face(HumanShape.OnRings(Skull, u, Brush.Mix(15.42f, 18.03f, v), 0.55f))));
        face.Shadow = 0.5f;
        yield return face.Painted(Skin, 2.1f);
        // Long hair covers the ears.
        foreach (var x in build.Woman ? [] : new[] { 1f, -1f })
            yield return Placed(Shape.Ball(new(x * 0.99f, 16.58f, 0.12f), new(0.13f, 0.3f, 0.2f), 8, 6)
                .Moved(p => p with { Z = p.Z + (p.Y - 16.58f) * 0.25f }))
                .Painted((in Spot spot) => build.Skin * new Vector3(1, 0.9f, 0.88f), 0.7f);
        // Short falls into the last case. The ears depend on Woman and not on the style, so a man
        // with long hair would keep his.
        var hair = build.Style switch
        {
            HairStyle.Bob => LongHair(),
            HairStyle.Braid => LongHair().Append(Braid()),
            HairStyle.Bun => LongHair().Append(Bun()),
            HairStyle.Fringe => [Fringe()],
            _ => ShortHair(),
        };
        foreach (var patch in build.Beard ? hair.Concat(Beard()) : hair)
            yield return patch;
    }

    /// <summary>From the measures of a man's head to the person's own place and size.</summary>
    Patch Placed(Patch patch) => patch
        .Moved(p => (new Vector3(p.X, p.Y - NeckY, p.Z) * Size * (build.Woman ? new Vector3(0.95f, 0.98f, 0.97f) : Vector3.One) + new Vector3(0, NeckY, 0)) * shape.Scale)
        .Pulled(shape.Rig["Bip01 Head"]);

    /// <summary>
    /// Undoes the move in Placed, step by step in reverse, and has to be changed with it. On a
    /// woman the eye height 16.66 becomes 16.763 before Scale, and this turns it back to 16.66.
    /// </summary>
    Vector3 Unplaced(Vector3 p)
    {
        var q = (p / shape.Scale - new Vector3(0, NeckY, 0)) / Size / (build.Woman ? new Vector3(0.95f, 0.98f, 0.97f) : Vector3.One);
        return q + new Vector3(0, NeckY, 0);
    }

    /// <summary>Nose, eye sockets, lips and chin.</summary>
    Vector3 Face(Vector3 p)
    {
        // Sides and back stay as the rings give them; features are formed on the front, which
        // looks towards negative Z.
        if (p.Z > -0.3f)
            return p;
        var x = Math.Abs(p.X);
        // The nose grows from nothing at 16.95 to its full depth at 16.32, and ends between 16.27
        // and 16.06.
        var bridge = Brush.Smooth(16.95f, 16.32f, p.Y) * Brush.Smooth(16.06f, 16.27f, p.Y);
        var nose = MathF.Exp(-x * x / 0.022f) * bridge * (build.Woman ? 0.25f : 0.33f);
        var socket = Bump(x - 0.38f, 0.2f) * Bump(p.Y - EyeY, 0.15f) * 0.09f;
        var brow = Bump(x - 0.34f, 0.32f) * Bump(p.Y - BrowY + 0.03f, 0.1f) * (build.Woman ? 0.02f : 0.06f);
        var lips = Bump(x, 0.22f) * Bump(p.Y - MouthY, 0.1f) * 0.06f;
        var chin = Bump(x, 0.28f) * Bump(p.Y - 15.68f, 0.14f) * (build.Woman ? 0.03f : 0.1f);
        var jaw = build.Woman ? 1 - 0.1f * Brush.Smooth(16.3f, 15.7f, p.Y) : 1;
        // Subtracting from Z pushes outwards, so nose, brow, lips and chin come forward and the
        // eye sockets sink in.
        return new(p.X * jaw, p.Y, p.Z - nose + socket - brow - lips - chin);
    }

    /// <summary>
    /// A soft hill: 1 at x = 0, about 0.37 at one width to either side, and close to 0 at two
    /// widths.
    /// </summary>
    static float Bump(float x, float width) => MathF.Exp(-x * x / (width * width));

    /// <summary>
    /// Paints the face in layers from the ground tone to the mouth, each over the last. It works
    /// with the absolute X, so both halves come out alike.
    /// </summary>
    Vector3 Skin(in Spot spot)
    {
        var p = Unplaced(spot.Place);
        float x = Math.Abs(p.X), y = p.Y;
        var color = build.Skin * (0.96f + 0.08f * Brush.Clouds(p * 2));
        // Warm where blood runs close: cheeks, nose, ears, lips.
        var warm = Bump(x - 0.55f, 0.24f) * Bump(y - 16.32f, 0.2f) + 0.6f * Bump(x, 0.16f) * Bump(y - 16.25f, 0.14f);
        color *= Vector3.Lerp(Vector3.One, new(1.04f, 0.82f, 0.78f), Math.Min(1, warm) * 0.8f);
        // Beard shadow, eyes, brows and mouth belong to the front alone. Without this they would
        // appear again on the back of the head.
        if (p.Z > -0.2f)
            return color;
        if (!build.Woman)
            // A shaved beard.
            color = Brush.Mix(color, build.Hair * 0.9f, 0.2f * Brush.Smooth(16.28f, 15.95f, y + x * 0.1f) * Brush.Smooth(0.1f, 0.25f, x + Math.Abs(y - MouthY)));
        // No light falls below the nose: without this it looked unwashed from afar.
        color *= 1 + 0.45f * Bump(x, 0.16f) * Bump(y - 16.18f, 0.07f);

        // For negative X the nose lies towards positive X, hence 1. Eye needs the sign because x
        // has lost it.
        color = Eye(color, p.X < 0 ? 1 : -1, x, y);
        // Distance from an arched line that is highest at x = 0.42, with 16.99, and falls to about
        // 16.94 at 0.78, where the thickness below reaches 0.
        var brow = y - BrowY - 0.05f * MathF.Cos((x - 0.42f) * 4.4f) + 0.03f;
        var thick = (build.Woman ? 0.032f : 0.05f) * Brush.Smooth(0.78f, 0.45f, x);
        color = Brush.Mix(color, build.Hair * 0.7f, 0.9f * Brush.Band(brow, 0, thick, 0.02f) * Brush.Band(x, 0.42f, 0.26f, 0.04f));

        // A mouth that is about to smile.
        var curve = MouthY + x * x * 0.5f;
        var lips = build.Woman ? new Vector3(0.78f, 0.36f, 0.34f) : build.Skin * new Vector3(0.86f, 0.66f, 0.62f);
        color = Brush.Mix(color, lips, 0.85f * Brush.Band(y, curve, build.Woman ? 0.075f : 0.06f, 0.025f) * Brush.Band(x, 0, 0.21f, 0.05f));
        // The dark line between the lips uses the same curve as the lips, so the two cannot drift
        // apart. It is slightly wider, which marks the corners.
        return Brush.Mix(color, lips * 0.42f, 0.85f * Brush.Band(y, curve, 0.013f, 0.014f) * Brush.Band(x, 0, 0.23f, 0.03f));
    }

    /// <param name="inner">Which way the nose lies from the eye.</param>
    Vector3 Eye(Vector3 color, int inner, float x, float y)
    {
        // Measured in half widths and half heights of the eye, so the edge of the lids lies where
        // opening is 1.
        float dx = (x - 0.38f) / (build.Woman ? 0.195f : 0.18f), dy = (y - EyeY) / (build.Woman ? 0.135f : 0.11f);
        // The lower lid is flatter than the upper one.
        var opening = dx * dx + (dy < 0 ? dy * dy * 1.5f : dy * dy);
        color *= 1 - 0.16f * Brush.Smooth(2.6f, 1, opening);
        // The mask of the open eye. Iris, pupil and glint are multiplied by it, so the lids cut
        // them off.
        var white = Brush.Smooth(1.08f, 0.9f, opening);
        color = Brush.Mix(color, new(0.95f, 0.94f, 0.92f), white);
        float ix = x - 0.37f, iy = (y - EyeY - 0.005f), iris = MathF.Sqrt(ix * ix + iy * iy) / (build.Woman ? 0.105f : 0.095f);
        // Lighter towards the bottom: the factor is 1.15 in the middle and 1.325 at 0.05 below it.
        color = Brush.Mix(color, build.Eyes * (1.15f - iy * 3.5f), white * Brush.Smooth(1.06f, 0.92f, iris));
        color = Brush.Mix(color, build.Eyes * 0.35f, white * Brush.Band(iris, 0.97f, 0.08f, 0.08f));
        color = Brush.Mix(color, new(0.05f, 0.04f, 0.05f), white * Brush.Smooth(0.56f, 0.42f, iris));
        // Both eyes catch the same light.
        var glint = new Vector2(ix * inner - 0.035f, iy - 0.04f).Length();
        // The sign in the glint undoes the mirroring. It sits at X -0.405 in one eye and 0.335 in
        // the other, both 0.035 from the middle of the iris towards negative X.
        color = Brush.Mix(color, Vector3.One, white * Brush.Smooth(0.035f, 0.02f, glint));
        // Follows the outline of the eye, but strongly just on the upper half. The term with dx
        // draws it a little further down at the outer corner.
        var lid = Brush.Band(opening, 1.06f, 0.14f, 0.08f) * Brush.Smooth(-0.15f, 0.25f, dy + Math.Max(0, dx) * 0.35f);
        return Brush.Mix(color, new(0.16f, 0.09f, 0.07f), lid * (build.Woman ? 0.97f : 0.8f));
    }

    /// <summary>
    /// Coarse locks and fine strands both vary quickly across and slowly along V, which makes them
    /// look drawn out. The shine is the value of V where the light band lies.
    /// </summary>
    Vector3 Strands(in Spot spot, float across, float shine)
    {
        var lock_ = Brush.Clouds(new(across * 9, spot.V * 1.2f, 3), 2);
        var strand = Brush.Noise(new(across * 46, spot.V * 2.5f, 7));
        var light = Bump(spot.V - shine, 0.13f) * 0.38f;
        return build.Hair * (0.62f + lock_ * 0.62f + (strand - 0.5f) * 0.3f + light);
    }

    /// <summary>Hair that lies on the skull from the crown down to its edge.</summary>
    /// <param name="edge">Height of the edge, by the angle from the back (0) over a side (0.25) to the front (0.5).</param>
    Patch Cap(Func<float, float> edge, float thick) => Placed(Patch.Of(29, 10, (u, v) =>
        {
            // Folds U so that both sides get the same edge: 0.75 becomes 0.25.
            var angle = u <= 0.5f ? u : 1 - u;
            var y = Brush.Mix(edge(angle), 18.035f, MathF.Pow(v, 0.8f));
            var on = HumanShape.OnRings(Skull, u, y);
            var middle = new Vector3(0, 16.9f, 0.1f);
            // Tufts fade towards the crown, where the columns run together and differing heights
            // would show as spikes.
            var tuft = Brush.Mix(0.75f + 0.5f * Brush.Tiling(u, v, 12, 3), 1, v * v);
            // The edge sinks into the skin.
            var lift = thick * Brush.Smooth(-0.12f, 0.3f, v) * tuft + 0.02f - 0.06f * (1 - Brush.Smooth(0, 0.1f, v));
            return on + Vector3.Normalize(on - middle) * lift;
        })).Painted((in Spot spot) => Strands(spot, spot.U, 0.62f), 1.1f);

    IEnumerable<Patch> ShortHair()
    {
        // The edge lies at 15.9 at the back and climbs to 17.35 over the forehead. Above the ears,
        // at 0.25, it is about 16.46.
        yield return Cap(a => Steps(a, (0, 15.9f), (0.1f, 15.95f), (0.2f, 16.35f), (0.27f, 16.5f), (0.33f, 16.75f), (0.4f, 17.28f), (0.5f, 17.35f)), 0.2f);
        // A forelock swept to one side.
        foreach (var (x, tilt, length) in new[] { (-0.5f, -0.32f, 0.75f), (-0.2f, -0.42f, 0.8f), (0.14f, -0.4f, 0.72f), (0.42f, -0.2f, 0.62f), (0.66f, 0.15f, 0.6f) })
            yield return Lock(new(x + 0.1f, 17.78f, -0.55f), new(x, 17.85f, -1.15f), new(x + tilt, 17.6f - length * 0.6f, -1.06f), 0.33f);
    }

    IEnumerable<Patch> LongHair()
    {
        // At the side, 0.25, this edge is down at 16.1, below the ears, which span 16.28 to 16.88.
        yield return Cap(a => Steps(a, (0, 15.65f), (0.12f, 15.7f), (0.22f, 15.95f), (0.3f, 16.35f), (0.36f, 16.85f), (0.42f, 17.25f), (0.5f, 17.5f)), 0.22f);
        foreach (var x in new[] { 1f, -1f })
        {
            // Bangs parted in the middle, and a lock before each ear.
            yield return Lock(new(x * 0.1f, 17.75f, -0.7f), new(x * 0.5f, 17.55f, -1.14f), new(x * 0.92f, 16.85f, -0.72f), 0.27f);
            yield return Lock(new(x * 0.85f, 17.2f, -0.5f), new(x * 1.1f, 16.4f, -0.66f), new(x * 0.86f, 15.55f, -0.6f), 0.25f);
        }
    }

    /// <summary>Down the back, held by a ribbon.</summary>
    Patch Braid()
    {
        Ring[] braid = [.. Enumerable.Range(0, 25).Select(i =>
        {
            var t = i / 24f;
            var knot = 0.8f + 0.22f * MathF.Abs(MathF.Sin(t * 20));
            // The first and last rings shrink to a tenth and so close the ends. Between them the
            // braid thins out to 0.55 of its width.
            var radius = 0.36f * knot * (1 - 0.45f * t) * (i is 0 or 24 ? 0.1f : 1);
            return Ring.Round(new(0, 16.7f - t * 4.6f, 1.12f + 0.32f * MathF.Sin(t * 3) - 0.15f * t), radius);
        })];
        // The braid does not go through Placed, since it hangs on two bones: above 15.8 it follows
        // the head, below 13.2 the back, and between them it blends.
        var head = shape.Rig["Bip01 Head"];
        var back = shape.Rig["Bip01 Spine1"];
        return Shape.Loft(braid, Vector3.UnitZ, 8, 36).Moved(p => p * shape.Scale)
            .Painted((in Spot spot) =>
            {
                var ribbon = Brush.Band(spot.V, 0.9f, 0.022f, 0.006f);
                var cross = MathF.Abs(MathF.Sin(spot.V * 20 + MathF.Sin(spot.U * MathF.Tau) * 1.1f));
                return Brush.Mix(Strands(spot, spot.U, 0.2f) * (0.62f + 0.5f * cross), Dye.Teal * 1.2f, ribbon);
            }, 1.1f)
            .Pulled(p => new(head, back, Brush.Smooth(13.2f, 15.8f, p.Y / shape.Scale)));
    }

    /// <summary>
    /// The middle of the ball lies about on the back of the skull, so half of it is sunk in and no
    /// gap shows.
    /// </summary>
    Patch Bun() => Placed(Shape.Ball(new(0, 17.35f, 1.15f), new(0.5f, 0.46f, 0.42f), 12, 8))
        .Painted((in Spot spot) => Strands(spot, spot.U + spot.V, 0.7f), 1.1f);

    Patch Fringe() => Placed(Patch.Of(21, 7, (u, v) =>
    {
        // From temple to temple around the back.
        var around = (u - 0.5f) * 0.62f;
        // Around runs from -0.31 to 0.31 with 0 at the back; negative values are wrapped by adding
        // 1, so -0.31 is read as 0.69.
        var y = Brush.Mix(15.85f + 0.35f * MathF.Abs(u - 0.5f), 17.05f, v);
        var on = HumanShape.OnRings(Skull, around < 0 ? around + 1 : around, y);
        // Both factors fall to 0 at the borders, which leaves a lift of -0.03: the rim ends under
        // the skin on all four sides.
        var lift = 0.2f * MathF.Sin(Math.Clamp(v * 1.06f - 0.03f, 0, 1) * MathF.PI) * Brush.Smooth(0, 0.1f, Math.Min(u, 1 - u)) - 0.03f;
        return on + Vector3.Normalize(on - new Vector3(0, 16.5f, 0.1f)) * lift;
    })).Painted((in Spot spot) => Strands(spot, spot.U * 0.7f, 0.5f), 1.1f);

    /// <summary>A full beard with a moustache.</summary>
    IEnumerable<Patch> Beard()
    {
        yield return Placed(Patch.Of(19, 10, (u, v) =>
        {
            // From ear to ear around the chin, hanging a little.
            var around = 0.5f + (u - 0.5f) * 0.56f;
            // 0 at the chin and 1 at the ears. It raises the beard from 15.44 to 15.93 at the
            // chin, to 15.84 to 16.48 at the ears.
            var side = MathF.Abs(u - 0.5f) * 2;
            var y = Brush.Mix(15.44f + 0.4f * side, 15.93f + 0.55f * side * side, v);
            // The skull is read no lower than 15.5, where it still has some width; the real height
            // is put back below. There the lower edge at the chin hangs down to 15.02.
            var on = HumanShape.OnRings(Skull, around, Math.Max(15.5f, y), 0);
            var full = MathF.Sin(Math.Clamp(v * 1.05f - 0.02f, 0, 1) * MathF.PI) * Brush.Smooth(1, 0.75f, side);
            return on with { Y = y - 0.42f * (1 - v) * (1 - side) } + Vector3.Normalize(new Vector3(on.X, -0.25f, on.Z)) * (0.3f * full - 0.02f);
        })).Painted((in Spot spot) => Strands(spot, spot.U, 0.6f), 1.1f);
        foreach (var x in new[] { 1f, -1f })
            yield return Lock(new(x * 0.02f, 16.16f, -1.02f), new(x * 0.3f, 16.18f, -1.08f), new(x * 0.5f, 15.78f, -0.86f), 0.15f);
    }

    /// <summary>A flat, pointed lock of hair from its root over its bend to its tip.</summary>
    Patch Lock(Vector3 root, Vector3 bend, Vector3 tip, float width)
    {
        var rings = Enumerable.Range(0, 8).Select(i =>
        {
            var t = i / 7f;
            // A curve drawn towards bend without reaching it: halfway it is a quarter root, half
            // bend and a quarter tip.
            var place = Vector3.Lerp(Vector3.Lerp(root, bend, t), Vector3.Lerp(bend, tip, t), t);
            // About 0.79 of the width at the root, full near t = 0.3, and 0.04 at the tip. The
            // lower limits on the next line keep the rings from closing to nothing.
            var size = width * MathF.Sin((0.25f + 0.75f * t) * MathF.PI * 0.93f + 0.18f);
            return new Ring(place, Math.Max(0.01f, size), Math.Max(0.008f, size * 0.45f));
        }).ToArray();
        // Points away from the head's upright axis. The bend must not lie on that axis, as a
        // vector of length 0 has no direction.
        var outward = Vector3.Normalize(new Vector3(bend.X, 0, bend.Z));
        // Adding root.X shifts the pattern, so locks with different roots do not show the same
        // strands.
        return Placed(Shape.Loft(rings, outward, 7, 8)).Painted((in Spot spot) => Strands(spot, spot.U * 0.4f + root.X, 0.35f), 1.1f);
    }

    /// <summary>
    /// Straight lines between the points, which must be at least two and rise in X. For ShortHair
    /// an angle of 0.3 lies halfway from 16.5 to 16.75 and gives 16.625. An x beyond the last point
    /// would find no index and land in the first stretch; the angles from Cap end at 0.5, like both
    /// lists.
    /// </summary>
    static float Steps(float x, params (float X, float Y)[] points)
    {
        var i = Math.Clamp(Array.FindIndex(points, point => point.X >= x), 1, points.Length - 1);
        var (a, b) = (points[i - 1], points[i]);
        return Brush.Mix(a.Y, b.Y, Math.Clamp((x - a.X) / (b.X - a.X), 0, 1));
    }
}
