namespace ZyrMobile.Formats;

/// <summary>
/// The floors of one dungeon. A state on them has the dungeon's region, the room in place of an object,
/// and a cell of that room's mesh.
/// </summary>
public sealed class NavDungeon
{
    /// <summary>Doorways whose ends are nearer than this to each other are one.</summary>
    const float LinkReach = 5;
    /// <summary>How far a point may be off a floor and still stand on it.</summary>
    const float FloorReach = 0.25f;

    readonly Room[] rooms;
    readonly Dictionary<uint, int[]> grid;
    readonly IReadOnlyDictionary<string, DungeonExit>? exits;
    readonly float minX, minY, minZ;

    /// <param name="roomMesh">The mesh of a block's path.</param>
    /// <param name="originX">Where the dungeon's own space begins in the world.</param>
    public NavDungeon(
        DofFile dof, int regionId, Func<string, NavObjectMesh?> roomMesh,
        float originX, float originY, float originZ, IReadOnlyDictionary<string, DungeonExit>? exits)
    {
        ArgumentNullException.ThrowIfNull(dof);
        ArgumentNullException.ThrowIfNull(roomMesh);
        RegionId = regionId;
        grid = dof.Grid;
        this.exits = exits;
        (minX, minY, minZ) = (dof.BoundsMin.X + originX, dof.BoundsMin.Y + originY, dof.BoundsMin.Z + originZ);
        rooms = [.. dof.Blocks.Select(block => new Room(block, dof.Blocks.Count,
            block.Path == "" ? null : roomMesh(block.Path), originX, originY, originZ))];
        for (var room = 0; room < rooms.Length; room++)
            LinkCount += LinkDoorways(rooms[room], dof.Blocks[room].Connections);
    }

    public int RegionId { get; }
    public int RoomCount => rooms.Length;
    /// <summary>Doorways that lead into another room.</summary>
    public int LinkCount { get; }
    /// <summary>Things that stand in the way, over all rooms.</summary>
    public int CircleCount => rooms.Sum(room => room.Circles.Length);

    public NavObjectMesh? RoomMesh(int room) => RoomAt(room)?.Mesh;

    /// <summary>The floor under or over a point that is nearest to its height.</summary>
    public bool Locate(float x, float y, float z, out NavState state)
    {
        state = NavState.None;
        if (!float.IsFinite(x) || !float.IsFinite(y) || !float.IsFinite(z) || x < minX || y < minY || z < minZ
            || !grid.TryGetValue(DofFile.GridKey(x - minX, y - minY, z - minZ), out var blocks))
            return false;
        var nearest = float.PositiveInfinity;
        foreach (var block in blocks)
            if (RoomAt(block) is { } room && room.FloorAt(x, y, z, out var cell, out var height) && MathF.Abs(height - y) < nearest)
            {
                nearest = MathF.Abs(height - y);
                state = new(RegionId, cell, block, x, height, z);
            }
        return state.Valid;
    }

    /// <summary>Whether a point stands on a room's floor.</summary>
    public bool OnFloor(int room, float x, float y, float z) =>
        RoomAt(room) is { } found && found.FloorAt(x, y, z, out _, out var height) && MathF.Abs(height - y) <= FloorReach;

    /// <summary>Whether a picked point lies on a floor that is seen from a room.</summary>
    public bool PickTakes(int standingRoom, float x, float y, float z)
    {
        if (RoomAt(standingRoom) is not { } room)
            return false;
        if (OnFloor(standingRoom, x, y, z))
            return true;
        foreach (var seen in room.Seen)
            if (OnFloor(seen, x, y, z))
                return true;
        return false;
    }

    public float HeightOf(NavState s)
    {
        if (RoomAt(s.Object) is not { Mesh: { } mesh } room || (uint)s.Cell >= (uint)mesh.CellCount)
            return s.Y;
        room.Frame.ToLocal(s.X, s.Z, out var lx, out var lz);
        return mesh.PlaneY(s.Cell, lx, lz) + room.Frame.Y;
    }

    /// <summary>One pass of a step from a floor toward a point, which becomes the end.</summary>
    internal int Step(NavWorld world, in NavState from, ref NavState to, INavZoneGate? gate, ref int budget)
    {
        if (RoomAt(from.Object) is not { Mesh: { } mesh } room || (uint)from.Cell >= (uint)mesh.CellCount)
            return NavStep.Failed;
        room.Frame.ToLocal(from.X, from.Z, out var ax, out var az);
        room.Frame.ToLocal(to.X, to.Z, out var bx, out var bz);
        int result = 0, link = -1;
        var cell = mesh.WalkFrom(gate, from.Cell, ax, az, ref bx, ref bz, ref budget, ref result, ref link);
        if (cell == NavObjectMesh.Lost)
            return NavStep.Failed;

        var stopped = room.StoppedByCircle(ax, az, ref bx, ref bz);
        if (stopped == NavStep.Failed)
            return NavStep.Failed;
        if (stopped != 0)
        {
            (result, link) = (0, -1);
            cell = mesh.WalkFrom(gate, from.Cell, ax, az, ref bx, ref bz, ref budget, ref result, ref link);
            if (cell == NavObjectMesh.Lost)
                return NavStep.Failed;
            result |= NavStep.Blocked;
        }

        if ((result & NavStep.Linked) != 0)
            return room.Links.TryGetValue(link, out var doorway) && EnterRoom(room, doorway, bx, bz, out to) ? result : NavStep.Failed;
        if ((result & NavStep.Entrance) != 0)
            return LeaveDungeon(world, room, bx, to.Y - room.Frame.Y, bz, out to) ? result : NavStep.Failed;
        to = Place(from.Object, room, cell, bx, bz);
        return result;
    }

    Room? RoomAt(int room) => (uint)room < (uint)rooms.Length ? rooms[room] : null;

    NavState Place(int index, Room room, int cell, float lx, float lz)
    {
        room.Frame.ToWorld(lx, lz, out var x, out var z);
        return new(RegionId, cell, index, x, room.Mesh!.PlaneY(cell, lx, lz) + room.Frame.Y, z);
    }

    bool EnterRoom(Room leaving, (int Room, int Edge) doorway, float lx, float lz, out NavState to)
    {
        to = NavState.None;
        if (RoomAt(doorway.Room) is not { Mesh: { } mesh } room)
            return false;
        leaving.Frame.ToWorld(lx, lz, out var x, out var z);
        room.Frame.ToLocal(x, z, out lx, out lz);
        var cell = mesh.LinkedCell(doorway.Edge, ref lx, ref lz);
        if (cell >= 0)
            to = Place(doorway.Room, room, cell, lx, lz);
        return cell >= 0;
    }

    bool LeaveDungeon(NavWorld world, Room room, float lx, float ly, float lz, out NavState to)
    {
        to = NavState.None;
        if (!room.IsEntrance || exits == null || !exits.TryGetValue(room.Name, out var exit))
            return false;
        exit.ToRegion(lx, ly, lz, out var x, out var y, out var z);
        return world.LocateInRegion(exit.Region, x, y, z, out to);
    }

    // Joins each doorway of a room to the first one that lies in the same place in a room next to it.
    int LinkDoorways(Room room, List<uint> connections)
    {
        if (room.Mesh == null)
            return 0;
        for (var edge = 0; edge < room.Mesh.OutlineCount; edge++)
        {
            if ((room.Mesh.Flag(edge) & NavObjectMesh.LinkedEdge) == 0)
                continue;
            foreach (var next in connections)
                if (next < rooms.Length && rooms[(int)next].DoorwayLike(room, edge) is >= 0 and var other)
                {
                    room.Links[edge] = ((int)next, other);
                    break;
                }
        }
        return room.Links.Count;
    }

    sealed class Room
    {
        public Room(DofBlock block, int roomCount, NavObjectMesh? mesh, float originX, float originY, float originZ)
        {
            Mesh = mesh;
            Frame = NavFrame.Of(block.Position.X + originX, block.Position.Y + originY, block.Position.Z + originZ, block.Yaw);
            Name = block.Name;
            IsEntrance = block.IsEntrance;
            Circles = [.. block.Entries.Where(entry => entry.IsCollision).Select(entry =>
            {
                Frame.ToLocal(entry.Position.X + originX, entry.Position.Z + originZ, out var x, out var z);
                return (x, z, entry.CollisionRadiusSq);
            })];
            Seen = [.. block.VisibleRooms.Where(room => room < roomCount).Select(room => (int)room)];
        }

        public NavObjectMesh? Mesh { get; }
        public NavFrame Frame { get; }
        /// <summary>The key of its exit.</summary>
        public string Name { get; }
        public bool IsEntrance { get; }
        public int[] Seen { get; }
        public (float X, float Z, float RadiusSq)[] Circles { get; }
        /// <summary>By outline edge the room behind it and that room's edge.</summary>
        public Dictionary<int, (int Room, int Edge)> Links { get; } = [];

        public bool FloorAt(float x, float y, float z, out int cell, out float height)
        {
            (cell, height) = (-1, 0);
            if (Mesh == null)
                return false;
            Frame.ToLocal(x, z, out var lx, out var lz);
            cell = Mesh.FindCell(lx, lz, y - Frame.Y, out height);
            height += Frame.Y;
            return cell >= 0;
        }

        /// <summary>This room's doorway where another room has one, or -1.</summary>
        public int DoorwayLike(Room other, int otherEdge)
        {
            other.Doorway(otherEdge, out var start, out var end);
            for (var edge = 0; edge < (Mesh?.OutlineCount ?? 0); edge++)
            {
                if ((Mesh!.Flag(edge) & NavObjectMesh.LinkedEdge) == 0)
                    continue;
                Doorway(edge, out var a, out var b);
                if (Near(start, a) ? Near(end, b) : Near(start, b) && Near(end, a))
                    return edge;
            }
            return -1;

            static bool Near((float X, float Y, float Z) a, (float X, float Y, float Z) b)
            {
                float dx = a.X - b.X, dy = a.Y - b.Y, dz = a.Z - b.Z;
                return dx * dx + dy * dy + dz * dz < LinkReach * LinkReach;
            }
        }

        void Doorway(int edge, out (float X, float Y, float Z) start, out (float X, float Y, float Z) end)
        {
            Mesh!.EdgeEnds(edge, out var a, out var b);
            Frame.ToWorld(a.X, a.Z, out var ax, out var az);
            Frame.ToWorld(b.X, b.Z, out var bx, out var bz);
            (start, end) = ((ax, a.Y + Frame.Y, az), (bx, b.Y + Frame.Y, bz));
        }

        /// <summary>
        /// Ends a move at the first thing in its way. Who already stands in one may only walk out of it.
        /// </summary>
        public int StoppedByCircle(float fx, float fz, ref float tx, ref float tz)
        {
            // Whom it has stopped stands on its edge, and rounding may put him a little inside.
            const double edge = 0.1;

            double dx = tx - fx, dz = tz - fz, length = dx * dx + dz * dz;
            if (length == 0)
                return 0;
            var first = double.PositiveInfinity;
            foreach (var (cx, cz, radiusSq) in Circles)
            {
                double ox = fx - cx, oz = fz - cz, outside = ox * ox + oz * oz - radiusSq, heading = ox * dx + oz * dz;
                if (outside < -edge && heading < 0)
                    return NavStep.Failed;
                // The way meets the circle where |o + t·d|² is the squared radius.
                var root = heading * heading - length * outside;
                if (heading < 0 && root >= 0)
                    first = Math.Min(first, Math.Max(0, (-heading - Math.Sqrt(root)) / length));
            }
            if (!(first <= 1))
                return 0;
            (tx, tz) = ((float)(fx + first * dx), (float)(fz + first * dz));
            return NavStep.Blocked;
        }
    }
}
