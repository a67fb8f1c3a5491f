/*
 * Builds the held weapons, a shield, a cape and two reflection pictures, and hands them to a
 * ModelKit. Write drives it all: it makes the weapons once plain and then once for each entry of
 * Armoury.Makes, while shield and cape are made once. The weapon and shield methods yield painted
 * patches around an origin in the hand; Held scales them, moves them to the grip, and adds the
 * rig, slot and sheen. Cape goes its own way, because it hangs between two spine bones and needs
 * the cloth data that Hang works out from its finished mesh.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// What people hold and hang on themselves. Things stand in the wearer's axes at rest, with the bone that carries them
/// at the origin; what is held points ahead.
/// </summary>
public static class Weapons
{
    /// <summary>
    /// Arm does double duty: besides being an attachment point, it is what makes Held choose the
    /// shield's slot instead of the weapon's.
    /// </summary>
    const int RightHand = 7, LeftHand = 6, Arm = 14;
    const uint WeaponSlot = 6, ShieldSlot = 7, SuitSlot = 8;

    /// <summary>
    /// Offsets along a thing are multiples of this, so positive numbers lie in front of the fist
    /// and negative ones behind it.
    /// </summary>
    static readonly Vector3 Ahead = -Vector3.UnitZ;

    public static void Write(ModelKit kit)
    {
        // One rig at rest serves for the fists and for the forearm that bow, crossbow and shield
        // are laid out by, so all of them agree on the pose.
        var man = HumanBuild.Man.Rig();
        Vector3 right = HumanShape.Fist(man, "R"), left = HumanShape.Fist(man, "L");
        Spheres(kit);
        Arms("", 1, Dye.Steel, Dye.Wood);
        // The index starts at 0, so the makes grow in their listed order: 1.06, 1.10, 1.14 and so
        // on. Reordering Armoury.Makes changes sizes.
        foreach (var (i, (make, dye)) in Armoury.Makes.Index())
            Arms(make, 1.06f + 0.04f * i, Brush.Rgb(dye), Brush.Rgb(dye));
        // The grip is zero because Shield already places its patches relative to the hand bone,
        // not to the fist.
        Held(kit, Names.Models.Shield, Arm, Names.Bones.LeftHand, Vector3.Zero, 0, 0, Shield(man));
        Cape(kit);

        // Better ones are larger, and of another metal or wood: what one has saved for shows in the hand.
        void Arms(string make, float size, Vector3 metal, Vector3 wood)
        {
            string Path(string first) => Names.Models.Made(first, make);
            // The two lengths are for size 1 and must follow the shape: 1.3 is just past the guard
            // and 9.2 just short of the point at 9.25.
            Held(kit, Path(Names.Models.Sword), RightHand, Names.Bones.RightHand, right, 1.3f, 9.2f, Sword(metal), size, shines: true);
            Held(kit, Path(Names.Models.Staff), RightHand, Names.Bones.RightHand, right, 5.5f, 8.2f, Staff(wood), size);
            Held(kit, Path(Names.Models.Spear), RightHand, Names.Bones.RightHand, right, 5.5f, 9.4f, Spear(metal), size, shines: true);
            Held(kit, Path(Names.Models.Bow), LeftHand, Names.Bones.LeftHand, left, 0, 0, Bow(man, wood), size);
            Held(kit, Path(Names.Models.Crossbow), LeftHand, Names.Bones.LeftHand, left, 0, 0, Crossbow(man, wood), size);
        }
    }

    /// <param name="trail">Where the swing's trail begins and ends along the thing; both 0 for none.</param>
    static void Held(
        ModelKit kit, string path, int point, string bone, Vector3 grip, float trail, float tip, IEnumerable<Patch> patches,
        float size = 1, bool shines = false)
    {
        var rig = new Rig();
        rig.Add("grip", null, grip, Ahead);
        // Things without a trail get no trail bones. The lengths are scaled like the mesh, so at
        // size 1.1 a tip of 9.2 lies 10.12 ahead of the grip.
        if (tip > 0)
        {
            rig.Add(Names.Bones.TrailStart, "grip", grip + Ahead * trail * size);
            rig.Add(Names.Bones.TrailEnd, "grip", grip + Ahead * tip * size);
        }
        var thing = new Sculpture("thing") { BoneNames = rig.Names, Density = 30, LargestPicture = 256, Reach = 1.5f };
        // Scaling comes before moving. The other way round, the grip's own offset would grow too
        // and larger makes would slip out of the fist. Bone 0 is "grip", the first one added, so
        // the whole thing moves rigidly with it.
        foreach (var patch in patches)
            thing.Add("thing", patch.Moved(p => p * size + grip).Pulled(0));
        var model = new BsrResource
        {
            AttachmentBone = bone,
            Attachable = new(point, 0, [new(point == Arm ? ShieldSlot : WeaponSlot, 0)]),
        };
        kit.Animate(path, model, rig, []);
        // Steel shines; wood does not.
        kit.Painted(path, thing, model, sheen: shines
            ? new() { MeshIndex = -1, Texture = 1, Param = 0xFF605C54 }
            : null);
    }

    /// <summary>What polished things mirror: a grey sky, and a bright window in the dark.</summary>
    static void Spheres(ModelKit kit)
    {
        RgbaImage Paint(Func<Vector3, float> light)
        {
            const int side = 64;
            var picture = new RgbaImage { Width = side, Height = side, Rgba = new byte[side * side * 4] };
            for (var i = 0; i < side * side; i++)
            {
                // Pixel centres become -1 to 1, with y turned over because row 0 is the top: the
                // first pixel gives x = -0.984 and y = 0.984.
                float x = (i % side + 0.5f) / side * 2 - 1, y = 1 - (i / side + 0.5f) / side * 2;
                // The direction a ball seen from the front has at this pixel. In the corners
                // outside the disc the root would be of a negative number, so depth stops at 0
                // there and the vector is longer than 1.
                var normal = new Vector3(x, y, MathF.Sqrt(Math.Max(0, 1 - x * x - y * y)));
                picture.Rgba.AsSpan(i * 4, 3).Fill((byte)Math.Clamp(light(normal) * 255, 0, 255));
                picture.Rgba[i * 4 + 3] = 255;
            }
            return picture;
        }

        // Runs from 0.18 (byte 45) where the normal points down to 0.68 (byte 173) where it points
        // up.
        kit.Picture(Names.Spheres.Gray, Paint(n => 0.18f + 0.5f * Brush.Smooth(-0.4f, 0.8f, n.Y)));
        // A dot product of 0.985 is about 10 degrees from the centre of the light and 0.9 about
        // 26, which sets the size of the window and its soft border. A second light, a quarter as
        // strong, sits on the other side; the rest is black.
        kit.Picture(Names.Spheres.Highlight, Paint(n =>
            Brush.Smooth(0.9f, 0.985f, Vector3.Dot(n, Vector3.Normalize(new(-0.4f, 0.6f, 0.7f)))) + 0.25f * Brush.Smooth(0.75f, 0.98f, Vector3.Dot(n, Vector3.Normalize(new(0.6f, 0.3f, 0.7f))))));
    }

    public static IEnumerable<Patch> Sword(Vector3 metal)
    {
        // Width across the hand is thin; the blade is broad from edge to edge.
        Ring At(float along, float thin, float broad) => new(Ahead * along, thin, broad, broad, 1.15f);
        // The nearly empty rings at both ends close the blade. The one at 0.98 lies only 0.02
        // before the full width, which makes a flat base.
        yield return Shape.Stacked(
            [At(0.98f, 0.001f, 0.001f), At(1, 0.1f, 0.46f), At(2.5f, 0.1f, 0.42f), At(7.4f, 0.075f, 0.34f), At(8.6f, 0.05f, 0.2f), At(9.25f, 0.004f, 0.01f)],
            Vector3.UnitY, 8).Painted((in Spot spot) =>
        {
            // Columns run from the upper edge over a side to the lower one.
            var across = MathF.Abs(MathF.Cos(spot.U * MathF.Tau));
            var edge = Brush.Smooth(0.5f, 0.8f, across);
            // Bounds in falling order turn Smooth around: this gives 1 below 0.15 and 0 above 0.3.
            // The second factor ends the groove between 62 and 72 percent of the length.
            var fuller = Brush.Smooth(0.3f, 0.15f, across) * Brush.Smooth(0.72f, 0.62f, spot.V);
            // In the groove the factor is 0.86 - 0.25 = 0.61, and at the edges 0.86 + 0.22 = 1.08.
            return Dye.Metal(spot, metal) * (0.86f + 0.22f * edge - 0.25f * fuller);
        }, 1.2f);
        // The guard runs along Y, so Ahead is passed as the direction across it; UnitY would lie
        // along its own path.
        yield return Shape.Loft(
            [Section(Ahead * 0.9f + Vector3.UnitY * -1.25f, 0.02f), Section(Ahead * 1.0f + Vector3.UnitY * -1.2f, 0.17f), Section(Ahead * 0.82f, 0.15f),
                Section(Ahead * 1.0f + Vector3.UnitY * 1.2f, 0.17f), Section(Ahead * 0.9f + Vector3.UnitY * 1.25f, 0.02f)], Ahead, 8, 12)
            .Painted((in Spot spot) => Dye.Metal(spot, Dye.Brass));
        // Adding U to V slants the dark lines, so they wind around the grip like a wrapped strip.
        // Its front end at 0.85 is hidden in the guard.
        yield return Shape.Loft([Section(Ahead * 0.85f, 0.13f), Section(Vector3.Zero, 0.16f), Section(Ahead * -1, 0.13f)], Vector3.UnitY, 8, 4)
            .Painted((in Spot spot) => Dye.Hide(spot, Dye.DarkLeather) * (0.8f + 0.3f * MathF.Abs(MathF.Sin(spot.V * 16 + spot.U * 6))), 1.3f);
        yield return Shape.Ball(Ahead * -1.18f, new(0.25f), 8, 6).Painted((in Spot spot) => Dye.Metal(spot, Dye.Brass));
    }

    static Ring Section(Vector3 place, float radius) => Ring.Round(place, radius);

    static IEnumerable<Patch> Staff(Vector3 wood)
    {
        var shaft = Enumerable.Range(0, 15).Select(i =>
        {
            var t = i / 14f;
            // The bend fades in over the first fifth, so the foot stays on the axis although the
            // cosine starts at 1.
            var bend = new Vector3(MathF.Sin(t * 9) * 0.08f, MathF.Cos(t * 7) * 0.08f, 0) * Brush.Smooth(0, 0.2f, t);
            // The first ring is almost a point and closes the foot; the others vary between 0.17
            // and 0.22, which makes the knots.
            return Section(Ahead * Brush.Mix(-5.2f, 6.6f, t) + bend, i == 0 ? 0.02f : 0.17f + 0.05f * MathF.Abs(MathF.Sin(t * 17)));
        }).ToArray();
        Paint bark = (in Spot spot) => Dye.Timber(spot, wood * 0.88f, new(3, 3, 0.5f));
        yield return Shape.Loft(shaft, Vector3.UnitY, 8, 26).Painted(bark);
        // The radius of 0.235 is just more than the shaft's thickest 0.22.
        yield return Shape.Bar(Ahead * 0.9f, Ahead * -0.9f, 0.235f).Painted((in Spot spot) =>
            Dye.Hide(spot, Dye.Wine) * (0.8f + 0.3f * MathF.Abs(MathF.Sin(spot.V * 30))));
        // Four roots grow around a stone of light.
        for (var i = 0; i < 4; i++)
        {
            // Quarter turns, begun at 0.4 radians: about 23, 113, 203 and 293 degrees.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 4 + 0.4f);
            var outside = new Vector3(cos, sin, 0);
            yield return Shape.Loft(
                [Section(Ahead * 6.4f, 0.12f), Section(Ahead * 6.9f + outside * 0.55f, 0.14f), Section(Ahead * 7.7f + outside * 0.78f, 0.11f),
                    Section(Ahead * 8.5f + outside * 0.45f, 0.07f), Section(Ahead * 8.75f + outside * 0.05f, 0.01f)], outside, 6, 10).Painted(bark);
        }
        Ring Facet(float along, float radius) => Section(Ahead * along, radius);
        // The stone reaches 0.42 from the axis, inside the roots, which stand 0.78 out at 7.7 and
        // meet again above its tip at 8.35.
        yield return Shape.Stacked([Facet(6.75f, 0.001f), Facet(7.25f, 0.42f), Facet(7.75f, 0.42f), Facet(8.35f, 0.001f)], Vector3.UnitY, 6)
            .Painted((in Spot spot) => Brush.Mix(Brush.Rgb(0x3FA7B5), Brush.Rgb(0xD8FFFF), Brush.Smooth(0.2f, 0.9f, Brush.Noise(spot.Place * 3)) * 0.7f + 0.2f) * 1.1f);
    }

    static IEnumerable<Patch> Spear(Vector3 metal)
    {
        Ring At(float along, float thin, float broad) => new(Ahead * along, thin, broad, broad, 1.15f);
        yield return Shape.Loft([Section(Ahead * -5.2f, 0.02f), Section(Ahead * -5.1f, 0.15f), Section(Ahead * 6.9f, 0.14f)], Vector3.UnitY, 8, 20)
            .Painted((in Spot spot) => Dye.Timber(spot, Dye.Wood * 1.2f, new(3, 3, 0.5f)));
        yield return Shape.Bar(Ahead * 0.9f, Ahead * -0.9f, 0.2f).Painted((in Spot spot) =>
            Dye.Hide(spot, Dye.DarkLeather) * (0.8f + 0.3f * MathF.Abs(MathF.Sin(spot.V * 30))));
        yield return Shape.Bar(Ahead * 6.3f, Ahead * 6.9f, 0.21f).Painted((in Spot spot) => Dye.Metal(spot, Dye.Brass));
        // The head needs no closing ring at its base, since it starts at 6.8 inside the brass
        // collar that ends at 6.9. Its point at 9.4 is also the trail's end in Write.
        yield return Shape.Stacked([At(6.8f, 0.13f, 0.16f), At(7.1f, 0.11f, 0.2f), At(7.6f, 0.1f, 0.52f), At(8.4f, 0.07f, 0.34f), At(9.4f, 0.004f, 0.01f)], Vector3.UnitY, 8)
            .Painted((in Spot spot) => Dye.Metal(spot, metal) * (0.86f + 0.22f * Brush.Smooth(0.5f, 0.8f, MathF.Abs(MathF.Cos(spot.U * MathF.Tau)))), 1.2f);
    }

    /// <summary>
    /// Unit direction from elbow to hand in the resting pose. Indexing the rig by name gives a
    /// bone's number, and by number the bone.
    /// </summary>
    static Vector3 LeftForearm(Rig man) => Vector3.Normalize(man[man[Names.Bones.LeftHand]].Place - man[man["Bip01 L Forearm"]].Place);

    /// <summary>The stock lies on the fist, along the arm, and aims where that points.</summary>
    static IEnumerable<Patch> Crossbow(Rig man, Vector3 wood)
    {
        var arm = LeftForearm(man);
        // Needs an arm that is not parallel to Ahead, or the cross product has no length to
        // normalize. The next cross product is of two unit vectors at right angles, so it needs no
        // normalizing.
        var side = Vector3.Normalize(Vector3.Cross(arm, Ahead));
        var up = Vector3.Cross(side, arm);
        Vector3 At(float along, float over, float across = 0) => arm * along + up * over + side * across;
        // A parabola over t from -1 to 1: the middle is 2.7 along the arm, the tips 1.6 along and
        // 2.5 to either side.
        Vector3 Limb(float t) => At(2.7f - 1.1f * t * t, 1.05f, t * 2.5f);

        yield return Shape.Loft(
            [Section(At(-3.5f, 0.75f), 0.02f), new(At(-3.4f, 0.75f), 0.17f, 0.45f), new(At(-1.8f, 0.85f), 0.16f, 0.24f), new(At(0, 0.9f), 0.19f, 0.24f), new(At(2.9f, 0.95f), 0.17f, 0.2f),
                Section(At(3, 0.95f), 0.02f)], up, 8, 24).Painted((in Spot spot) => Dye.Timber(spot, wood * 1.1f, new(3, 3, 0.45f)));
        yield return Shape.Bar(At(0, 0.8f), At(-0.25f, -0.65f), 0.16f).Painted((in Spot spot) => Dye.Hide(spot, Dye.DarkLeather));
        yield return Shape.Loft([.. Enumerable.Range(0, 13).Select(i => i / 6f - 1).Select(t => new Ring(Limb(t), 0.17f - 0.08f * MathF.Abs(t), 0.12f - 0.05f * MathF.Abs(t)))], arm, 8, 24)
            .Painted((in Spot spot) => Dye.Metal(spot, Dye.Steel));
        // Drawn, with its bolt before the string.
        var nut = At(0.3f, 1.2f);
        // Each half of the string runs from near a limb's tip, about 1.67 along, back to the nut
        // at 0.3.
        foreach (var end in new[] { -0.97f, 0.97f })
            yield return Shape.Bar(Limb(end), nut, 0.035f, 4).Painted((in Spot _) => Dye.Linen);
        yield return Shape.Bar(nut, At(3.3f, 1.2f), 0.06f, 6).Painted((in Spot spot) => Dye.Metal(spot, Dye.Iron));
    }

    /// <summary>Its limbs go through the fist like a sword's grip; the belly looks up the arm.</summary>
    public static IEnumerable<Patch> Bow(Rig man, Vector3 wood)
    {
        var arm = LeftForearm(man);
        Vector3 At(float along, float back) => Ahead * along - arm * back;
        // The limbs sweep towards the elbow and then curl forward again: the offset is 0.15 at the
        // grip, about 0.72 at t = 0.87 and 0.65 at the tips. The fifth power does the curl, as it
        // hardly counts near the middle.
        Vector3 Limb(float t) => At(t * 5.6f, 0.15f + 1.25f * t * t - 0.75f * MathF.Pow(MathF.Abs(t), 5));
        var limbs = Enumerable.Range(0, 21).Select(i =>
        {
            var t = i / 10f - 1;
            var size = i is 0 or 20 ? 0.05f : 0.2f - 0.1f * MathF.Abs(t);
            return new Ring(Limb(t), size * 1.25f, size * 0.8f);
        }).ToArray();
        yield return Shape.Loft(limbs, arm, 8, 36).Painted((in Spot spot) =>
        {
            // Turns the run from tip to tip into a distance from the grip, 0 in the middle and 1
            // at both tips, so both limbs are painted alike.
            var t = MathF.Abs(spot.V * 2 - 1);
            var grain = Dye.Timber(spot, wood * 1.1f, new(3, 3, 0.45f));
            grain = Brush.Mix(grain, Dye.Brass, Brush.Band(t, 0.95f, 0.03f, 0.01f));
            return Brush.Mix(grain, Dye.Hide(spot, Dye.Moss * 0.8f), Brush.Smooth(0.16f, 0.14f, t));
        });
        yield return Shape.Bar(Limb(-0.97f), Limb(0.97f), 0.025f, 4).Painted((in Spot _) => Dye.Linen);
    }

    /// <summary>Round, on the outside of the forearm.</summary>
    static IEnumerable<Patch> Shield(Rig man)
    {
        Vector3 hand = man[man[Names.Bones.LeftHand]].Place, elbow = man[man["Bip01 L Forearm"]].Place;
        var arm = Vector3.Normalize(hand - elbow);
        // Takes from the X axis the part that lies along the arm, so the shield faces sideways and
        // yet stands square to the forearm.
        var outward = Vector3.Normalize(Vector3.UnitX - arm * arm.X);
        var middle = -arm * 0.7f + outward * 0.62f;
        Ring At(float outside, float radius) => Section(middle + outward * outside, radius);
        // One outline turned around the middle: out over the back, around the rim at 2.75 and in
        // over the front to the boss. Low V is therefore the back, which the paint relies on.
        yield return Shape.Loft(
            [At(-0.02f, 0.01f), At(0, 1.2f), At(-0.1f, 2.5f), At(0.02f, 2.75f), At(0.2f, 2.72f), At(0.3f, 2.5f), At(0.55f, 1.4f), At(0.62f, 0.7f), At(0.95f, 0.5f), At(1.05f, 0.01f)],
            Ahead, 24, 22).Painted((in Spot spot) =>
        {
            var from = spot.Place - middle;
            // Drops the depth, so the pattern is measured flat and does not stretch over the
            // curved front.
            from -= outward * Vector3.Dot(from, outward);
            float radius = from.Length(), up = Vector3.Dot(from, -arm), side = Vector3.Dot(from, Ahead);
            if (spot.V < 0.35f)
                return Dye.Timber(spot, Dye.DarkWood, new(3, 0.6f, 3));
            // Quartered, with an iron rim, rivets and a boss.
            var field = up * side > 0 ? Dye.Linen * 0.92f : Dye.Moss;
            // The smaller distance belongs to the nearer of the two centre lines, so one ramp
            // draws both arms of the cross.
            var cross = Brush.Smooth(0.16f, 0.12f, Math.Min(MathF.Abs(up), MathF.Abs(side)));
            var painted = Brush.Mix(Dye.Timber(spot, field, new(3, 0.5f, 3)), Dye.Brass * 0.9f, cross);
            // The cosine of twelve times the angle peaks every 30 degrees, which sets twelve
            // rivets at radius 2.5.
            var rivet = Brush.Smooth(0.1f, 0.06f, MathF.Abs(radius - 2.5f)) * Brush.Smooth(0.9f, 0.96f, MathF.Cos(MathF.Atan2(up, side) * 12));
            // Iron lies outside 2.34 and inside 0.74, for the rim and the boss.
            var iron = Math.Max(Brush.Smooth(2.3f, 2.34f, radius), Brush.Smooth(0.78f, 0.74f, radius));
            return Brush.Mix(painted, Dye.Metal(spot, Dye.Iron), iron) * (1 + rivet * 0.5f);
        }, 1.4f);
    }

    /// <summary>A cloak that the wind moves.</summary>
    static void Cape(ModelKit kit)
    {
        // These count cells; the grid has one point more each way, 13 by 15. Patch.Of and Hang
        // must get the same sizes.
        const int columns = 12, rows = 14;
        var shape = new HumanShape(HumanBuild.Man, HumanBuild.Man.Rig());
        var cape = new Sculpture("cloth") { BoneNames = shape.Rig.Names, Density = 18, LargestPicture = 256 };
        int back = shape.Rig["Bip01 Spine1"], low = shape.Rig["Bip01 Spine"];
        cape.Add("cape", Patch.Of(columns + 1, rows + 1, (u, v) =>
        {
            // From the hem up to the shoulders; seen from behind the first column is on the left. It clears skirts and robes.
            var x = u * 2 - 1;
            var down = 1 - v;
            var width = Brush.Mix(2.25f, 3.3f, MathF.Pow(down, 0.8f));
            var fold = MathF.Sin(u * 21) * 0.27f * Brush.Smooth(0.1f, 0.7f, down);
            // Brings the side edges forward around the body, by 0.45 at the shoulders and 0.18 at
            // the hem; behind is +Z.
            var wrap = 0.45f * x * x * (1 - down * 0.6f);
            return new(-x * width, Brush.Mix(14.6f, 2.6f, down) - 0.5f * x * x * (1 - down), 1.7f + 2.4f * down - wrap + fold);
        })).Painted((in Spot spot) =>
        {
            var rim = Math.Max(Math.Max(Brush.Smooth(0.045f, 0.03f, spot.V), Brush.Smooth(0.955f, 0.97f, spot.V)), Brush.Smooth(0.46f, 0.475f, MathF.Abs(spot.U - 0.5f)));
            return Brush.Mix(Dye.Cloth(spot, Dye.Wine * 0.95f, 1.4f), Dye.Brass, rim);
        }).Pulled(p => new(back, low, Brush.Smooth(9, 12.5f, p.Y)));
        // The cape is a single sheet, hence both faces. Hang runs in finish because it reads the
        // mesh's positions, and it counts on them lying row by row from the hem.
        kit.Painted(Names.Models.Cape, cape, new() { Attachable = new(0, 0, [new(SuitSlot, 0)]) }, materialFlags: BmtMaterial.BothFaces, finish: mesh =>
            mesh.Cloth = Hang(mesh, columns + 1, rows + 1));
    }

    /// <summary>Cloth data for a grid that hangs from its last row.</summary>
    static BmsCloth Hang(BmsMesh mesh, int columns, int rows)
    {
        Vector3 At(int i) => new(mesh.Positions.AsSpan(i * 3, 3));
        var edges = new List<BmsClothEdge>();
        // The distance in the modelled shape becomes the edge's resting length, so the folds are
        // part of the cloth's rest. Indices must fit a ushort; 195 points do.
        void Join(int a, int b) => edges.Add(new((ushort)a, (ushort)b, Vector3.Distance(At(a), At(b))));
        // From the top down, so that a pull runs through the whole cloth in one pass.
        for (var row = rows - 1; row >= 0; row--)
            for (var column = 0; column < columns; column++)
            {
                var i = row * columns + column;
                if (column > 0)
                    Join(i, i - 1);
                // The hem has no row below it, so it gets only its sideways edges. Joining just to
                // the left and downwards lists each pair once.
                if (row == 0)
                    continue;
                Join(i, i - columns);
                // Diagonals stop at the side columns, where the index would otherwise wrap into
                // another row.
                if (column > 0)
                    Join(i, i - columns - 1);
                if (column < columns - 1)
                    Join(i, i - columns + 1);
            }
        // The top two rows are pinned. The allowed distance depends on the row alone, as i /
        // columns is a whole division: 7 at the hem, 3.5 at row 7 and 0 at the top. SolveOrder
        // keeps the order in which the edges were added, which the loop above made run downwards.
        return new()
        {
            Pinned = [.. Enumerable.Range(0, rows * columns).Select(i => i / columns >= rows - 2)],
            MaxDistances = [.. Enumerable.Range(0, rows * columns).Select(i => 7f * (1 - i / columns / (rows - 1f)))],
            Edges = [.. edges],
            SolveOrder = [.. Enumerable.Range(0, edges.Count)],
            Parameters = new(60, 0.04f, 0.9f, 9, null),
        };
    }
}
