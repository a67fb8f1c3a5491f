using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>Water and ice. All regions share two materials; each has its own picture of how deep the water is.</summary>
partial class ZyrRegionBuilder
{
    public const string WaterShader = "ZyrMobile/Water";
    /// <summary>Water isn't mirrored in itself.</summary>
    public const int WaterLayer = 0;

    static readonly PropertyName DepthAlpha = "_DepthAlpha";
    static Material? water, ice;

    // The device's end destroys textures; the materials are made anew with the next device.
    static ZyrRegionBuilder() => Gpu.Stopping += static () =>
    {
        water?.Destroy();
        ice?.Destroy();
        (water, ice) = (null, null);
    };

    /// <summary>The sky's light colours it and its picture moves.</summary>
    public static Material WaterMaterial => water ??= new(WaterShader, "water");

    public static Material IceMaterial
    {
        get
        {
            if (ice != null)
                return ice;
            ice = new(WaterShader, "ice");
            ice.Set(BaseMap, MapPicture("water\\water201.ddj"));
            ice.Set("_Ice", WaterSurface.IceAlpha / 255f);
            return ice;
        }
    }

    /// <summary>How deep the water of a region is, as a picture; null for anything but such a picture.</summary>
    public static Texture? WaterAtlasTexture(byte[]? atlas, string name) => atlas is { Length: WaterSurface.AtlasSize * WaterSurface.AtlasSize }
        ? Texture.From(name, WaterSurface.AtlasSize, WaterSurface.AtlasSize, atlas, GpuPixels.Alpha8)
        : null;

    public static void SetWaterAtlas(Renderer? renderer, Texture? atlas)
    {
        if (renderer != null && atlas != null)
            renderer.Properties!.Set(DepthAlpha, atlas);
    }

    /// <summary>The water's height where a point lies below or above water; null over dry land.</summary>
    public float? WaterFloor(Vector3 point)
    {
        if (TerrainAt(point, out var local) is not { } terrain)
            return null;
        var block = BlockOf(local);
        var waves = terrain.WaterType[block] switch
        {
            -1 => 0,
            MapTerrain.OpenWater => WaterSurface.WaveType(terrain.Heights, terrain.WaterHeight[block], block),
            _ => terrain.WaveType[block],
        };
        return waves == 0 ? null : terrain.WaterHeight[block];
    }

    /// <summary>Whether the block of a point has ice to walk on.</summary>
    public bool IcePicksAt(Vector3 point) => TerrainAt(point, out var local) is { } terrain && HasIce(terrain, BlockOf(local));

    /// <summary>The water of the region that came as the index-th, by block.</summary>
    public bool LoadedWater(int index, out int regionId, out byte[]? kinds, out float[]? heights)
    {
        (regionId, kinds, heights) = (NoRegion, null, null);
        if ((uint)index >= (uint)loadedOrder.Count)
            return false;
        regionId = loadedOrder[index];
        (kinds, heights) = (loaded[regionId].Data.WaterKinds, loaded[regionId].Data.Terrain.WaterHeight);
        return true;
    }

    static bool HasIce(MapTerrain terrain, int block) => GroundTapRules.IcePicks(terrain.WaterType[block], terrain.WaveType[block]);

    void AddWater(LoadedRegion region)
    {
        var terrain = region.Data.Terrain;
        if (AddSurface(region, isIce: false) is { } surface &&
            WaterAtlasTexture(WaterSurface.BuildAtlas(terrain.Heights, terrain.WaterType, terrain.WaterHeight), $"water {region.Data.RegionId}") is { } atlas)
        {
            region.Owned.Add(atlas);
            SetWaterAtlas(surface, atlas);
        }
        AddSurface(region, isIce: true);
        if (TerrainColliders)
            AddIcePick(region);
    }

    static MeshRenderer? AddSurface(LoadedRegion region, bool isIce)
    {
        var terrain = region.Data.Terrain;
        WaterSurface.BuildQuads(terrain.Heights, terrain.WaterType, terrain.WaterHeight, terrain.WaveType, isIce, out var vertices, out var indices, out var quads);
        if (quads == 0)
            return null;
        var mesh = new Mesh("terrain_water");
        region.Owned.Add(mesh);
        FillWater(mesh, vertices, indices);
        var shown = Show(region.Root, isIce ? "ice" : "water", mesh, isIce ? IceMaterial : WaterMaterial);
        shown.Owner.Layer = WaterLayer;
        return shown;
    }

    internal static void FillWater(Mesh mesh, ReadOnlySpan<float> vertices, ReadOnlySpan<ushort> indices, params ReadOnlySpan<MeshPart> parts)
    {
        mesh.SetVertices(vertices, (MeshStream.Position, 3), (MeshStream.Uv0, 2), (MeshStream.Uv1, 2), (MeshStream.Uv2, 2), (MeshStream.Uv3, 2));
        mesh.SetIndices(indices, parts);
    }

    // Rays meet ice, so that one can be sent onto it.
    static void AddIcePick(LoadedRegion region)
    {
        var terrain = region.Data.Terrain;
        var points = new List<Vector3>();
        var indices = new List<int>();
        for (var block = 0; block < terrain.WaterType.Length; block++)
        {
            if (!HasIce(terrain, block) || !float.IsFinite(terrain.WaterHeight[block]))
                continue;
            var corner = new Vector3(block % BlocksPerSide * MapObjectView.BlockSize, terrain.WaterHeight[block], block / BlocksPerSide * MapObjectView.BlockSize);
            var (first, along, across) = (points.Count, Vector3.UnitX * MapObjectView.BlockSize, Vector3.UnitZ * MapObjectView.BlockSize);
            points.AddRange([corner, corner + along, corner + along + across, corner + across]);
            indices.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        if (points.Count > 0)
            new SceneObject("ice pick", region.Root).Add<MeshCollider>().Mesh = new("ice pick", CollectionsMarshal.AsSpan(points), CollectionsMarshal.AsSpan(indices));
    }
}
