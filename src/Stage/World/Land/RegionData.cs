using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using PatchArrays = ZyrMobile.Formats.TerrainPatchArrays<System.Numerics.Vector3, System.Numerics.Vector2, System.Numerics.Vector4>;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Everything of a region that a worker can make ready. Whoever holds it builds it, or calls <see cref="GiveBackArrays"/>.
/// </summary>
public sealed class RegionData(int regionId, MapTerrain terrain)
{
    public int RegionId { get; } = regionId;
    /// <summary>How the region's map files are called, without their endings.</summary>
    public string Stem { get; } = StemOf(regionId);
    public MapTerrain Terrain { get; } = terrain;
    public DecodedTexture? Shading { get; internal set; }
    public NavMeshRegion? Nav { get; internal set; }
    public List<MapObject>? Objects { get; internal set; }
    /// <summary>Kinds of <see cref="WaterSurface"/> by block.</summary>
    public byte[] WaterKinds { get; internal set; } = [];
    public RegionPlants? Grass { get; internal set; }
    public float[] BlockMinY { get; } = new float[MapObjectView.BlocksPerRegion * MapObjectView.BlocksPerRegion];
    public float[] BlockMaxY { get; } = new float[MapObjectView.BlocksPerRegion * MapObjectView.BlocksPerRegion];
    public List<TerrainPatch> Patches { get; } = [];
    /// <summary>The ground as rays meet it; only where somebody walks.</summary>
    public CollisionMesh? Ground { get; internal set; }
    /// <summary>What went wrong, told when the region is built.</summary>
    public List<string> Warnings { get; } = [];

    internal PatchArrays? Arrays { get; set; }

    /// <summary>Lets the next region use the arrays. The data can't be built any more.</summary>
    public void GiveBackArrays()
    {
        Patches.Clear();
        PatchArrays.Pool.Give(Arrays);
        Arrays = null;
        TextureDecode.Release(Shading, ZyrTextureCache.Pixels, fromPool: true);
        Shading = null;
    }

    public static string StemOf(int regionId) => $"{MapConstants.RegionY(regionId)}\\{MapConstants.RegionX(regionId)}";
}

/// <summary>The cells of a region that one texture covers, ready in the region's arrays.</summary>
/// <param name="Blend">Laid over the others, fading out toward their cells.</param>
public readonly record struct TerrainPatch(string Key, int TexId, bool Blend, TerrainPatchSlice Slice);
