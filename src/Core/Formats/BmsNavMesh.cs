namespace ZyrMobile.Formats;

/// <summary>The navigation part of a mesh file: walkable triangles and the edges between them.</summary>
public sealed class BmsNavMesh
{
    /// <summary>Bits of <see cref="NavFlag"/>: which optional bytes and lists the file carries.</summary>
    public const uint EdgeEvents = 1, CellEvents = 2, HasEventZones = 4;

    /// <summary>x, y and z of each vertex.</summary>
    public float[] Vertices { get; set; } = [];
    /// <summary>The outward direction of each corner in 256ths of a turn, from x toward −z.</summary>
    public byte[] VertexBisectors { get; set; } = [];
    public List<BmsNavCell> Cells { get; } = [];
    /// <summary>Edges with a cell on one side only.</summary>
    public List<BmsNavEdge> OutlineEdges { get; } = [];
    /// <summary>Edges between two cells.</summary>
    public List<BmsNavEdge> InlineEdges { get; } = [];
    public uint NavFlag { get; set; }
    /// <summary>At most 64 names.</summary>
    public List<string> EventZones { get; } = [];
}

/// <param name="Event">0 unless the mesh carries cell events.</param>
public readonly record struct BmsNavCell(ushort A, ushort B, ushort C, ushort Flag, byte Event);

/// <param name="DstCell">-1 where the edge has no cell behind it.</param>
/// <param name="Event">0 unless the mesh carries edge events.</param>
public readonly record struct BmsNavEdge(
    ushort SrcVertex, ushort DstVertex, short SrcCell, short DstCell, byte Flag, byte Event);
