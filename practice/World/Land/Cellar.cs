using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Land;

/// <summary>The cellar under the village: a vault, stairs, and a deeper vault with a pillar.</summary>
public static class Cellar
{
    const float CeilingHeight = 90;
    const float LowerAt = Floors.CellarHalfDepth + Floors.StairsLength + Floors.CellarHalfDepth;

    /// <summary>Where one comes to the upper vault, and to the lower one: beside them, doors lead out.</summary>
    public static readonly Vector3 Upstairs = new(0, Floors.StairsDrop, -80), Downstairs = new(0, 0, LowerAt - 80);

    const float PillarRadius = 20;
    public const float BarrelRadius = 7;

    /// <summary>The flames in each room, counted from its middle.</summary>
    public static readonly Vector3[] Lanterns = [new(-80, 46, 0), new(80, 46, 0)];
    const float GridSize = 200;

    public static DofFile Dungeon { get; } = Make();

    static DofFile Make()
    {
        var upper = Room(Names.Models.CellarRoomUpper, Names.Cellar.Upper, new(0, Floors.StairsDrop, 0), 0, 1);
        upper.IsEntrance = true;
        upper.BoundsMax = upper.BoundsMax with { Z = Floors.CellarHalfDepth + Floors.StairsLength };
        upper.BoundsMin = upper.BoundsMin with { Y = -Floors.StairsDrop };
        var lower = Room(Names.Models.CellarRoomLower, Names.Cellar.Lower, new(0, 0, LowerAt), 1, 0);
        Furnish(lower, "pillar", Names.Models.Rock, new(40, 0, 30), PillarRadius);
        // Mist lies on the lower floor.
        (lower.HeightFog, lower.HeightFogCenter, lower.HeightFogStart, lower.HeightFogRange, lower.HeightFogStrength) = (true, 60, 38, 40, 0.7f);
        // Not where the beasts live: a barrel would hide whoever fights there.
        foreach (var (room, x, z) in new[] { (upper, -118f, 40f), (upper, -120, 57), (upper, -103, 52), (upper, 122, -40), (lower, -116, -96), (lower, -100, -100), (lower, -133, -103) })
            Furnish(room, "barrel", Names.Models.Barrel, new(x, 0, z), BarrelRadius);

        var dungeon = new DofFile
        {
            DungeonName = "cellar",
            RegionId = Names.Regions.Cellar,
            BoundsMin = new(-Floors.CellarHalfWidth, -10, -Floors.CellarHalfDepth),
            BoundsMax = new(Floors.CellarHalfWidth, Floors.StairsDrop + CeilingHeight, LowerAt + Floors.CellarHalfDepth),
        };
        dungeon.Blocks.AddRange([upper, lower]);
        dungeon.RoomNames.AddRange([Names.Cellar.Upper, Names.Cellar.Lower]);
        dungeon.FloorNames.AddRange(Names.Cellar.Floors);
        FillGrid(dungeon);
        return dungeon;
    }

    static DofBlock Room(string path, string name, Vec3 at, uint index, uint other)
    {
        var room = new DofBlock
        {
            Path = path,
            Name = name,
            Position = at,
            BoundsMin = new(-Floors.CellarHalfWidth, 0, -Floors.CellarHalfDepth),
            BoundsMax = new(Floors.CellarHalfWidth, CeilingHeight, Floors.CellarHalfDepth),
            AmbientColor = 0xFFA09488,
            FogColor = 0xFF262320,
            FogNear = 100,
            FogFar = 1200,
            FogIntensity = 0.0028f,
            FlowPeriodMs = 60000,
            RoomIndex = index,
            FloorIndex = other,
        };
        room.Connections.Add(other);
        room.VisibleRooms.Add(other);
        foreach (var lantern in Lanterns)
        {
            var flame = new Vec3(at.X + lantern.X, at.Y + lantern.Y, at.Z + lantern.Z);
            room.Lights.Add(new("lantern", flame, new(1, 0.72f, 0.42f), new(0.2f, 0.14f, 0.08f), default, 1, 0.004f, 0.00004f));
            room.Entries.Add(new() { Name = "lantern", Path = Names.Models.Lantern, Scale = new(1, 1, 1), Position = flame, Id = (uint)room.Lights.Count - 1 });
        }
        return room;
    }

    /// <summary>Puts something in a room that stands in the way.</summary>
    /// <param name="at">Counted from the room's middle.</param>
    static void Furnish(DofBlock room, string name, string path, Vec3 at, float radius) => room.Entries.Add(new()
    {
        Name = name, Path = path, Scale = new(1, 1, 1), Position = new(room.Position.X + at.X, room.Position.Y + at.Y, room.Position.Z + at.Z),
        ExtraFlag = DofEntry.Collision, CollisionRadiusSq = radius * radius, Id = at.X < 0 ? 0u : 1,
    });

    // Tells of each cube of space which rooms reach into it.
    static void FillGrid(DofFile dungeon)
    {
        var low = dungeon.BoundsMin;
        var cubes = new SortedDictionary<uint, List<int>>();
        for (var i = 0; i < dungeon.Blocks.Count; i++)
        {
            var (at, min, max) = (dungeon.Blocks[i].Position, dungeon.Blocks[i].BoundsMin, dungeon.Blocks[i].BoundsMax);
            foreach (var x in Along(at.X + min.X - low.X, at.X + max.X - low.X))
                foreach (var y in Along(at.Y + min.Y - 10 - low.Y, at.Y + max.Y - low.Y))
                    foreach (var z in Along(at.Z + min.Z - low.Z, at.Z + max.Z - low.Z))
                    {
                        var key = DofFile.GridKey(x * GridSize, y * GridSize, z * GridSize);
                        if (!cubes.TryGetValue(key, out var rooms))
                            cubes[key] = rooms = [];
                        rooms.Add(i);
                    }
        }
        foreach (var (key, rooms) in cubes)
            dungeon.Grid[key] = [.. rooms];

        static IEnumerable<int> Along(float from, float to) =>
            Enumerable.Range((int)(from / GridSize), (int)(to / GridSize) - (int)(from / GridSize) + 1);
    }
}
