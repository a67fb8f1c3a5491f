using System.Runtime.InteropServices;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>The ground of a region in the scene. While it is enabled one can walk there.</summary>
public sealed class ZyrTerrainGround : Component
{
    static readonly List<ZyrTerrainGround> All = [];

    /// <summary>In the order in which they were enabled.</summary>
    public static ReadOnlySpan<ZyrTerrainGround> Active => CollectionsMarshal.AsSpan(All);

    public MapTerrain? Terrain { get; private set; }
    public NavMeshRegion? Nav { get; private set; }
    /// <summary>The region's corner in the scene.</summary>
    public float X0 { get; private set; }
    public float Z0 { get; private set; }
    public int RegionId { get; private set; } = ZyrRegionBuilder.NoRegion;

    public void Init(int regionId, MapTerrain terrain, NavMeshRegion? nav, Vector3 corner)
    {
        if (Runs)
            ZyrNavigation.RemoveRegion(this);
        (RegionId, Terrain, Nav, X0, Z0) = (regionId, terrain, nav, corner.X, corner.Z);
        if (Runs)
            ZyrNavigation.AddRegion(this);
        ZyrNavigation.GroundChanged();
    }

    /// <summary>The region's own coordinates of a point; false when it lies elsewhere.</summary>
    public bool Covers(float x, float z, out float localX, out float localZ)
    {
        (localX, localZ) = (x - X0, z - Z0);
        return Terrain != null && localX >= 0 && localX < MapConstants.RegionSize && localZ >= 0 && localZ < MapConstants.RegionSize;
    }

    protected override void Enabled()
    {
        All.Add(this);
        ZyrNavigation.AddRegion(this);
        ZyrNavigation.GroundChanged();
    }

    protected override void Disabled()
    {
        All.Remove(this);
        ZyrNavigation.RemoveRegion(this);
        ZyrNavigation.GroundChanged();
    }
}
