/*
 * Builds the lobby's chest, the two metal figures and the lizard, and hands each to the kit under
 * its own name. A figure is dressed and posed at a person's size, then the pose is fixed into its
 * patches, which are shrunk by Small and lowered by Ground; it goes to the kit without bones or
 * motions. The lizard keeps its rig and gets motions instead. All of them share Ground, which is
 * also the top of the chest, so a change to it moves the whole group together.
 */
using System.Numerics;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Art.BeastBuild;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// What stands on the chest in the lobby: two figures, no longer than a finger, for the two lands, and a curious lizard.
/// </summary>
public static class LobbyThings
{
    /// <summary>From a person's size to a figure's.</summary>
    const float Small = 0.16f;

    /// <summary>The camera comes to rest looking below the places of these things, so they stand that much lower.</summary>
    const float Ground = -4.2f;

    /// <summary>
    /// Numbers here are in the lizard's own units, with the head towards negative Z. Times comes
    /// before Lifted, so Ground is not shrunk along with them. The 0.16 is used again in Crawler's
    /// paint, and sizes there must follow if it changes. Rings of 0.01 close the ends of the trunk,
    /// head, jaw and tail.
    /// </summary>
    static readonly BeastBuild Lizard = new BeastBuild
    {
        Trunk =
        [
            Across(1.9f, 3.4f, 0.01f, 0.01f, 0.01f), Across(1.9f, 3.2f, 0.5f, 0.4f, 0.4f), Across(1.85f, 2.2f, 0.85f, 0.55f, 0.6f), Across(1.8f, 1, 1, 0.62f, 0.75f),
            Across(1.8f, -0.6f, 1.05f, 0.65f, 0.8f), Across(1.9f, -1.8f, 0.9f, 0.62f, 0.68f), Across(2, -2.7f, 0.7f, 0.55f, 0.55f), Across(2.1f, -3.2f, 0.5f, 0.4f, 0.4f), Across(2.1f, -3.4f, 0.01f, 0.01f, 0.01f),
        ],
        Neck = [Across(2, -2, 0.66f, 0.52f, 0.52f), Across(2.2f, -2.8f, 0.62f, 0.5f, 0.5f), Across(2.45f, -3.5f, 0.58f, 0.48f, 0.46f), Across(2.65f, -4.1f, 0.56f, 0.46f, 0.42f), Across(2.7f, -4.4f, 0.5f, 0.4f, 0.36f)],
        Head =
        [
            Across(2.75f, -3.9f, 0.01f, 0.01f, 0.01f), Across(2.75f, -4.1f, 0.55f, 0.42f, 0.3f), Across(2.8f, -4.7f, 0.78f, 0.52f, 0.3f), Across(2.75f, -5.4f, 0.66f, 0.42f, 0.24f),
            Across(2.65f, -6.1f, 0.45f, 0.28f, 0.18f), Across(2.6f, -6.5f, 0.25f, 0.17f, 0.12f), Across(2.6f, -6.6f, 0.01f, 0.01f, 0.01f),
        ],
        Jaw = [Across(2.5f, -4.4f, 0.6f, 0.15f, 0.22f), Across(2.45f, -5.1f, 0.62f, 0.14f, 0.2f), Across(2.42f, -5.8f, 0.46f, 0.1f, 0.16f), Across(2.42f, -6.3f, 0.2f, 0.08f, 0.1f), Across(2.42f, -6.4f, 0.01f, 0.01f, 0.01f)],
        Tail = [Across(1.85f, 2.8f, 0.5f, 0.42f, 0.42f), Across(1.7f, 3.8f, 0.45f, 0.4f, 0.4f), Across(1.2f, 5.4f, 0.34f, 0.32f, 0.32f), Across(0.7f, 7.2f, 0.24f, 0.22f, 0.22f), Across(0.4f, 9, 0.12f, 0.12f, 0.12f), Across(0.35f, 10.4f, 0.01f, 0.01f, 0.01f)],
        Foreleg = [new(0.7f, 1.9f, -1.9f), new(1.6f, 1.6f, -1.5f), new(1.9f, 0.7f, -2), new(2, 0.2f, -2.2f)],
        Hindleg = [new(0.7f, 1.9f, 2), new(1.7f, 1.7f, 1.5f), new(2, 0.8f, 2.2f), new(2.1f, 0.2f, 2)],
        ForelegSize = [0.42f, 0.3f, 0.2f, 0.18f],
        HindlegSize = [0.5f, 0.34f, 0.22f, 0.18f],
        WalkMs = 700, Trots = true,
    }.Times(0.16f).Lifted(Ground);

    public static void Write(ModelKit kit)
    {
        Chest(kit);
        // Poses are given at a person's size, since Figure shrinks only afterwards: a hand put at
        // height 10.2 ends at (10.2 + 1.2) * 0.16 - 4.2 = -2.376.
        Figure(kit, Names.Models.LobbyKnight, HumanBuild.Man, Brush.Rgb(0xA9793E), (rig, body) =>
        {
            var pose = body.New();
            body.Feet(pose, 0.35f);
            body.Trunk(pose, -3);
            // Both hands on the pommel of a sword that stands before the feet.
            body.Hand(pose, "R", new(0.25f, 10.2f, 2), new(0, -1, 0.02f), new(1, -0.4f, 0));
            return body.Hand(pose, "L", new(-0.25f, 10.6f, 2), null, new(-1, -0.4f, 0));
        }, rig => (Weapons.Sword(Dye.Steel), Names.Bones.RightHand, HumanShape.Fist(rig, "R")));
        // Here the left hand holds the thing. The hand given a direction as its third argument,
        // the bone and the fist that the last function returns must all name the same side; the
        // free hand passes null.
        Figure(kit, Names.Models.LobbyArcher, HumanBuild.Lady, Brush.Rgb(0x6FA083), (rig, body) =>
        {
            var pose = body.New(0.4f);
            body.Foot(pose, "L", 1.3f, aside: 0.3f);
            body.Foot(pose, "R", -1, aside: 0.3f, outward: 25);
            body.Trunk(pose, 0, -18, 0, 1);
            body.Hand(pose, "L", new(-0.6f, 14, 5), new(0.04f, 1, 0), new(-1, -0.7f, 0));
            return body.Hand(pose, "R", new(0.9f, 14.3f, 0.8f), null, new(1, 0.15f, -0.3f));
        }, rig => (Weapons.Bow(rig, Dye.Wood), Names.Bones.LeftHand, HumanShape.Fist(rig, "L")));
        Crawler(kit);
    }

    /// <summary>A person cast in one metal, on a round foot.</summary>
    static void Figure(
        ModelKit kit, string path, HumanBuild build, Vector3 metal, Func<Rig, HumanPoses, Pose> stand,
        Func<Rig, (IEnumerable<Patch> Thing, string Bone, Vector3 Grip)> hold)
    {
        var rig = build.Rig();
        var clothes = new Clothes(new(build, rig));
        // Only gathers the clothes and body in the rest pose. Its patches are copied over to the
        // figure below, and it never goes to the kit itself.
        var cast = new Sculpture("cast");
        clothes.Head(cast, "cast");
        clothes.Hands(cast, "cast");
        clothes.Jerkin(cast, "cast", metal, metal, build.Woman ? 6.9f : 7.7f);
        clothes.Trousers(cast, "cast", metal);
        clothes.Boots(cast, "cast", metal);

        var pose = stand(rig, new(rig, build.Height, build.Woman));
        var (thing, bone, grip) = hold(rig);
        // The density is far above the chest's 26 because the figure has about a sixth of a
        // person's size.
        var figure = new Sculpture("figure") { Density = 150, LargestPicture = 256, Reach = 0.5f, IsThinned = true };
        Paint paint = (in Spot spot) =>
        {
            // Old metal is dark in its folds and bright where hands touch it.
            var worn = Brush.Clouds(spot.Place * 6);
            // Places are multiplied by 4 for the metal's pattern alone, which makes its grain
            // finer to suit the small figure; the shape is untouched.
            return Dye.Metal(spot with { Place = spot.Place * 4 }, metal) * (0.8f + 0.35f * worn);
        };
        foreach (var patch in cast.Patches)
            figure.Add("figure", patch.Posed(pose)).Painted(paint);
        // The thing is made around its own origin, so it is first brought to the hand's place in
        // the rest pose, then tied to that bone and posed last. Posed earlier, it would not follow
        // the hand.
        foreach (var patch in thing)
            figure.Add("figure", patch.Moved(p => p + grip + rig[rig[bone]].Place).Pulled(rig[bone]).Posed(pose)).Painted(paint);
        // The result of Moved is dropped, so this relies on it changing the patch in place. The
        // lift comes before the shrinking: 1.2 counts as 0.192 in the end.
        foreach (var patch in figure.Patches)
            patch.Moved(p => (p + new Vector3(0, 1.2f, 0)) * Small);
        // Added after the shrinking because its sizes are already final, but before the lowering,
        // which has to carry it along with the person.
        figure.Add("figure", Shape.Stacked(
            [Ring.Round(0, 0, 0, 0.01f), Ring.Round(0, 0.001f, 0, 0.52f), Ring.Round(0, 0.07f, 0, 0.52f), Ring.Round(0, 0.09f, 0, 0.46f), Ring.Round(0, 0.145f, 0, 0.44f), Ring.Round(0, 0.146f, 0, 0.01f)],
            -Vector3.UnitZ, 20)).Painted(paint);
        foreach (var patch in figure.Patches)
            patch.Moved(static p => p + new Vector3(0, Ground, 0));
        kit.Painted(path, figure);
    }

    /// <summary>
    /// Unlike the figures, the lizard stays movable: the sculpture carries the rig's bone names,
    /// and one resource receives first the motions and then the painted body.
    /// </summary>
    static void Crawler(ModelKit kit)
    {
        var shape = new BeastShape(Lizard, Lizard.Rig());
        Vector3 green = Brush.Rgb(0x5E8F3E), belly = Brush.Rgb(0xD9CF8E);
        Paint scales = (in Spot spot) =>
        {
            // Back to the units in which Lizard is written, so that the pattern's steps fit its
            // body. The divisor must equal the factor given to Times.
            var p = spot.Place / 0.16f;
            var rows = 0.84f + 0.16f * MathF.Abs(MathF.Sin(p.Z * 9) * MathF.Sin(p.X * 9 + p.Y * 7));
            // Dark bands across the back, about 2.4 units from one to the next. The second factor
            // is 0 where the skin faces sideways or down, which keeps them off the flanks and
            // belly.
            var stripe = Brush.Smooth(0.25f, 0.6f, MathF.Sin(p.Z * 2.6f)) * Brush.Smooth(0, 0.7f, spot.Normal.Y);
            return Brush.Mix(Brush.Mix(belly, green, Brush.Smooth(-0.5f, 0, spot.Normal.Y)), Brush.Rgb(0x2E4F3A), stripe * 0.8f) * rows;
        };
        var body = new Sculpture("scales") { BoneNames = shape.Rig.Names, Density = 130, LargestPicture = 256, Reach = 0.5f, IsThinned = true };
        // Sizes for paws and eyes are final ones, already shrunk; hence Ground is added to the
        // eyes' height by hand.
        foreach (var patch in shape.Body(scales, scales).Concat(shape.Paws(scales, 0.045f)).Concat(shape.Eyes(new(0.1f, 0.5f + Ground, -0.79f), 0.032f, Brush.Rgb(0xE8B030))))
            body.Add("body", patch);
        var model = new BsrResource();
        // Only two motions are kept, and the idle one takes the name of the walk. The filter must
        // come first: after the renaming it would throw that motion out.
        kit.Animate(Names.Models.LobbyLizard, model, shape.Rig, new BeastMotions(shape.Rig, Lizard).All(true)
            .Where(motion => motion.Type is Names.Motions.Stand or Names.Motions.Idle0)
            // It arrives with a look around.
            .Select(motion => motion.Type == Names.Motions.Idle0 ? motion with { Type = Names.Motions.Walk } : motion));
        kit.Painted(Names.Models.LobbyLizard, body, model);
    }

    /// <summary>Its lid is level with the figures' feet; the ground is eight units lower.</summary>
    static void Chest(ModelKit kit)
    {
        // The chest reaches from -8.2 to -4.2, and its lid begins at -5.4. The front with the lock
        // faces negative Z.
        const float x = 5.6f, z = 4.2f, low = -8.2f, top = Ground, lid = top - 1.2f;
        var chest = new Sculpture("chest") { Density = 26, Reach = 4 };
        Paint wood = (in Spot spot) =>
        {
            var p = spot.Place;
            // Boards are told apart by depth on faces that look up and by height on upright ones,
            // so they run lengthwise on both.
            var board = MathF.Abs(spot.Normal.Y) > 0.7f ? p.Z : p.Y;
            // Falls to 0 at multiples of 1.4, where the wood is darkened to 0.45 as a gap between
            // boards.
            var gap = Brush.Smooth(0.04f, 0.08f, MathF.Abs(board / 1.4f - MathF.Round(board / 1.4f)));
            return Dye.Timber(spot, Dye.Wood * (0.9f + 0.2f * Brush.Random((int)MathF.Round(board / 1.4f + 50))), new(0.25f, 2.4f, 2.4f)) * (0.45f + 0.55f * gap);
        };
        Paint iron = (in Spot spot) =>
        {
            // One rivet at each whole height, in the middle of a band. The 3.6 repeats the bands'
            // place below; change both together. The limits are reversed, so it is 1 within 0.07
            // and 0 beyond 0.12.
            var rivet = Brush.Smooth(0.12f, 0.07f, new Vector2(spot.Place.Y - MathF.Round(spot.Place.Y), MathF.Abs(MathF.Abs(spot.Place.X) - 3.6f)).Length());
            return Dye.Metal(spot, Dye.Iron * 0.7f) * (1 + rivet * 0.6f);
        };
        Box(new(-x, low, -z), new(x, lid, z), wood);
        Box(new(-x - 0.2f, lid, -z - 0.2f), new(x + 0.2f, top, z + 0.2f), wood, 1.2f);
        // Bands stand out 0.32 in front and behind, more than the lid's 0.2, so they run over it
        // unbroken.
        foreach (var at in new[] { -3.6f, 3.6f })
            Box(new(at - 0.5f, low, -z - 0.32f), new(at + 0.5f, top + 0.06f, z + 0.32f), iron);
        // The lock straddles the lid's lower edge. Its keyhole is centred 0.5 under that edge, and
        // squeezing Y by 0.7 makes it taller than wide.
        Box(new(-0.8f, lid - 1.3f, -z - 0.45f), new(0.8f, lid + 0.7f, -z), (in Spot spot) =>
        {
            var hole = Brush.Smooth(0.2f, 0.14f, new Vector2(spot.Place.X, (spot.Place.Y - lid + 0.5f) * 0.7f).Length());
            return Dye.Metal(spot, Dye.Brass) * (1 - 0.85f * hole);
        });
        kit.Painted(Names.Models.LobbyChest, chest);

        // Adds five sides and no underside. Each coordinate of from must be the smaller one, as
        // the corner order that turns the faces outward depends on it.
        void Box(Vector3 from, Vector3 to, Paint paint, float detail = 1)
        {
            Vector3 At(int right, int up, int back) => new(right == 0 ? from.X : to.X, up == 0 ? from.Y : to.Y, back == 0 ? from.Z : to.Z);
            foreach (var side in new[]
            {
                Shape.Sheet(At(0, 0, 0), At(1, 0, 0), At(0, 1, 0), At(1, 1, 0)), Shape.Sheet(At(1, 0, 1), At(0, 0, 1), At(1, 1, 1), At(0, 1, 1)),
                Shape.Sheet(At(1, 0, 0), At(1, 0, 1), At(1, 1, 0), At(1, 1, 1)), Shape.Sheet(At(0, 0, 1), At(0, 0, 0), At(0, 1, 1), At(0, 1, 0)),
                Shape.Sheet(At(0, 1, 0), At(1, 1, 0), At(0, 1, 1), At(1, 1, 1)),
            })
                chest.Add("chest", side).Painted(paint, detail);
        }
    }
}
