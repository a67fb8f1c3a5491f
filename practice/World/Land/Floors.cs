using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// Where one walks on the buildings of the practice world. Models stand on y = 0 with their front toward
/// -z, and are as large as told here, so that people don't walk through what they see.
/// </summary>
public static class Floors
{
    /// <summary>The house: half its size, its floor above the ground, half its door in the middle of the front.</summary>
    public const float HouseHalfWidth = 80, HouseHalfDepth = 60, HouseFloor = 2, HouseHalfDoor = 16;

    /// <summary>Nobody's middle comes nearer to a wall than this.</summary>
    public const float BodyRadius = 5;
    /// <summary>Posts stand so far out of the house's sides.</summary>
    public const float HouseWall = 4;
    /// <summary>The hearth stands at the middle of the house's back.</summary>
    public const float HearthHalfWidth = 24, HearthDepth = 11;
    /// <summary>The posts of the roof over the door stand so far before the front.</summary>
    public const float PorchDepth = 15;

    /// <summary>The bridge leads along z, over a gully that is narrower than it is long.</summary>
    public const float BridgeHalfLength = 120, BridgeHalfWidth = 22, BridgeRise = 12;

    public const float FenceHalfLength = 50, FenceHalfDepth = 2;
    public const float WoodpileHalfLength = 26, WoodpileHalfDepth = 13;
    public const float WellRadius = 16, StonesRadius = 18;
    public const float OakRadius = 6, PineRadius = 4, RockRadius = 16;

    /// <summary>A pillar stands at each corner of the bridge, so far from its middle that nobody on the way brushes it.</summary>
    public const float PillarHalfWidth = 6, PillarAside = BridgeHalfWidth + BodyRadius + PillarHalfWidth;

    /// <summary>The cellar's rooms; stairs lead down behind the upper one to a doorway in the lower one's front.</summary>
    public const float CellarHalfWidth = 150, CellarHalfDepth = 120;
    public const float StairsLength = 140, StairsDrop = 80, StairsHalfWidth = 30;

    /// <summary>The floor of a map object, for as long as its model brings none.</summary>
    public static NavObjectMesh? MeshOf(int kind) => kind switch
    {
        Names.MapObjects.House => NavObjectMesh.Build(House()),
        Names.MapObjects.Bridge => NavObjectMesh.Build(Bridge()),
        Names.MapObjects.Fence => NavObjectMesh.Build(Fence()),
        Names.MapObjects.Woodpile => NavObjectMesh.Build(Woodpile()),
        Names.MapObjects.Well or Names.MapObjects.GateRing => NavObjectMesh.Build(Well()),
        Names.MapObjects.Oak => NavObjectMesh.Build(Trunk(OakRadius)),
        Names.MapObjects.Pine => NavObjectMesh.Build(Trunk(PineRadius)),
        Names.MapObjects.Rock => NavObjectMesh.Build(Trunk(RockRadius)),
        Names.MapObjects.Sill => NavObjectMesh.Build(Sill()),
        Names.MapObjects.Stile => NavObjectMesh.Build(Stile()),
        Names.MapObjects.Stones => NavObjectMesh.Build(Stones()),
        _ => null,
    };

    /// <summary>Walls and all before which a body's middle stays away from them.</summary>
    public static BmsNavMesh House()
    {
        const float within = BodyRadius, outside = HouseWall + BodyRadius, door = HouseHalfDoor - BodyRadius;
        const float width = HouseHalfWidth - within, depth = HouseHalfDepth - within, hearth = HearthHalfWidth + BodyRadius, fire = depth - HearthDepth;
        float[] columns = [-HouseHalfWidth - outside, -width, -hearth, -door, door, hearth, width, HouseHalfWidth + outside];
        float[] rows = [-HouseHalfDepth - outside, -depth, fire, depth, HouseHalfDepth + outside];
        var plan = new FloorPlan();
        for (var row = 1; row < rows.Length; row++)
            for (var column = 1; column < columns.Length; column++)
                plan.Level(columns[column - 1], rows[row - 1], columns[column], rows[row], HouseFloor);
        // Nobody walks through the posts beside the door.
        const float porch = -HouseHalfDepth - PorchDepth - BodyRadius - 2;
        plan.Level(-hearth, porch, -door, rows[0], HouseFloor).Level(door, porch, hearth, rows[0], HouseFloor);
        return plan.Build(edge => edge.Z < rows[0] + 1 && MathF.Abs(edge.X) < 1 ? FloorPlan.Open : FloorPlan.Wall, edge =>
        {
            var (x, z) = (MathF.Abs(edge.X), MathF.Abs(edge.Z));
            var isHearth = x < hearth + 1 && edge.Z > fire - 1;
            var isRoom = x < width - 1 && z < depth - 1 && !isHearth;
            var isDoor = edge.Z < 0 && x < door - 1;
            return isRoom || isDoor ? FloorPlan.Open : FloorPlan.Wall;
        });
    }

    /// <summary>Height of the bridge's way above its ends.</summary>
    public static float BridgeHeight(float z) => BridgeRise * (1 - z * z / (BridgeHalfLength * BridgeHalfLength));

    public static BmsNavMesh Bridge()
    {
        const int pieces = 8;
        var plan = new FloorPlan();
        for (var i = 0; i < pieces; i++)
        {
            float from = BridgeHalfLength * (2f * i / pieces - 1), to = BridgeHalfLength * (2f * (i + 1) / pieces - 1);
            plan.Add(
                new Vector3(-BridgeHalfWidth, BridgeHeight(from), from), new Vector3(-BridgeHalfWidth, BridgeHeight(to), to),
                new Vector3(BridgeHalfWidth, BridgeHeight(to), to), new Vector3(BridgeHalfWidth, BridgeHeight(from), from));
        }
        // Nobody walks through the pillars.
        const float pillar = PillarHalfWidth + BodyRadius;
        foreach (var end in new[] { -BridgeHalfLength, BridgeHalfLength })
            plan.Level(BridgeHalfWidth, end - pillar, PillarAside + pillar, end + pillar)
                .Level(-PillarAside - pillar, end - pillar, -BridgeHalfWidth, end + pillar);
        return plan.Build(edge => (MathF.Abs(edge.X), MathF.Abs(edge.Z)) switch
        {
            (> BridgeHalfWidth + 1, _) or (> BridgeHalfWidth - 1, > BridgeHalfLength - 1) => FloorPlan.Wall,
            (_, > BridgeHalfLength - 1) => FloorPlan.Open,
            _ => FloorPlan.Railing,
        });
    }

    public static BmsNavMesh Fence() => new FloorPlan()
        .Level(-FenceHalfLength - BodyRadius, -FenceHalfDepth - BodyRadius, FenceHalfLength + BodyRadius, FenceHalfDepth + BodyRadius)
        .Build(_ => FloorPlan.Wall);

    public static BmsNavMesh Woodpile() => new FloorPlan()
        .Level(-WoodpileHalfLength - BodyRadius, -WoodpileHalfDepth - BodyRadius, WoodpileHalfLength + BodyRadius, WoodpileHalfDepth + BodyRadius)
        .Build(_ => FloorPlan.Wall);

    /// <summary>A fence that is left behind toward its front, but not climbed from there.</summary>
    public static BmsNavMesh Stile() => new FloorPlan()
        .Level(-FenceHalfLength - BodyRadius, -FenceHalfDepth - BodyRadius, FenceHalfLength + BodyRadius, FenceHalfDepth + BodyRadius)
        .Build(static edge => edge.Z > FenceHalfDepth ? FloorPlan.Open : edge.Z < -FenceHalfDepth ? NavObjectMesh.BlockIntoCell0 : FloorPlan.Wall);

    /// <summary>One steps over it, unless a wall stands there.</summary>
    public static BmsNavMesh Sill() => new FloorPlan(EventZones.OwnName)
        .Level(-FenceHalfLength, -FenceHalfDepth - BodyRadius, FenceHalfLength, FenceHalfDepth + BodyRadius)
        .Build(_ => FloorPlan.Open);

    /// <summary>Whoever steps into it is elsewhere.</summary>
    public static BmsNavMesh Stones() => new FloorPlan(EventZones.OwnName).Add(Round(StonesRadius)).Build(_ => FloorPlan.Open);

    public static BmsNavMesh Well() => Trunk(WellRadius);

    /// <summary>Something round that stops whoever comes from any side.</summary>
    public static BmsNavMesh Trunk(float radius) => new FloorPlan().Add(Round(radius + BodyRadius)).Build(_ => FloorPlan.Wall);

    static Vector3[] Round(float radius)
    {
        var corners = new Vector3[8];
        for (var i = 0; i < corners.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / corners.Length);
            corners[i] = new Vector3(cos, 0, sin) * radius;
        }
        return corners;
    }

    /// <summary>The way out is in the front, the stairs down in the back.</summary>
    public static BmsNavMesh CellarUpper() => Vault()
        .Level(-StairsWay, VaultDepth, StairsWay, CellarHalfDepth)
        .Add(new Vector3(-StairsWay, 0, CellarHalfDepth), new Vector3(StairsWay, 0, CellarHalfDepth),
            new Vector3(StairsWay, -StairsDrop, CellarHalfDepth + StairsLength),
            new Vector3(-StairsWay, -StairsDrop, CellarHalfDepth + StairsLength))
        .Build(edge => edge.Y < 1 - StairsDrop ? FloorPlan.Doorway
            : MathF.Abs(edge.X) < 1 && edge.Z < 1 - CellarHalfDepth ? FloorPlan.Entrance : FloorPlan.Wall);

    public static BmsNavMesh CellarLower() => Vault()
        .Build(edge => MathF.Abs(edge.X) < 1 && edge.Z < 1 - CellarHalfDepth ? FloorPlan.Doorway : FloorPlan.Wall);

    // One walks before the pillars, and to the opening in the front.
    const float VaultWidth = CellarHalfWidth - 12 - BodyRadius, VaultDepth = CellarHalfDepth - BodyRadius, StairsWay = StairsHalfWidth - BodyRadius;

    static FloorPlan Vault() => new FloorPlan()
        .Level(-VaultWidth, -VaultDepth, -StairsWay, VaultDepth)
        .Level(-StairsWay, -VaultDepth, StairsWay, VaultDepth)
        .Level(StairsWay, -VaultDepth, VaultWidth, VaultDepth)
        .Level(-StairsWay, -CellarHalfDepth, StairsWay, -VaultDepth);
}
