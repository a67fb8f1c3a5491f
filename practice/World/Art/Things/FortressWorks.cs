using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>What stands in a fortress, as it is built, after some blows, and when it has fallen.</summary>
public static class FortressWorks
{
    public static void Write(ModelKit kit)
    {
        Banner().Write(kit, Names.Models.Banner, new());
        for (var damage = 0; damage < 3; damage++)
        {
            Tower(damage, 50).Write(kit, Names.Models.Towers[damage], new());
            Tower(damage, 66).Write(kit, Names.Models.HighTowers[damage], new());
            Gate(damage).Write(kit, Names.Models.FortGates[damage], new());
        }
    }

    /// <summary>Cloth on a pole.</summary>
    static Masonry Banner()
    {
        const float high = 48, half = 7;
        var banner = new Masonry();
        banner.Timber(new(0, -4, 0), new(0, high, 0), 2, 2);
        banner.Timber(new(-half - 1, high - 4, -1.6f), new(half + 1, high - 4, -1.6f), 1.2f, 1.2f);
        foreach (var side in new[] { -half, half })
            banner.Wall(Tile.Cloth, new(-side, high - 32, -2.4f), new(side, high - 32, -2.4f), new(-side, high - 4, -1.8f), new(side, high - 4, -1.8f));
        return banner;
    }

    /// <summary>A platform on four posts.</summary>
    /// <param name="damage">0 for none, 2 for a heap of timber.</param>
    static Masonry Tower(int damage, float high)
    {
        const float foot = 9, top = 6.5f, rail = 8;
        var tower = new Masonry();
        foreach (var (i, (x, z)) in new[] { (-1f, -1f), (1f, -1f), (1f, 1f), (-1f, 1f) }.Index())
        {
            // The first post breaks first.
            var part = damage switch { 2 => 0.12f + 0.08f * i, 1 when i == 0 => 0.55f, _ => 1 };
            Vector3 low = new(x * foot, -3, z * foot), up = new(x * top, high, z * top);
            tower.Timber(low, Vector3.Lerp(low, up, part), 2.6f, 2.6f);
        }
        if (damage == 2)
            return Heap(tower, 11);
        foreach (var (x, z) in new[] { (0f, -1f), (1f, 0f), (0f, 1f), (-1f, 0f) })
        {
            Vector3 outward = new(x, 0, z), along = new(z, 0, -x);
            for (var level = 0; level < 2; level++)
            {
                float y = 6 + level * (high - 12) / 2, near = Brush.Mix(foot, top, y / high), far = Brush.Mix(foot, top, (y + (high - 12) / 2) / high);
                tower.Timber(outward * near - along * near + Vector3.UnitY * y, outward * far + along * far + Vector3.UnitY * (y + (high - 12) / 2), 1.6f, 1, front: outward);
            }
            if (damage == 0 || x > 0 || z > 0)
                foreach (var y in new[] { high + rail, high + rail / 2 })
                    tower.Timber(outward * 9 - along * 9 + Vector3.UnitY * y, outward * 9 + along * 9 + Vector3.UnitY * y, 1.8f, 1, Tile.OldPlanks, outward);
        }
        tower.Block(Tile.Planks, new(-9.5f, high - 1, -9.5f), new(damage == 0 ? 9.5f : 4, high + 0.6f, 9.5f), bottom: true);
        if (damage == 0)
        {
            foreach (var x in new[] { -1f, 1f })
                foreach (var z in new[] { -1f, 1f })
                    tower.Timber(new(x * 8.5f, high, z * 8.5f), new(x * 8.5f, high + 17, z * 8.5f), 1.6f, 1.6f);
            foreach (var side in new[] { -1f, 1f })
                Roof(tower, side, high + 16, 12, 9);
        }
        else
        {
            // Boards that came loose hang down or lean against the posts.
            tower.Timber(new(5, high, -10), new(10, high - 16, -11), 3, 0.8f, Tile.OldPlanks, -Vector3.UnitZ);
            tower.Timber(new(13, 0, -8), new(7, 26, -7), 3, 0.8f, Tile.OldPlanks);
            tower.Timber(new(-14, 0, 4), new(-7, 18, 1), 2.4f, 1.4f);
        }
        return tower;
    }

    static Masonry Gate(int damage)
    {
        const float half = 15, high = 34;
        var gate = new Masonry();
        foreach (var x in new[] { -1f, 1f })
        {
            var stands = damage == 2 ? 12 + 5 * x : high;
            gate.Block(Tile.Stones, new(x * (half + 5) - 5, -4, -5), new(x * (half + 5) + 5, stands, 5));
            if (damage < 2)
                gate.Block(Tile.Blocks, new(x * (half + 5) - 6, stands, -6), new(x * (half + 5) + 6, stands + 3, 6), bottom: true);
        }
        if (damage == 2)
            return Heap(gate, 16);
        if (damage == 0)
            gate.Timber(new(-half - 4, high - 3, 0), new(half + 4, high - 3, 0), 5, 5);
        else
            gate.Timber(new(-half - 2, high - 3, 0), new(half - 6, high - 17, -2), 5, 5);
        for (var board = 0; board < 8; board++)
        {
            // Whoever came with an axe began on the right.
            float x = -half + 2 + board * (2 * half - 4) / 7, top = damage == 0 ? 27 : board > 4 ? 8 + 5 * Brush.Random(board, 2) : 25;
            gate.Timber(new(x, 0, 0), new(x, top, 0), 3.7f, 1.4f, Tile.OldPlanks);
        }
        foreach (var y in damage == 0 ? new[] { 6f, 21f } : [6f])
            gate.Timber(new(-half, y, -1.4f), new(half, y, -1.4f), 2.4f, 1);
        return gate;
    }

    /// <summary>Broken timber that lies about.</summary>
    static Masonry Heap(Masonry of, float reach)
    {
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var middle = new Vector3(cos, 0, sin) * (reach * 0.25f + reach * 0.6f * Brush.Random(i, 1));
            var along = new Vector3(-sin, 0.25f * Brush.Random(i, 2), cos) * (5 + 6 * Brush.Random(i, 3));
            of.Timber(middle - along + Vector3.UnitY * (0.6f + i * 0.3f), middle + along + Vector3.UnitY * (1 + i * 0.3f), 2 + Brush.Random(i, 4), 1.2f, i % 2 == 0 ? Tile.Beam : Tile.OldPlanks, Vector3.UnitY);
        }
        return of;
    }

    static void Roof(Masonry tower, float side, float eaves, float half, float rise)
    {
        Vector3 a = new(side * half, eaves, side * half), b = new(-side * half, eaves, side * half), c = new(side * half, eaves + rise, 0), d = new(-side * half, eaves + rise, 0);
        tower.Wall(Tile.Shingles, a, b, c, d);
        tower.Wall(Tile.OldPlanks, b, a, d, c, true);
    }
}
