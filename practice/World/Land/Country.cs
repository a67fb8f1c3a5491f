using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>An object that stands on the land.</summary>
/// <param name="Kind">One of <see cref="Names.MapObjects"/>.</param>
/// <param name="Yaw">Radians; a model's front looks toward -z at 0 and toward +x at a quarter turn.</param>
public readonly record struct Placement(int Kind, Vector3 At, float Yaw);

/// <summary>Still water, or ice, over a part of the land.</summary>
public readonly record struct Pool(Vector2 Centre, float Reach, float Level, bool Ice = false);

/// <summary>
/// A stretch of land that is drawn by rules, whatever region one asks for. Places are counted in units
/// from the corner of its first region.
/// </summary>
public abstract class Country
{
    const float TreeLine = 200;

    /// <summary>From the middle of a house to the nearest trunk whose crown stays off its roof.</summary>
    const float HouseClearing = 170;

    /// <summary>The region at whose corner counting begins.</summary>
    public abstract int Origin { get; }
    public abstract IReadOnlyList<int> Regions { get; }
    public abstract IReadOnlyList<Pool> Pools { get; }
    /// <summary>Buildings and what else has its fixed place.</summary>
    protected abstract IEnumerable<Placement> Sites { get; }

    public abstract float Height(float x, float z);

    /// <summary>The tile at a place, from its height and how steep it is (units up on one along).</summary>
    public abstract int Tile(float x, float z, float height, float slope);

    /// <summary>How thick the wood stands, from 0 to 1.</summary>
    protected abstract float Woods(float x, float z);

    /// <summary>A region and its eight neighbours.</summary>
    public static IEnumerable<int> Around(int region) => from z in new[] { -1, 0, 1 } from x in new[] { -1, 0, 1 } select region + z * 256 + x;

    /// <summary>Where a region begins.</summary>
    public Vector2 CornerOf(int region) => new(
        (MapConstants.RegionX(region) - MapConstants.RegionX(Origin)) * MapConstants.RegionSize,
        (MapConstants.RegionY(region) - MapConstants.RegionY(Origin)) * MapConstants.RegionSize);

    /// <summary>Everything that stands in a region, the same each time.</summary>
    public IEnumerable<Placement> PlacementsIn(int region)
    {
        var corner = CornerOf(region);
        bool Inside(Vector3 at) => at.X >= corner.X && at.X < corner.X + MapConstants.RegionSize
            && at.Z >= corner.Y && at.Z < corner.Y + MapConstants.RegionSize;

        foreach (var site in Sites)
            if (Inside(site.At))
                yield return site;

        var houses = Sites.Where(static site => site.Kind == Names.MapObjects.House).Select(static house => new Vector2(house.At.X, house.At.Z)).ToArray();

        // One place for a tree or rock in each square.
        const int square = 64, squares = (int)MapConstants.RegionSize / square;
        int x0 = (int)corner.X / square, z0 = (int)corner.Y / square;
        for (var z = z0; z < z0 + squares; z++)
            for (var x = x0; x < x0 + squares; x++)
            {
                float u = (x + 0.15f + 0.7f * Brush.Random(x, z, 1)) * square, v = (z + 0.15f + 0.7f * Brush.Random(x, z, 2)) * square;
                var y = Height(u, v);
                var slope = MathF.Abs(Height(u + 10, v) - Height(u - 10, v)) / 20 + MathF.Abs(Height(u, v + 10) - Height(u, v - 10)) / 20;
                var chance = Brush.Random(x, z, 3);
                if (KindAt(u, v, y, slope, chance) is { } kind && !Array.Exists(houses, house => Vector2.Distance(house, new(u, v)) < HouseClearing))
                    yield return new(kind, new(u, y, v), Brush.Random(x, z, 4) * MathF.Tau);
            }
    }

    int? KindAt(float x, float z, float y, float slope, float chance)
    {
        var tile = Tile(x, z, y, slope);
        if (Pools.Any(pool => y < pool.Level + 2 && Vector2.Distance(pool.Centre, new(x, z)) < pool.Reach + 100))
            return null;
        if (tile == Names.Tiles.Rock || slope > 0.6f)
            return slope < 1.1f && chance < 0.06f ? Names.MapObjects.Rock : null;
        if (y > TreeLine || tile is not (Names.Tiles.Meadow or Names.Tiles.Wood or Names.Tiles.Snow) || chance > Woods(x, z))
            return null;
        return tile == Names.Tiles.Snow || y + 60 * chance > 100 ? Names.MapObjects.Pine : Names.MapObjects.Oak;
    }

    /// <summary>Distance from a place to a line of legs.</summary>
    protected static float ToWay(Vector2 at, params ReadOnlySpan<Vector2> way)
    {
        var nearest = float.MaxValue;
        for (var i = 1; i < way.Length; i++)
        {
            var leg = way[i] - way[i - 1];
            var t = Math.Clamp(Vector2.Dot(at - way[i - 1], leg) / leg.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(at, way[i - 1] + leg * t));
        }
        return nearest;
    }

    /// <summary>Closes the land off: foothills, then ridges, toward its border.</summary>
    protected static float Mountains(float height, float x, float z, float toBorder)
    {
        var ragged = toBorder + 500 * (Brush.Clouds(new(x / 560, 4.4f, z / 560), 3) - 0.5f);
        var ridge = 1 - MathF.Abs(2 * Brush.Clouds(new(x / 500, 5.5f, z / 500), 4) - 1);
        var mountain = 70 * (1 - Brush.Smooth(300, 1000, ragged)) + (1 - Brush.Smooth(60, 560, MathF.Min(ragged, toBorder + 120))) * (140 + 330 * ridge);
        // Beyond their crest they fall, so that nobody sees the land cut off.
        return height + mountain * Brush.Smooth(0, 260, toBorder) - 30 * (1 - Brush.Smooth(0, 120, toBorder));
    }

    /// <summary>Brings the ground to a level around something, softly toward the outer bound.</summary>
    protected static float Level(float height, float level, float distance, float inner, float outer) =>
        Brush.Mix(level, height, Brush.Smooth(inner, outer, distance));
}
