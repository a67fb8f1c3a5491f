using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// The land behind the lobby: a hollow in which the characters stand to be chosen, and in the west a
/// hilltop over a lake that turns behind the windows while one is made.
/// </summary>
public sealed class StageLand : Country
{
    const float StageLevel = -28;

    static readonly Vector2 Lookout = new(335 - 2 * MapConstants.RegionSize, 1460);
    static readonly Pool Lake = new(new(-3100, 700), 420, 8);
    static readonly Pool Mere = new(new(420, 1180), 260, -34);

    public override int Origin => Names.Regions.LobbyStage;

    public override IReadOnlyList<int> Regions { get; } =
        [.. from z in new[] { -1, 0, 1 } from x in new[] { -3, -2, -1, 0, 1 } select Names.Regions.LobbyStage + z * 256 + x];

    public override IReadOnlyList<Pool> Pools { get; } = [Lake, Mere];

    protected override IEnumerable<Placement> Sites
    {
        get
        {
            foreach (var (x, z, yaw) in new[] { (-20f, 900f, 2.6f), (260, 830, -2.5f), (-3330, 1290, -0.6f), (-3620, 1230, 0.5f) })
                yield return new(Names.MapObjects.House, new(x, Height(x, z), z), yaw);
        }
    }

    public override float Height(float x, float z)
    {
        var at = new Vector2(x, z);
        var height = 130 * Brush.Noise(x / 900 + 13.1f, z / 900 + 2.7f) - 15 + 90 * Brush.Clouds(new(x / 380, 3.4f, z / 380), 4);
        height = Mountains(height, x, z, MathF.Min(MathF.Min(x + 5760, 3840 - x), MathF.Min(z + 1920, 3840 - z)));

        height = Level(height, 104, Vector2.Distance(at, Lookout), 60, 420);
        var shore = 300 * (Brush.Clouds(new(x / 330, 6.6f, z / 330), 3) - 0.5f);
        height = Level(height, Lake.Level - 35, Vector2.Distance(at, Lake.Centre) + shore, 160, 620);
        height = Level(height, Mere.Level - 20, Vector2.Distance(at, Mere.Centre) + shore, 90, 560);
        height = Level(height, -20, ToWay(at, new(-20, 900), new(260, 830)), 110, 330);
        height = Level(height, 78, ToWay(at, new(-3330, 1290), new(-3620, 1230)), 110, 330);
        return Level(height, StageLevel, ToWay(at, new(-20, 665), new(190, 665)), 75, 330);
    }

    public override int Tile(float x, float z, float height, float slope)
    {
        var ragged = 14 * Brush.Noise(x / 30, z / 30);
        if (ToWay(new(x, z), new(10, 655), new(170, 660)) + ragged < 30)
            return Names.Tiles.Path;
        if (Pools.Any(pool => Vector2.Distance(pool.Centre, new(x, z)) < pool.Reach + 160 && height < pool.Level + 6 + ragged / 3))
            return Names.Tiles.Sand;
        if (slope > 0.75f)
            return Names.Tiles.Rock;
        return height > 290 ? Names.Tiles.Snow : Woods(x, z) > 0.16f ? Names.Tiles.Wood : Names.Tiles.Meadow;
    }

    protected override float Woods(float x, float z)
    {
        var at = new Vector2(x, z);
        var open = Brush.Smooth(110, 200, ToWay(at, new(-20, 665), new(190, 665))) * Brush.Smooth(140, 300, Vector2.Distance(at, Lookout));
        return open * (0.04f + 0.5f * Brush.Smooth(0.46f, 0.66f, Brush.Clouds(new(x / 500, 2.2f, z / 500), 3)));
    }
}
