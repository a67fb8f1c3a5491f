/*
 * Models the house, bridge, fences, woodpile, stones, well, cellar rooms, lantern and barrel, and
 * writes each with the floor that walkers meet. A builder fills a Masonry with walls, blocks,
 * timbers and patches, taking outer measures from Floors so that sight and footing agree; Write
 * then hands it to the kit. Surfaces have a front: corners go low left, low right, high left, high
 * right as seen from there, and swapping left and right turns the surface round. Height is Y, and
 * the origin lies in the middle of each thing.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Art;

/// <summary>What people built in the vale. Floors and outer measures are those that walkers meet.</summary>
public static class Buildings
{
    public static void Write(ModelKit kit)
    {
        // The tiles are made at the same time as the buildings, in no fixed order, so no builder
        // may count on another's result. Invoke returns when all of them are done.
        Parallel.Invoke(
            kit.Tiles,
            () => House().Write(kit, Names.Models.House, Floors.House(), Lit((Names.Effects.Smoke, new(46, 124, 20)), (Names.Effects.Lantern, new(-24, 38, -68)))),
            () => Bridge().Write(kit, Names.Models.Bridge, Floors.Bridge()),
            () => Fence().Write(kit, Names.Models.Fence, Floors.Fence()),
            () => Sill().Write(kit, Names.Models.Sill, Floors.Sill()),
            () => Stile().Write(kit, Names.Models.Stile, Floors.Stile()),
            () => Woodpile().Write(kit, Names.Models.Woodpile, Floors.Woodpile()),
            () => Stones().Write(kit, Names.Models.Stones, Floors.Stones(), Lit((Names.Effects.Portal, new(0, 2, 0)))),
            () => Well().Write(kit, Names.Models.Well, Floors.Well()),
            () => Cellar(true).Write(kit, Names.Models.CellarRoomUpper, Floors.CellarUpper()),
            () => Cellar(false).Write(kit, Names.Models.CellarRoomLower, Floors.CellarLower()),
            () => Lantern().Write(kit, Names.Models.Lantern, new(), Lit((Names.Effects.Lantern, new(0, 0, 0)))),
            () => Barrel().Write(kit, Names.Models.Barrel, new()));
    }

    /// <summary>Effects that always run at a place of the building.</summary>
    static BsrResource Lit(params (string Effect, Vec3 Place)[] effects)
    {
        // One looping set for the whole building, with a Mods entry of its own for each effect.
        // Places are in the building's own coordinates.
        var set = new BsrParticleSet { List = BsrParticleSet.AmbientList, Kind = BsrParticleSet.LoopBit };
        foreach (var (effect, place) in effects)
            set.Mods.Add([new() { Flag = 1, Path = effect, Position = place }]);
        return new() { ParticleSets = { set } };
    }

    static Masonry House()
    {
        const float halfX = Floors.HouseHalfWidth, halfZ = Floors.HouseHalfDepth, floor = Floors.HouseFloor, door = Floors.HouseHalfDoor;
        // WallWithOpenings has the same values for thick and eaves written in it, and Roof adds
        // the thickness as a plain 3. Change them together, or walls, posts and gables part.
        const float thick = 3, foot = 10, eaves = 48, ridge = 98, over = 12;
        var house = new Masonry();

        // Floor, step and ceiling.
        house.Wall(Tile.Planks, new(-halfX, floor, -halfZ), new(halfX, floor, -halfZ), new(-halfX, floor, halfZ), new(halfX, floor, halfZ), true);
        // The same sheet as the floor, but with left and right exchanged, so it shows to those who
        // look up from the room.
        house.Wall(Tile.Planks, new(halfX, eaves, -halfZ), new(-halfX, eaves, -halfZ), new(halfX, eaves, halfZ), new(-halfX, eaves, halfZ), true);
        house.Block(Tile.Paving, new(-door - 6, -3, -halfZ - 11), new(door + 6, floor, -halfZ));

        // Front and back have windows beside the door, the gables two each.
        WallWithOpenings(house, new(-halfX, 0, -halfZ), new(halfX, 0, -halfZ), [(halfX, door, floor, 38), (26, 8, 18, 36), (2 * halfX - 26, 8, 18, 36)]);
        // Left and right are as seen from outside, so the back runs from +X to −X. Openings count
        // from that left end: 30 here means x = halfX − 30.
        WallWithOpenings(house, new(halfX, 0, halfZ), new(-halfX, 0, halfZ), [(30, 8, 18, 36), (halfX, 8, 18, 36), (2 * halfX - 30, 8, 18, 36)]);
        // Both gables have their windows at z = ±26, clear of the posts and braces that Frame sets
        // between −16 and 16.
        WallWithOpenings(house, new(-halfX, 0, halfZ), new(-halfX, 0, -halfZ), [(halfZ - 26, 8, 18, 36), (halfZ + 26, 8, 18, 36)]);
        WallWithOpenings(house, new(halfX, 0, -halfZ), new(halfX, 0, halfZ), [(halfZ - 26, 8, 18, 36), (halfZ + 26, 8, 18, 36)]);

        // A stone foot around everything but the door.
        foreach (var (a, b) in new (Vector3, Vector3)[]
        {
            (new(-halfX - thick - 1.5f, -6, -halfZ - thick - 1.5f), new(-door - 3, foot, -halfZ - thick + 1)), (new(door + 3, -6, -halfZ - thick - 1.5f), new(halfX + thick + 1.5f, foot, -halfZ - thick + 1)),
            (new(-halfX - thick - 1.5f, -6, halfZ + thick - 1), new(halfX + thick + 1.5f, foot, halfZ + thick + 1.5f)),
            (new(-halfX - thick - 1.5f, -6, -halfZ - thick), new(-halfX - thick + 1, foot, halfZ + thick)), (new(halfX + thick - 1, -6, -halfZ - thick), new(halfX + thick + 1.5f, foot, halfZ + thick)),
        })
            house.Block(Tile.Stones, a, b);

        Frame(house, halfX, halfZ, thick, foot, eaves, door);
        Roof(house, halfX, halfZ, eaves, ridge, over);

        // Chimney and hearth.
        house.Block(Tile.Stones, new(36, eaves, 12), new(56, 118, 28));
        // A wider cap around the chimney's top. The smoke that Write places at (46, 124, 20) rises
        // over its middle, 3 above this cap.
        house.Block(Tile.Stones, new(34, 116, 10), new(58, 121, 30));
        // Two stone cheeks carry the mantel at 26 to 34. The breast above it ends at the ceiling
        // and so goes without a top face, while the mantel needs its underside, which is seen from
        // the room.
        house.Block(Tile.Stones, new(-22, floor, halfZ - 9), new(-12, 34, halfZ));
        house.Block(Tile.Stones, new(12, floor, halfZ - 9), new(22, 34, halfZ));
        house.Block(Tile.Blocks, new(-Floors.HearthHalfWidth, 26, halfZ - Floors.HearthDepth), new(Floors.HearthHalfWidth, 34, halfZ), bottom: true);
        house.Block(Tile.Stones, new(-14, 34, halfZ - 7), new(14, eaves, halfZ), top: false);

        // A sign and a lantern beside the door.
        house.Timber(new(-24, 42, -halfZ - thick), new(-24, 42, -halfZ - 16), 1.6f, 1.6f);
        house.Block(Tile.Planks, new(-24.6f, 29, -halfZ - 15), new(-23.4f, 39, -halfZ - 5), bottom: true);
        return house;
    }

    /// <summary>A wall seen from outside and from within, with panes in its openings.</summary>
    /// <param name="openings">Middle from the wall's left end, half width, sill and top; one that reaches the floor is a door.</param>
    static void WallWithOpenings(Masonry house, Vector3 left, Vector3 right, (float Middle, float Half, float Sill, float Top)[] openings)
    {
        const float thick = 3, eaves = 48;
        var along = Vector3.Normalize(right - left);
        // Outside is in front: up × right.
        var outward = Vector3.Cross(Vector3.UnitY, along) * thick;
        // A point on the wall: x along it from the left end, y up, and far in wall thicknesses
        // outwards. As outward is 3 long, far = 1 lies 3 outside the line and −0.2 lies 0.6 inside
        // it.
        Vector3 At(float x, float y, float far) => left + along * x + Vector3.UnitY * y + outward * far;
        void Piece(float from, float to, float low, float high)
        {
            // Corners are covered by posts, so outer pieces reach a little farther.
            house.Wall(Tile.Plaster, At(from, low, 1), At(to, low, 1), At(from, high, 1), At(to, high, 1));
            // The inner face has its ends exchanged, so it looks into the room.
            house.Wall(Tile.Plaster, At(to, low, -0.2f), At(from, low, -0.2f), At(to, high, -0.2f), At(from, high, -0.2f));
        }

        // How far the wall is finished, from the left. Openings are taken from left to right and
        // must not overlap, or a piece would run backwards.
        var at = 0f;
        foreach (var (middle, half, sill, top) in openings.OrderBy(each => each.Middle))
        {
            // A window with middle 26, half width 8, sill 18 and top 36 gives a full piece from 0
            // to 18, then from 18 to 34 one piece below 18 and one from 36 to the eaves, and goes
            // on at 34.
            Piece(at, middle - half, 0, eaves);
            if (sill > 5)
                Piece(middle - half, middle + half, 0, sill);
            Piece(middle - half, middle + half, top, eaves);
            at = middle + half;

            // The sides of the opening, a frame around it, and panes unless it is a door.
            foreach (var (x, way) in new[] { (middle - half, 1f), (middle + half, -1f) })
            {
                // Posts at both sides reach 1.5 above the opening, into the beam that lies over
                // it. Here way points into the opening, so shutters go against it.
                house.Timber(At(x, sill, 0.5f), At(x, top + 1.5f, 0.5f), 3, thick * 1.8f, front: outward);
                if (sill <= 5)
                    continue;
                // Shutters stand open.
                var hinge = x - way * 1.5f;
                // A shutter is 7 wide and its middle is 4 from the hinge. For a left side at x =
                // 18 the hinge is at 16.5 and the shutter covers 9 to 16, so it hides no glass.
                house.Timber(At(hinge - way * 4, sill, 1.25f), At(hinge - way * 4, top, 1.25f), 7, 0.9f, Tile.OldPlanks, outward);
            }
            house.Timber(At(middle - half - 2, top, 0.5f), At(middle + half + 2, top, 0.5f), 3, thick * 1.9f, front: outward);
            // A door ends here, without sill and panes. The limit of 5 tells the two apart, so the
            // house floor has to stay at or below it and window sills above it.
            if (sill <= 5)
                continue;
            house.Timber(At(middle - half - 3, sill, 0.7f), At(middle + half + 3, sill, 0.7f), 2, thick * 2.6f, front: outward);
            // Two panes, one looking out and one looking in, at 0.9 and 0.6 outside the wall's
            // line, so they never lie in one plane.
            house.Wall(Tile.Glass, At(middle - half, sill, 0.3f), At(middle + half, sill, 0.3f), At(middle - half, top, 0.3f), At(middle + half, top, 0.3f));
            house.Wall(Tile.Glass, At(middle + half, sill, 0.2f), At(middle - half, sill, 0.2f), At(middle + half, top, 0.2f), At(middle - half, top, 0.2f));
        }
        // The rest from the last opening to the right corner; with no openings this is the whole
        // wall.
        Piece(at, Vector3.Distance(left, right), 0, eaves);
    }

    /// <summary>Posts, rails and braces on the outer walls.</summary>
    static void Frame(Masonry house, float halfX, float halfZ, float thick, float foot, float eaves, float door)
    {
        // Corner posts stand 1 outside the corner and are 6.4 thick, enough to cover the ends of
        // the outer plaster, which stop at the wall's length.
        foreach (var x in new[] { -1f, 1f })
            foreach (var z in new[] { -1f, 1f })
                house.Block(Tile.Beam, new(x * (halfX + 1) - 3.2f, 0, z * (halfZ + 1) - 3.2f), new(x * (halfX + 1) + 3.2f, eaves, z * (halfZ + 1) + 3.2f));
        foreach (var z in new[] { -1f, 1f })
        {
            // The outer plaster lies in this plane, so posts and rails are half sunk in it and
            // half stand out.
            var face = z * (halfZ + thick);
            Vector3 front = new(0, 0, z);
            house.Timber(new(-halfX, eaves - 2, face), new(halfX, eaves - 2, face), 4, 2.4f, front: front);
            foreach (var x in new[] { -56f, -36, 36, 56 })
                house.Timber(new(x, foot, face), new(x, eaves - 2, face), 3.4f, 2, front: front);
            foreach (var x in new[] { -1f, 1f })
                house.Timber(new(x * (halfX - 2), foot + 2, face), new(x * 58, eaves - 8, face), 3, 1.6f, front: front);
        }
        foreach (var x in new[] { -1f, 1f })
        {
            var face = x * (halfX + thick);
            Vector3 front = new(x, 0, 0);
            house.Timber(new(face, eaves - 2, -halfZ), new(face, eaves - 2, halfZ), 4, 2.4f, front: front);
            foreach (var z in new[] { -16f, 0, 16 })
                house.Timber(new(face, foot, z), new(face, eaves - 2, z), 3.4f, 2, front: front);
            // Braces make a cross between the windows.
            house.Timber(new(face, foot + 2, -14), new(face, eaves - 6, -2), 2.8f, 1.6f, front: front);
            house.Timber(new(face, foot + 2, 14), new(face, eaves - 6, 2), 2.8f, 1.6f, front: front);
        }
        // Door posts carry a little roof.
        foreach (var x in new[] { -1f, 1f })
        {
            // The porch posts take their distance from Floors.PorchDepth, the measure that walkers
            // meet; the beams and the roof above are placed by plain numbers and do not follow it.
            house.Timber(new(x * (door + 4), 0, -halfZ - Floors.PorchDepth), new(x * (door + 4), 40, -halfZ - Floors.PorchDepth), 3.2f, 3.2f);
            house.Timber(new(x * (door + 4), 30, -halfZ - 15), new(x * (door - 4), 39, -halfZ - 15), 2, 2);
            house.Timber(new(x * (door + 4), 40, -halfZ - 17), new(x * (door + 4), 40, -halfZ), 3, 3);
        }
        house.Timber(new(-door - 6, 41.5f, -halfZ - 15), new(door + 6, 41.5f, -halfZ - 15), 3, 3.4f);
        // The low edge is in front and the high edge ends 1 before the wall, so rain side and fall
        // point away from the house.
        Slab(house, new(-door - 10, 40, -halfZ - 20), new(door + 10, 40, -halfZ - 20), new(-door - 10, 47, -halfZ - 1), new(door + 10, 47, -halfZ - 1), 1.6f);
    }

    static void Roof(Masonry house, float halfX, float halfZ, float eaves, float ridge, float over)
    {
        // How much lower the roof ends because it goes on past the wall at the same slope. With
        // halfZ = 50 it would be (98 − 48) / 50 · 12 = 12.
        var drop = (ridge - eaves) / halfZ * over;
        // The 2 lifts the whole sheet, so it passes 2 above the top of the walls and 2 above the
        // ridge of the gables.
        float x = halfX + over, z = halfZ + over, low = eaves - drop + 2, high = ridge + 2;
        // Both slopes bow a little, as old roofs do.
        foreach (var side in new[] { -1f, 1f })
            Slab(house, new(side * x, low, side * z), new(-side * x, low, side * z), new(side * x, high, 0), new(-side * x, high, 0), 3);
        house.Timber(new(-x - 1, high + 0.6f, 0), new(x + 1, high + 0.6f, 0), 5, 2.4f, Tile.Beam, Vector3.UnitY);
        foreach (var side in new[] { -1f, 1f })
        {
            var face = side * (halfX + 3);
            // Gables, with posts and a window under the ridge.
            house.Add(Tile.Plaster, Gable(face, halfZ + 2, eaves - 1, ridge - 1, side));
            Vector3 front = new(side, 0, 0);
            house.Timber(new(face, eaves, 0), new(face, ridge - 4, 0), 3.4f, 2, front: front);
            foreach (var way in new[] { -1f, 1f })
            {
                house.Timber(new(face, eaves, way * 28), new(face, eaves + 25, way * 28), 3, 2, front: front);
                house.Timber(new(face, eaves + 3, way * 26), new(face, eaves + 22, way * 3), 2.8f, 1.6f, front: front);
                // Boards along the roof's edge.
                house.Timber(new(side * x, low - 1, way * z), new(side * x, high - 1, 0), 5, 1.6f, front: front);
            }
            house.Timber(new(face, eaves + 26, -28), new(face, eaves + 26, 28), 3, 2, front: front);
        }
    }

    /// <summary>
    /// A triangle made as a grid of three columns and two rows: in the upper row 1 − v is 0, so its
    /// points fall together on the ridge. Multiplying by side turns the columns round for the other
    /// gable, so both look outwards.
    /// </summary>
    static Patch Gable(float x, float halfZ, float low, float high, float side) => Patch.Of(3, 2, (u, v) =>
    {
        // The upper row meets in the ridge.
        var z = (u * 2 - 1) * halfZ * side * (1 - v);
        return new(x, v == 0 ? low : high, z);
    });

    /// <summary>A sloping sheet of shingles with an underside and an edge.</summary>
    static void Slab(Masonry house, Vector3 a, Vector3 b, Vector3 c, Vector3 d, float thick)
    {
        // Points away from the upper side, which holds only if a and b are the low edge from left
        // to right as seen from above and c and d the high edge over them.
        var up = Vector3.Normalize(Vector3.Cross(c - a, b - a)) * thick;
        house.Wall(Tile.Shingles, a + up, b + up, c + up, d + up);
        // The underside exchanges left and right to look down. Edges follow for the low side and
        // both ends; the high side has none, as it meets the other slope or a wall there.
        house.Wall(Tile.OldPlanks, b, a, d, c, true);
        house.Wall(Tile.Beam, a, b, a + up, b + up, true);
        house.Wall(Tile.Beam, c, a, c + up, a + up, true);
        house.Wall(Tile.Beam, b, d, b + up, d + up, true);
    }

    static Masonry Bridge()
    {
        const float half = Floors.BridgeHalfLength, width = Floors.BridgeHalfWidth, wall = 4, rail = 9, bottom = -60;
        const int pieces = 16;
        var bridge = new Masonry();
        // The deck is drawn from the same function that gives its walking height.
        static float Deck(float z) => Floors.BridgeHeight(z);
        // One wide arch; its piers stand in the banks.
        static float Arch(float z) => MathF.Abs(z) < 78 ? -52 + 56 * MathF.Sqrt(1 - z * z / (78 * 78)) : bottom;

        // A band along the whole bridge, 16 pieces long. u runs from one bank to the other as z
        // from −half to half, and the two functions give its lower and its upper edge at that z.
        Patch Strip(Func<float, Vector3> low, Func<float, Vector3> high) => Patch.Of(pieces + 1, 2, (u, v) =>
            v == 0 ? low(Brush.Mix(-half, half, u)) : high(Brush.Mix(-half, half, u)));

        // Seen from above with +x ahead, columns run to the right, which is −z.
        bridge.Add(Tile.Paving, Strip(z => new(-width, Deck(-z), -z), z => new(width, Deck(-z), -z)));
        foreach (var side in new[] { -1f, 1f })
        {
            // Signed, so one set of lines builds both parapets; outer is always farther from the
            // middle than inner.
            float inner = side * width, outer = side * (width + wall);
            // Which way columns run so that the front looks out.
            float Way(float z) => z * side;
            // The outer face reaches from the arch to the top of the rail. The place is Way(z) but
            // the height is Deck(z), so the deck must be as high at −z as at z.
            bridge.Add(Tile.Stones, Strip(z => new(outer, Arch(Way(z)), Way(z)), z => new(outer, Deck(z) + rail, Way(z))));
            // The inner face looks at the deck, so its columns run the opposite way, with −Way.
            bridge.Add(Tile.Stones, Strip(z => new(inner, Deck(z), -Way(z)), z => new(inner, Deck(z) + rail, -Way(z))));
            // The coping: a top that stands out by 1.2 on both sides, then an edge 2 high outside
            // and another inside.
            bridge.Add(Tile.Blocks, Strip(z => new(outer + side * 1.2f, Deck(z) + rail, Way(z)), z => new(inner - side * 1.2f, Deck(z) + rail, Way(z))));
            bridge.Add(Tile.Blocks, Strip(z => new(outer + side * 1.2f, Deck(z) + rail - 2, Way(z)), z => new(outer + side * 1.2f, Deck(z) + rail, Way(z))));
            bridge.Add(Tile.Blocks, Strip(z => new(inner - side * 1.2f, Deck(z) + rail - 2, -Way(z)), z => new(inner - side * 1.2f, Deck(z) + rail, -Way(z))));
            // The coping is seen from below, too.
            foreach (var (near, far) in new[] { (inner - side * 1.2f, inner), (outer, outer + side * 1.2f) })
                bridge.Add(Tile.Blocks, Strip(z => new(near, Deck(z) + rail - 2, Way(z)), z => new(far, Deck(z) + rail - 2, Way(z))));
            foreach (var end in new[] { -1f, 1f })
            {
                // The rail ends in a low stone, and the pillar stands outside of that.
                bridge.Block(Tile.Blocks, new(side * (width + 3) - 4, -10, end * half - 3), new(side * (width + 3) + 4, Deck(half) + rail + 1, end * half + 1));
                bridge.Block(Tile.Blocks, new(side * Floors.PillarAside - 5, -10, end * half - 5), new(side * Floors.PillarAside + 5, Deck(half) + 15, end * half + 5));
                // The cap is 1 wider than its pillar all round, so its underside shows and has to
                // be drawn.
                bridge.Block(Tile.Blocks, new(side * Floors.PillarAside - 6, Deck(half) + 15, end * half - 6), new(side * Floors.PillarAside + 6, Deck(half) + 17.5f, end * half + 6), bottom: true);
            }
        }
        // The underside of the arch.
        bridge.Add(Tile.Blocks, Patch.Of(21, 2, (u, v) =>
        {
            // The same curve as Arch, but by angle, so points are closer where it is steep. At u =
            // 0.5 the height is −52 + 56 = 4, and at both ends −52 at z = ±78. The 78, 52 and 56
            // must agree in both places, or a gap opens between side and underside.
            var (sin, cos) = MathF.SinCos((u - 0.5f) * MathF.PI);
            return new(v == 0 ? -width - wall : width + wall, -52 + 56 * cos, sin * 78);
        }));
        return bridge;
    }

    static Masonry Fence()
    {
        const float half = Floors.FenceHalfLength;
        var fence = new Masonry();
        for (var i = 0; i < 5; i++)
        {
            // Five posts from one end to the other, 3 in from each. They go 5 into the ground, so
            // none hangs over a small hollow.
            var x = Brush.Mix(-half + 3, half - 3, i / 4f);
            float lean = (Brush.Random(i, 3) - 0.5f) * 1.6f, high = 14 + Brush.Random(i, 4) * 2;
            fence.Timber(new(x, -5, 0), new(x + lean, high, lean * 0.5f), 3, 3, Tile.OldPlanks);
        }
        for (var row = 0; row < 2; row++)
            for (var i = 0; i < 4; i++)
            {
                // Rails are 27 long, and the last starts at half − 27, so it ends exactly at the
                // fence's end. The two rows are at about 5.5 and 11, below the posts' tops, and on
                // the −Z side of them.
                float from = Brush.Mix(-half + 1, half - 27, i / 3f), y = 5.5f + row * 5.5f;
                fence.Timber(new(from, y + (Brush.Random(i, row) - 0.5f) * 1.4f, -1.7f), new(from + 27, y + (Brush.Random(i, row, 2) - 0.5f) * 1.4f, -1.7f), 2.3f, 1, Tile.OldPlanks);
            }
        return fence;
    }

    /// <summary>A fence with boards against it on one side.</summary>
    static Masonry Stile()
    {
        // Starts from a whole fence and leans five boards on the side away from the rails, from
        // the ground at z = 11 up to height 12 at z = 1.
        var stile = Fence();
        for (var i = -2; i <= 2; i++)
            stile.Timber(new(i * 9, 0, 11), new(i * 9, 12, 1), 7, 1, Tile.Planks, Vector3.UnitY);
        return stile;
    }

    /// <summary>A row of flat stones in a gap.</summary>
    static Masonry Sill()
    {
        const int stones = 7;
        // The seven stones share the whole length of a fence, so a sill fills the same gap. Each
        // is 1 shorter at both ends, which leaves joints of 2.
        const float width = 2 * Floors.FenceHalfLength / stones;
        var sill = new Masonry();
        for (var i = 0; i < stones; i++)
        {
            float from = -Floors.FenceHalfLength + i * width + 1, deep = 4 + 2 * Brush.Random(i, 5);
            sill.Block(Tile.Paving, new(from, -3, -deep), new(from + width - 2, 0.4f + 0.4f * Brush.Random(i, 6), deep));
        }
        return sill;
    }

    /// <summary>Logs in layers, held by stakes.</summary>
    static Masonry Woodpile()
    {
        const int wide = 4;
        // The radius of a log: four logs side by side are just as deep as the pile.
        const float thick = Floors.WoodpileHalfDepth / wide;
        var pile = new Masonry();
        for (var layer = 0; layer < wide - 1; layer++)
            for (var i = 0; i < wide - layer; i++)
            {
                // Each layer has one log fewer and lies in the hollows of the one below: the
                // lowest has z = −3, −1, 1 and 3 radii, the next −2, 0 and 2. Touching logs rise
                // by √3 ≈ 1.73 radii per layer. The 0.7 instead of 1 sinks the lowest layer a
                // little into the ground.
                var (y, z) = (thick * (0.7f + 1.73f * layer), thick * (2 * i + 1 + layer - wide));
                var shift = 3 * (Brush.Random(layer, i, 8) - 0.5f);
                pile.Add(Tile.Beam, Shape.Bar(new(shift - Floors.WoodpileHalfLength + 2, y, z), new(shift + Floors.WoodpileHalfLength - 2, y, z), thick * (0.9f + 0.1f * Brush.Random(layer, i, 9))));
            }
        // Stakes stand 1 outside the logs' depth, so they hold the pile without cutting into it.
        foreach (var x in new[] { -0.6f, 0.6f })
            foreach (var z in new[] { -1f, 1f })
                pile.Timber(new(x * Floors.WoodpileHalfLength, -4, z * (Floors.WoodpileHalfDepth + 1)), new(x * Floors.WoodpileHalfLength, 14, z * (Floors.WoodpileHalfDepth + 1)), 2, 2, Tile.OldPlanks);
        return pile;
    }

    /// <summary>Standing stones on a paved circle. They stand within the ground that leads elsewhere: whoever is led past keeps off it, and so off them.</summary>
    static Masonry Stones()
    {
        const int stones = 7;
        const float radius = Floors.StonesRadius - 5, half = 2.5f;
        var circle = new Masonry();
        for (var i = 0; i < stones; i++)
        {
            // Number 0 stands at −Z, so the way in is in front; the others follow at equal angles.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / stones);
            // One has fallen: that is the way in.
            var high = i == 0 ? 2 : 12 + 9 * Brush.Random(i, 7);
            circle.Block(Tile.Blocks, new(sin * radius - half, -4, -cos * radius - half), new(sin * radius + half, high, -cos * radius + half), bottom: true);
        }
        circle.Add(Tile.Paving, Patch.Of(17, 2, static (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            // The inner edge stops at 0.1, so the inner points do not all fall into one. Sine with
            // a minus makes the columns run so that the paving looks up.
            var r = v == 0 ? Floors.StonesRadius - 1 : 0.1f;
            return new(-sin * r, 0.6f, cos * r);
        }));
        return circle;
    }

    static Masonry Well()
    {
        // The coping is 1 wider than the wall, so it ends exactly at Floors.WellRadius, the outer
        // measure for walkers.
        const float radius = Floors.WellRadius - 1, inner = 10, rim = 11;
        var well = new Masonry();
        // A band between two circles, used for walls when the heights differ and for flat rings
        // when the radii do. It looks outwards or up; inward runs the circle the other way round
        // and so turns it to the middle.
        Patch Ring(float r0, float y0, float r1, float y1, bool inward = false) => Patch.Of(17, 2, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(u * MathF.Tau * (inward ? -1 : 1));
            var (r, y) = v == 0 ? (r0, y0) : (r1, y1);
            return new(-sin * r, y, cos * r);
        });
        well.Add(Tile.Stones, Ring(radius + 0.6f, -4, radius, rim));
        well.Add(Tile.Blocks, Ring(radius + 1, rim - 1, radius + 1, rim + 1));
        well.Add(Tile.Blocks, Ring(radius + 1, rim + 1, inner - 0.5f, rim + 1));
        // The shaft is seen from within, hence inward. The disc at height 1 closes it before its
        // lower end at −3 can be seen.
        well.Add(Tile.Stones, Ring(inner, -3, inner, rim + 1, true));
        well.Add(Tile.Glass, Ring(inner, 1, 0.1f, 1));

        foreach (var x in new[] { -1f, 1f })
            well.Timber(new(x * 12.5f, rim, 0), new(x * 12.5f, 36, 0), 2.6f, 2.6f);
        // The beam that carries the rope: the rope ends at its middle height, 29, and hangs down
        // into the bucket at x = 1.
        well.Timber(new(-15, 29, 0), new(15, 29, 0), 2.4f, 2.4f);
        foreach (var side in new[] { -1f, 1f })
            Slab(well, new(side * 20, 32, side * 14), new(-side * 20, 32, side * 14), new(side * 20, 43, 0), new(-side * 20, 43, 0), 1.4f);
        well.Timber(new(-20.5f, 44, 0), new(20.5f, 44, 0), 3.4f, 2, front: Vector3.UnitY);
        // Rope and bucket.
        well.Timber(new(1, 17, 0), new(1, 29, 0), 0.5f, 0.5f, Tile.OldPlanks);
        // The bucket widens from 2.3 at the bottom to 3 at the rim. Its rim at 17.5 lies above the
        // rope's end at 17, so the two look joined.
        well.Add(Tile.OldPlanks, Patch.Of(11, 2, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            var r = v == 0 ? 2.3f : 3;
            return new(1 - sin * r, v == 0 ? 12.5f : 17.5f, cos * r);
        }), true);
        return well;
    }

    /// <summary>Hangs on a chain; its flame is the middle.</summary>
    static Masonry Lantern()
    {
        // The parts are set around the origin, because Write puts the flame at (0, 0, 0): the four
        // bars leave it open between the plates, and the chain starts above them.
        var lantern = new Masonry();
        lantern.Timber(new(0, 5, 0), new(0, 30, 0), 0.5f, 0.5f, Tile.Beam);
        foreach (var x in new[] { -1f, 1f })
            foreach (var z in new[] { -1f, 1f })
                lantern.Timber(new(x * 2.2f, -3.5f, z * 2.2f), new(x * 2.2f, 3.5f, z * 2.2f), 0.6f, 0.6f, Tile.Beam);
        lantern.Block(Tile.Beam, new(-2.8f, -4.2f, -2.8f), new(2.8f, -3.4f, 2.8f), bottom: true);
        lantern.Block(Tile.Beam, new(-3.2f, 3.4f, -3.2f), new(3.2f, 4.2f, 3.2f), bottom: true);
        lantern.Block(Tile.Beam, new(-1.4f, 4.2f, -1.4f), new(1.4f, 5.2f, 1.4f));
        return lantern;
    }

    /// <summary>Stands on its end, with hoops and a lid.</summary>
    static Masonry Barrel()
    {
        const float high = 17, middle = Land.Cellar.BarrelRadius;
        var barrel = new Masonry();
        Patch Ring(float r0, float y0, float r1, float y1) => Patch.Of(13, 2, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            var (r, y) = v == 0 ? (r0, y0) : (r1, y1);
            return new(-sin * r, y, cos * r);
        });
        // Two cones, widest at half height, where the radius is Cellar.BarrelRadius; the ends have
        // 0.8 of it.
        barrel.Add(Tile.OldPlanks, Ring(middle * 0.8f, 0, middle, high / 2), true);
        barrel.Add(Tile.OldPlanks, Ring(middle, high / 2, middle * 0.8f, high), true);
        barrel.Add(Tile.Planks, Ring(middle * 0.8f, high, 0.05f, high), true);
        // At height 3 the barrel's radius is about 0.87 of the middle one and at 13 about 0.89, so
        // hoops of 0.93 stand out from the staves.
        foreach (var y in new[] { 3f, high - 4 })
            barrel.Add(Tile.Beam, Ring(middle * 0.93f, y, middle * 0.94f, y + 1.2f));
        return barrel;
    }

    /// <summary>A vault with pillars; the upper one leads down to the lower one.</summary>
    static Masonry Cellar(bool upper)
    {
        const float x = Floors.CellarHalfWidth, z = Floors.CellarHalfDepth, high = 78, arch = 52;
        const float stairs = Floors.StairsHalfWidth, length = Floors.StairsLength, drop = Floors.StairsDrop;
        // Seen from within, so the walls below look into the room, the floor up and the ceiling
        // down. The lamps are the lantern places of the cellar.
        var room = new Masonry { Outside = false, Lamps = [.. Land.Cellar.Lanterns] };
        room.Wall(Tile.Paving, new(-x, 0, -z), new(x, 0, -z), new(-x, 0, z), new(x, 0, z));
        room.Wall(Tile.Stones, new(x, high, -z), new(-x, high, -z), new(x, high, z), new(-x, high, z));
        room.Wall(Tile.Blocks, new(-x, 0, -z), new(-x, 0, z), new(-x, high, -z), new(-x, high, z));
        room.Wall(Tile.Blocks, new(x, 0, z), new(x, 0, -z), new(x, high, z), new(x, high, -z));

        // The front opens to the way out or to the stairs, the back of the upper room to the stairs.
        void EndWall(float at, bool open)
        {
            // Both look into the room.
            var way = at < 0 ? -1f : 1f;
            // Exchanges left and right for the wall at −Z, so both look inwards. The opening is
            // symmetrical, so the mirroring does not move it.
            void Part(float from, float to, float low, float top) => room.Wall(Tile.Blocks,
                new(way * from, low, at), new(way * to, low, at), new(way * from, top, at), new(way * to, top, at));
            if (!open)
            {
                Part(-x, x, 0, high);
                return;
            }
            // An open wall is what is left around the opening: a piece to each side over the full
            // height, and one above the arch.
            Part(-x, -stairs, 0, high);
            Part(stairs, x, 0, high);
            Part(-stairs, stairs, arch, high);
            foreach (var side in new[] { -1f, 1f })
                room.Block(Tile.Stones, new(side * (stairs + 4) - 4, 0, at - 5), new(side * (stairs + 4) + 4, arch, at + 5));
            room.Block(Tile.Stones, new(-stairs - 8, arch, at - 5), new(stairs + 8, arch + 8, at + 5), bottom: true);
        }
        EndWall(-z, true);
        // The back opens only in the upper room; the lower room ends in a whole wall.
        EndWall(z, upper);

        // Pillars stand before the walls, out of everyone's way, and carry ribs.
        foreach (var side in new[] { -1f, 1f })
            for (var i = -1; i <= 1; i++)
            {
                var at = i * 72f;
                room.Block(Tile.Stones, new(side * (x - 5) - 5, 0, at - 7), new(side * (x - 5) + 5, high - 10, at + 7));
                room.Block(Tile.Blocks, new(side * (x - 6) - 6, 0, at - 9), new(side * (x - 6) + 6, 8, at + 9));
                room.Block(Tile.Blocks, new(side * (x - 6) - 6, high - 16, at - 9), new(side * (x - 6) + 6, high - 10, at + 9), bottom: true);
                // A rib spans the room from wall to wall, so it is made for one side only;
                // otherwise two would lie in the same place. It touches the ceiling and needs no
                // top.
                if (side > 0)
                    room.Block(Tile.Blocks, new(-x, high - 10, at - 6), new(x, high, at + 6), top: false, bottom: true);
            }

        // The stairs belong to the upper room's model alone, so the lower room is finished here.
        if (!upper)
            return room;
        // The door to the way out is shut.
        room.Wall(Tile.OldPlanks, new(stairs, 0, -z - 3), new(-stairs, 0, -z - 3), new(stairs, arch, -z - 3), new(-stairs, arch, -z - 3), true);
        foreach (var y in new[] { 12f, arch - 12 })
            room.Timber(new(-stairs, y, -z - 2), new(stairs, y, -z - 2), 4, 1.5f, front: Vector3.UnitZ);
        const int steps = 16;
        for (var i = 0; i < steps; i++)
        {
            // Each tread lies at the height that an even slope has at its middle, so feet that
            // follow such a slope are off by half a step at most. With a drop of 64 the treads
            // would be at −2, −6 and so on to −62.
            float from = z + i * length / steps, to = z + (i + 1) * length / steps, y = -(i + 0.5f) * drop / steps;
            room.Wall(Tile.Paving, new(-stairs, y, from), new(stairs, y, from), new(-stairs, y, to), new(stairs, y, to));
            // The rise towards the next lower step looks down the stairs.
            room.Wall(Tile.Blocks, new(stairs, y - drop / steps, to), new(-stairs, y - drop / steps, to), new(stairs, y, to), new(-stairs, y, to));
        }
        foreach (var side in new[] { -1f, 1f })
        {
            // The side walls slant with the stairs and are as high as the arch everywhere. The
            // order of near and far changes with the side, so both look at the stairs.
            Vector3 near = new(side * stairs, 0, z), far = new(side * stairs, -drop, z + length), up = new(0, arch, 0);
            if (side < 0)
                room.Wall(Tile.Stones, near, far, near + up, far + up);
            else
                room.Wall(Tile.Stones, far, near, far + up, near + up);
        }
        // The ceiling falls by the same drop over the same length, so the headroom above the slope
        // stays at arch all the way down.
        room.Wall(Tile.Stones, new(stairs, arch, z), new(-stairs, arch, z), new(stairs, arch - drop, z + length), new(-stairs, arch - drop, z + length));
        return room;
    }
}
