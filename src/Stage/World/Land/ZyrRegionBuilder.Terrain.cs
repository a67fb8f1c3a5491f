/*
 * Makes the ground of a region in two halves. LayOutTerrain, called while preparing, plans the
 * patches and fills one rented set of arrays, in which each patch has its own slice. AddPatch,
 * called by Build, makes a mesh and a renderer from one slice, so the arrays must stay rented
 * until the last patch is done. Materials are kept in terrainMaterials and shared by the patches
 * with the same texture, kind and shading.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using PatchArrays = ZyrMobile.Formats.TerrainPatchArrays<System.Numerics.Vector3, System.Numerics.Vector2, System.Numerics.Vector4>;

namespace ZyrMobile.Stage.World;

/// <summary>The ground: a patch for every texture, and more that blend its borders.</summary>
partial class ZyrRegionBuilder
{
    public const string TerrainShader = "ZyrMobile/Terrain";

    // Every blend patch is drawn after every base patch.
    const int BaseQueue = 1997, BlendQueue = 1998;
    const int Cells = MapConstants.CellsPerRegion, Side = MapConstants.VerticesPerSide;
    const int Corners = 4, IndicesPerCell = 6;

    static readonly PropertyName BaseMap = "_BaseMap", ShadowMap = "_ShadowMap";

    /// <summary>
    /// Shading is the id of the region's shading texture, or 0 without one; Unload finds a region's
    /// materials by it.
    /// </summary>
    readonly Dictionary<(int Texture, bool Blend, int Shading), Material> terrainMaterials = [];

    string? TileFile(int textureId) => tiles.TryGetValue(textureId, out var tile) ? "tile2d\\" + tile.File : null;

    /// <summary>A picture of the Map archive; null, and one line in the log, when it is missing.</summary>
    internal static Texture? MapPicture(string path)
    {
        if (ZyrTextureCache.Get(path, "Map") is { } picture)
            return picture.Texture;
        ZyrModelBuilder.Warn("Missing picture " + path);
        return null;
    }

    void LayOutTerrain(RegionData data)
    {
        var plans = TerrainPatchLayout.Plan(data.Terrain);
        var slices = TerrainPatchArena.Slices(plans, out var size);
        var arrays = data.Arrays = PatchArrays.Rent(size);
        for (var i = 0; i < plans.Count; i++)
        {
            Fill(data.Terrain, plans[i], slices[i], arrays);
            data.Patches.Add(new(plans[i].Key, plans[i].TexId, plans[i].Blend, slices[i]));
        }
        // Depends on TerrainColliders at the time of preparing; Begin adds a collider only when
        // this shape is there.
        if (TerrainColliders)
            data.Ground = GroundShape(data);
    }

    /// <summary>
    /// Writes four vertices and six indices for each cell. Cells share no vertices, so two
    /// neighbours can have different alpha at the same point.
    /// </summary>
    static void Fill(MapTerrain terrain, TerrainPatchPlan plan, in TerrainPatchSlice slice, PatchArrays arrays)
    {
        var scales = MapConstants.TerrainTextureScales;
        // A scale index beyond the table leaves the usual repeat unchanged.
        var repeats = MapConstants.TerrainUvPerCell * (plan.ScaleIndex < scales.Length ? scales[plan.ScaleIndex] : 1);
        for (var i = 0; i < plan.Cells.Length; i++)
        {
            var (row, column) = Math.DivRem(plan.Cells[i], Cells);
            for (var corner = 0; corner < Corners; corner++)
            {
                // Bit 0 of a corner steps along x, bit 1 along z: corner 2 of the cell in row 4,
                // column 7 is the point (7, 5).
                var (x, z) = (column + (corner & 1), row + (corner >> 1));
                var vertex = slice.Vertex + i * Corners + corner;
                arrays.Positions[vertex] = PointOf(terrain, x, z);
                // The slope comes from the neighbours on both sides: ground that rises by 2 per
                // cell along x gives −4 there, so the normal leans back. At the border this asks
                // Height for a point one step outside the region.
                arrays.Normals[vertex] = Space.Direction(new(terrain.Height(x - 1, z) - terrain.Height(x + 1, z),
                    2 * MapConstants.CellSize, terrain.Height(x, z - 1) - terrain.Height(x, z + 1)));
                // Counted from the region's corner and not the cell's, so the picture runs on
                // across cells and patches. The shading below spans the region once, from 0 to 1.
                arrays.Uv[vertex] = new Vector2(x, z) * repeats;
                arrays.ShadowUv[vertex] = new Vector2(x, z) / Cells;
                // One bit per corner: a mask of binary 0110 makes corners 1 and 2 opaque and
                // leaves 0 and 3 clear.
                if (plan.Blend)
                    arrays.Colors[slice.Color + i * Corners + corner] = new(1, 1, 1, plan.Corners[i] >> corner & 1);
            }
            // Counted from the patch's first vertex, as its mesh gets only the slice. An index of
            // 16 bits reaches 65,536 vertices, thus 16,384 cells in a patch.
            for (var k = 0; k < IndicesPerCell; k++)
                arrays.Indices[slice.Index + i * IndicesPerCell + k] = (ushort)(i * Corners + MapTerrain.CellCorner(column, row, k));
        }
    }

    static Vector3 PointOf(MapTerrain terrain, int x, int z) => new(x * MapConstants.CellSize, terrain.Height(x, z), z * MapConstants.CellSize);

    /// <summary>
    /// Unlike the patches, the cells here share their vertices in one grid over the whole region.
    /// Corner 3 of the first cell is therefore point Side + 1.
    /// </summary>
    static CollisionMesh GroundShape(RegionData data)
    {
        var points = new Vector3[Side * Side];
        for (var i = 0; i < points.Length; i++)
            points[i] = PointOf(data.Terrain, i % Side, i / Side);
        var indices = new int[Cells * Cells * IndicesPerCell];
        for (var i = 0; i < indices.Length; i++)
        {
            var (row, column) = Math.DivRem(i / IndicesPerCell, Cells);
            var corner = MapTerrain.CellCorner(column, row, i % IndicesPerCell);
            indices[i] = (row + (corner >> 1)) * Side + column + (corner & 1);
        }
        return new($"ground {data.RegionId}", points, indices);
    }

    void AddPatch(LoadedRegion region, in TerrainPatch patch)
    {
        var (slice, arrays) = (patch.Slice, region.Data.Arrays!);
        var mesh = new Mesh("terrain_" + patch.Key);
        // Listed before it is filled, so that Unload destroys it along with the region.
        region.Owned.Add(mesh);
        mesh.SetPositions(arrays.Positions.AsSpan(slice.Vertex, slice.VertexCount));
        mesh.SetNormals(arrays.Normals.AsSpan(slice.Vertex, slice.VertexCount));
        mesh.SetUvs(0, arrays.Uv.AsSpan(slice.Vertex, slice.VertexCount));
        mesh.SetUvs(1, arrays.ShadowUv.AsSpan(slice.Vertex, slice.VertexCount));
        if (patch.Blend)
            mesh.SetColors(arrays.Colors.AsSpan(slice.Color, slice.VertexCount));
        mesh.SetIndices(arrays.Indices.AsSpan(slice.Index, slice.IndexCount));
        Show(region.Root, (patch.Blend ? "blend_" : "base_") + patch.Key, mesh, TerrainMaterial(patch.TexId, patch.Blend, region.Shading));
    }

    static MeshRenderer Show(SceneObject parent, string name, Mesh mesh, Material material) =>
        new SceneObject(name, parent) { Layer = SceneryLayer }.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (mesh, material));

    /// <summary>One for all patches of a texture in a region.</summary>
    Material TerrainMaterial(int textureId, bool blend, Texture? shading)
    {
        var key = (textureId, blend, shading?.Id ?? 0);
        // A known material is reused only while its picture lives; otherwise it is destroyed and
        // the new one takes its place under the same key.
        if (terrainMaterials.TryGetValue(key, out var known) && known.GetTexture(BaseMap).Lives()) // a sweep may have taken its picture
            return known;
        known?.Destroy();
        var material = new Material(TerrainShader, $"tile_{textureId}{(blend ? "_blend" : "")}") { Queue = blend ? BlendQueue : BaseQueue };
        // An unknown tile and a missing picture both end in grey, so the patch is still drawn.
        material.Set(BaseMap, (TileFile(textureId) is { } file ? MapPicture(file) : null) ?? Texture.Grey);
        if (shading != null)
            material.Set(ShadowMap, shading);
        if (blend)
        {
            // A blend patch has the same corner points as the base patch beneath it, so it is
            // drawn with a depth offset and writes no depth of its own.
            material.Set("_SrcBlend", 5);
            material.Set("_DstBlend", 10);
            material.Set("_ZWrite", 0);
            material.Set("_OffsetUnits", -1);
        }
        return terrainMaterials[key] = material;
    }
}
