namespace ZyrMobile.Formats;

/// <summary>The walls of the ground under a walk.</summary>
public interface INavTerrainWalls
{
    /// <summary>The fraction of the whole segment at which the first wall after another fraction stands; 1 for none.</summary>
    float FirstWall(float from);
}

/// <param name="Fraction">How far it got, from 0 to 1.</param>
/// <param name="Object">The mesh on which it ended, -1 for the ground.</param>
/// <param name="Steps">Edges that were crossed.</param>
public readonly record struct NavWalkResult(bool Blocked, float Fraction, int Object, int Cell, int Steps);

/// <summary>
/// Tells how far a straight move gets over the ground and the objects near it, without moving anybody.
/// Each object is added with the segment in its own frame, so that fractions mean the same for all.
/// One walk is used again and again, by one thread.
/// </summary>
public sealed class NavWalk
{
    public const int MaxObjects = 1024;
    /// <summary>Edges one run may cross; a broken mesh ends it here.</summary>
    public const int MaxSteps = 4096;
    /// <summary>How near the edge of a linked object must lie.</summary>
    public const float LinkReach = 0.25f;
    /// <summary>Units to advance before the same outline edge counts again.</summary>
    public const float MinGap = 0.001f;

    (NavObjectMesh Mesh, float Ax, float Az, float Bx, float Bz)[] objects = new (NavObjectMesh, float, float, float, float)[16];

    public int Count { get; private set; }

    public void Clear()
    {
        Array.Clear(objects, 0, Count);
        Count = 0;
    }

    public bool Add(NavObjectMesh? mesh, float ax, float az, float bx, float bz)
    {
        if (mesh == null || Count >= MaxObjects || !float.IsFinite(ax + az + bx + bz))
            return false;
        if (Count == objects.Length)
            Array.Resize(ref objects, Math.Min(MaxObjects, Count * 2));
        objects[Count++] = (mesh, ax, az, bx, bz);
        return true;
    }

    public NavObjectMesh? Mesh(int i) => (uint)i < (uint)Count ? objects[i].Mesh : null;

    /// <param name="length">Of the segment, in units.</param>
    /// <param name="startObject">The mesh and cell it starts on; anything else means the ground.</param>
    public NavWalkResult Run(float length, int startObject, int startCell, INavTerrainWalls? terrain)
    {
        if (!(length > 0) || !float.IsFinite(length))
            return new(false, 1, -1, -1, 0);

        var onObject = Mesh(startObject) is { } start && (uint)startCell < (uint)start.CellCount;
        var (at, cell) = onObject ? (startObject, startCell) : (-1, -1);
        var budget = MaxSteps;
        var from = 0f;
        var gap = MinGap / length;
        int leftObject = -1, leftEdge = -1;
        while (true)
        {
            if (at >= 0)
            {
                ref readonly var on = ref objects[at];
                switch (on.Mesh.WalkInside(ref cell, on.Ax, on.Az, on.Bx, on.Bz, from, ref budget, out from, out var edge))
                {
                    case NavObjectMesh.Arrived:
                        return new(false, 1, at, cell, MaxSteps - budget);
                    case NavObjectMesh.OntoTerrain:
                        (leftObject, leftEdge) = (at, edge);
                        (at, cell) = (-1, -1);
                        break;
                    case NavObjectMesh.ThroughLink when LinkedAt(from, at, out var next, out var nextCell):
                        budget--;
                        (at, cell) = (next, nextCell);
                        break;
                    default:
                        return Stop(from);
                }
            }
            else
            {
                var met = FirstOutline(from, gap, leftObject, leftEdge, out var crossing, out var edge);
                var wall = terrain?.FirstWall(from) ?? 1;
                if (wall <= from)
                    wall = 1;
                if (met < 0 || wall < crossing)
                    return wall < 1 ? Stop(wall) : new(false, 1, -1, -1, MaxSteps - budget);
                budget--;
                var mesh = objects[met].Mesh;
                if ((mesh.Flag(edge) & NavObjectMesh.BlockIntoCell0) != 0 || mesh.Cell0(edge) < 0)
                    return Stop(crossing);
                (at, cell, from) = (met, mesh.Cell0(edge), crossing);
            }
            if (budget <= 0)
                return Stop(from);
        }

        NavWalkResult Stop(float t) => new(true, Math.Clamp(t, 0, 1), at, cell, MaxSteps - budget);
    }

    // The object whose linked edge lies where the walk leaves another through such an edge.
    bool LinkedAt(float t, int leaving, out int next, out int cell)
    {
        for (next = 0; next < Count; next++)
        {
            ref readonly var other = ref objects[next];
            if (next == leaving)
                continue;
            var edge = other.Mesh.LinkedEdgeAt(
                other.Ax + t * (other.Bx - other.Ax), other.Az + t * (other.Bz - other.Az), LinkReach);
            if (edge < 0)
                continue;
            cell = other.Mesh.Cell0(edge);
            return true;
        }
        cell = -1;
        return false;
    }

    int FirstOutline(float from, float gap, int leftObject, int leftEdge, out float crossing, out int edge)
    {
        var first = -1;
        (crossing, edge) = (float.PositiveInfinity, -1);
        for (var i = 0; i < Count; i++)
        {
            ref readonly var each = ref objects[i];
            if (each.Mesh.FirstOutlineCrossing(each.Ax, each.Az, each.Bx, each.Bz, from + gap, out var t, out var met)
                && t < crossing && !(i == leftObject && met == leftEdge && t <= from + 2 * gap))
                (first, crossing, edge) = (i, t, met);
        }
        return first;
    }
}
