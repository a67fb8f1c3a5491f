/*
 * Holds the measures of a wolf, a boar and a horse and makes their models. Write calls one method
 * for each animal, which builds a rig, adds its extra bones, wraps it in a BeastShape and defines
 * the paints. Finish then has the patches added to a sculpture, adds the motions and hands all of
 * it to the kit. Paints choose colours by the place and facing of a spot in the resting pose, so
 * many of their numbers repeat measures of the builds: move a muzzle or an eye there, and the
 * paint must follow.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Sounds;
using static ZyrMobile.Practice.Art.BeastBuild;

namespace ZyrMobile.Practice.Art;

/// <summary>The animals of the vale.</summary>
public static class Beasts
{
    /// <summary>
    /// Rings go from the rump forward, and along the tail from root to tip. Rings of 0.01 close the
    /// ends to a point. The neck starts inside the trunk and ends inside the head, which hides its
    /// ends. Legs are given for the left side, from the top joint to the toe, with four sizes each.
    /// RunMs and WalkMs are one full round of the legs.
    /// </summary>
    static readonly BeastBuild WolfBuild = new()
    {
        Trunk =
        [
            Across(7, 5, 0.01f, 0.01f, 0.01f), Across(7.05f, 4.7f, 0.9f, 0.8f, 1), Across(7, 3.8f, 1.5f, 1.2f, 1.65f), Across(6.9f, 2.1f, 1.5f, 1.25f, 1.75f),
            Across(6.8f, 0.2f, 1.65f, 1.45f, 2.1f), Across(6.8f, -1.8f, 1.8f, 1.75f, 2.5f), Across(7, -3.3f, 1.5f, 1.65f, 2.2f), Across(7.1f, -4.3f, 0.9f, 1.15f, 1.3f), Across(7.2f, -4.7f, 0.01f, 0.01f, 0.01f),
        ],
        Neck = [Across(7.3f, -2, 1.5f, 1.6f, 1.8f), Across(7.8f, -3.1f, 1.6f, 1.6f, 1.8f), Across(8.6f, -4.2f, 1.4f, 1.4f, 1.5f), Across(9.2f, -5.1f, 1.1f, 1.05f, 1.05f), Across(9.4f, -5.5f, 0.8f, 0.8f, 0.75f)],
        Head =
        [
            Across(9.5f, -4.6f, 0.01f, 0.01f, 0.01f), Across(9.5f, -4.9f, 0.9f, 0.8f, 0.75f), Across(9.55f, -5.7f, 1.28f, 0.98f, 0.88f), Across(9.4f, -6.5f, 1.05f, 0.84f, 0.66f), Across(9.08f, -7.1f, 0.66f, 0.56f, 0.38f),
            Across(8.95f, -7.9f, 0.53f, 0.45f, 0.32f), Across(8.93f, -8.5f, 0.44f, 0.42f, 0.28f), Across(8.95f, -8.78f, 0.24f, 0.25f, 0.18f), Across(8.95f, -8.84f, 0.01f, 0.01f, 0.01f),
        ],
        Jaw = [Across(8.85f, -5.7f, 0.7f, 0.3f, 0.4f), Across(8.72f, -6.5f, 0.62f, 0.24f, 0.36f), Across(8.62f, -7.4f, 0.43f, 0.14f, 0.24f), Across(8.6f, -8.15f, 0.32f, 0.11f, 0.17f), Across(8.64f, -8.4f, 0.01f, 0.01f, 0.01f)],
        Tail = [Across(7.5f, 4.4f, 0.3f, 0.3f, 0.3f), Across(7.1f, 5.4f, 0.42f, 0.42f, 0.42f), Across(6, 6.5f, 0.62f, 0.62f, 0.62f), Across(4.8f, 7.3f, 0.58f, 0.58f, 0.58f), Across(3.7f, 7.9f, 0.28f, 0.28f, 0.28f), Across(3.3f, 8.1f, 0.01f, 0.01f, 0.01f)],
        Foreleg = [new(1.0f, 6.5f, -2.7f), new(1.15f, 4.5f, -1.9f), new(1.15f, 2, -2.3f), new(1.15f, 0.4f, -2.45f)],
        Hindleg = [new(0.95f, 6.9f, 3.5f), new(1.2f, 4.7f, 2.2f), new(1.1f, 2.4f, 4.3f), new(1.1f, 0.4f, 3.75f)],
        ForelegSize = [0.95f, 0.58f, 0.4f, 0.44f],
        HindlegSize = [1.05f, 0.7f, 0.4f, 0.42f],
        RunMs = 420, WalkMs = 760, Howl = 58,
    };

    /// <summary>
    /// Serves both the boar and the digger, so a change here alters both. Trots makes the run land
    /// its feet crosswise in pairs and keeps them on the ground for 0.4 of the round.
    /// </summary>
    static readonly BeastBuild BoarBuild = new()
    {
        Trunk =
        [
            Across(6.2f, 5, 0.01f, 0.01f, 0.01f), Across(6.1f, 4.7f, 1, 1, 1.1f), Across(6, 3.5f, 1.85f, 1.65f, 2), Across(5.9f, 1.6f, 2.15f, 1.9f, 2.45f),
            Across(6, -0.6f, 2.3f, 2.35f, 2.65f), Across(6.2f, -2.4f, 2.2f, 2.6f, 2.5f), Across(6.2f, -3.8f, 1.7f, 2.2f, 1.7f), Across(6.1f, -4.7f, 1, 1.3f, 1), Across(6, -5, 0.01f, 0.01f, 0.01f),
        ],
        Neck = [Across(6.5f, -2.4f, 1.6f, 2, 1.7f), Across(6.4f, -3.4f, 1.55f, 1.9f, 1.55f), Across(6.2f, -4.4f, 1.4f, 1.6f, 1.35f), Across(6, -5.2f, 1.2f, 1.3f, 1.1f), Across(5.9f, -5.6f, 1, 1, 0.9f)],
        Head =
        [
            Across(6, -4.7f, 0.01f, 0.01f, 0.01f), Across(6, -5, 1.1f, 1.2f, 0.9f), Across(5.85f, -5.9f, 1.25f, 1.15f, 0.85f), Across(5.45f, -6.9f, 1, 0.85f, 0.55f), Across(5.05f, -7.9f, 0.68f, 0.6f, 0.36f),
            Across(4.75f, -8.8f, 0.52f, 0.5f, 0.32f), Across(4.66f, -9.2f, 0.56f, 0.54f, 0.38f, 2.6f), Across(4.64f, -9.32f, 0.5f, 0.48f, 0.34f, 2.6f), Across(4.64f, -9.35f, 0.01f, 0.01f, 0.01f),
        ],
        Jaw = [Across(5.05f, -6, 0.8f, 0.3f, 0.45f), Across(4.8f, -7, 0.62f, 0.25f, 0.4f), Across(4.55f, -8, 0.42f, 0.16f, 0.26f), Across(4.42f, -8.7f, 0.3f, 0.12f, 0.16f), Across(4.44f, -8.9f, 0.01f, 0.01f, 0.01f)],
        Tail = [Across(6.9f, 4.6f, 0.16f, 0.16f, 0.16f), Across(6.6f, 5.3f, 0.13f, 0.13f, 0.13f), Across(5.6f, 5.7f, 0.1f, 0.1f, 0.1f), Across(4.9f, 5.75f, 0.2f, 0.2f, 0.2f), Across(4.3f, 5.8f, 0.01f, 0.01f, 0.01f)],
        Foreleg = [new(1.35f, 5, -2.7f), new(1.45f, 3.5f, -2), new(1.4f, 1.7f, -2.3f), new(1.4f, 0.4f, -2.4f)],
        Hindleg = [new(1.2f, 5.4f, 3.2f), new(1.45f, 3.7f, 2.2f), new(1.35f, 1.9f, 3.7f), new(1.35f, 0.4f, 3.35f)],
        ForelegSize = [1.05f, 0.62f, 0.38f, 0.4f],
        HindlegSize = [1.15f, 0.72f, 0.38f, 0.4f],
        RunMs = 340, WalkMs = 640, Trots = true,
    };

    /// <summary>
    /// The mane, saddle, bridle and socks below are placed by these measures. A walk round of 1050
    /// ms covers 16.8 units at the walking speed of 16, and 0.64 of that, about 10.8, passes under
    /// each standing foot.
    /// </summary>
    static readonly BeastBuild HorseBuild = new()
    {
        Trunk =
        [
            Across(13.4f, 7.9f, 0.01f, 0.01f, 0.01f), Across(13.3f, 7.4f, 1.3f, 1.3f, 1.5f), Across(13.2f, 5.7f, 2.35f, 2.1f, 2.4f), Across(12.9f, 3.2f, 2.35f, 1.8f, 2.5f),
            Across(12.6f, 0.4f, 2.5f, 1.85f, 2.85f), Across(12.7f, -2.6f, 2.35f, 2.25f, 2.75f), Across(12.9f, -5, 1.9f, 2.35f, 2.4f), Across(13, -6.5f, 1.25f, 1.8f, 1.7f), Across(13.1f, -7.1f, 0.01f, 0.01f, 0.01f),
        ],
        Neck = [Across(13.6f, -3.9f, 1.5f, 1.9f, 2.4f), Across(14.6f, -5.6f, 1.35f, 1.8f, 2.1f), Across(16.6f, -7.3f, 1.02f, 1.5f, 1.6f), Across(18.6f, -8.6f, 0.82f, 1.15f, 1.15f), Across(19.6f, -9.3f, 0.7f, 0.9f, 0.85f)],
        Head =
        [
            Across(20, -8.7f, 0.01f, 0.01f, 0.01f), Across(19.8f, -8.95f, 0.62f, 0.7f, 0.8f), Across(19.2f, -9.75f, 0.92f, 0.85f, 1.15f), Across(18.3f, -10.7f, 0.86f, 0.8f, 1.1f), Across(17.2f, -11.7f, 0.6f, 0.62f, 0.7f),
            Across(16.2f, -12.6f, 0.5f, 0.54f, 0.56f), Across(15.5f, -13.2f, 0.56f, 0.52f, 0.52f), Across(15.1f, -13.55f, 0.42f, 0.38f, 0.36f), Across(15, -13.65f, 0.01f, 0.01f, 0.01f),
        ],
        Jaw = [Across(17.9f, -9.9f, 0.6f, 0.3f, 0.45f), Across(17, -10.9f, 0.5f, 0.25f, 0.36f), Across(15.9f, -12, 0.38f, 0.18f, 0.25f), Across(15.1f, -12.8f, 0.36f, 0.16f, 0.22f), Across(14.9f, -13, 0.01f, 0.01f, 0.01f)],
        Tail = [Across(14.4f, 7.2f, 0.4f, 0.4f, 0.4f), Across(13.9f, 8.3f, 0.5f, 0.5f, 0.5f), Across(11.6f, 9.1f, 0.8f, 0.8f, 0.8f), Across(8.8f, 9.3f, 0.85f, 0.85f, 0.85f), Across(6, 9.2f, 0.5f, 0.5f, 0.5f), Across(4.8f, 9.1f, 0.02f, 0.02f, 0.02f)],
        Foreleg = [new(1.35f, 12, -4.7f), new(1.5f, 9.4f, -3.7f), new(1.45f, 5.2f, -4.3f), new(1.45f, 0.9f, -4.5f)],
        Hindleg = [new(1.35f, 12.8f, 5.3f), new(1.7f, 9.3f, 3.5f), new(1.55f, 5.5f, 6.6f), new(1.55f, 0.9f, 5.9f)],
        ForelegSize = [1.4f, 0.85f, 0.48f, 0.46f],
        HindlegSize = [1.6f, 1.05f, 0.55f, 0.46f],
        RunMs = 480, WalkMs = 1050,
    };

    public static void Write(ModelKit kit)
    {
        Wolf(kit);
        // The colours are the back, the belly and the eyes.
        Boar(kit, Names.Models.Boar, 0x4A3528, 0x9A7452, 0x8A3A22);
        // As pale as what never sees the sun, so that he is told from his kin at a glance.
        Boar(kit, Names.Models.Digger, 0x8E8C98, 0xEDE8DC, 0xF02A18);
        Horse(kit);
    }

    /// <summary>
    /// Bite chooses between snapping and goring as the first attack. A model may be passed in when
    /// it already holds something, such as the boar's breath; otherwise an empty one is made.
    /// </summary>
    static void Finish(ModelKit kit, string path, BeastShape shape, BeastBuild build, bool bite, Action<Sculpture> make, BsrResource? model = null)
    {
        // The bone names come from the shape's rig at this moment, so extra bones must have been
        // added to it before.
        var body = new Sculpture("coat") { BoneNames = shape.Rig.Names, Density = 30, Reach = 4, IsThinned = true };
        make(body);
        model ??= new();
        // The sounds below are taken from the model once the motions have been given to it; keep
        // this order.
        kit.Animate(path, model, shape.Rig, new BeastMotions(shape.Rig, build).All(bite));
        kit.Painted(path, body, model, sounds: WorldSounds.Of(model));
    }

    /// <summary>
    /// Going through the patches here is what makes them be built, as the methods of BeastShape are
    /// lazy.
    /// </summary>
    static void AddTo(this IEnumerable<Patch> patches, Sculpture body)
    {
        foreach (var patch in patches)
            body.Add("body", patch);
    }

    static void Wolf(ModelKit kit)
    {
        var shape = new BeastShape(WolfBuild, WolfBuild.Rig());
        Vector3 back = Brush.Rgb(0x3B383B), side = Brush.Rgb(0x9C8A74), belly = Brush.Rgb(0xE9DDC8), way = new(0, 0.25f, 1);
        // Smooth rises from its first bound to its second, and falls when the larger comes first;
        // the paints use both ways to fade a colour in or out.
        Paint coat = (in Spot spot) =>
        {
            // How far the spot faces up, from -1 to 1, shifted by clouds so that the borders
            // between the colours are uneven.
            var high = spot.Normal.Y + (Brush.Clouds(spot.Place * 0.8f) - 0.5f) * 0.5f;
            var color = Brush.Mix(belly, side, Brush.Smooth(-0.7f, 0, high));
            // The dark back needs height as well as an upward face: none of it below 4, all of it
            // above 6.2. Otherwise the tops of the paws would darken too.
            color = Brush.Mix(color, back, Brush.Smooth(-0.05f, 0.55f, high) * Brush.Smooth(4, 6.2f, spot.Place.Y));
            // Light legs, a dark tip of the tail.
            color = Brush.Mix(color, belly, Brush.Smooth(4.2f, 1.5f, spot.Place.Y) * Brush.Smooth(6, 5.5f, spot.Place.Z) * 0.6f);
            // Only the tail reaches behind 7.1, so Z alone finds its tip. The line above uses Z
            // too, to keep the light of the legs off the tail, which hangs as low as 3.3.
            color = Brush.Mix(color, back * 0.8f, Brush.Smooth(7.1f, 7.8f, spot.Place.Z));
            return Dye.Fur(spot, color * 0.82f, color * 1.16f, way);
        };
        Paint face = (in Spot spot) =>
        {
            var p = spot.Place;
            // Pale cheeks below the eyes, leaving a dark strip along the middle of the face.
            var mask = Brush.Smooth(0.15f, 0.5f, MathF.Abs(p.X)) * Brush.Smooth(9.75f, 9.2f, p.Y);
            var color = Brush.Mix(Brush.Mix(side, back, Brush.Smooth(0.45f, 0.9f, spot.Normal.Y)), belly, Math.Max(mask, Brush.Smooth(0, -0.5f, spot.Normal.Y)));
            color = Dye.Fur(spot, color * 0.85f, color * 1.14f, way);
            // Distance from the eye, seen from the side. It must stay with the place given to Eyes
            // below, 9.66 high and at -6.52; the test on X keeps the dark rim off the middle of
            // the brow.
            var rim = Vector2.Distance(new(p.Z, p.Y), new(-6.55f, 9.66f));
            color = Brush.Mix(color, new(0.12f, 0.1f, 0.1f), Brush.Smooth(0.33f, 0.24f, rim) * Brush.Smooth(0.2f, 0.4f, MathF.Abs(p.X)));
            var nose = Brush.Smooth(-8.4f, -8.55f, p.Z) * Brush.Smooth(8.78f, 8.92f, p.Y);
            // A thin line at the height where the lips meet, starting only in front of -6.6 so
            // that it doesn't cross the cheeks.
            var lip = Brush.Smooth(0.1f, 0.04f, MathF.Abs(p.Y - 8.7f)) * Brush.Smooth(-6.6f, -6.9f, p.Z);
            // Takes the stronger of the two, so the colour isn't laid on twice where lip and nose
            // meet.
            return Brush.Mix(color, new(0.1f, 0.09f, 0.1f), Math.Max(nose, lip * 0.8f));
        };
        // The function passed here runs inside Finish, before the model is animated.
        Finish(kit, Names.Models.Wolf, shape, WolfBuild, true, body =>
        {
            shape.Body(coat, face).AddTo(body);
            shape.Paws(coat, 0.72f).AddTo(body);
            shape.Eyes(new(0.86f, 9.66f, -6.52f), 0.21f, Brush.Rgb(0xF0B63C)).AddTo(body);
            // The ears take the coat's colour, with pink only where the surface faces forward,
            // fading out as V goes from 0.6 to 0.9.
            shape.Pair(
                [new(new(0.72f, 9.95f, -5.4f), 0.58f, 0.34f), new(new(0.9f, 10.6f, -5.4f), 0.5f, 0.2f), new(new(1.02f, 11.2f, -5.45f), 0.28f, 0.11f), new(new(1.07f, 11.6f, -5.5f), 0.01f, 0.01f)],
                new(0.25f, 0, -1), (in Spot spot) => Brush.Mix(coat(spot), Brush.Rgb(0xB98F80), Brush.Smooth(0.7f, 0.95f, -spot.Normal.Z) * Brush.Smooth(0.9f, 0.6f, spot.V))).AddTo(body);
            // A ruff around the neck.
            Ruff(shape, coat, WolfBuild.Neck, 14, 0.85f).AddTo(body);
            // Cheeks.
            shape.Pair([new(new(0.9f, 9.2f, -5.9f), 0.4f, 0.3f), new(new(1.45f, 9, -5.3f), 0.3f, 0.2f), new(new(1.75f, 8.75f, -4.7f), 0.01f, 0.01f)], new(0.4f, 1, 0), coat).AddTo(body);
            // Fangs.
            shape.Pair([Ring.Round(0.32f, 8.8f, -8.05f, 0.1f), Ring.Round(0.32f, 8.52f, -8.09f, 0.07f), Ring.Round(0.32f, 8.28f, -8.1f, 0.005f)],
                -Vector3.UnitZ, (in Spot _) => new(0.95f, 0.93f, 0.86f), columns: 5).AddTo(body);
        });
    }

    /// <summary>Tufts that stand off the neck.</summary>
    static IEnumerable<Patch> Ruff(BeastShape shape, Paint coat, Ring[] neck, int tufts, float size)
    {
        var pull = shape.Rig.Chain(1, "Bip01 Spine1", "Bip01 Neck", "Bip01 Neck1");
        for (var row = 0; row < 2; row++)
            for (var i = 0; i < tufts; i++)
            {
                // The rows sit at 0.3 and 0.58 of the neck's length.
                var ring = Shape.Along(neck, 0.3f + row * 0.28f);
                // Tufts stand evenly around the neck, and the second row is turned by half a step
                // to cover the gaps of the first. With 14 tufts a step is about 26 degrees.
                var (sin, cos) = MathF.SinCos((i + row * 0.5f) * MathF.Tau / tufts);
                // The neck reaches up and down by different lengths, so the sign of the cosine
                // chooses which one to use.
                var outward = new Vector3(sin * ring.Width, cos * (cos > 0 ? ring.Front : ring.BackReach), 0);
                // Starts at 0.82 of the way to the surface, so the root of the tuft is hidden
                // inside the neck.
                var root = ring.Centre + outward * 0.82f;
                // Tufts lean mostly back and a little down, with some push outward so that they
                // stand off the skin.
                var way = Vector3.Normalize(Vector3.Normalize(outward) * 0.5f + new Vector3(0, -0.35f, 0.75f));
                // A tuft ends in a point 1.9 sizes from its root: about 1.6 units for the wolf's
                // size of 0.85.
                yield return Shape.Loft(
                    [new(root, size * 0.5f, size * 0.25f), new(root + way * size * 0.9f, size * 0.42f, size * 0.2f), new(root + way * size * 1.9f, 0.01f, 0.01f)],
                    outward, 6, 4).Pulled(pull).Painted(coat, 0.7f);
            }
    }

    static void Boar(ModelKit kit, string path, uint back, uint belly, uint eyes)
    {
        var rig = BoarBuild.Rig();
        // Snorts hangs its breath on this bone, so it must be in the rig before Finish uses it. It
        // sits just in front of the snout, whose last ring is at -9.35.
        rig.Add(Names.Bones.Snout, Names.Bones.Head, new(0, 4.7f, -9.5f), -Vector3.UnitZ);
        var shape = new BeastShape(BoarBuild, rig);
        Vector3 dark = Brush.Rgb(back), light = Brush.Rgb(belly), way = new(0, 0.3f, 1);
        // Darker above, lighter below, with at most 0.85 of the light colour. The lower legs lose
        // up to 0.4 of their brightness between 2.2 and 0.8 above the ground.
        Paint coat = (in Spot spot) =>
        {
            var color = Brush.Mix(dark, light, Brush.Smooth(0.7f, -0.5f, spot.Normal.Y + (Brush.Clouds(spot.Place * 0.6f) - 0.5f) * 0.5f) * 0.85f);
            return Dye.Fur(spot, color * 0.85f, color * 1.3f, way) * (1 - 0.4f * Brush.Smooth(2.2f, 0.8f, spot.Place.Y));
        };
        // Starts from the coat, so that head and neck have the same colour where they meet.
        Paint face = (in Spot spot) =>
        {
            var p = spot.Place;
            var snout = Brush.Smooth(-8.9f, -9.12f, p.Z);
            var color = Brush.Mix(coat(spot), Brush.Rgb(0xB07F6C), snout);
            // X without its sign gives two nostrils from one centre. The test on Z keeps them on
            // the flat end of the snout.
            var nostril = Brush.Smooth(0.17f, 0.1f, Vector2.Distance(new(MathF.Abs(p.X), p.Y), new(0.22f, 4.76f))) * Brush.Smooth(-9.2f, -9.3f, p.Z);
            // Darkens the skin around the eye; its centre must follow the place given to Eyes
            // below.
            var rim = Brush.Smooth(0.4f, 0.2f, Vector2.Distance(new(p.Z, p.Y), new(-6.5f, 6.2f))) * Brush.Smooth(0.3f, 0.6f, MathF.Abs(p.X));
            return color * (1 - 0.8f * nostril) * (1 - 0.55f * rim);
        };
        Finish(kit, path, shape, BoarBuild, false, body =>
        {
            shape.Body(coat, face).AddTo(body);
            shape.Hooves((in Spot spot) => Dye.Rock(spot, Brush.Rgb(0x3A302A)), 0.58f).AddTo(body);
            shape.Eyes(new(0.92f, 6.18f, -6.5f), 0.17f, Brush.Rgb(eyes)).AddTo(body);
            shape.Pair([new(new(0.75f, 6.8f, -5.2f), 0.45f, 0.22f), new(new(1.25f, 7.5f, -5.1f), 0.42f, 0.13f), new(new(1.5f, 8.05f, -5.25f), 0.02f, 0.02f)],
                new(0.5f, 0, -1), coat).AddTo(body);
            // The tusks hang on the jaw, not the head, so they move down with it when the mouth
            // opens. They are stained towards V 0.
            shape.Pair(
                [Ring.Round(0.42f, 4.75f, -8.1f, 0.15f), Ring.Round(0.78f, 4.85f, -8.45f, 0.14f), Ring.Round(0.95f, 5.3f, -8.65f, 0.1f), Ring.Round(0.88f, 5.85f, -8.7f, 0.01f)],
                Vector3.UnitX, (in Spot spot) => Brush.Mix(new Vector3(0.93f, 0.89f, 0.78f), new(0.62f, 0.52f, 0.4f), Brush.Smooth(0.35f, 0, spot.V)), "Jaw", 6).AddTo(body);
            // Bristles along the back.
            var pull = shape.Rig.Chain(1.2f, "Bip01 Pelvis", "Bip01", Names.Bones.Spine, "Bip01 Spine1");
            // The 26 bristles go from 0.28 to about 0.83 of the trunk's length, close enough to
            // run together into one crest.
            for (var i = 0; i < 26; i++)
            {
                var ring = Shape.Along(BoarBuild.Trunk, 0.28f + i * 0.0218f);
                // Sunk 0.12 below the skin, so that no gap shows under the bristle.
                var root = ring.Centre + Vector3.UnitY * (ring.Front - 0.12f);
                // The crest is 0.4 high at both ends and about 0.95 in the middle, before the
                // random part. Dividing by 25, one less than the count, makes the last bristle end
                // the arc.
                var high = 0.4f + 0.55f * MathF.Sin(i / 25f * MathF.PI) + 0.2f * Brush.Random(i);
                // The tip leans back by 0.75, and the middle sways to either side from one bristle
                // to the next, so the crest doesn't look like a blade.
                body.Add("body", Shape.Loft([new(root, 0.26f, 0.2f), new(root + new Vector3(0.06f * MathF.Sin(i * 2.4f), high * 0.6f, 0.25f), 0.17f, 0.15f), new(root + new Vector3(0, high, 0.75f), 0.01f, 0.01f)],
                    -Vector3.UnitZ, 6, 4)).Pulled(pull).Painted((in Spot spot) => dark * (0.55f + 0.5f * spot.V), 0.7f);
            }
        }, new() { ParticleSets = { Snorts() } });
    }

    /// <summary>
    /// Needs the snout bone, which Boar adds to its rig; a beast without it has nothing to hang
    /// this on.
    /// </summary>
    static BsrParticleSet Snorts()
    {
        var set = new BsrParticleSet { List = BsrParticleSet.AmbientList, Kind = BsrParticleSet.LoopBit };
        set.Mods.Add([new() { Path = Names.Effects.Breath, Bone = Names.Bones.Snout }]);
        return set;
    }

    static void Horse(ModelKit kit)
    {
        var rig = HorseBuild.Rig();
        // Goes in before the shape is used, as Saddle looks the bone up by name. Its parent is the
        // root of the trunk, so seat and stirrups move with the body.
        rig.Add(Names.Bones.Saddle, "Bip01", new(0, 15, 0.3f), Vector3.UnitY);
        var shape = new BeastShape(HorseBuild, rig);
        Vector3 chestnut = Brush.Rgb(0x9A5A32), hair = Brush.Rgb(0x3A2620), way = new(0, 0.4f, 1);
        Paint coat = (in Spot spot) =>
        {
            var p = spot.Place;
            var color = chestnut * (0.88f + 0.2f * Brush.Clouds(p * 0.35f)) * (0.94f + 0.1f * spot.Normal.Y);
            // White socks and dark knees.
            color = Brush.Mix(color, chestnut * 0.55f, Brush.Smooth(7.5f, 4.5f, p.Y) * 0.8f);
            // Has to come after the dark of the knees, which goes on down to the hoof, so that the
            // white covers it. Noise makes the edge of the sock ragged.
            color = Brush.Mix(color, new(0.9f, 0.86f, 0.8f), Brush.Smooth(3.1f, 2.7f, p.Y + Brush.Noise(p * 2) * 0.5f));
            return Dye.Fur(spot, color * 0.95f, color * 1.06f, way);
        };
        Paint face = (in Spot spot) =>
        {
            var p = spot.Place;
            // All four must hold: near the middle line, with a slight wave; facing up; above the
            // muzzle; below the brow. Multiplying them makes the blaze fade out at each of its
            // borders.
            var blaze = Brush.Smooth(0.3f, 0.2f, MathF.Abs(p.X) + 0.06f * MathF.Sin(p.Y * 3)) * Brush.Smooth(0.1f, 0.5f, spot.Normal.Y) * Brush.Smooth(15.6f, 16.2f, p.Y) * Brush.Smooth(19.4f, 19, p.Y);
            var color = Brush.Mix(coat(spot), new(0.93f, 0.9f, 0.85f), blaze);
            var soft = Brush.Smooth(16, 15.3f, p.Y);
            color = Brush.Mix(color, Brush.Rgb(0x6B4A42), soft * 0.75f);
            // Placed by Z and height as seen from the side, so both sides get one; the test on X
            // keeps it off the middle of the muzzle.
            var nostril = Brush.Smooth(0.24f, 0.14f, Vector2.Distance(new(p.Z, p.Y), new(-13.28f, 15.62f))) * Brush.Smooth(0.15f, 0.3f, MathF.Abs(p.X));
            // The bridle is painted on.
            var along = Vector3.Dot(p - new Vector3(0, 19.2f, -9.75f), Vector3.Normalize(new(0, -0.74f, -0.67f)));
            // Along is the distance down the face from the middle of the brow. Each strap is a
            // slice at a fixed distance, so it goes right round the head: one just behind the
            // brow, at -0.1, and one over the nose, at 3.6.
            var strap = Math.Max(Brush.Band(along, 3.6f, 0.13f, 0.03f), Brush.Band(along, -0.1f, 0.13f, 0.03f));
            // The leather comes last, so it covers blaze and coat alike.
            return Brush.Mix(color * (1 - 0.7f * nostril), Dye.Hide(spot, Dye.DarkLeather), strap);
        };
        Finish(kit, Names.Models.Horse, shape, HorseBuild, false, body =>
        {
            // The array holds on to the patches, so the new paint on the tail stays. Going through
            // the lazy sequence twice would build them afresh, with the tail in the coat's colour.
            // The index 4 depends on the order in BeastShape.Body.
            var parts = shape.Body(coat, face).ToArray();
            // The tail is all hair.
            parts[4].Painted((in Spot spot) => hair * (0.75f + 0.6f * Brush.Clouds(new(spot.U * 14, spot.V * 2, 5))));
            parts.AddTo(body);
            shape.Hooves((in Spot spot) => Dye.Rock(spot, Brush.Rgb(0x4A4038)), 0.85f).AddTo(body);
            shape.Eyes(new(0.78f, 18.75f, -10.45f), 0.22f, Brush.Rgb(0x4A2C1A)).AddTo(body);
            shape.Pair([new(new(0.42f, 20.1f, -9.1f), 0.26f, 0.2f), new(new(0.52f, 20.75f, -9.15f), 0.26f, 0.12f), new(new(0.5f, 21.35f, -9.3f), 0.01f, 0.01f)],
                new(0.4f, 0, -1), coat).AddTo(body);
            Mane(shape, hair).AddTo(body);
            Saddle(shape).AddTo(body);
        });
    }

    static IEnumerable<Patch> Mane(BeastShape shape, Vector3 hair)
    {
        // Includes the head, so that the locks near the ears follow it when it nods.
        var pull = shape.Rig.Chain(1.6f, "Bip01 Spine1", "Bip01 Neck", "Bip01 Neck1", Names.Bones.Head);
        for (var i = 0; i < 12; i++)
        {
            // The 12 locks go from 0.12 to about 0.98, which stays within the neck's length of 0
            // to 1.
            var t = 0.12f + i * 0.078f;
            var ring = Shape.Along(HorseBuild.Neck, t);
            var up = Vector3.Normalize(new Vector3(0, 0.62f, 0.78f));
            // Up is the direction across the slanting neck, upward and back. The root lies at 0.94
            // of the way to the crest, just under the skin.
            var root = ring.Centre + up * (ring.Front * 0.94f);
            // Lengths vary between 1.14 and 1.86, so the lower edge isn't cut straight.
            var length = 1.5f + 0.9f * MathF.Sin(i * 2.1f) * 0.4f;
            // The lock rises over the crest, then falls to the side of positive X, the left. Its
            // index goes into the clouds, so that neighbours don't have the same streaks.
            yield return Shape.Loft(
                [
                    new(root - up * 0.25f, 0.3f, 0.5f), new(root + up * 0.35f + new Vector3(0.15f, 0, 0), 0.32f, 0.55f),
                    new(root + new Vector3(0.95f, -0.5f * length, 0.25f), 0.16f, 0.5f), new(root + new Vector3(1.1f, -1.25f * length, 0.3f), 0.01f, 0.02f),
                ], -Vector3.UnitZ, 7, 8).Pulled(pull).Painted((in Spot spot) => hair * (0.8f + 0.6f * Brush.Clouds(new(spot.U * 5, spot.V * 1.4f, i))), 0.8f);
        }
        // A forelock between the ears.
        yield return Shape.Loft(
            [new(new(0, 20.2f, -9.05f), 0.3f, 0.2f), new(new(0.05f, 20.3f, -9.6f), 0.36f, 0.2f), new(new(0.12f, 19.4f, -10.6f), 0.26f, 0.1f), new(new(0.18f, 18.5f, -11.3f), 0.01f, 0.01f)],
            Vector3.UnitY, 7, 8).Pulled(shape.Rig[Names.Bones.Head]).Painted((in Spot spot) => hair * (0.8f + 0.5f * Brush.Noise(new(spot.U * 9, spot.V, 1))), 0.8f);
    }

    /// <summary>
    /// Cloth and girth follow the skin of the trunk and bend with it, while seat, straps and
    /// stirrups are stiff and hang on the saddle bone.
    /// </summary>
    static IEnumerable<Patch> Saddle(BeastShape shape)
    {
        var trunk = HorseBuild.Trunk;
        var pull = shape.Rig.Chain(1.8f, "Bip01 Pelvis", "Bip01", Names.Bones.Spine, "Bip01 Spine1");
        // A band of the trunk's own surface, a little above it.
        Patch Over(float from, float to, float half, float thick, int columns) => Patch.Of(columns + 1, 9, (u, v) =>
        {
            // V goes backwards, from the far end of the band to the near one.
            var ring = Shape.Along(trunk, Brush.Mix(to, from, v));
            // Half is the angle to each side of the top, in radians: 1.75 goes about 100 degrees
            // down each flank, and 3.14 goes right round the belly.
            var (sin, cos) = MathF.SinCos((u * 2 - 1) * half);
            return ring.Centre + new Vector3(sin * (ring.Width + thick), cos * ((cos > 0 ? ring.Front : ring.BackReach) + thick), 0);
        }).Pulled(pull);

        // Brass edging where V is near either end or U near either side; the rest is cloth.
        yield return Over(0.4f, 0.66f, 1.75f, 0.09f, 18).Painted((in Spot spot) =>
        {
            var edge = Math.Max(Brush.Smooth(0.4f, 0.43f, MathF.Abs(spot.V - 0.5f)), Brush.Smooth(0.44f, 0.46f, MathF.Abs(spot.U - 0.5f)));
            return Brush.Mix(Dye.Cloth(spot, Dye.Wine), Dye.Brass, edge);
        });
        // The girth stands off by 0.07 and the cloth by 0.09, so it passes under the cloth and
        // shows only below its edges.
        yield return Over(0.57f, 0.61f, 3.14f, 0.07f, 24).Painted((in Spot spot) => Dye.Hide(spot, Dye.DarkLeather));
        // The seat goes from back to front: high at 15.1 behind, lowest at 14.5 in the middle, up
        // again to 15.3 in front. A slightly darker line goes along each side at 0.85.
        yield return Shape.Loft(
            [
                new(new(0, 14.7f, 2.6f), 0.02f, 0.02f), new(new(0, 15.1f, 2.45f), 1.05f, 0.62f, 0.5f), new(new(0, 14.7f, 1.5f), 1.3f, 0.3f, 0.6f), new(new(0, 14.5f, 0.2f), 1.15f, 0.28f, 0.6f),
                new(new(0, 14.8f, -1.1f), 0.85f, 0.36f, 0.6f), new(new(0, 15.3f, -1.8f), 0.5f, 0.48f, 0.6f), new(new(0, 15.3f, -2), 0.02f, 0.02f),
            ], Vector3.UnitY, 14, 16, even: false).Pulled(shape.Rig[Names.Bones.Saddle]).Painted((in Spot spot) =>
                Dye.Hide(spot, Dye.Leather) * (1 - 0.3f * Brush.Band(MathF.Abs(spot.Place.X), 0.85f, 0.04f, 0.03f)));
        foreach (var x in new[] { 1f, -1f })
        {
            // The strap ends at 9.9, where the top of the stirrup is, at 9.3 + 0.62; move the two
            // together.
            yield return Shape.Bar(new(x * 2.55f, 14, -0.3f), new(x * 2.7f, 9.9f, -0.6f), 0.1f, 6).Pulled(shape.Rig[Names.Bones.Saddle]).Painted((in Spot spot) => Dye.Hide(spot, Dye.DarkLeather));
            // Thirteen rings for twelve steps: the last falls on the first, which closes the loop.
            Ring[] iron = [.. Enumerable.Range(0, 13).Select(i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
                return Ring.Round(new Vector3(x * 2.7f + sin * 0.55f, 9.3f + cos * 0.62f, -0.6f), 0.09f);
            })];
            // The loop lies flat across the animal, so a front along Z is at right angles to its
            // path everywhere; a front along X or Y would at some points lie in line with it.
            yield return Shape.Loft(iron, -Vector3.UnitZ, 5, 14).Pulled(shape.Rig[Names.Bones.Saddle]).Painted((in Spot spot) => Dye.Metal(spot, Dye.Iron));
        }
    }
}
