/*
 * Describes the lobby's land as a Country: its regions, pools and houses, and the height, tile and
 * woodland at a given point. Height starts from noise and mountains, then levels one place after
 * another, and Sites asks it for the ground under each house. Tile is given height and slope and
 * takes the first rule that fits. House sites, pools and the levelled places depend on one
 * another's coordinates and have to move together.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// The land behind the lobby: a meadow by a lake where the characters stand to be chosen, seen from the
/// north, and in the west a hilltop that turns behind the windows while one is made.
/// </summary>
public sealed class StageLand : Country
{
    const float StageLevel = -27.6f; // where the characters stand

    static readonly Vector2 Lookout = new(335 - 2 * MapConstants.RegionSize, 1460);
    static readonly Pool Lake = new(new(-3100, 700), 420, 8);
    static readonly Pool Mere = new(new(90, 60), 330, -36);

    public override int Origin => Names.Regions.LobbyStage;

    /// <summary>
    /// An id grows by 1 per region along x and by 256 per region along z, which makes five by three
    /// regions here.
    /// </summary>
    public override IReadOnlyList<int> Regions { get; } =
        [.. from z in new[] { -1, 0, 1 } from x in new[] { -3, -2, -1, 0, 1 } select Names.Regions.LobbyStage + z * 256 + x];

    public override IReadOnlyList<Pool> Pools { get; } = [Lake, Mere];

    protected override IEnumerable<Placement> Sites
    {
        get
        {
            foreach (var (x, z, yaw) in new[] { (-330f, 330f, 2.4f), (470, 300, -2.5f), (-3150, 1190, 2.5f), (-3830, 1130, -2.6f) })
                yield return new(Names.MapObjects.House, new(x, Height(x, z), z), yaw);
        }
    }

    public override float Height(float x, float z)
    {
        var at = new Vector2(x, z);
        var height = 130 * Brush.Noise(x / 900 + 13.1f, z / 900 + 2.7f) - 15 + 90 * Brush.Clouds(new(x / 380, 3.4f, z / 380), 4);
        // The last argument is the distance to the nearest border: at 0, 0 it is 1920. Its four
        // numbers follow the extent of Regions and must change with it.
        height = Mountains(height, x, z, MathF.Min(MathF.Min(x + 5760, 3840 - x), MathF.Min(z + 1920, 3840 - z)));

        height = Level(height, 104, Vector2.Distance(at, Lookout), 60, 420);
        var shore = 300 * (Brush.Clouds(new(x / 330, 6.6f, z / 330), 3) - 0.5f);
        height = Level(height, Lake.Level - 35, Vector2.Distance(at, Lake.Centre) + shore, 160, 620);
        height = Level(height, 74, Vector2.Distance(at, new(-3150, 1190)), 110, 330);
        height = Level(height, 74, Vector2.Distance(at, new(-3830, 1130)), 110, 330);
        height = Level(height, -24, Vector2.Distance(at, new(80, 330)), 480, 1300);
        height = Level(height, Mere.Level - 18, Vector2.Distance(at, Mere.Centre) + shore, 90, 330);
        // Levelled last, so that no other place can disturb it: the strip is flat at -27.6, which
        // is 8.4 above the Mere's water.
        return Level(height, StageLevel, ToWay(at, new(-20, 665), new(190, 665)), 75, 200);
    }

    public override int Tile(float x, float z, float height, float slope)
    {
        var ragged = 14 * Brush.Noise(x / 30, z / 30);
        if (ToWay(new(x, z), new(10, 655), new(170, 660)) + ragged < 30)
            return Names.Tiles.Path;
        if (Pools.Any(pool => Vector2.Distance(pool.Centre, new(x, z)) < pool.Reach + 160 && height < pool.Level + 6 + ragged / 3))
            return Names.Tiles.Sand;
        // This comes after sand, so steep shores stay sandy, and before snow, so steep summits
        // stay bare.
        if (slope > 0.75f)
            return Names.Tiles.Rock;
        return height > 290 ? Names.Tiles.Snow : Woods(x, z) > 0.16f ? Names.Tiles.Wood : Names.Tiles.Meadow;
    }

    protected override float Woods(float x, float z)
    {
        var at = new Vector2(x, z);
        // Nothing hides the characters, the lake behind them, or the view from the hill.
        var open = Brush.Smooth(170, 300, ToWay(at, new(60, 900), new(60, 200))) * Brush.Smooth(140, 300, Vector2.Distance(at, Lookout));
        // Where open is 1 the result runs from 0.04 to 0.54, and where it is 0 nothing is left.
        // Tile shows wood above 0.16.
        return open * (0.04f + 0.5f * Brush.Smooth(0.46f, 0.66f, Brush.Clouds(new(x / 500, 2.2f, z / 500), 3)));
    }
}
