using System.Numerics;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// The vale around the village: a square with houses, a road over the bridge to the fortress and another round
/// the lake to the far hill, a gully to walk through under the bridge, a cold hill with a frozen tarn, and mountains
/// where the land ends.
/// </summary>
public sealed class Vale : Country
{
    public static readonly Vector2 Square = new(960, 1000);
    public static readonly Vector3 BridgeAt = new(960, 0, 1500);
    /// <summary>The fortress's gate, over the road.</summary>
    public static readonly Vector2 Heronwatch = new(1000, 2240);
    /// <summary>The way down into the cellar, behind the eastern house.</summary>
    public static readonly Vector2 HatchAt = new(1320, 880);

    /// <summary>The gaps in the fences around the garden and around the flag's pen, which walls may close.</summary>
    public static readonly Vector2 GardenGap = new(540, 830), PenGap = new(1110, -570);

    /// <summary>An isle by itself, and circles of stones that lead there and back.</summary>
    public static readonly Vector2 Isle = new(16320, -2880), ValeStones = new(1560, 900), IsleStones = Isle + new Vector2(150, 60);

    /// <summary>The middle of a sheepfold: over its stile one only gets out.</summary>
    public static readonly Vector2 Fold = new(600, 1310);

    /// <summary>Whoever ate the sheep sleeps here, far from the wolves that beginners look for.</summary>
    public static readonly Vector2 WestMeadow = new(250, 880);

    /// <summary>The smith's logs lie on the gully's floor, where the wolves are.</summary>
    static readonly (float X, float Z)[] Woodpiles = [(655, 1462), (745, 1516)];

    /// <summary>The ring is level around the pen.</summary>
    const float PenLevel = 40;

    const float GullyDepth = 60, GullyFloor = 42, GullyRim = 104;

    static readonly Pool Lake = new(new(2880, 860), 640, -22);
    static readonly Pool Pond = new(new(1440, 480), 110, -4);
    static readonly Pool Tarn = new(new(160, 1760), 130, 90, Ice: true);
    /// <summary>As far as the maps show from the isle.</summary>
    static readonly Pool Sea = new(Isle, 4200, 0);

    const float east = MathF.PI / 2, west = -east, north = MathF.PI;

    static readonly Placement[] houses =
    [
        new(Names.MapObjects.House, new(700, 0, 940), east), new(Names.MapObjects.House, new(1200, 0, 960), west),
        new(Names.MapObjects.House, new(760, 0, 1200), 0), new(Names.MapObjects.House, new(1150, 0, 1230), 0),
        new(Names.MapObjects.House, new(1120, 0, 740), north),
    ];

    static readonly Vector2[] NorthRoad = [new(820, -1350), new(1060, -700), new(930, 100), Square, new(960, 1900), new(1020, 2400), new(800, 2900), new(880, 3300)];
    static readonly Vector2[] WestRoad = [Square, new(700, 1080), new(420, 1110), new(-200, 880), new(-700, 720), new(-1380, 960)];
    static readonly Vector2[] EastRoad = [Square, new(1200, 1105), new(1750, 1060), new(2150, 1620), new(2900, 1720), new(3650, 1080), new(4300, 960)];

    // The border of the land: three by three regions and one more in the east.
    static readonly Vector2[] Border =
    [
        new(-1920, -1920), new(3840, -1920), new(3840, 0), new(5760, 0), new(5760, 1920), new(3840, 1920), new(3840, 3840),
        new(-1920, 3840), new(-1920, -1920),
    ];

    public override int Origin => Names.Regions.Village;

    public override IReadOnlyList<int> Regions { get; } =
        [.. Around(Names.Regions.Village), Names.Regions.FarHill, Names.Regions.Isle];

    public override IReadOnlyList<Pool> Pools { get; } = [Lake, Pond, Tarn, Sea];

    protected override IEnumerable<Placement> Sites
    {
        get
        {
            foreach (var house in houses)
                yield return house;
            yield return new(Names.MapObjects.Well, new(870, 0, 1060), 0);
            yield return new(Names.MapObjects.Bridge, BridgeAt, 0);
            foreach (var gate in new[] { Names.Gates.VillageStands, Names.Gates.HillStands })
                yield return new(Names.MapObjects.GateRing, new(gate.X, Height(gate.X, gate.Y), gate.Y), 0);
            yield return new(Names.MapObjects.CellarHatch, new(HatchAt.X, Height(HatchAt.X, HatchAt.Y), HatchAt.Y), east);

            // A garden behind the western house; its gate is the gap in the south.
            foreach (var (x, z, yaw) in new[]
            {
                (540f, 1030f, 0f), (440, 1030, 0), (390, 980, east), (390, 880, east), (440, 830, 0), (590, 980, east), (590, 880, east),
            })
                yield return new(Names.MapObjects.Fence, new(x, Height(x, z), z), yaw);
            foreach (var (x, z, yaw) in new[] { (PenGap.X - 50, PenGap.Y + 50, east), (PenGap.X + 50, PenGap.Y + 50, east), (PenGap.X, PenGap.Y + 100, 0) })
                yield return new(Names.MapObjects.Fence, new(x, PenLevel, z), yaw);
            foreach (var (kind, x, z, yaw) in new[] { (Names.MapObjects.Fence, -50f, 0f, east), (Names.MapObjects.Fence, 50, 0, east), (Names.MapObjects.Fence, 0, 50, 0), (Names.MapObjects.Stile, 0, -50, 0) })
                yield return new(kind, new(Fold.X + x, Height(Fold.X + x, Fold.Y + z), Fold.Y + z), yaw);
            foreach (var gap in new[] { GardenGap, PenGap })
                yield return new(Names.MapObjects.Sill, new(gap.X, Height(gap.X, gap.Y), gap.Y), 0);
            foreach (var (x, z) in Woodpiles)
                yield return new(Names.MapObjects.Woodpile, new(x, Height(x, z), z), 0);
            foreach (var stones in new[] { ValeStones, IsleStones })
                yield return new(Names.MapObjects.Stones, new(stones.X, Height(stones.X, stones.Y), stones.Y), 0);
        }
    }

    public override float Height(float x, float z)
    {
        var at = new Vector2(x, z);
        if (Vector2.Distance(at, Isle) < Sea.Reach)
            return IsleHeight(at);
        // Roads follow the broad shape of the land, the small hills keep off.
        var rough = Brush.Smooth(30, 220, ToWay(at, NorthRoad)) * Brush.Smooth(30, 220, ToWay(at, WestRoad)) * Brush.Smooth(30, 220, ToWay(at, EastRoad));
        var height = 150 * Brush.Noise(x / 1100 + 3.1f, z / 1100 + 7.7f) - 8
            + (120 * Brush.Clouds(new(x / 480, 0.4f, z / 480), 4) - 50) * (0.12f + 0.88f * rough);
        height = Mountains(height, x, z, ToWay(at, Border));

        height += 250 * (1 - Brush.Smooth(60, 760, Vector2.Distance(at, new(4850, 940))));
        height = Level(height, 0, Vector2.Distance(at, Square), 380, 800);
        height = Level(height, 0, ToWay(at, Square, new(960, 1800)), 170, 420);
        height = Level(height, PenLevel, Vector2.Distance(at, PenGap + new Vector2(0, 50)), 90, 240);
        height = Level(height, 6, Vector2.Distance(at, ValeStones), 40, 180);
        height = Level(height, 8, Vector2.Distance(at, Fold), 90, 200);
        height = Level(height, 16, Vector2.Distance(at, Heronwatch), 170, 420);

        var shore = 520 * (Brush.Clouds(new(x / 520, 6.6f, z / 520), 3) - 0.5f);
        height = Level(height, Lake.Level - 38, Vector2.Distance(at, Lake.Centre) + shore, 300, 800);
        height = Bowl(height, at, Pond, 2, 24);
        height = Bowl(height, at, Tarn, 96, 16);

        var gully = MathF.Abs(z - BridgeAt.Z - 60 * (MathF.Cos((x - BridgeAt.X) / 400) - 1));
        return height - GullyDepth * (1 - Brush.Smooth(GullyFloor, GullyRim, gully)) * Brush.Smooth(-320, 250, x) * (1 - Brush.Smooth(1650, 2150, x));
    }

    /// <summary>A low hill in the sea.</summary>
    static float IsleHeight(Vector2 at)
    {
        var shore = Vector2.Distance(at, Isle) + 260 * (Brush.Clouds(new(at.X / 420, 3.3f, at.Y / 420), 3) - 0.5f);
        var height = 30 * (1 - Brush.Smooth(120, 560, shore)) + 6 - 60 * Brush.Smooth(430, 800, shore);
        return Level(height, 24, Vector2.Distance(at, IsleStones), 40, 180);
    }

    public override int Tile(float x, float z, float height, float slope)
    {
        var at = new Vector2(x, z);
        var ragged = 14 * Brush.Noise(x / 30, z / 30);
        // No grass grows through a floor.
        if (Array.Exists(houses, house => IsIn(house, at)))
            return Names.Tiles.Path;
        if (Vector2.Distance(at, Square) + ragged < 150)
            return Names.Tiles.Paving;
        if (MathF.Min(ToWay(at, NorthRoad), MathF.Min(ToWay(at, WestRoad), ToWay(at, EastRoad))) + ragged < 34)
            return Names.Tiles.Path;
        if (Vector2.Distance(at, Lake.Centre) < 860 && height < Lake.Level + 9 + ragged / 2
            || Vector2.Distance(at, Isle) < Sea.Reach && height < 5 + ragged / 2
            || Vector2.Distance(at, Pond.Centre) < Pond.Reach && height < Pond.Level + 3)
            return Names.Tiles.Sand;
        if (slope > 0.75f)
            return Names.Tiles.Rock;
        if (height + ragged > (Vector2.Distance(at, Tarn.Centre) < 700 ? 84 : 290))
            return Names.Tiles.Snow;
        return Woods(x, z) > 0.16f ? Names.Tiles.Wood : Names.Tiles.Meadow;
    }

    protected override float Woods(float x, float z)
    {
        var at = new Vector2(x, z);
        var open = Brush.Smooth(420, 620, Vector2.Distance(at, Square)) * Brush.Smooth(160, 260, Vector2.Distance(at, Heronwatch)) * Brush.Smooth(60, 160, MathF.Min(Vector2.Distance(at, Fold), MathF.Min(Vector2.Distance(at, ValeStones), Vector2.Distance(at, IsleStones))))
            * Brush.Smooth(45, 110, MathF.Min(ToWay(at, NorthRoad), MathF.Min(ToWay(at, WestRoad), ToWay(at, EastRoad))));
        return open * (0.02f + 0.5f * Brush.Smooth(0.5f, 0.68f, Brush.Clouds(new(x / 600, 8.2f, z / 600), 3)));
    }

    static bool IsIn(Placement house, Vector2 at)
    {
        var away = Vector2.Abs(at - new Vector2(house.At.X, house.At.Z));
        var isAcross = MathF.Abs(MathF.Sin(house.Yaw)) > 0.5f;
        return (isAcross ? away.Y : away.X) < Floors.HouseHalfWidth + 4 && (isAcross ? away.X : away.Y) < Floors.HouseHalfDepth + 4;
    }

    // Level ground with a hollow for the water in it.
    static float Bowl(float height, Vector2 at, Pool pool, float ground, float depth)
    {
        var distance = Vector2.Distance(at, pool.Centre);
        return Level(height, ground, distance, 240, 520) - depth * (1 - Brush.Smooth(pool.Reach * 0.4f, pool.Reach, distance));
    }
}
