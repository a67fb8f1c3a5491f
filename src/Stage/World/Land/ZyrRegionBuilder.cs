using System.Collections.Concurrent;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Turns the map into scene objects, region by region, around a region whose corner is the scene's origin.
/// Workers prepare regions, the main thread builds them in steps. Main thread only, but for what says otherwise.
/// </summary>
public sealed partial class ZyrRegionBuilder : IDisposable
{
    /// <summary>Of everything that stands in the landscape.</summary>
    public const int SceneryLayer = ZyrWaterReflection.WorldLayer;
    public const int NoRegion = -1;

    const int BlocksPerSide = MapObjectView.BlocksPerRegion;
    const int LastRegionX = 255, LastRegionY = 127;

    readonly Dictionary<int, TileInfo> tiles;
    readonly Dictionary<int, string> objectPaths;
    readonly Dictionary<int, uint> objectFlags;
    readonly Dictionary<int, LoadedRegion> loaded = [];
    // In the order in which their building began.
    readonly List<int> loadedOrder = [];
    // Told once, by whichever thread looked for them.
    readonly ConcurrentDictionary<int, bool> missing = [];
    readonly SceneObject templateRoot = new("_templates") { ActiveSelf = false };

    /// <param name="origin">The region at whose corner the scene begins. Another one takes another builder.</param>
    public ZyrRegionBuilder(int origin)
    {
        Origin = origin;
        tiles = MapFormats.ParseTile2dIfo(ClientFiles.ReadMap("tile2d.ifo"));
        var objects = ClientFiles.ReadMap("object.ifo");
        objectPaths = MapFormats.ParseObjectIfo(objects);
        objectFlags = MapFormats.ParseObjectIfoFlags(objects);
        try
        {
            ForceObjects = ForceAddObjectTable.Load(ClientFiles.Files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] force_addobject: {failure.Message}");
        }
        Objects = new(this);
    }

    public int Origin { get; }
    public IReadOnlyDictionary<int, TileInfo> Tiles => tiles;
    public ForceAddObjectTable ForceObjects { get; } = new();
    public ZyrMapObjects Objects { get; }
    public int ObjectsPlaced => Objects.ObjectsPlaced;
    public int ObjectsMissing => Objects.ObjectsMissing;

    /// <summary>Somebody walks there: ground and objects can be met by rays and stood on.</summary>
    public bool TerrainColliders { get; set; }

    /// <summary>Regions and objects are placed below it.</summary>
    public SceneObject? Parent
    {
        get;
        set
        {
            field = value;
            templateRoot.Attach(value);
        }
    }

    public IReadOnlyCollection<int> LoadedRegions => loadedOrder;
    public int LoadedCount => loadedOrder.Count;
    /// <summary>Counts the regions that came and went.</summary>
    public int LoadedChanges { get; private set; }

    /// <summary>It is there, though perhaps still growing.</summary>
    public bool IsLoaded(int regionId) => loaded.ContainsKey(regionId);
    /// <summary>All its ground is there.</summary>
    public bool ShowsGround(int regionId) => loaded.GetValueOrDefault(regionId) is { HasGround: true };
    public NavMeshRegion? NavOf(int regionId) => loaded.GetValueOrDefault(regionId)?.Data.Nav;

    /// <summary>The model of an object of the object list. Any thread.</summary>
    public bool ObjectPath(int objectId, out string path) => objectPaths.TryGetValue(objectId, out path!);

    public uint ObjectFlags(int objectId) => objectFlags.GetValueOrDefault(objectId);

    /// <summary>The plants and the heights of the region that came as the index-th.</summary>
    public bool LoadedBlocks(int index, out int regionId, out RegionPlants? grass, out float[]? minY, out float[]? maxY)
    {
        (regionId, grass, minY, maxY) = (NoRegion, null, null, null);
        if ((uint)index >= (uint)loadedOrder.Count)
            return false;
        regionId = loadedOrder[index];
        var data = loaded[regionId].Data;
        (grass, minY, maxY) = (data.Grass, data.BlockMinY, data.BlockMaxY);
        return true;
    }

    /// <summary>Where a region's corner lies in the scene.</summary>
    public Vector3 RegionOffset(int regionId) => new(
        (MapConstants.RegionX(regionId) - MapConstants.RegionX(Origin)) * MapConstants.RegionSize, 0,
        (MapConstants.RegionY(regionId) - MapConstants.RegionY(Origin)) * MapConstants.RegionSize);

    /// <summary>Where a block's corner lies in the scene.</summary>
    public Vector3 BlockOffset(int regionId, int block) =>
        RegionOffset(regionId) + new Vector3(block % BlocksPerSide, 0, block / BlocksPerSide) * MapObjectView.BlockSize;

    public Vector3 ToWorld(int regionId, float x, float y, float z) => RegionOffset(regionId) + new Vector3(x, y, z);

    /// <summary>The region of a point of the scene, <see cref="NoRegion"/> beyond the world's end, and the point within it.</summary>
    public int ToRegion(Vector3 point, out Vector3 local)
    {
        var (dx, dz) = ((int)MathF.Floor(point.X / MapConstants.RegionSize), (int)MathF.Floor(point.Z / MapConstants.RegionSize));
        local = point - new Vector3(dx, 0, dz) * MapConstants.RegionSize;
        var (x, y) = (MapConstants.RegionX(Origin) + dx, MapConstants.RegionY(Origin) + dz);
        return x is >= 0 and <= LastRegionX && y is >= 0 and <= LastRegionY ? MapConstants.RegionId(x, y) : NoRegion;
    }

    /// <summary>The height at which one stands on the ground; ice carries.</summary>
    public float? GroundHeight(Vector3 point) => TerrainAt(point, out var local)?.HeightAt(local.X, local.Z);

    /// <summary>The height of the bare ground.</summary>
    public float? TerrainHeight(Vector3 point) => TerrainAt(point, out var local)?.SurfaceHeightAt(local.X, local.Z);

    /// <summary>How low and high the block of a point reaches, its water included.</summary>
    public bool BlockHeights(Vector3 point, out float low, out float high)
    {
        (low, high) = (0, 0);
        if (!loaded.TryGetValue(ToRegion(point, out var local), out var region))
            return false;
        var (block, terrain) = (BlockOf(local), region.Data.Terrain);
        (low, high) = (region.Data.BlockMinY[block], region.Data.BlockMaxY[block]);
        if (terrain.WaveType[block] is not (0 or 255) && float.IsFinite(terrain.WaterHeight[block]))
            high = Math.Max(high, terrain.WaterHeight[block]);
        return true;
    }

    /// <summary>The lighting profile at a point, −1 where nothing is loaded.</summary>
    public int EnvironmentAt(Vector3 point) => TerrainAt(point, out var local)?.EnvironmentId[BlockOf(local)] ?? -1;

    public void Dispose()
    {
        while (loadedOrder.Count > 0)
            Unload(loadedOrder[^1]);
        Objects.Dispose();
        DisposeTemplates();
        foreach (var material in terrainMaterials.Values)
            material.Destroy();
        terrainMaterials.Clear();
    }

    internal static int BlockOf(Vector3 local) => BlockAlong(local.Z) * BlocksPerSide + BlockAlong(local.X);

    static int BlockAlong(float place) => (int)Math.Clamp(place / MapObjectView.BlockSize, 0, BlocksPerSide - 1);

    MapTerrain? TerrainAt(Vector3 point, out Vector3 local) => loaded.GetValueOrDefault(ToRegion(point, out local))?.Data.Terrain;

    /// <summary>A region in the scene, with all that goes when it does.</summary>
    sealed class LoadedRegion(RegionData data, SceneObject root)
    {
        public RegionData Data { get; } = data;
        public SceneObject Root { get; } = root;
        public Texture? Shading { get; set; }
        public bool HasGround { get; set; }
        public List<DrawingObject> Owned { get; } = [];
    }
}
