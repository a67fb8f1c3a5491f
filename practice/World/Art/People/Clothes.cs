/*
 * Builds the painted surface pieces of a person's body and clothes from patches cut around a
 * HumanShape, and adds them to a Sculpture under a mesh name. Garment methods ask the shape for
 * trunk, arm and leg patches of a given thickness and colour them with small functions of place, U
 * and V; Skirt, Shirt, Belt, Box and Front are parts that several garments share. Heights are
 * written in the measures of the unscaled figure, so painters divide Place by Scale before they
 * compare. Layers are kept apart by thickness: what is worn on top needs the larger number.
 */
using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>Clothes cut to a person's measures.</summary>
public sealed class Clothes(HumanShape shape)
{
    HumanBuild Build => shape.Build;
    float Scale => shape.Scale;

    /// <summary>What is worn under everything, and what shows of the body itself.</summary>
    public void Underclothes(Sculpture body)
    {
        // The method group is turned into one Paint here and used for arms and legs, so the bare
        // pieces share the same colouring.
        Paint skin = Skin;
        Head(body, "head");
        Hands(body, "hands");

        var linen = Build.Woman ? Brush.Rgb(0xE9DCC8) : Dye.Linen;
        body.Add("torso", shape.Trunk(9.3f, 14.85f, 0.07f).Painted((in Spot spot) =>
        {
            // Back to unscaled measures, so that the heights below mean the same on a tall and a
            // short person.
            var y = spot.Place.Y / Scale;
            // The front of the body looks towards negative Z, so the last factor keeps this seam
            // off the back.
            var seam = Brush.Band(spot.Place.X / Scale, 0, 0.045f, 0.02f) * Brush.Smooth(12.8f, 13, y) * (spot.Place.Z < 0 ? 1 : 0);
            return Dye.Cloth(spot, linen) * (1 - 0.35f * seam) * (1 - 0.2f * Brush.Band(y, 14.72f, 0.05f));
        }));
        // Cloth and skin overlap so that no gap opens between them: linen covers the arm from 0 to
        // 0.52 while the skin starts at 0.42, and on the leg linen ends at 0.62 while skin starts
        // at 0.5. The foot mesh likewise begins at 0.78, inside the shin that ends at 0.85.
        foreach (var side in Rig.Sides)
        {
            body.Add("torso", shape.Arm(side, 0, 0.52f, 0.09f, 0.12f).Painted((in Spot spot) =>
                Dye.Cloth(spot, linen) * (1 - 0.25f * Brush.Band(spot.V, 0.93f, 0.03f, 0.015f)), 0.8f));
            body.Add("torso", shape.Arm(side, 0.42f, 1, 0).Painted(skin, 0.7f));
            body.Add("legs", shape.Leg(side, 0, 0.62f, 0.08f, 0.1f).Painted((in Spot spot) =>
                Dye.Cloth(spot, linen * new Vector3(0.86f, 0.82f, 0.76f)) * (1 - 0.25f * Brush.Band(spot.V, 0.94f, 0.025f, 0.015f)), 0.8f));
            body.Add("legs", shape.Leg(side, 0.5f, 0.85f, 0).Painted(skin, 0.7f));
            body.Add("feet", shape.Leg(side, 0.78f, 1, 0, rows: 4).Painted(skin, 0.7f));
            body.Add("feet", shape.Foot(side, 0).Painted(Toes, 0.9f));
        }
        // Shares the darker linen tint with the upper legs, so that both read as one garment. Its
        // top at 10.3 reaches above the lower end of the torso piece at 9.3.
        body.Add("legs", shape.Trunk(8.4f, 10.3f, 0.05f, rows: 5).Painted((in Spot spot) =>
            Dye.Cloth(spot, linen * new Vector3(0.86f, 0.82f, 0.76f)) * (1 - 0.3f * Brush.Band(spot.Place.Y / Scale, 10.1f, 0.06f))));
    }

    /// <summary>
    /// The patches from HumanHead arrive painted and bound to the head bone, so they are added as
    /// they are. The neck reaches up to 15.85, past the bottom of the skull at 15.42, which closes
    /// the throat.
    /// </summary>
    public void Head(Sculpture body, string mesh)
    {
        foreach (var patch in new HumanHead(shape).Make())
            body.Add(mesh, patch);
        body.Add(mesh, shape.Trunk(14.5f, 15.85f, 0, 14, 4).Painted(Skin, 0.8f));
    }

    /// <summary>
    /// A hand consists of several patches; all of them go into the same mesh and get the same
    /// paint.
    /// </summary>
    public void Hands(Sculpture body, string mesh)
    {
        foreach (var side in Rig.Sides)
            foreach (var hand in shape.Hand(side, 0))
                body.Add(mesh, hand.Painted(Fingers, 0.9f));
    }

    /// <summary>A leather jerkin over a shirt with wide sleeves, with belt and skirt.</summary>
    public void Jerkin(Sculpture item, string mesh, Vector3 color, Vector3 trim, float length = 7.7f)
    {
        // The vest ends at 14.55 and the shirt below starts at 14.4, so the collar comes out from
        // under the leather without a gap.
        item.Add(mesh, shape.Trunk(9.9f, 14.55f, 0.17f, 24, 14).Painted((in Spot spot) => Vest(spot, color, trim)));
        // The skirt starts at 10.35, above the vest's lower end at 9.9, and lies outside it with
        // 0.25 against 0.17. The belt, 0.33 thick and centred on 10.35, hides the joint.
        item.Add(mesh, Skirt(10.35f, length, 0.25f, Build.Woman ? 0.95f : 0.5f).Painted((in Spot spot) =>
        {
            // V runs from the hem (0) to the waist (1) in Skirt, so this trim lies just above the
            // hem.
            var edge = Brush.Band(spot.V, 0.045f, 0.035f, 0.012f);
            // Eleven whole waves, the same number as the folds in Skirt, so that the shade closes
            // where U 1 meets U 0. The factor runs from 0.7 to 1.
            var pleat = 0.85f + 0.15f * MathF.Cos(spot.U * MathF.Tau * 11);
            return Brush.Mix(Dye.Cloth(spot, color * 0.94f) * pleat, trim, edge);
        }));
        Belt(item, mesh, 10.35f, 0.33f);
        Shirt(item, mesh, Dye.Linen, 0.8f, under: 14.4f);
        foreach (var side in Rig.Sides)
        {
            // A shoulder piece, laced to the jerkin.
            item.Add(mesh, shape.Arm(side, 0.06f, 0.3f, 0.24f, 0.08f, 14, 5).Painted((in Spot spot) =>
                Brush.Mix(Dye.Hide(spot, color * 0.9f), trim, Brush.Band(spot.V, 0.88f, 0.06f, 0.02f))));
            // The bracer starts at 0.74 and so covers the end of the shirt sleeve at 0.8, where
            // Shirt adds no bare arm.
            item.Add(mesh, shape.Arm(side, 0.74f, 1.02f, 0.1f, 0.02f, 12, 6).Painted((in Spot spot) =>
            {
                var lacing = Brush.Band(spot.U, 0.5f, 0.1f, 0.02f) * Brush.Band(MathF.Abs(MathF.Sin(spot.V * 13)), 1, 0.3f, 0.1f);
                return Brush.Mix(Dye.Hide(spot, Dye.Leather), Dye.Linen * 0.8f, lacing);
            }));
        }
    }

    /// <summary>A shirt of iron rings under steel shoulders.</summary>
    public void Mail(Sculpture item, string mesh)
    {
        // One paint for trunk, skirt and sleeves. It depends on the place in unscaled measures and
        // not on U and V, so the rings keep their size whatever the shape of the piece.
        Paint rings = (in Spot spot) =>
        {
            var p = spot.Place / Scale;
            var ring = MathF.Abs(MathF.Sin(p.Y * 10) * MathF.Sin((p.X + p.Z) * 10));
            return Dye.Metal(spot, Dye.Iron) * (0.6f + 0.5f * ring);
        };
        item.Add(mesh, shape.Trunk(9.9f, 14.75f, 0.19f, 24, 14).Painted(rings));
        item.Add(mesh, Skirt(10.35f, 6.9f, 0.25f, Build.Woman ? 0.95f : 0.5f).Painted(rings));
        Belt(item, mesh, 10.35f, 0.35f);
        // Leather shows at the neck and on the forearm between the mail sleeve, which ends at
        // 0.56, and the steel cuff, which starts at 0.72. The shirt sleeve of 0.8 spans that gap.
        Shirt(item, mesh, Dye.Leather, 0.8f, under: 14.4f);
        foreach (var side in Rig.Sides)
        {
            item.Add(mesh, shape.Arm(side, 0.04f, 0.56f, 0.22f, 0.2f, 14, 8).Painted(rings));
            // At 0.34 the shoulder plate stands outside the mail sleeve of 0.22 that it covers.
            item.Add(mesh, shape.Arm(side, 0.02f, 0.3f, 0.34f, 0.14f, 14, 5).Painted((in Spot spot) =>
                Brush.Mix(Dye.Metal(spot, Dye.Iron * 1.1f), Dye.Brass, Brush.Band(spot.V, 0.9f, 0.06f, 0.02f))));
            item.Add(mesh, shape.Arm(side, 0.72f, 1.02f, 0.13f, 0.05f, 12, 6).Painted((in Spot spot) => Dye.Metal(spot, Dye.Iron * 1.1f)));
        }
    }

    /// <summary>A long robe with wide sleeves, open at the neck, with trimmed edges.</summary>
    public void Robe(Sculpture item, string mesh, Vector3 color, Vector3 trim)
    {
        item.Add(mesh, shape.Trunk(9.9f, 15.1f, 0.17f, 24, 16).Painted((in Spot spot) =>
        {
            // The trimmed edge below moves sideways with height: X is -0.3 at 10.6 and 0.42 at
            // 15.1, which makes the slanting overlap. At the back, where Z is not negative, it is
            // left out.
            var p = spot.Place / Scale;
            // One side lies over the other, from the neck to the belt.
            var edge = p.Z < 0 ? Brush.Band(p.X, (p.Y - 10.6f) * 0.16f - 0.3f, 0.13f, 0.03f) : 0;
            return Brush.Mix(Dye.Cloth(spot, color), trim, Math.Max(edge, Brush.Smooth(0.955f, 0.965f, spot.V)));
        }));
        item.Add(mesh, Skirt(10.35f, 3.4f, 0.25f, 0.75f, 10).Painted((in Spot spot) =>
        {
            var pleat = 0.82f + 0.18f * MathF.Cos(spot.U * MathF.Tau * 11);
            return Brush.Mix(Dye.Cloth(spot, color * 0.94f) * pleat, trim, Brush.Band(spot.V, 0.05f, 0.03f, 0.01f));
        }));
        Belt(item, mesh, 10.35f, 0.33f);
        foreach (var side in Rig.Sides)
        {
            item.Add(mesh, shape.Arm(side, 0, 0.94f, 0.17f, 0.34f, 14, 14).Painted((in Spot spot) =>
                Brush.Mix(Dye.Cloth(spot, color, 1.5f), trim, Brush.Band(spot.V, 0.95f, 0.03f, 0.01f))));
            // A thin linen cuff inside the wide sleeve, 0.06 against 0.17. It reaches to 1.02
            // while the sleeve stops at 0.94, so it shows at the wrist.
            item.Add(mesh, shape.Arm(side, 0.7f, 1.02f, 0.06f, rows: 4).Painted((in Spot spot) => Dye.Cloth(spot, Dye.Linen)));
        }
    }

    /// <summary>Collar and sleeves of a shirt that is covered elsewhere, and its front.</summary>
    /// <param name="sleeve">Their length, 1 to the wrist.</param>
    /// <param name="under">Height up to which something tight is worn over it: cloth below it would come through where the breast swells.</param>
    public void Shirt(Sculpture item, string mesh, Vector3 color, float sleeve, float under = 10.2f)
    {
        // With the default the front is closed from the waist up; a caller with a tight garment on
        // top raises the start and leaves just the collar.
        item.Add(mesh, shape.Trunk(under, 15.1f, 0.12f, 18, 8).Painted((in Spot spot) =>
            Dye.Cloth(spot, color) * (1 - 0.3f * Brush.Band(spot.V, 0.975f, 0.012f, 0.01f))));
        foreach (var side in Rig.Sides)
        {
            item.Add(mesh, shape.Arm(side, 0, sleeve, 0.14f, 0.2f, 14, 14).Painted((in Spot spot) =>
                Dye.Cloth(spot, color, 1.5f) * (1 - 0.25f * Brush.Band(spot.V, 0.96f, 0.02f, 0.01f))));
            // A short sleeve needs a bare arm below it, which starts 0.1 inside the cloth: a
            // sleeve of 0.5 gives skin from 0.4. From 0.75 on nothing is added, so the caller has
            // to cover the rest up to the hand, as Jerkin and Mail do with their cuffs.
            if (sleeve < 0.75f)
                item.Add(mesh, shape.Arm(side, sleeve - 0.1f, 1, 0, rows: 7).Painted(Skin, 0.7f));
        }
    }

    /// <summary>A laced bodice with wide straps.</summary>
    public void Bodice(Sculpture item, string mesh, Vector3 color, Vector3 trim) =>
        item.Add(mesh, shape.Trunk(10.1f, 13.7f, 0.2f, 24, 12)).Painted((in Spot spot) =>
        {
            // The paint goes on after Add, through what Add returns, and the result is dropped.
            // This relies on Painted changing that very piece; Gown and Apron do the same.
            var p = spot.Place / Scale;
            var front = p.Z < 0 ? 1f : 0;
            // The laces follow X = ±0.3·|sin 4Y|. The two mirrored curves meet in the middle
            // wherever the sine is zero, which gives the crossings, and the last factor cuts them
            // off by 0.42.
            var laces = front * Brush.Smooth(0.12f, 0.06f, MathF.Abs(MathF.Abs(p.X) - MathF.Abs(MathF.Sin(p.Y * 4)) * 0.3f)) * Brush.Smooth(0.42f, 0.38f, MathF.Abs(p.X));
            var edge = Brush.Smooth(0.93f, 0.95f, spot.V);
            var seam = Brush.Band(MathF.Abs(p.X), 0.5f, 0.03f, 0.02f) * front;
            // Order matters: the seam darkens the cloth, the trim covers the top edge, and the
            // laces lie over both.
            return Brush.Mix(Brush.Mix(Dye.Cloth(spot, color) * (1 - 0.35f * seam), trim, edge), Dye.Linen, laces * 0.9f);
        });

    /// <summary>A long skirt.</summary>
    public void Gown(Sculpture item, string mesh, Vector3 color) =>
        item.Add(mesh, Skirt(10.4f, 1.9f, 0.18f, 0.62f, 12)).Painted((in Spot spot) =>
        {
            var pleat = 0.8f + 0.2f * MathF.Cos(spot.U * MathF.Tau * 11);
            // Two brass lines near the hem, a broad one and a thin one above it. They do not
            // overlap, so their sum can serve as one mask.
            var band = Brush.Band(spot.V, 0.07f, 0.018f, 0.008f) + Brush.Band(spot.V, 0.115f, 0.007f, 0.005f);
            return Brush.Mix(Dye.Cloth(spot, color) * pleat, Dye.Brass, band);
        });

    /// <summary>
    /// Paints the leather of the jerkin in layers, from the hide over seams, stitches and laces to
    /// the shirt in the open neck and its rim. Later layers cover earlier ones, so the order of the
    /// mixes is part of the picture.
    /// </summary>
    Vector3 Vest(in Spot spot, Vector3 color, Vector3 trim)
    {
        var p = spot.Place / Scale;
        var front = p.Z < 0 ? 1f : 0;
        var hide = Dye.Hide(spot, color);
        // An open neck with lacing, and seams where the pieces of leather meet.
        var opening = front * Brush.Smooth(0.02f, -0.02f, MathF.Abs(p.X) - (p.Y - 12.9f) * 0.26f) * Brush.Smooth(12.9f, 13, p.Y);
        // The rim follows the slanted edge of the opening, |X| = (Y - 12.9)·0.26, so the slope and
        // the start must be changed in both. At height 13.9 the opening is 0.26 wide to either
        // side.
        var rim = front * Brush.Band(MathF.Abs(p.X) - (p.Y - 12.9f) * 0.26f, 0.045f, 0.05f, 0.02f) * Brush.Smooth(12.8f, 12.95f, p.Y);
        var seam = Brush.Band(MathF.Abs(p.X), 1.05f + 0.12f * MathF.Sin(p.Y * 1.1f), 0.025f, 0.02f);
        // Runs 0.08 outside the seam with the same bend, and the fast sine in Y breaks it into
        // single stitches.
        var stitch = Brush.Band(MathF.Abs(p.X), 1.13f + 0.12f * MathF.Sin(p.Y * 1.1f), 0.022f, 0.015f) * Brush.Smooth(0.1f, 0.5f, MathF.Sin(p.Y * 26));
        hide = Brush.Mix(hide * (1 - 0.4f * seam), trim * 0.9f, 0.7f * stitch);
        var laces = front * Brush.Smooth(0.12f, 0.06f, MathF.Abs(MathF.Abs(p.X) - MathF.Abs(MathF.Sin(p.Y * 5.2f)) * 0.24f)) * Brush.Smooth(11.4f, 11.5f, p.Y) * Brush.Smooth(13.6f, 13.5f, p.Y);
        hide = Brush.Mix(hide, Dye.Linen * 0.85f, 0.85f * laces * Brush.Smooth(0.34f, 0.3f, MathF.Abs(p.X)));
        // Linen fills the opening except where laces cross it, so the lacing stays visible over
        // the shirt. The rim comes last and covers the ends.
        return Brush.Mix(Brush.Mix(hide, Dye.Cloth(spot, Dye.Linen), opening * (1 - laces)), trim, rim);
    }

    /// <summary>Stuff that hangs from the waist and gives way to the thighs.</summary>
    public Patch Skirt(float waist, float hem, float thick, float flare, int rows = 7)
    {
        // The rig must have these three bones by name; HumanBuild.Rig creates them.
        var rig = shape.Rig;
        int pelvis = rig["Bip01 Pelvis"], left = rig["Bip01 L Thigh"], right = rig["Bip01 R Thigh"];
        // The two slices are 0.01 high and are never shown: they serve to read the body's outline
        // at the waist and at 9.2, the height of the thigh joints.
        var top = shape.Trunk(waist, waist + 0.01f, thick, 24, 1);
        var hips = shape.Trunk(9.2f, 9.21f, thick + 0.05f, 24, 1);
        return Patch.Of(25, rows + 1, (u, v) =>
        {
            // The 25 columns here stand for the 24 steps of the slices plus the closing one, so
            // each column finds its own point in them. Change 24 and 25 together; Front's callers
            // count on them too.
            var column = (int)MathF.Round(u * 24);
            Vector3 from = top[column, 0] / Scale, over = hips[column, 0] / Scale;
            var y = Brush.Mix(hem, waist, v);
            // 0 at the waist and 1 from 9.2 downwards: a waist of 10.35 gives 0.5 at 9.775. The
            // waist must lie above 9.2, or the division fails or turns round.
            var down = Math.Clamp((waist - y) / (waist - 9.2f), 0, 1);
            // The thighs stand out more than the hips.
            var at = Vector3.Lerp(from, over * new Vector3(1.13f, 1, over.Z > 0 ? 1.16f : 1.04f), Brush.Smooth(0, 1, down));
            var below = Math.Max(0, 9.2f - y);
            var wave = 1 + 0.035f * MathF.Sin(u * MathF.Tau * 11) * Brush.Smooth(0, 1.5f, below);
            // Widens with the distance below the hips. Gown, with hem 1.9 and flare 0.62, is 7.3
            // below at its hem and becomes 1.59 times as wide before the folds.
            var wide = (1 + flare * below * 0.13f) * wave;
            return new Vector3(at.X * wide, y, at.Z * wide + (at.Z > 0 ? 0.08f : -0.05f) * below) * Scale;
        }).Pulled(p =>
        {
            var y = p.Y / Scale;
            // Above 10 the cloth hangs on the pelvis alone, and from 8.7 down the thigh has its
            // full share. That share is up to 0.98 in front but 0.45 at the back. Positive X
            // belongs to the left leg, as in the rig.
            var thigh = Brush.Smooth(10, 8.7f, y) * Brush.Smooth(-0.35f, 0.4f, MathF.Abs(p.X) / Scale);
            return new(p.X > 0 ? left : right, pelvis, thigh * (p.Z < 0 ? 0.98f : 0.45f));
        });
    }

    public void Belt(Sculpture item, string mesh, float y, float thick)
    {
        var hip = shape.Rig["Bip01 Spine"];
        var pelvis = shape.Rig["Bip01 Pelvis"];
        // Ignores the place, so belt, buckle and pouch take the same share of the two bones and
        // stay together when the body bends.
        Pull Between(Vector3 _) => new(hip, pelvis, 0.25f);
        item.Add(mesh, shape.Trunk(y - 0.24f, y + 0.24f, thick, 24, 2).Pulled(Between).Painted((in Spot spot) =>
            Dye.Hide(spot, Dye.DarkLeather * 1.1f) * (1 - 0.4f * Brush.Band(MathF.Abs(spot.V - 0.5f), 0.44f, 0.05f, 0.03f)), 1.3f));
        // Column 12 of 24 is the middle of the front. Dividing by Scale is needed since Box takes
        // unscaled measures and scales them itself.
        var front = shape.Trunk(y, y + 0.01f, thick, 24, 1)[12, 0] / Scale;
        item.Add(mesh, Box(front + new Vector3(0, 0, -0.03f), new(0.36f, 0.3f, 0.07f)).Pulled(Between).Painted((in Spot spot) =>
        {
            var p = spot.Place / Scale - front;
            // The dark inner field of 0.2 by 0.15 leaves a brass frame on a plate with half sizes
            // 0.36 and 0.3.
            return MathF.Abs(p.X) < 0.2f && MathF.Abs(p.Y) < 0.15f ? Dye.DarkLeather : Dye.Metal(spot, Dye.Brass);
        }, 1.6f));
        // Column 17 lies between the middle of the front (12) and the side (18). The pouch hangs
        // 0.42 below this point, so the flap line at -0.42 runs across its middle.
        var side = shape.Trunk(y, y + 0.01f, thick, 24, 1)[17, 0] / Scale;
        item.Add(mesh, Box(side + new Vector3(0.1f, -0.42f, -0.1f), new(0.36f, 0.42f, 0.26f)).Pulled(Between).Painted((in Spot spot) =>
        {
            var p = spot.Place / Scale - side;
            var flap = Brush.Band(p.Y, -0.42f + p.X * p.X * 0.2f, 0.035f, 0.02f);
            return Dye.Hide(spot, Dye.Leather) * (1 - 0.45f * flap);
        }));
    }

    /// <summary>
    /// A block with softened edges, given by its middle and half sizes in unscaled measures. The
    /// rings shrink to 0.85 at top and bottom to round the edges, and to 0.02 just beyond to close
    /// the lids.
    /// </summary>
    public Patch Box(Vector3 middle, Vector3 half)
    {
        Ring At(float y, float size) => new(middle + new Vector3(0, y * half.Y, 0), half.X * size, half.Z * size, Square: 6);
        return Shape.Loft([At(-1.01f, 0.02f), At(-1, 0.85f), At(-0.85f, 1), At(0.85f, 1), At(1, 0.85f), At(1.01f, 0.02f)], -Vector3.UnitZ, 12, 5, even: false)
            .Moved(p => p * Scale);
    }

    /// <summary>An apron over chest and lap, with its strings.</summary>
    public void Apron(Sculpture item, string mesh, Vector3 color, float top, float hem, bool leather)
    {
        Paint stuff = (in Spot spot) =>
        {
            // Darkens the side borders and the hem. The two terms add up in the lower corners,
            // hence the limit of 1 below.
            var edge = Brush.Smooth(0.43f, 0.47f, MathF.Abs(spot.U - 0.5f)) + Brush.Smooth(0.07f, 0.03f, spot.V);
            var soot = leather ? Brush.Clouds(spot.Place * 0.9f + new Vector3(40)) * 0.35f : 0;
            return (leather ? Dye.Hide(spot, color) : Dye.Cloth(spot, color)) * (1 - 0.3f * Math.Min(1, edge)) * (1 - soot);
        };
        // Both parts are cut evenly about column 12: 7 to 17 for the lap, 9 to 15 for the chest.
        // The lap overlaps the chest from 10.2 to 10.35 and lies outside it, 0.36 against 0.3.
        var lap = Skirt(10.35f, hem, 0.36f, 0.6f);
        item.Add(mesh, Front(lap, 7, 17)).Painted(stuff);
        item.Add(mesh, Front(shape.Trunk(10.2f, top, 0.3f, 24, 8), 9, 15)).Painted(stuff);
    }

    /// <summary>Only some columns of a piece that goes all around.</summary>
    static Patch Front(Patch whole, int from, int to)
    {
        // Both ends are included, so 7 to 17 gives 11 columns. Places and Pull are carried over
        // and nothing else, so paint has to be put on the part afterwards.
        var part = new Patch(to - from + 1, whole.Rows) { Pull = whole.Pull };
        for (var row = 0; row < whole.Rows; row++)
            for (var column = from; column <= to; column++)
                part[column - from, row] = whole[column, row];
        return part;
    }

    public void Trousers(Sculpture item, string mesh, Vector3 color)
    {
        Paint cloth = (in Spot spot) =>
        {
            // The patch below is an ellipse around |X| 1 and height 5.2, near the knee joint at
            // 5.1. It fades out 0.56 to the sides and 0.81 up and down.
            var p = spot.Place / Scale;
            // Patched knees.
            var patch = Brush.Smooth(0.5f, 0.42f, new Vector2((MathF.Abs(p.X) - 1) * 0.9f, (p.Y - 5.2f) * 0.62f).Length()) * (p.Z < 0 ? 1 : 0);
            return Brush.Mix(Dye.Cloth(spot, color, 1.3f), Dye.Hide(spot, Dye.Leather * 0.85f), patch * 0.9f);
        };
        item.Add(mesh, shape.Trunk(8.4f, 10.5f, 0.1f, rows: 5).Painted(cloth));
        foreach (var side in Rig.Sides)
        {
            item.Add(mesh, shape.Hip(side, 0.13f).Painted(cloth));
            item.Add(mesh, shape.Leg(side, 0.1f, 0.86f, 0.13f, -0.06f, 14, 14).Painted(cloth));
        }
    }

    public void Boots(Sculpture item, string mesh, Vector3 color)
    {
        foreach (var side in Rig.Sides)
        {
            // The shaft starts at 0.62 and, at 0.15, lies just outside the trouser leg of 0.13,
            // which runs on inside it to 0.86.
            item.Add(mesh, shape.Leg(side, 0.62f, 1.02f, 0.15f, -0.04f, 12, 8).Painted((in Spot spot) =>
            {
                var strap = Brush.Band(spot.V, 0.62f, 0.055f, 0.015f);
                return Brush.Mix(Dye.Hide(spot, color), Dye.DarkLeather * 0.75f, strap);
            }));
            // A turned-down top.
            item.Add(mesh, shape.Leg(side, 0.585f, 0.7f, 0.25f, 0.03f, 12, 3).Painted((in Spot spot) =>
                Dye.Hide(spot, color * 1.28f) * (1 - 0.3f * Brush.Band(spot.V, 0.95f, 0.08f, 0.04f))));
            item.Add(mesh, shape.Foot(side, 0.1f, 14).Painted((in Spot spot) =>
            {
                // The sole is found by height above the ground: fully dark up to 0.14, gone from
                // 0.2.
                var sole = Brush.Smooth(0.2f, 0.14f, spot.Place.Y / Scale);
                return Brush.Mix(Dye.Hide(spot, color), Dye.DarkLeather * 0.6f, sole);
            }));
        }
    }

    /// <summary>
    /// The tone depends on the place alone, so two bare pieces that overlap have the same shade
    /// where they meet.
    /// </summary>
    Vector3 Skin(in Spot spot) => Build.Skin * (0.95f + 0.1f * Brush.Clouds(spot.Place * 1.2f));

    Vector3 Fingers(in Spot spot)
    {
        // Lines between the fingers, on the back of the hand and inside.
        var lines = Brush.Smooth(0.35f, 0.72f, spot.V) * Brush.Smooth(0.86f, 0.97f, MathF.Abs(MathF.Sin(spot.U * MathF.Tau * 3)));
        return Skin(spot) * (1 - 0.25f * lines) * new Vector3(1, 0.96f, 0.95f);
    }

    Vector3 Toes(in Spot spot)
    {
        var p = spot.Place / Scale;
        // Lines start in front of Z -1.3 and repeat every 0.22 units across the foot, the distance
        // between two peaks of |sin 14X|.
        var lines = Brush.Smooth(-1.3f, -1.5f, p.Z) * Brush.Smooth(0.8f, 0.96f, MathF.Abs(MathF.Sin(p.X * 14)));
        return Skin(spot) * (1 - 0.3f * lines);
    }
}
