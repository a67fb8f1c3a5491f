namespace ZyrMobile.Effects;

/// <summary>The moving part of a skinned mesh: its triangles that are not all pinned, and what is left of the mesh.</summary>
public sealed class SkinnedClothPart
{
    SkinnedClothPart(int[] vertices, int[] indices, int[] rigid, int[] all) =>
        (Vertices, Indices, RigidIndices, AllIndices) = (vertices, indices, rigid, all);

    /// <summary>The mesh's vertex for each vertex of the part.</summary>
    public int[] Vertices { get; }
    /// <summary>Triangles of the part, over its own vertices.</summary>
    public int[] Indices { get; }
    /// <summary>Triangles of the mesh whose three vertices are pinned.</summary>
    public int[] RigidIndices { get; }
    /// <summary>All triangles of the mesh.</summary>
    public int[] AllIndices { get; }

    /// <summary>Null when there is nothing to part.</summary>
    public static SkinnedClothPart? From(ClothTemplate? template, int[]? triangles)
    {
        if (template == null || triangles == null || template.Pinned.Length != template.VertexCount)
            return null;
        var pinned = template.Pinned;
        var numbers = new int[pinned.Length];
        Array.Fill(numbers, -1);
        List<int> vertices = [], moving = [], rigid = [], all = [];
        int Number(int vertex)
        {
            if (numbers[vertex] < 0)
            {
                numbers[vertex] = vertices.Count;
                vertices.Add(vertex);
            }
            return numbers[vertex];
        }

        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            if ((uint)a >= pinned.Length || (uint)b >= pinned.Length || (uint)c >= pinned.Length)
                continue;
            all.AddRange([a, b, c]);
            if (pinned[a] && pinned[b] && pinned[c])
                rigid.AddRange([a, b, c]);
            else
                moving.AddRange([Number(a), Number(b), Number(c)]);
        }
        for (var vertex = 0; vertex < pinned.Length; vertex++)
            if (!pinned[vertex])
                Number(vertex);
        return new([.. vertices], [.. moving], [.. rigid], [.. all]);
    }
}
