namespace ZyrMobile.Formats;

/// <summary>Room that a region's patches take in the shared arrays.</summary>
public readonly record struct TerrainArenaSize(int Vertices, int Colors, int Indices);

/// <summary>One patch's part of the shared arrays.</summary>
/// <param name="Color">-1 for a base patch, which has no colours.</param>
public readonly record struct TerrainPatchSlice(int Vertex, int VertexCount, int Color, int Index, int IndexCount);

/// <summary>Lays the patches of a region one behind the other: four vertices and two triangles a cell.</summary>
public static class TerrainPatchArena
{
    /// <summary>Arrays grow by whole granules, so that regions can reuse each other's.</summary>
    public const int Granule = 4096;
    /// <summary>Every cell with four textures.</summary>
    public const int MaxVertices = 147456;

    const int VerticesPerCell = 4, IndicesPerCell = 6;

    public static TerrainArenaSize Measure(IReadOnlyList<TerrainPatchPlan> plans)
    {
        ArgumentNullException.ThrowIfNull(plans);
        long cells = 0, blended = 0;
        foreach (var plan in plans)
        {
            cells += plan.Cells.Length;
            blended += plan.Blend ? plan.Cells.Length : 0;
        }
        return cells * VerticesPerCell <= MaxVertices
            ? new((int)cells * VerticesPerCell, (int)blended * VerticesPerCell, (int)cells * IndicesPerCell)
            : throw new FormatException($"terrain patches hold {cells * VerticesPerCell} vertices, over {MaxVertices}");
    }

    public static TerrainPatchSlice[] Slices(IReadOnlyList<TerrainPatchPlan> plans, out TerrainArenaSize size)
    {
        size = Measure(plans);
        var slices = new TerrainPatchSlice[plans.Count];
        int cell = 0, blended = 0;
        for (var i = 0; i < slices.Length; i++)
        {
            var count = plans[i].Cells.Length;
            slices[i] = new(cell * VerticesPerCell, count * VerticesPerCell, plans[i].Blend ? blended * VerticesPerCell : -1,
                cell * IndicesPerCell, count * IndicesPerCell);
            cell += count;
            blended += plans[i].Blend ? count : 0;
        }
        return slices;
    }

    public static int RoundUp(int n)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(n);
        return (n + Granule - 1) / Granule * Granule;
    }
}
