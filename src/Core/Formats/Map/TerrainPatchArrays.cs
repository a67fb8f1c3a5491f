using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The large arrays in which a region's patches are built; a few sets are kept for the next regions.</summary>
/// <typeparam name="TPosition">Three floats.</typeparam>
/// <typeparam name="TUv">Two floats.</typeparam>
/// <typeparam name="TColor">Four floats.</typeparam>
public sealed class TerrainPatchArrays<TPosition, TUv, TColor>
    where TPosition : unmanaged where TUv : unmanaged where TColor : unmanaged
{
    const int SetsKept = 3;

    /// <summary>Where sets go back when their region is built.</summary>
    public static readonly BoundedPool<TerrainPatchArrays<TPosition, TUv, TColor>> Pool =
        new(SetsKept, set => (long)set.VertexCapacity + set.ColorCapacity);

    TerrainPatchArrays(int vertices, int colors)
    {
        Positions = new TPosition[vertices];
        Normals = new TPosition[vertices];
        Uv = new TUv[vertices];
        ShadowUv = new TUv[vertices];
        Colors = new TColor[colors];
        Indices = new ushort[vertices / 4 * 6];
    }

    public TPosition[] Positions { get; }
    public TPosition[] Normals { get; }
    public TUv[] Uv { get; }
    public TUv[] ShadowUv { get; }
    /// <summary>Only blend patches have colours.</summary>
    public TColor[] Colors { get; }
    public ushort[] Indices { get; }

    public int VertexCapacity => Positions.Length;
    public int ColorCapacity => Colors.Length;

    public static TerrainPatchArrays<TPosition, TUv, TColor> Rent(TerrainArenaSize need) =>
        Pool.Take(set => set.Fits(need)) ?? new(TerrainPatchArena.RoundUp(need.Vertices), TerrainPatchArena.RoundUp(need.Colors));

    public bool Fits(TerrainArenaSize need) =>
        VertexCapacity >= need.Vertices && ColorCapacity >= need.Colors && Indices.Length >= need.Indices;
}
