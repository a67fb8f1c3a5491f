namespace ZyrMobile.Formats;

// One step of a walker: a straight line over the cells of the ground, onto, across and off objects,
// and over dungeon floors. Nothing is ever jumped: where the surface ends, the step ends.
public sealed partial class NavWorld
{
    /// <summary>The player's own walkers go on along an object's wall as far as it lets them.</summary>
    public const int PlayerFlag = 1;
    public const float FarStep = 1920;

    /// <summary>Passes a step may take, one each time that it goes onto or off an object.</summary>
    const int MaxCalls = 7;
    /// <summary>Edges that a pass may cross.</summary>
    const int MaxCrossings = 4096;
    // A pass that ends on another floor this near to the target ends the step.
    const float NearTarget = 5;

    int budget;

    /// <summary>Moves a state toward a point; on <see cref="NavStep.Failed"/> it stays as it was.</summary>
    public int Step(ref NavState state, float tx, float ty, float tz, int flags)
    {
        if (!state.Valid || !float.IsFinite(tx) || !float.IsFinite(ty) || !float.IsFinite(tz)
            || dungeon?.RegionId != state.Region && !regions.ContainsKey(state.Region))
            return NavStep.Failed;
        if (tx == state.X && ty == state.Y && tz == state.Z)
            return 0;
        if (tx - state.X > FarStep || tz - state.Z > FarStep)
            return NavStep.Failed;

        var from = state;
        var to = state with { X = tx, Y = ty, Z = tz };
        for (var call = 0; call < MaxCalls; call++)
        {
            budget = MaxCrossings;
            var isBelow = from.Region == dungeon?.RegionId;
            var result = isBelow
                ? dungeon!.Step(this, from, ref to, Zones, ref budget)
                : WalkGround(ref from, ref to, flags, -1);

            if ((result & NavStep.Failed) != 0 || !to.Valid)
                return NavStep.Failed;
            // Whoever left a dungeon is where the target means nothing.
            float dx = tx - from.X, dy = ty - from.Y, dz = tz - from.Z;
            if (isBelow && to.Region != from.Region || (result & NavStep.Blocked) != 0 || (result & (NavStep.Entered | NavStep.Exited)) == 0
                || dx * dx + dy * dy + dz * dz < NearTarget * NearTarget)
            {
                state = to;
                return result;
            }
            from = to;
            (to.X, to.Y, to.Z) = (tx, ty, tz);
        }
        return NavStep.Failed;
    }

    /// <summary>Whether a straight way keeps to one cell of the ground on which nothing stands, so that nothing can stop it.</summary>
    internal bool StaysInOpenCell(in NavState from, float tx, float tz) =>
        from.Object < 0 && regions.TryGetValue(from.Region, out var region) && (uint)from.Cell < (uint)region.Nvm.CellCount
        && region.ObjectsOf(from.Cell).Length == 0 && region.Holds(from.Cell, from.X, from.Z) && region.Holds(from.Cell, tx, tz);

    // Takes one ground cell after the other; the start follows, the end becomes where the walk ends.
    int WalkGround(ref NavState from, ref NavState to, int flags, int excluded)
    {
        if (from.Object >= 0)
            return WalkObject(from, ref to, flags);

        var isPlayer = (flags & PlayerFlag) != 0;
        var result = 0;
        while (regions.TryGetValue(from.Region, out var region) && (uint)from.Cell < (uint)region.Nvm.CellCount)
        {
            if (region.ObjectsOf(from.Cell).Length > 0 && NearestObject(region, from, ref to, excluded) is not 0 and var met)
            {
                if (!isPlayer || (met & (NavStep.Blocked | NavStep.Failed)) != NavStep.Blocked)
                    return met;
                if (CrossesObject(region, from, to, -1))
                    return NavStep.Failed;
                result = met;
            }

            to.Object = -1;
            if (region.Holds(from.Cell, to.X, to.Z))
                return End(region, from.Cell, ref to, result);
            var side = SideCrossed(region, from, to, out var x, out var z);
            // A hair before its border, rounding puts a point onto that.
            if (side < 0 && region.Touches(from.Cell, to.X, to.Z, 0))
                return End(region, from.Cell, ref to, result);
            if (side >= 0 && --budget < 0)
                return NavStep.Failed;
            if (side < 0 || region.Nvm.EdgeAt(side).Closes)
            {
                // A wall, or an end of the ground that no edge tells of.
                region.Keep(from.Cell, ref x, ref z);
                region.Centre(from.Cell, out var cx, out var cz);
                NavObjectMesh.Nudge(ref x, ref z, cx, cz);
                (to.X, to.Z) = (x, z);
                if (CrossesObject(region, from, to, -1))
                    (to.X, to.Z) = (from.X, from.Z);
                return End(region, from.Cell, ref to, NavStep.Blocked);
            }

            var edge = region.Nvm.EdgeAt(side);
            var nextRegion = region;
            int nextCell = edge.Cell1;
            if (edge.IsGlobal)
            {
                if (!regions.TryGetValue(edge.Region1, out nextRegion))
                {
                    to = new(edge.Region1, nextCell, -1, x, from.Y, z);
                    return NavStep.AtLoadedEdge;
                }
            }
            else if (from.Cell != edge.Cell0)
                nextCell = edge.Cell0;
            if ((uint)nextCell >= (uint)nextRegion.Nvm.CellCount)
                return NavStep.Failed;

            nextRegion.Centre(nextCell, out var nextX, out var nextZ);
            if (!float.IsFinite(nextX + nextZ))
                return NavStep.Failed;
            NavObjectMesh.Nudge(ref x, ref z, nextX, nextZ);
            var next = new NavState(nextRegion.Id, nextCell, -1, x, from.Y, z);
            if (isPlayer && CrossesObject(region, from, next, excluded))
                return NavStep.Failed;
            from = next;
        }
        return NavStep.Failed;
    }

    static int End(Region region, int cell, ref NavState to, int result)
    {
        to = new(region.Id, cell, -1, to.X, region.HeightAt(to.X, to.Z), to.Z);
        return float.IsFinite(to.X + to.Y + to.Z) ? result : NavStep.Failed;
    }

    // The edge by which a segment leaves a cell, seen from the cell's middle, and where. Without one, the
    // border of the cell.
    static int SideCrossed(Region region, in NavState from, in NavState to, out float x, out float z)
    {
        const float slack = 0.0001f;
        // An edge that lies elsewhere is damaged.
        const float far = 1;
        region.Centre(from.Cell, out var cx, out var cz);
        float dx = to.X - from.X, dz = to.Z - from.Z;
        foreach (var id in region.Nvm.CellSides.AsSpan(region.Nvm.CellSideStart[from.Cell]..region.Nvm.CellSideStart[from.Cell + 1]))
        {
            var edge = region.Nvm.EdgeAt(id);
            float ex = edge.X1 - edge.X0, ez = edge.Z1 - edge.Z0, x0 = edge.X0 + region.X0, z0 = edge.Z0 + region.Z0;
            float Beyond(float px, float pz) => (px - x0) * ez - (pz - z0) * ex;
            var inside = Beyond(cx, cz) > 0 ? 1 : -1;
            float start = Beyond(from.X, from.Z) * inside, end = Beyond(to.X, to.Z) * inside;
            if (start < 0 || end > 0 || !(start > end))
                continue;
            var t = start / (start - end);
            (x, z) = (from.X + t * dx, from.Z + t * dz);
            var along = ((x - x0) * ex + (z - z0) * ez) / (ex * ex + ez * ez);
            if (along is >= -slack and <= 1 + slack && region.Touches(from.Cell, x, z, far))
                return id;
        }
        region.Border(from.Cell, from.X, from.Z, dx, dz, out x, out z);
        return -1;
    }

    // Of the objects in a cell, the first that the way to the target meets. The target becomes the place
    // where the walker is then: on the object, or in front of it.
    int NearestObject(Region region, in NavState from, ref NavState to, int excluded)
    {
        var target = to;
        var best = 0;
        var nearest = float.PositiveInfinity;
        foreach (var index in region.ObjectsOf(from.Cell))
        {
            if (index >= region.Handles.Length || region.Handles[index] == excluded)
                continue;
            var result = Enter(region.Handles[index], region, from, target, out var end);
            if (result == 0)
                continue;
            float dx = end.X - from.X, dy = end.Y - from.Y, dz = end.Z - from.Z;
            var distance = dx * dx + dy * dy + dz * dz;
            if (distance < nearest || best == 0)
                (best, nearest, to) = (result, distance, end);
        }
        return best;
    }

    bool CrossesObject(Region region, in NavState from, in NavState to, int excluded)
    {
        foreach (var index in region.ObjectsOf(from.Cell))
            if (index < region.Handles.Length && region.Handles[index] != excluded
                && Enter(region.Handles[index], region, from, to, out _) != 0)
                return true;
        return false;
    }

    // Goes from the ground onto an object, or up to it; 0 when the way doesn't meet it.
    int Enter(int handle, Region region, in NavState from, in NavState target, out NavState end)
    {
        end = target;
        if (MeshOf(handle) is not { OutlineCount: > 0 } mesh)
            return 0;
        var each = placed[handle]!;
        var frame = each.Frame;
        if (NavObjectMesh.DistanceSq(frame.X, frame.Z, from.X, from.Z, target.X, target.Z) > (mesh.Radius + 1) * (mesh.Radius + 1))
            return 0;
        frame.ToLocal(from.X, from.Z, out var ax, out var az);
        frame.ToLocal(target.X, target.Z, out var bx, out var bz);
        var edge = mesh.NearestOutline(ax, az, bx, bz, out var x, out var z);
        if (edge < 0)
            return 0;

        var gate = GateOf(each);
        var cell = mesh.Cell0(edge);
        if (mesh.EdgeEvent(edge) >= NavObjectMesh.AsksGate && mesh.ZoneCheck(gate, mesh.EdgeEvent(edge), -1, cell))
            return StayOnGround(region, from.X, from.Z, NavStep.Blocked, out end);

        var result = mesh.Flag(edge) & NavObjectMesh.PassedOn;
        if ((mesh.Flag(edge) & NavObjectMesh.EntranceEdge) != 0)
            result |= NavStep.Entrance;
        if ((mesh.Flag(edge) & NavObjectMesh.BlockIntoCell0) != 0)
        {
            mesh.BisectorOffset(edge, ref x, ref z, frame.Beyond);
            frame.ToWorld(x, z, out x, out z);
            return StayOnGround(region, x, z, result | NavStep.Blocked, out end);
        }
        if (cell < 0)
            return 0;
        if (mesh.CellEvent(cell) >= NavObjectMesh.AsksGate && mesh.ZoneCheck(gate, mesh.CellEvent(cell), -1, cell))
            return StayOnGround(region, from.X, from.Z, result | NavStep.Blocked, out end);

        mesh.Centre(cell, out var cx, out var cz);
        NavObjectMesh.Nudge(ref x, ref z, cx, cz);
        end = OnObject(handle, cell, x, z, from.Region);
        return result | NavStep.Entered;
    }

    int WalkObject(in NavState from, ref NavState to, int flags)
    {
        if (MeshOf(from.Object) is not { } mesh || !regions.TryGetValue(from.Region, out var region)
            || (uint)from.Cell >= (uint)mesh.CellCount)
            return NavStep.Failed;
        if (mesh.TerrainTransparent && !GroundAllows(region, from, to, flags))
            return NavStep.Failed;

        var each = placed[from.Object]!;
        each.Frame.ToLocal(from.X, from.Z, out var ax, out var az);
        each.Frame.ToLocal(to.X, to.Z, out var bx, out var bz);
        int result = 0, link = -1;
        var cell = mesh.WalkFrom(GateOf(each), from.Cell, ax, az, ref bx, ref bz, ref budget, ref result, ref link, each.Frame.Beyond);
        if (cell == NavObjectMesh.Lost)
            return NavStep.Failed;
        if (cell >= 0)
        {
            to = OnObject(from.Object, cell, bx, bz, from.Region);
            return result;
        }
        each.Frame.ToWorld(bx, bz, out var x, out var z);
        return (result & NavStep.Linked) != 0
            ? EnterLinked(region, each, link, x, z, result, out to)
            : StayOnGround(region, x, z, result, out to);
    }

    // Under a mesh that only marks a zone, the ground must let the walker through as well.
    bool GroundAllows(Region region, in NavState from, NavState to, int flags)
    {
        var cell = region.Nvm.CellAt(from.X - region.X0, from.Z - region.Z0);
        if (cell < 0)
            return false;
        var below = new NavState(region.Id, cell, -1, from.X, region.HeightAt(from.X, from.Z), from.Z);
        return (WalkGround(ref below, ref to, flags, from.Object) & (NavStep.Failed | NavStep.Blocked)) == 0;
    }

    int EnterLinked(Region region, Placed leaving, int edge, float x, float z, int result, out NavState to)
    {
        to = NavState.None;
        foreach (var link in leaving.Links.GetValueOrDefault(region.Id) ?? [])
        {
            if (link.Edge != edge)
                continue;
            if (link.LinkedObject >= region.Handles.Length || MeshOf(region.Handles[link.LinkedObject]) is not { } mesh)
                return NavStep.Failed;
            var handle = region.Handles[link.LinkedObject];
            placed[handle]!.Frame.ToLocal(x, z, out var lx, out var lz);
            var cell = mesh.LinkedCell(link.LinkedEdge, ref lx, ref lz);
            if (cell < 0)
                return NavStep.Failed;
            to = OnObject(handle, cell, lx, lz, region.Id);
            return result;
        }
        return NavStep.Failed;
    }

    int StayOnGround(Region region, float x, float z, int result, out NavState end)
    {
        region = RegionAt(x, z) ?? region;
        float lx = x - region.X0, lz = z - region.Z0;
        end = new(region.Id, region.Nvm.CellAt(lx, lz), -1, x, region.HeightAt(x, z), z);
        return region.Nvm.IsTileBlocked(lx, lz) || !float.IsFinite(end.Y) ? NavStep.Failed : result;
    }

    NavState OnObject(int handle, int cell, float lx, float lz, int region)
    {
        var frame = placed[handle]!.Frame;
        frame.ToWorld(lx, lz, out var x, out var z);
        return new(RegionAt(x, z)?.Id ?? region, cell, handle, x, placed[handle]!.Mesh!.PlaneY(cell, lx, lz) + frame.Y, z);
    }

    InstanceGate? GateOf(Placed each)
    {
        if (Zones == null)
            return null;
        (instanceGate.Zones, instanceGate.Names, instanceGate.Key) = (Zones, ObjectStrings, each.InstanceKey);
        return instanceGate;
    }
}
