/*
 * Builds an oak, a pine, grass, a flower and a rock, and hands each to the kit under its own name.
 * Wood and stone are solid patches, while foliage consists of flat cards cut out by Alpha. Leaves,
 * Needles, Blades and Bloom say how much of a card's spot is covered, with 0 for nothing; Alpha
 * and the paint of a card both ask the same one, so they must pass the same arguments or colour
 * and outline come apart. The first card of a kind gets the picture, and later ones refer to it
 * through Like.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Art;

/// <summary>Trees, grass, flowers and rocks. Leaves are painted on cards that face all ways.</summary>
public static class Plants
{
    // Leaves are few and large: woods have hundreds of trees.
    const int Cards = 12;
    /// <summary>
    /// A card is a single sheet, so it has to be drawn from both sides. The alpha test suits the
    /// Alpha functions here, which return just 1 or 0.
    /// </summary>
    const uint Cut = BmtMaterial.BothFaces | BmtMaterial.AlphaTested;

    public static void Write(ModelKit kit)
    {
        Oak(kit);
        Pine(kit);
        Grass(kit);
        Flower(kit);
        Rock(kit);
    }

    static Paint Bark(Vector3 color) => (in Spot spot) =>
    {
        // Noise folded at its middle value gives sharp creases. Y is stretched about six times
        // less densely than X and Z, so the creases run up the trunk.
        var ridge = MathF.Abs(Brush.Clouds(spot.Place * new Vector3(0.55f, 0.09f, 0.55f), 3) - 0.5f) * 2;
        // Moss grows where three things meet: a patch of noise, nearness to the ground (full below
        // 5, gone above 45) and a face turned towards positive Z.
        var moss = Brush.Smooth(0.55f, 0.75f, Brush.Clouds(spot.Place * 0.12f)) * Brush.Smooth(45, 5, spot.Place.Y) * Brush.Smooth(-0.2f, 0.8f, spot.Normal.Z);
        return Brush.Mix(color * (0.62f + ridge * 1.0f), Dye.Moss * 0.9f, moss * 0.7f);
    };

    /// <summary>A limb that bends on its way and thins out.</summary>
    static Patch Limb(Vector3 from, Vector3 to, float thick, float thin, float bend, int seed)
    {
        // The direction in which the limb bends, square to its course. The ends must differ, and
        // the limb must not run along the fixed vector, or the cross product is zero and can't be
        // normalized.
        var side = Vector3.Normalize(Vector3.Cross(to - from, new(0.3f, 0.2f, 1)));
        Ring[] rings = [.. Enumerable.Range(0, 5).Select(i =>
        {
            var t = i / 4f;
            // The sideways bend is zero at both ends and greatest halfway. The small wave in
            // height depends on the seed and doesn't vanish at the ends, where it can shift them
            // by up to 0.12 of the bend.
            var place = Vector3.Lerp(from, to, t) + side * (MathF.Sin(t * MathF.PI) * bend) + new Vector3(0, MathF.Sin(t * 5 + seed) * bend * 0.12f, 0);
            // The power makes the limb thin out sooner: at a quarter of the way it has lost 38
            // percent of the difference, so 2.7 to 0.5 gives about 1.87 there.
            return Ring.Round(place, Brush.Mix(thick, thin, MathF.Pow(t, 0.7f)));
        })];
        return Shape.Loft(rings, new(0.31f, 0.1f, -1), 3, 2);
    }

    /// <summary>How much of a card a bunch of leaves covers.</summary>
    static float Leaves(Spot spot, int seed, int count, float length, float width, float reach)
    {
        // Stays 0 on bare spots; a leaf gives 0.35 or more, so callers can test for above zero and
        // use the same number as a shade.
        float best = 0;
        for (var i = 0; i < count; i++)
        {
            var turn = Brush.Random(i, seed) * MathF.Tau;
            // The root spreads the leaves evenly over the disc; without it they would crowd in the
            // middle.
            var far = MathF.Sqrt(Brush.Random(i, seed, 1)) * reach;
            var middle = new Vector2(0.5f + MathF.Cos(turn) * far, 0.5f + MathF.Sin(turn) * far);
            // Leaves point away from the middle of the bunch, give or take 0.8 radians.
            var way = turn + (Brush.Random(i, seed, 2) - 0.5f) * 1.6f;
            var from = new Vector2(spot.U, spot.V) - middle;
            float along = Vector2.Dot(from, new(MathF.Cos(way), MathF.Sin(way))), aside = Vector2.Dot(from, new(-MathF.Sin(way), MathF.Cos(way)));
            // Above 0 inside a leaf that is widest at its middle and pointed at both ends. With
            // length 0.075 and width 0.04, at 0.0375 along it reaches 0.04 * (1 - 0.25) = 0.03 to
            // each side.
            var inside = 1 - MathF.Pow(along / length, 2) - MathF.Abs(aside) / width;
            // Later leaves lie on top; each has its own shade.
            if (inside > 0)
                best = 0.35f + 0.65f * Brush.Random(i, seed, 3) * (0.8f + 0.2f * Brush.Smooth(0, 0.25f, MathF.Abs(aside) / width));
        }
        return best;
    }

    /// <summary>A flat card around a place, turned by chance.</summary>
    static Patch Card(Vector3 place, Vector3 up, float size, int seed)
    {
        // The direction up must have length 1, as the lean below weighs it against another vector
        // of length 1. The card's edges are twice the size long.
        var turn = Brush.Random(seed, 77) * MathF.Tau;
        var side = Vector3.Normalize(Vector3.Cross(up, new(MathF.Cos(turn), 0.2f, MathF.Sin(turn))));
        // Leans the card about 29 degrees towards up, so it neither lies flat on the clump nor
        // stands straight out of it.
        var high = Vector3.Normalize(Vector3.Cross(side, up) + up * 0.55f);
        return Shape.Sheet(place - (side + high) * size, place + (side - high) * size, place + (high - side) * size, place + (side + high) * size);
    }

    /// <summary>The painted bunches that all cards of a tree share: dark ones for its inside and light ones for its top.</summary>
    sealed class Foliage(Sculpture tree, Vector3 dark, Vector3 light, int leaves, float length, float width)
    {
        /// <summary>
        /// Six slots: three tones with two bunches each. They refer to cards of one tree, so each
        /// tree needs a Foliage of its own.
        /// </summary>
        readonly Patch?[] painted = new Patch?[6];

        public void Add(Vector3 place, Vector3 up, float size, int seed, Vector3 middle, float bright)
        {
            // A brightness of 0.7 gives tone 2, and with seed 7 slot 2 * 2 + 1 = 5. The clamp
            // catches brightness of 1 and more, but the seed must not be negative, or an odd one
            // would subtract from the slot.
            var kind = Math.Clamp((int)(bright * 3), 0, 2) * 2 + seed % 2;
            var card = Card(place, up, size, seed);
            card.Middle = middle;
            // Null for the first card of a kind, which is then painted below; later ones point to
            // it and return early.
            card.Like = painted[kind];
            tree.Add("tree", card);
            if (painted[kind] != null)
                return;
            painted[kind] = card;
            // The first division is between whole numbers and drops the bunch, so slots 0 to 5
            // give tones 0, 0, 0.5, 0.5, 1 and 1.
            var tone = kind / 2 / 2f;
            // The pattern is drawn from the slot and not from the card's seed, because one picture
            // has to serve all cards of that slot.
            card.Alpha = spot => Leaves(spot, kind, leaves, length, width, 0.36f) > 0 ? 1 : 0;
            card.Painted((in Spot spot) =>
            {
                var leaf = Leaves(spot, kind, leaves, length, width, 0.36f);
                // Clear pixels have the colour of leaves too, so that edges don't darken far away.
                return Brush.Mix(dark, light, (leaf > 0 ? leaf : 0.5f) * 0.55f + tone * 0.5f);
            }, 1.6f);
        }
    }

    static void Oak(ModelKit kit)
    {
        var tree = new Sculpture("tree") { Density = 5, LargestPicture = 512, Reach = 25 };
        var bark = Bark(Brush.Rgb(0x7A6048));
        Ring[] trunk =
        [
            Ring.Round(0, -3, 0, 11), Ring.Round(0, 0, 0, 8.6f), Ring.Round(0.3f, 6, 0, 6), Ring.Round(1, 20, 0.4f, 5), Ring.Round(0.4f, 38, -0.6f, 4.6f),
            Ring.Round(-0.8f, 52, 0, 3.8f), Ring.Round(-0.5f, 68, 1, 2.2f), Ring.Round(0, 78, 1, 0.6f),
        ];
        tree.Add("tree", Shape.Loft(trunk, -Vector3.UnitZ, 7, 6)
            .Moved(p => p with { X = p.X * Root(p), Z = p.Z * Root(p) })).Painted(bark);
        // Five ridges spread from the foot of the trunk: the radius varies between 0.68 and 1.32
        // of itself at the ground, and the effect is gone at height 12.
        static float Root(Vector3 p) => 1 + 0.32f * MathF.Cos(MathF.Atan2(p.Z, p.X) * 5) * Brush.Smooth(12, 0, p.Y);

        var foliage = new Foliage(tree, Brush.Rgb(0x35502A), Brush.Rgb(0x7C9A42), 90, 0.075f, 0.04f);
        var clumps = new List<(Vector3 Middle, float Size)> { (new(0, 86, 0), 24), (new(-2, 66, 2), 22) };
        for (var i = 0; i < 7; i++)
        {
            // Steps of 2.4 radians, close to the golden angle, keep limbs from standing right
            // above one another. Higher limbs are shorter and thinner and carry smaller clumps: 27
            // out and 18 in size for the first, 18.6 and 14.4 for the last.
            var turn = i * 2.4f;
            var high = 40 + i * 4.2f;
            var far = 27 - i * 1.4f;
            var end = new Vector3(MathF.Cos(turn) * far, high + 16, MathF.Sin(turn) * far);
            tree.Add("tree", Limb(new(0, high - 2, 0), end, 2.7f - i * 0.18f, 0.5f, 3, i)).Painted(bark, 0.8f);
            clumps.Add((end + new Vector3(0, 4, 0), 18 - i * 0.6f));
        }

        var crown = new Vector3(0, 62, 0);
        // Runs on across all clumps, so each card has its own number: nine clumps of 12 cards use
        // 0 to 107.
        var seed = 0;
        foreach (var (middle, size) in clumps)
            for (var i = 0; i < Cards; i++)
            {
                // Spread evenly over the clump's upper skin.
                var up = 1 - 1.7f * (i + 0.5f) / Cards;
                var (sin, cos) = MathF.SinCos(i * 2.39996f + seed);
                // Keeps outward at length 1, as Card needs. The value of up falls in even steps
                // from 0.93 to -0.63, which leaves the clump's underside open.
                var across = MathF.Sqrt(Math.Max(0, 1 - up * up));
                var outward = new Vector3(cos * across, up, sin * across);
                var place = middle + outward * size * new Vector3(1, 0.78f, 1) * 0.8f;
                // Cards grow lighter with height and where they face up. The sum can pass 1, which
                // Foliage.Add clamps.
                var bright = 0.25f + 0.55f * Brush.Smooth(35, 105, place.Y) + 0.25f * up;
                foliage.Add(place, outward, size * 0.62f, seed++, Vector3.Lerp(crown, middle, 0.5f) - new Vector3(0, 10, 0), bright);
            }
        kit.Painted(Names.Models.Oak, tree, materialFlags: Cut, floor: Floors.Trunk(Floors.OakRadius));
    }

    static void Pine(ModelKit kit)
    {
        var tree = new Sculpture("tree") { Density = 5, LargestPicture = 512, Reach = 25 };
        var bark = Bark(Brush.Rgb(0x6B4A36));
        tree.Add("tree", Shape.Loft(
            [Ring.Round(0, -3, 0, 5.5f), Ring.Round(0, 2, 0, 4), Ring.Round(0.5f, 40, 0.3f, 3), Ring.Round(0, 90, 0, 1.5f), Ring.Round(0, 128, 0, 0.1f)], -Vector3.UnitZ, 5, 3)).Painted(bark);

        // Boughs are sheets that hang from the trunk, painted once for the young and once for the old ones. Whoever stands below is seen.
        var painted = new Patch?[2];
        const int rings = 14;
        for (var ring = 0; ring < rings; ring++)
        {
            // From 0 at the lowest ring to 1 at the highest; the boughs rise from 52 to 123 while
            // their reach shrinks from 35 to 6.
            var t = ring / (rings - 1f);
            var high = Brush.Mix(52, 123, MathF.Pow(t, 0.94f));
            var far = Brush.Mix(35, 6, MathF.Pow(t, 0.9f));
            // Ten rings of seven and four of five make 90 boughs.
            var count = ring > 9 ? 5 : 7;
            for (var i = 0; i < count; i++)
            {
                // Each ring is turned by 0.37 of a step against the one below, so boughs cover the
                // gaps between those of the next ring.
                var turn = (i + ring * 0.37f) * MathF.Tau / count;
                Vector3 way = new(MathF.Cos(turn), 0, MathF.Sin(turn)), side = new(-way.Z, 0, way.X);
                var reach = far * (0.86f + 0.28f * Brush.Random(i, ring));
                // The sheet starts narrow at the trunk and widens outward. Its tip hangs 0.42 of
                // the reach below its start, and its outer corners another 0.16.
                var bough = Patch.Of(3, 2, (u, v) =>
                {
                    var x = u * 2 - 1;
                    var droop = -0.5f * v * v * reach + 0.08f * v * reach;
                    return new Vector3(0, high + droop - MathF.Abs(x) * 0.16f * reach * v, 0) + way * (v * reach) + side * (x * reach * 0.58f * (0.35f + 0.65f * v));
                });
                bough.Middle = new(0, high - far * 0.9f, 0);
                // Rings 0 to 7 are old and 8 to 13 young, as 7 / 13 is 0.54 and 8 / 13 is 0.62.
                var kind = t > 0.55f ? 1 : 0;
                bough.Like = painted[kind];
                tree.Add("tree", bough);
                if (painted[kind] != null)
                    continue;
                painted[kind] = bough;
                bough.Alpha = spot => Needles(spot) > 0 ? 1 : 0;
                var light = kind;
                bough.Painted((in Spot spot) =>
                {
                    var needle = Needles(spot);
                    var color = Brush.Mix(Brush.Rgb(0x1F3B2C), Brush.Rgb(0x5E8A55), (needle > 0 ? needle : 0.45f) * (0.55f + 0.45f * spot.V) + light * 0.12f);
                    // A brown stalk along the middle of the bough, fading out towards the tip.
                    return Brush.Mix(color, Brush.Rgb(0x5A4030), Brush.Smooth(0.03f, 0.018f, MathF.Abs(spot.U - 0.5f)) * (1 - spot.V));
                }, 2.4f);
            }
        }
        kit.Painted(Names.Models.Pine, tree, materialFlags: Cut, floor: Floors.Trunk(Floors.PineRadius));
    }

    /// <summary>Twigs that leave a bough to both sides, set with needles.</summary>
    static float Needles(Spot spot)
    {
        // 0 on the bough's middle line and 1 at either edge. The strip next to the middle is
        // always covered, so the twigs have something to hang on.
        var x = MathF.Abs(spot.U - 0.5f) * 2;
        if (x < 0.07f)
            return 0.3f;
        // Twigs lean forward and get shorter towards the tip.
        var twig = (spot.V - x * 0.2f) * 11;
        // Counts the twigs along the bough. Near the edges the lean can push it below zero, so it
        // is floored and not cut off.
        var number = MathF.Floor(twig);
        var across = MathF.Abs(twig - number - 0.5f) * 2;
        // Each side draws its own length, so the two halves don't mirror each other.
        var length = (0.62f + 0.38f * Brush.Random((int)number, spot.U < 0.5f ? 1 : 2)) * Brush.Smooth(1.04f, 0.72f, spot.V);
        var needles = 0.72f + 0.28f * MathF.Sin(x * 90 + number);
        return x < length && across < needles * Brush.Smooth(length, length - 0.3f, x) + 0.2f && spot.V > 0.02f
            ? 1 - across * 0.6f
            : 0;
    }

    /// <summary>Blades that rise from the bottom of a card.</summary>
    static float Blades(Spot spot, int seed, int count)
    {
        float best = 0;
        for (var i = 0; i < count; i++)
        {
            var root = 0.5f + (Brush.Random(i, seed) - 0.5f) * 0.62f;
            var high = 0.5f + 0.5f * Brush.Random(i, seed, 1);
            var lean = (Brush.Random(i, seed, 2) - 0.5f) * 0.62f;
            var t = spot.V / high;
            // The blade bends with the square of its height, so it leaves the ground upright. Its
            // half width goes from 0.034 at the root to a tenth of that at the tip, and t < 1 ends
            // it there.
            if (t < 1 && MathF.Abs(spot.U - root - lean * t * t) < 0.034f * (1 - t * 0.9f))
                best = 0.3f + 0.7f * Brush.Random(i, seed, 3);
        }
        return best;
    }

    /// <summary>
    /// Three crossed cards, 60 degrees apart, share one picture made from cover and paint; both
    /// must describe the same pattern.
    /// </summary>
    static void Tuft(Sculpture plant, float size, float high, Func<Spot, float> cover, Paint paint)
    {
        Patch? first = null;
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 3 + 0.3f);
            var side = new Vector3(cos, 0, sin) * size;
            // The factor is -1, 0 and 1 in turn, so one card leans to one side, one stands upright
            // and one leans to the other.
            var lean = new Vector3(-sin, 0, cos) * (size * 0.12f * (i - 1));
            var card = Shape.Sheet(-side - lean, side - lean, -side + lean + new Vector3(0, high, 0), side + lean + new Vector3(0, high, 0));
            card.Middle = new(0, -high * 4, 0);
            card.Like = first;
            plant.Add("plant", card);
            if (first != null)
                continue;
            first = card;
            card.Alpha = spot => cover(spot) > 0 ? 1 : 0;
            card.Painted(paint);
        }
    }

    static void Grass(ModelKit kit)
    {
        var plant = new Sculpture("grass") { Density = 16, LargestPicture = 128 };
        // Seed 1 and 46 blades are repeated in the paint below and have to stay equal there, or
        // the shades would not fit the cut blades.
        Tuft(plant, 5, 6.5f, spot => Blades(spot, 1, 46), (in Spot spot) =>
        {
            var blade = Blades(spot, 1, 46);
            return Brush.Mix(Brush.Rgb(0x3E5A28), Brush.Rgb(0xB7C568), (blade > 0 ? blade : 0.5f) * 0.5f + spot.V * 0.45f);
        });
        kit.Painted(Names.Models.Grass, plant, materialFlags: Cut);
    }

    static void Flower(ModelKit kit)
    {
        var plant = new Sculpture("flower") { Density = 18, LargestPicture = 128 };
        (Vector2 Place, Vector3 Color)[] heads =
        [
            (new(0.28f, 0.78f), Brush.Rgb(0xF2D14E)), (new(0.5f, 0.9f), Brush.Rgb(0xE87F6A)), (new(0.74f, 0.72f), Brush.Rgb(0xF5EFE6)), (new(0.4f, 0.6f), Brush.Rgb(0x8F7BD0)), (new(0.62f, 0.5f), Brush.Rgb(0xF2D14E)),
        ];
        (float Cover, Vector3 Color) Bloom(Spot spot)
        {
            // The first match wins, so heads earlier in the list, stems included, cover later
            // ones, and all of them cover the leaves.
            foreach (var (place, color) in heads)
            {
                var from = new Vector2(spot.U, spot.V) - place;
                var radius = from.Length();
                if (radius < 0.026f)
                    return (1, Brush.Rgb(0xC98A2A));
                // Five petals: the edge swings between 0.018 and 0.086. Its lowest value lies
                // within the core of 0.026, so petals are parted right down to the core.
                if (radius < 0.052f + 0.034f * MathF.Cos(MathF.Atan2(from.Y, from.X) * 5))
                    return (1, color * (0.8f + radius * 3));
                // Stems lead down to the middle.
                if (spot.V < place.Y && MathF.Abs(spot.U - Brush.Mix(0.5f, place.X, spot.V / place.Y)) < 0.011f)
                    return (1, Brush.Rgb(0x5E7F3A));
            }
            // Stretching V by 2.1 keeps the leaves low: a blade 0.7 high ends at V = 0.33. The
            // limit of 0.42 cuts off the tallest.
            var leaf = spot.V < 0.42f ? Blades(spot with { V = spot.V * 2.1f }, 5, 24) : 0;
            return (leaf, Brush.Mix(Brush.Rgb(0x3E5A28), Brush.Rgb(0x9DB355), leaf));
        }
        // The pattern with var always matches and just names the two parts; the choice rests on
        // cover. Bare pixels get a leaf green.
        Tuft(plant, 4, 6.5f, spot => Bloom(spot).Cover, (in Spot spot) => Bloom(spot) is var (cover, color) && cover > 0 ? color : Brush.Rgb(0x6E8A46));
        kit.Painted(Names.Models.Flower, plant, materialFlags: Cut);
    }

    static void Rock(ModelKit kit)
    {
        var rock = new Sculpture("rock") { Density = 9, LargestPicture = 256, Reach = 10 };
        void Stone(Vector3 middle, Vector3 size, int seed) => rock.Add("rock", Patch.Of(13, 9, (u, v) =>
        {
            var ball = Shape.Ball(Vector3.Zero, Vector3.One, 12, 8);
            // The patch has 13 by 9 points because a ball of 12 by 8 steps has that many, so
            // rounding finds the point that belongs to u and v. Change these numbers together.
            var p = ball[(int)MathF.Round(u * 12), (int)MathF.Round(v * 8)];
            // Broken faces: the ball is cut by planes.
            var far = 1.08f;
            for (var i = 0; i < 14; i++)
            {
                var cut = Vector3.Normalize(new(Brush.Random(i, seed) - 0.5f, Brush.Random(i, seed, 1) - 0.45f, Brush.Random(i, seed, 2) - 0.5f));
                var facing = Vector3.Dot(p, cut);
                // Finds how far the ray through this point goes before it meets the plane; the
                // nearest plane wins, and 1.08 stays where none is nearer. A plane 0.85 away gives
                // 0.85 when faced squarely but 1.7 at a facing of 0.5, which changes nothing. The
                // limit of 0.15 leaves out planes behind the point and divisions by almost zero.
                if (facing > 0.15f)
                    far = Math.Min(far, (0.72f + 0.26f * Brush.Random(i, seed, 3)) / facing);
            }
            // The size is applied after the cutting, so the broken faces are stretched along with
            // the stone.
            return middle + p * far * size;
        })).Painted((in Spot spot) =>
        {
            var moss = Brush.Smooth(0.35f, 0.8f, spot.Normal.Y + Brush.Clouds(spot.Place * 0.3f) - 0.5f);
            return Brush.Mix(Dye.Rock(spot with { Place = spot.Place * 0.4f }, Dye.Stone * 1.08f), Dye.Moss * (0.8f + 0.4f * Brush.Noise(spot.Place * 2)), moss * 0.75f);
        });
        // Centres lie lower than the stones' half heights, so their undersides are sunk in the
        // ground. Different seeds give them different faces.
        Stone(new(0, 6, 0), new(15, 13, 12), 3);
        Stone(new(13, 2, -7), new(8, 6, 7), 8);
        Stone(new(-12, 1, -9), new(5, 4, 5), 12);
        kit.Painted(Names.Models.Rock, rock, floor: Floors.Trunk(Floors.RockRadius));
    }
}
