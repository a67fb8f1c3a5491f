using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Which ground a tap can walk to: none that is far off, or that only shows through a gap.</summary>
public sealed class ZyrGroundReach : GroundPickView.IBlockView
{
    const float Reach = 1000;

    readonly Plane[] planes = new Plane[Frustum.Planes];
    // Room for the blocks of the first rings.
    readonly List<int> nearest = new(34);
    ZyrRegionBuilder? regions;
    (Matrix4x4 View, Matrix4x4 Projection, int Ground, ZyrRegionBuilder Regions)? seen;

    /// <summary>The nearest blocks in view, as <see cref="MapObjectView.PackBlock"/> has them.</summary>
    public IReadOnlyList<int> Nearest => nearest;

    public static bool WithinReach(Vector3 point, Vector3 eye) => Vector3.DistanceSquared(point, eye) <= Reach * Reach;

    public bool TakesField(in RayHit hit, Camera? camera, ZyrRegionBuilder? regions)
    {
        if (regions == null || !camera.Lives() || !ZyrGroundPick.IsGround(hit.Collider) || !WithinReach(hit.Point, camera.Transform.Position))
            return false;
        if (ZyrGroundPick.IsFloor(hit.Collider))
            return true;
        Refresh(camera, regions);
        BlockOf(hit.Point, out var x, out var z);
        return GroundPickView.Picks(nearest, x, z);
    }

    /// <param name="standing">Who would walk there.</param>
    public static bool TakesDungeon(in RayHit hit, Vector3 eye, ZyrEntity? standing)
    {
        if (!standing.Lives() || !ZyrGroundPick.IsFloor(hit.Collider) || !WithinReach(hit.Point, eye) || ZyrDungeon.Current?.Navigation is not { } floors)
            return false;
        var at = standing.Position;
        return (standing.TryNavHere(out var room) && room.Region == floors.RegionId || floors.Locate(at.X, at.Y, at.Z, out room))
            && floors.PickTakes(room.Object, hit.Point.X, hit.Point.Y, hit.Point.Z);
    }

    /// <summary>Looks for the nearest blocks again if anything has changed.</summary>
    public void Refresh(Camera camera, ZyrRegionBuilder regions)
    {
        var now = (camera.View, camera.Projection, ZyrNavigation.GroundVersion, regions);
        if (seen == now)
            return;
        (seen, this.regions) = (now, regions);
        camera.GetPlanes(planes);
        BlockOf(camera.Transform.Position, out var x, out var z);
        GroundPickView.Nearest(x, z, this, nearest, GroundPickView.MaxRings);
    }

    public bool InView(int bx, int bz)
    {
        const float half = MapObjectView.BlockSize / 2;
        if (regions == null)
            return false;
        var corner = new Vector3((float)(bx * (double)MapObjectView.BlockSize - OriginX), 0, (float)(bz * (double)MapObjectView.BlockSize - OriginZ));
        return regions.BlockHeights(corner + new Vector3(half, 0, half), out var low, out var high) && float.IsFinite(low + high)
            && Frustum.Meets(planes, Frustum.Block(corner, low, high));
    }

    double OriginX => MapConstants.RegionX(regions!.Origin) * (double)MapConstants.RegionSize;
    double OriginZ => MapConstants.RegionY(regions!.Origin) * (double)MapConstants.RegionSize;

    void BlockOf(Vector3 point, out int x, out int z) => (x, z) = (MapObjectView.BlockOf(OriginX + point.X), MapObjectView.BlockOf(OriginZ + point.Z));
}
