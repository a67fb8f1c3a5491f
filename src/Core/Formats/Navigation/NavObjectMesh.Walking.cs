namespace ZyrMobile.Formats;

// Straight moves through the cells. What a walk crosses is paid from a budget that it shares with its
// caller, so that a broken mesh cannot hold it for ever.
public sealed partial class NavObjectMesh
{
    /// <summary>Answers of a walk besides a cell.</summary>
    internal const int LeftMesh = -1, Lost = -2;

    /// <summary>What <see cref="WalkInside"/> answers.</summary>
    internal const int Arrived = 0, Stopped = 1, OntoTerrain = 2, ThroughLink = 3;

    const int ZoneMask = 0x3F, AsksEntering = 0x40, AsksLeaving = 0x80;
    const float EndSlack = 0.00001f;

    // The float one step below 0.2: how far a walker is kept from an edge that it met.
    const float NudgeLength = 0.19999999f;

    // A bisector is a 256th of a turn; who leaves the mesh is put at least this far beyond its edge.
    const double BisectorAngle = 0.0245436;
    internal const float BisectorLength = 0.01f;

    /// <summary>Moves a point a little toward another, at most onto it.</summary>
    public static void Nudge(ref float x, ref float z, float cx, float cz)
    {
        float dx = cx - x, dz = cz - z;
        var distance = MathF.Sqrt(dx * dx + dz * dz);
        if (distance <= NudgeLength)
            (x, z) = (cx, cz);
        else if (float.IsFinite(distance))
        {
            x += dx / distance * NudgeLength;
            z += dz / distance * NudgeLength;
        }
    }

    /// <summary>
    /// Where the line of an edge meets a segment: 2 within both, 4 beyond the edge's ends, 3 beyond the
    /// segment's, 1 beyond both; 5 for parallel lines, 0 for the same line.
    /// </summary>
    public static int Intersect(
        float ex0, float ez0, float ex1, float ez1, float ax, float az, float bx, float bz, out float x, out float z)
    {
        float ex = ex1 - ex0, ez = ez1 - ez0, dx = bx - ax, dz = bz - az;
        (x, z) = (ax, az);
        var cross = ez * dx - ex * dz;
        var along = ex * (az - ez0) - ez * (ax - ex0);
        if (cross == 0)
            return along == 0 ? 0 : 5;
        var t = along / cross;
        var u = ((az - ez0) * dx - (ax - ex0) * dz) / cross;
        (x, z) = (ax + t * dx, az + t * dz);
        var onEdge = u is >= 0 and <= 1;
        return t is >= 0 and <= 1 ? onEdge ? 2 : 4 : onEdge ? 3 : 1;
    }

    /// <summary>Whether a segment crosses an edge, with a little slack at the edge's ends.</summary>
    public static bool Cross(
        float ax, float az, float bx, float bz, float ex0, float ez0, float ex1, float ez1, out float t)
    {
        t = 0;
        float dx = bx - ax, dz = bz - az, ex = ex1 - ex0, ez = ez1 - ez0;
        var cross = dx * ez - dz * ex;
        if (!(MathF.Abs(cross) > 1e-9f))
            return false;
        t = ((ex0 - ax) * ez - (ez0 - az) * ex) / cross;
        return t is >= 0 and <= 1 && (dz * (ex0 - ax) - dx * (ez0 - az)) / cross is >= -EndSlack and <= 1 + EndSlack;
    }

    /// <summary>The squared distance from a point to a segment.</summary>
    public static float DistanceSq(float x, float z, float x0, float z0, float x1, float z1)
    {
        float dx = x1 - x0, dz = z1 - z0;
        var length = dx * dx + dz * dz;
        var t = length > 0 ? Math.Clamp(((x - x0) * dx + (z - z0) * dz) / length, 0, 1) : 0;
        float ox = x0 + t * dx - x, oz = z0 + t * dz - z;
        return ox * ox + oz * oz;
    }

    /// <summary>
    /// Walks from a point in a cell straight toward another. Answers the cell where the walk ends,
    /// -1 when it left the mesh, -2 when it got lost; the target becomes the end.
    /// </summary>
    /// <param name="result">Gains the <see cref="NavStep"/> bits of what happened.</param>
    /// <param name="linkEdge">The edge through which it left for a neighbouring object.</param>
    /// <param name="beyond">How far behind the edge it ends when it leaves the mesh.</param>
    public int WalkFrom(
        INavZoneGate? gate, int cell, float ax, float az, ref float bx, ref float bz,
        ref int budget, ref int result, ref int linkEdge, float beyond = BisectorLength)
    {
        if (!IsValid(cell))
            return Lost;
        ref readonly var start = ref cells[cell];
        var inside = PointInCell(cell, ax, az);
        if (inside == 0)
            Nudge(ref ax, ref az, start.X, start.Z);
        else if (inside < 0 && CrossedSide(cell, -1, ax, az, start.X, start.Z, out var x, out var z) >= 0)
        {
            (ax, az) = (x, z);
            Nudge(ref ax, ref az, start.X, start.Z);
        }
        return WalkCells(gate, cell, ax, az, ref bx, ref bz, ref budget, ref result, ref linkEdge, beyond);
    }

    int WalkCells(
        INavZoneGate? gate, int cell, float ax, float az, ref float bx, ref float bz,
        ref int budget, ref int result, ref int linkEdge, float beyond)
    {
        var crossed = -1;
        while (true)
        {
            crossed = CrossedSide(cell, crossed, ax, az, bx, bz, out var x, out var z);
            if (crossed < 0)
                return cell;
            if (--budget < 0)
                return Lost;

            ref readonly var edge = ref edges[crossed];
            var next = Across(crossed, cell);
            if (edge.Event >= AsksGate && ZoneCheck(gate, edge.Event, cell, next)
                || LeavesZone(cell, next) && ZoneCheck(gate, cells[cell].Event, cell, -1))
                return Stop(ref result, ref bx, ref bz);

            result |= edge.Flag & PassedOn;
            if ((edge.Flag & EntranceEdge) != 0)
                result |= NavStep.Entrance;
            if (IsOutline(edge))
            {
                if ((edge.Flag & LinkedEdge) != 0)
                {
                    result |= NavStep.Linked;
                    linkEdge = crossed;
                }
                if ((edge.Flag & (BlockOutOfCell0 | NoTerrainEdge)) != 0)
                    return Stop(ref result, ref bx, ref bz);
                result |= NavStep.Exited;
                (bx, bz) = (x, z);
                BisectorOffset(crossed, ref bx, ref bz, beyond);
                return LeftMesh;
            }

            if (next < 0 || Blocks(edge, cell) || LeavesZone(next, cell) && ZoneCheck(gate, cells[next].Event, -1, next))
                return Stop(ref result, ref bx, ref bz);
            (ax, az) = (x, z);
            Nudge(ref ax, ref az, cells[next].X, cells[next].Z);
            cell = next;

            int Stop(ref int result, ref float bx, ref float bz)
            {
                result |= NavStep.Blocked;
                (bx, bz) = (x, z);
                Nudge(ref bx, ref bz, cells[cell].X, cells[cell].Z);
                return cell;
            }
        }
    }

    /// <summary>Whether the gate forbids going from one cell to another; -1 stands for outside.</summary>
    public bool ZoneCheck(INavZoneGate? gate, int ev, int from, int to)
    {
        if (gate == null || Zone(ev & ZoneMask) is not { } key)
            return false;
        if ((ev & AsksEntering) != 0 && from < to)
            return gate.Blocks(key, true);
        return (ev & AsksLeaving) != 0 && to < from && gate.Blocks(key, false);
    }

    /// <summary>Moves a point off an edge, outward at the edge's nearer corner.</summary>
    public void BisectorOffset(int edge, ref float x, ref float z, float length = BisectorLength)
    {
        ref readonly var line = ref edges[edge];
        if (line.Vertex0 < 0)
            return;
        var nearStart = Squared(line.X0 - x, line.Z0 - z) < Squared(line.X1 - x, line.Z1 - z);
        var angle = bisectors[nearStart ? line.Vertex0 : line.Vertex1] * BisectorAngle;
        x += (float)Math.Cos(angle) * length;
        z -= (float)Math.Sin(angle) * length;

        static float Squared(float dx, float dz) => dx * dx + dz * dz;
    }

    /// <summary>The cell behind an outline edge for one who comes from a neighbouring object, or -1.</summary>
    public int LinkedCell(int edge, ref float x, ref float z)
    {
        if ((uint)edge >= (uint)OutlineCount)
            return -1;
        var cell = edges[edge].Cell0 >= 0 ? edges[edge].Cell0 : edges[edge].Cell1;
        if (cell >= 0 && CrossedSide(cell, -1, cells[cell].X, cells[cell].Z, x, z, out var atX, out var atZ) >= 0)
        {
            (x, z) = (atX, atZ);
            Nudge(ref x, ref z, cells[cell].X, cells[cell].Z);
        }
        return cell;
    }

    /// <summary>Where a segment first comes onto the mesh from the ground, after a fraction of its way.</summary>
    public bool FirstOutlineCrossing(float ax, float az, float bx, float bz, float tMin, out float t, out int edge)
    {
        (t, edge) = (1, -1);
        var best = float.PositiveInfinity;
        float minX = MathF.Min(ax, bx), maxX = MathF.Max(ax, bx), minZ = MathF.Min(az, bz), maxZ = MathF.Max(az, bz);
        for (var i = 0; i < OutlineCount; i++)
        {
            ref readonly var line = ref edges[i];
            if ((line.Flag & NoTerrainEdge) != 0
                || MathF.Max(line.X0, line.X1) < minX || MathF.Min(line.X0, line.X1) > maxX
                || MathF.Max(line.Z0, line.Z1) < minZ || MathF.Min(line.Z0, line.Z1) > maxZ)
                continue;
            if (Cross(ax, az, bx, bz, line.X0, line.Z0, line.X1, line.Z1, out var at) && at > tMin && at < best)
                (best, t, edge) = (at, at, i);
        }
        return edge >= 0;
    }

    /// <summary>The outline edge that leads onto the mesh and that a segment meets first, or -1.</summary>
    internal int NearestOutline(float ax, float az, float bx, float bz, out float x, out float z)
    {
        // A step is short, and most edges lie clearly beside it.
        const float slack = 0.01f;
        float minX = MathF.Min(ax, bx) - slack, maxX = MathF.Max(ax, bx) + slack, minZ = MathF.Min(az, bz) - slack, maxZ = MathF.Max(az, bz) + slack;
        (x, z) = (ax, az);
        var found = -1;
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < OutlineCount; i++)
        {
            ref readonly var line = ref edges[i];
            if (line.X0 < minX && line.X1 < minX || line.X0 > maxX && line.X1 > maxX || line.Z0 < minZ && line.Z1 < minZ || line.Z0 > maxZ && line.Z1 > maxZ
                || (line.Flag & NoTerrainEdge) != 0
                || Intersect(line.X0, line.Z0, line.X1, line.Z1, ax, az, bx, bz, out var atX, out var atZ) != 2)
                continue;
            var distance = (atX - ax) * (atX - ax) + (atZ - az) * (atZ - az);
            if (distance < nearest)
                (found, nearest, x, z) = (i, distance, atX, atZ);
        }
        return found;
    }

    /// <summary>
    /// Follows a segment through the cells from a fraction of its way, without moving anybody. Answers
    /// 0 when it ends on the mesh, 1 when it is stopped, 2 when it leaves for the ground, 3 through a link.
    /// </summary>
    public int WalkInside(
        ref int cell, float ax, float az, float bx, float bz, float tMin, ref int budget, out float t, out int edge)
    {
        (t, edge) = (tMin, -1);
        while (IsValid(cell))
        {
            var exit = ExitSide(cell, ax, az, bx, bz, tMin, out var at);
            if (exit < 0)
                return Arrived;
            t = tMin = MathF.Max(tMin, at);
            edge = exit;
            if (budget < 1)
                return Stopped;
            budget--;

            ref readonly var line = ref edges[exit];
            if (IsOutline(line))
                return (line.Flag & (BlockOutOfCell0 | NoTerrainEdge)) != 0 ? Stopped
                    : (line.Flag & LinkedEdge) != 0 ? ThroughLink : OntoTerrain;
            var next = Across(exit, cell);
            if (next < 0 || Blocks(line, cell))
                return Stopped;
            cell = next;
        }
        return Stopped;
    }

    /// <summary>The linked outline edge nearest to a point, or -1 beyond the reach.</summary>
    public int LinkedEdgeAt(float x, float z, float reach)
    {
        var found = -1;
        var nearest = reach * reach;
        for (var i = 0; i < OutlineCount; i++)
        {
            ref readonly var line = ref edges[i];
            if ((line.Flag & LinkedEdge) == 0 || line.Cell0 < 0)
                continue;
            var distance = DistanceSq(x, z, line.X0, line.Z0, line.X1, line.Z1);
            if (distance <= nearest)
                (found, nearest) = (i, distance);
        }
        return found;
    }

    // The side through which a segment leaves a cell, other than the one it came in by.
    int CrossedSide(int cell, int except, float ax, float az, float bx, float bz, out float x, out float z)
    {
        foreach (var side in sides[cell])
        {
            ref readonly var edge = ref edges[side];
            if (side != except && Intersect(edge.X0, edge.Z0, edge.X1, edge.Z1, ax, az, bx, bz, out x, out z) == 2)
                return side;
        }
        (x, z) = (ax, az);
        return -1;
    }

    // The first side that the segment crosses outward.
    int ExitSide(int cell, float ax, float az, float bx, float bz, float tMin, out float t)
    {
        var found = -1;
        t = float.PositiveInfinity;
        foreach (var side in sides[cell])
        {
            ref readonly var edge = ref edges[side];
            float nx = edge.Z1 - edge.Z0, nz = edge.X0 - edge.X1;
            var outward = nx * (edge.X0 - cells[cell].X) + nz * (edge.Z0 - cells[cell].Z) > 0;
            var heading = nx * (bx - ax) + nz * (bz - az);
            if ((outward ? heading : -heading) > 0
                && Cross(ax, az, bx, bz, edge.X0, edge.Z0, edge.X1, edge.Z1, out var at)
                && at >= tMin - 0.000001f && at < t)
                (found, t) = (side, at);
        }
        return found;
    }

    // Whether going from one cell to the next means leaving the first one's zone.
    bool LeavesZone(int cell, int next) =>
        cells[cell].Event >= AsksGate
        && (next < 0 || cells[next].Event < AsksGate || ((cells[next].Event ^ cells[cell].Event) & ZoneMask) != 0);

    static bool IsOutline(in Edge edge) => (edge.Flag & InternalEdge) == 0;

    static bool Blocks(in Edge edge, int cell) =>
        (edge.Flag & BlockOutOfCell0) != 0 && cell == edge.Cell0 || (edge.Flag & BlockIntoCell0) != 0 && cell == edge.Cell1;
}
