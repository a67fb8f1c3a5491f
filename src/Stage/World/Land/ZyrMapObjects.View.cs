using System.Diagnostics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Which objects the camera can use.</summary>
partial class ZyrMapObjects
{
    const int LastBlockX = 1535, LastBlockZ = 767;

    readonly List<int> candidates = [], ranked = [], nearest = [], lastNearest = [];
    readonly BlockDistanceTree tree = new();
    readonly MapObjectView.BlockReach reach = new(), lastReach = new();
    readonly Plane[] planes = new Plane[Frustum.Planes];
    View? view;
    // How much land was known when the view was looked over: what has no height isn't seen.
    (int Loaded, int Far) heightsSeen;
    double eyeX, eyeZ;
    // The eye's block; the radius is −1 while there is no eye.
    int eyeBlockX, eyeBlockZ, radius = -1;
    float viewDistance;

    /// <summary>Something covers the land: frames may take longer.</summary>
    public bool Unseen { get; set; }
    public float LastTickMs { get; private set; }

    public bool Busy => reads.Count + pending.Count + waiting.Count + ready.Count + regions.PendingCollisions > 0;

    bool HasEye => radius >= 0;

    /// <summary>Follows the camera; once a frame.</summary>
    /// <param name="active">False in a dungeon, where the land can't be seen.</param>
    public void Tick(Camera? camera, float viewDistance, bool active)
    {
        regions.PumpCollision();
        active &= camera != null;
        TakeReady(active);
        ShowZones();
        if (!active)
        {
            if (HasEye || FarSources > 0)
                Deactivate();
            return;
        }
        var started = Stopwatch.GetTimestamp();
        var isMoved = MoveEye(camera!.Transform.Position, viewDistance);
        if (isMoved)
            RefreshFar();
        PollReads();
        var (isReachChanged, isNearestChanged) = UpdateView(camera, isMoved);
        CameraField = this;
        if (isMoved || isReachChanged || areSourcesChanged)
            Evaluate(placements.Values);
        else if (isNearestChanged)
            Evaluate(small);
        areSourcesChanged = false;
        LastTickMs = (float)Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        Pump();
    }

    bool MoveEye(Vector3 position, float viewDistance)
    {
        (eyeX, eyeZ) = (position.X + OriginX, position.Z + OriginZ);
        var (x, z, reachable) = (MapObjectView.BlockOf(eyeX), MapObjectView.BlockOf(eyeZ), MapObjectView.ObjectBlockRadius(viewDistance));
        if (HasEye && (x, z, reachable, viewDistance) == (eyeBlockX, eyeBlockZ, radius, this.viewDistance))
            return false;
        isBurst |= HasEye && Math.Max(Math.Abs((long)x - eyeBlockX), Math.Abs((long)z - eyeBlockZ)) > 2 * Math.Max(radius, 1);
        (eyeBlockX, eyeBlockZ, radius, this.viewDistance) = (x, z, reachable, viewDistance);
        return true;
    }

    double OriginX => MapConstants.RegionX(regions.Origin) * (double)MapConstants.RegionSize;
    double OriginZ => MapConstants.RegionY(regions.Origin) * (double)MapConstants.RegionSize;

    (bool Reach, bool Nearest) UpdateView(Camera camera, bool isMoved)
    {
        var now = new View(camera);
        var known = (regions.LoadedChanges, FarHeightsKnown);
        if (!isMoved && known == heightsSeen && view is { } before && before.IsLike(now))
            return default;
        (view, heightsSeen) = (now, known);
        camera.GetPlanes(planes);
        CollectCandidates(camera);
        MapObjectView.RankView(eyeBlockX, eyeBlockZ, radius, candidates, tree, ranked, reach);
        nearest.Clear();
        for (var i = 0; i < Math.Min(ranked.Count, MapObjectView.SmallNearestBlocks); i++)
            nearest.Add(ranked[i]);

        var isReachChanged = !reach.SameAs(lastReach);
        if (isReachChanged)
            lastReach.CopyFrom(reach);
        var isNearestChanged = !CollectionsMarshal.AsSpan(nearest).SequenceEqual(CollectionsMarshal.AsSpan(lastNearest));
        if (isNearestChanged)
        {
            lastNearest.Clear();
            lastNearest.AddRange(nearest);
        }
        return (isReachChanged, isNearestChanged);
    }

    // The blocks that the camera sees, of those between it and its far plane.
    void CollectCandidates(Camera camera)
    {
        var (min, max) = (camera.Transform.Position, camera.Transform.Position);
        for (var corner = 0; corner < 4; corner++)
        {
            var far = camera.FromViewport(new(corner & 1, corner >> 1, camera.Far));
            if (float.IsFinite(far.X + far.Z))
                (min, max) = (Vector3.Min(min, far), Vector3.Max(max, far));
        }
        var most = (int)MathF.Ceiling(Math.Max(viewDistance, 1) / MapObjectView.BlockSize) + 2;
        var (firstX, lastX) = Range(eyeBlockX, min.X + OriginX, max.X + OriginX);
        var (firstZ, lastZ) = Range(eyeBlockZ, min.Z + OriginZ, max.Z + OriginZ);
        candidates.Clear();
        for (var x = firstX; x <= lastX; x++)
            for (var z = firstZ; z <= lastZ; z++)
            {
                var corner = new Vector3((float)(x * (double)MapObjectView.BlockSize - OriginX), 0, (float)(z * (double)MapObjectView.BlockSize - OriginZ));
                if (TryHeights(x, z, corner, out var low, out var high) && Frustum.Meets(planes, Frustum.Block(corner, low, high)))
                    candidates.Add(MapObjectView.PackBlock(x, z));
            }

        (int First, int Last) Range(int eye, double from, double to) => (
            Math.Max(Math.Max(eye - most, MapObjectView.BlockOf(from) - 1), 0),
            Math.Min(eye + most, MapObjectView.BlockOf(to) + 1));
    }

    bool TryHeights(int x, int z, Vector3 corner, out float low, out float high)
    {
        const float half = MapObjectView.BlockSize / 2;
        if (regions.BlockHeights(corner + new Vector3(half, 0, half), out low, out high))
            return true;
        if (FarHeights == null || x > LastBlockX || z > LastBlockZ)
            return false;
        const int side = MapObjectView.BlocksPerRegion;
        return FarHeights(MapConstants.RegionId(x / side, z / side), x % side + z % side * side, out low, out high);
    }

    bool IsNearEye(Placement placement)
    {
        const int side = MapObjectView.BlocksPerRegion;
        var region = placement.Object.Region;
        return HasEye && Math.Abs(MapConstants.RegionX(region) - eyeBlockX / side) <= 2 && Math.Abs(MapConstants.RegionY(region) - eyeBlockZ / side) <= 2;
    }

    bool IsWanted(Placement placement)
    {
        foreach (var listing in placement.Listings)
            if (IsBesideEye(listing) ||
                MapObjectView.ListingDrawn(placement.IsRegionDrawn, listing.Region, listing.Blocks, listing.Small, eyeX, eyeZ, reach, viewDistance, nearest))
                return true;
        return false;
    }

    /// <summary>What stands right behind the eye isn't seen, but keeps the camera from going there.</summary>
    bool IsBesideEye(in Listing listing)
    {
        for (var left = listing.Blocks | listing.Small; left != 0; left &= left - 1)
        {
            MapObjectView.GlobalBlock(listing.Region, BitOperations.TrailingZeroCount(left), out var x, out var z);
            if (Math.Abs(x - eyeBlockX) <= 1 && Math.Abs(z - eyeBlockZ) <= 1)
                return true;
        }
        return false;
    }

    void Evaluate(Dictionary<int, Placement>.ValueCollection all)
    {
        foreach (var placement in all)
            SetWanted(placement, IsWanted(placement));
        isPendingSorted = false;
    }

    void Evaluate(List<Placement> some)
    {
        foreach (var placement in some)
            SetWanted(placement, IsWanted(placement));
        isPendingSorted = false;
    }

    void SetWanted(Placement placement, bool isWanted, bool queue = true)
    {
        placement.Wanted = isWanted;
        if (placement.Instance is { } instance)
        {
            if (instance.ActiveSelf == isWanted)
                return;
            instance.ActiveSelf = isWanted;
            Shown += isWanted ? 1 : -1;
        }
        else if (isWanted && queue && !placement.IsFailed && placement.Place == Place.None)
            placement.Join(pending, Place.Pending);
    }

    void Deactivate()
    {
        if (CameraField == this)
            CameraField = null;
        (radius, view) = (-1, null);
        lastNearest.Clear();
        nearest.Clear();
        reach.Set(0, 0, null, 0);
        lastReach.Set(0, 0, null, 0);
        outOfView.Clear();
        foreach (var (region, source) in sources)
            if (source.Far)
                outOfView.Add(region);
        foreach (var region in outOfView)
            ReleaseSource(region, near: false);
        reads.Clear();
        FarSources = 0;
        foreach (var placement in placements.Values)
            SetWanted(placement, true, queue: false);
    }

    /// <summary>What a camera's picture depends on.</summary>
    readonly record struct View(Vector3 Position, Quaternion Rotation, float FieldOfView, float Aspect, float Far)
    {
        const float Still = 1e-10f, Unturned = 0.999999f;

        public View(Camera camera) : this(camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView, camera.Aspect, camera.Far) { }

        public bool IsLike(in View other) =>
            Vector3.DistanceSquared(Position, other.Position) < Still && MathF.Abs(Quaternion.Dot(Rotation, other.Rotation)) > Unturned &&
            (FieldOfView, Aspect, Far) == (other.FieldOfView, other.Aspect, other.Far);
    }
}
