using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// Makes the navigation part of a model from flat pieces of floor. Pieces that share a whole side are
/// joined there; every other side belongs to the outline.
/// </summary>
/// <param name="zone">The part of the land that its cells belong to, which can be closed.</param>
public sealed class FloorPlan(string? zone = null)
{
    /// <summary>Marks of an outline edge: a wall from both sides, a drop that only holds whoever is up there, a doorway.</summary>
    public const int Wall = NavObjectMesh.BlockIntoCell0 | NavObjectMesh.BlockOutOfCell0;
    public const int Railing = NavObjectMesh.BlockOutOfCell0 | NavObjectMesh.NoTerrainEdge;
    public const int Open = 0;
    public const int Doorway = NavObjectMesh.LinkedEdge;
    public const int Entrance = 0x20;

    // A corner's outward direction is stored as a 256th of a turn.
    const double BisectorAngle = 0.0245436;

    readonly List<Vector3> vertices = [];
    readonly List<(int A, int B, int C)> cells = [];

    /// <summary>A convex piece of floor, its corners in either order.</summary>
    public FloorPlan Add(params ReadOnlySpan<Vector3> corners)
    {
        for (var i = 2; i < corners.Length; i++)
        {
            Vector3 a = corners[0], b = corners[i - 1], c = corners[i];
            // Clockwise from above, so that the normal points up.
            var isUp = Vector3.Cross(b - a, c - a).Y > 0;
            cells.Add((VertexAt(a), VertexAt(isUp ? b : c), VertexAt(isUp ? c : b)));
        }
        return this;
    }

    /// <summary>A level rectangle.</summary>
    public FloorPlan Level(float x0, float z0, float x1, float z1, float y = 0) =>
        Add(new(x0, y, z0), new(x0, y, z1), new(x1, y, z1), new(x1, y, z0));

    /// <param name="outline">The marks of the outline edge whose middle lies at a point.</param>
    /// <param name="inner">The same for edges between two cells; without it all of them can be crossed.</param>
    public BmsNavMesh Build(Func<Vector3, int> outline, Func<Vector3, int>? inner = null)
    {
        const byte asksBothWays = 0xC0;

        var mesh = new BmsNavMesh { Vertices = [.. vertices.SelectMany(v => new[] { v.X, v.Y, v.Z })] };
        if (zone != null)
        {
            mesh.NavFlag = BmsNavMesh.CellEvents | BmsNavMesh.HasEventZones;
            mesh.EventZones.Add(zone);
        }
        var sides = new Dictionary<(int, int), int>();
        for (var cell = 0; cell < cells.Count; cell++)
        {
            var (a, b, c) = cells[cell];
            mesh.Cells.Add(new((ushort)a, (ushort)b, (ushort)c, 0, zone == null ? (byte)0 : asksBothWays));
            sides[(a, b)] = sides[(b, c)] = sides[(c, a)] = cell;
        }

        var outward = new Vector2[vertices.Count];
        foreach (var ((from, to), cell) in sides)
        {
            if (sides.TryGetValue((to, from), out var other))
            {
                if (from < to)
                    mesh.InlineEdges.Add(new((ushort)from, (ushort)to, (short)cell, (short)other,
                        (byte)(NavObjectMesh.InternalEdge | (inner?.Invoke((vertices[from] + vertices[to]) / 2) ?? 0)), 0));
                continue;
            }
            mesh.OutlineEdges.Add(new((ushort)from, (ushort)to, (short)cell, -1,
                (byte)outline((vertices[from] + vertices[to]) / 2), 0));
            // The floor lies to the right of its sides.
            var along = vertices[to] - vertices[from];
            var normal = Vector2.Normalize(new(-along.Z, along.X));
            outward[from] += normal;
            outward[to] += normal;
        }
        mesh.VertexBisectors = [.. outward.Select(way => (byte)(int)Math.Round((Math.Atan2(-way.Y, way.X) + Math.Tau) / BisectorAngle))];
        return mesh;
    }

    int VertexAt(Vector3 place)
    {
        var known = vertices.FindIndex(vertex => Vector3.DistanceSquared(vertex, place) < 0.0001f);
        if (known >= 0)
            return known;
        vertices.Add(place);
        return vertices.Count - 1;
    }
}
