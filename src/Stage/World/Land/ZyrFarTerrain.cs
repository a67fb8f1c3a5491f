/*
 * Shows distant land in steps spread over frames. When the camera enters another block or the
 * player another region, Refresh chooses the wanted regions. Each then passes through two worker
 * jobs, reading its source and building its mesh, which StartJobs starts and TakeResults collects,
 * before Upload puts it into the scene. The regions live in one dictionary by id, which the main
 * thread alone changes; workers hand their results back through their tasks. A region out of view
 * loses its mesh but keeps its source until too many are remembered.
 */
using System.Diagnostics;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.World;

/// <summary>
/// The land beyond the loaded regions, each region one mesh that gets coarser with the distance. Workers read and build,
/// the main thread uploads a little in each frame.
/// </summary>
public sealed partial class ZyrFarTerrain : IDisposable
{
    /// <summary>Regions that are remembered without being seen, so that the way back needs no reading.</summary>
    public const int MostKept = 48;

    const int MaxJobs = 2;
    // Loaded terrain reaches one region around the player; skirts hide the gaps toward it.
    const int NearRegions = 1, SkirtRegions = 2;

    /// <summary>
    /// The place in this array is the bit number in FarRegion.Skirts.
    /// </summary>
    static readonly (int X, int Z)[] Sides = [(-1, 0), (0, 1), (1, 0), (0, -1)];

    readonly ZyrRegionBuilder regions;
    readonly GameFileSystem files = ClientFiles.Files;
    readonly TileColors tileColors;
    readonly SceneObject root;
    readonly Dictionary<int, FarRegion> all = [];
    /// <summary>
    /// Each of these has a Root and a Mesh: Upload adds a region only once it has a Root, and
    /// Refresh removes it right after Release. Vertices and Tick rely on that.
    /// </summary>
    readonly List<FarRegion> shown = [];
    /// <summary>
    /// Filled by Refresh and walked by StartJobs and Upload until the next Refresh; its order
    /// decides who is served first.
    /// </summary>
    readonly List<int> inView = [];
    (int X, int Z, int Player)? looked;
    /// <summary>
    /// The first counts jobs that TakeResults hasn't collected yet, finished ones included. The
    /// second dates SeenAt.
    /// </summary>
    int jobs, tick;
    bool isDisposed, isWarned;

    public ZyrFarTerrain(ZyrRegionBuilder regions, SceneObject? parent, float viewDistance)
    {
        ArgumentNullException.ThrowIfNull(regions);
        this.regions = regions;
        ViewDistance = Valid(viewDistance);
        var (tiles, files) = (regions.Tiles, this.files);
        // ReadSource hands this to a worker, so the lambda may run off the main thread. An unknown
        // tile gives null.
        tileColors = new(id => tiles.TryGetValue(id, out var tile) ? files.Read("Map", "tile2d\\" + tile.File) : null);
        root = new("far terrain", parent);
    }

    /// <summary>Time that a frame may spend on uploads.</summary>
    public static float ApplyBudgetMs => EngineHost.Options.Phone ? 1.5f : 3;

    public float ViewDistance { get; private set; }

    /// <summary>Regions read so far, each time anew.</summary>
    public int Reads { get; private set; }
    public int Kept => all.Count;
    public int ShownCount => shown.Count;
    public float WorstUploadMs { get; private set; }
    public int Vertices => shown.Sum(static region => region.Mesh!.VertexCount);

    /// <summary>A region that shows now, and what it was made of.</summary>
    public bool ShownRegion(int index, out int regionId, out FarRegionSource? source)
    {
        (regionId, source) = (ZyrRegionBuilder.NoRegion, null);
        // The cast also catches negative indices: −1 becomes the largest uint.
        if ((uint)index >= (uint)shown.Count || !shown[index].Root!.IsActive)
            return false;
        (regionId, source) = (shown[index].Id, shown[index].Source);
        return true;
    }

    public void SetViewDistance(float distance)
    {
        if (ViewDistance == Valid(distance))
            return;
        ViewDistance = Valid(distance);
        // Makes the next Tick refresh even if nobody has moved.
        looked = null;
    }

    /// <summary>How low and high a block of a far region reaches.</summary>
    public bool BlockHeights(int regionId, int block, out float low, out float high)
    {
        (low, high) = (0, 0);
        // False, with both heights 0, for a region that is unknown or not read yet.
        return all.GetValueOrDefault(regionId)?.Source is { } source &&
            MapObjectView.BlockHeightRange(source.BlockHeightMin, source.BlockHeightMax, source.WaveType, source.WaterHeight, block, out low, out high);
    }

    /// <summary>Follows camera and player; once a frame.</summary>
    /// <param name="hidden">Under the ground nobody sees it.</param>
    public void Tick(Vector3 camera, Vector3 player, bool hidden)
    {
        if (isDisposed)
            return;
        root.ActiveSelf = !hidden;
        // Running jobs go on meanwhile; their results wait until the land is visible again.
        if (hidden)
            return;
        tick++;
        // The scene's origin is itself a region, so its place on the map is added. As double,
        // large map coordinates keep their fractions.
        var x = MapConstants.RegionX(regions.Origin) * (double)MapConstants.RegionSize + camera.X;
        var z = MapConstants.RegionY(regions.Origin) * (double)MapConstants.RegionSize + camera.Z;
        var now = (FarTerrain.BlockOf(x), FarTerrain.BlockOf(z), regions.ToRegion(player, out _));
        if (looked != now)
        {
            looked = now;
            Refresh(x, z, now);
        }
        // The order matters: collecting frees job slots for StartJobs and fills Ready for Upload
        // within the same frame.
        TakeResults();
        StartJobs();
        Upload();
        // Checked in each visible frame, because loaded ground can appear or go without a Refresh.
        foreach (var region in shown)
            region.Root!.ActiveSelf = region.IsWanted && !regions.ShowsGround(region.Id);
    }

    public void Dispose()
    {
        if (isDisposed)
            return;
        isDisposed = true;
        foreach (var region in all.Values)
            region.Release();
        all.Clear();
        shown.Clear();
        root.Destroy();
    }

    /// <summary>
    /// NaN, infinity, zero and negative distances fall back to the default.
    /// </summary>
    static float Valid(float distance) => float.IsFinite(distance) && distance > 0 ? distance : FarTerrain.DefaultViewDistance;

    void Refresh(double x, double z, (int X, int Z, int Player) eye)
    {
        FarTerrain.RegionsInView(x, z, ViewDistance, inView);
        foreach (var region in all.Values)
            region.IsWanted = false;
        foreach (var id in inView)
        {
            var dx = MapConstants.RegionX(id) - MapConstants.RegionX(eye.Player);
            var dz = MapConstants.RegionY(id) - MapConstants.RegionY(eye.Player);
            // Diagonal neighbours count as one region away: dx 1 and dz −1 give 1. Loaded land
            // covers these, so no far region is made for them.
            if (Math.Max(Math.Abs(dx), Math.Abs(dz)) <= NearRegions)
            {
                // What was far a moment ago stays until the land itself is there.
                if (all.GetValueOrDefault(id) is { Root: not null } left)
                    left.IsWanted = !regions.ShowsGround(id);
                continue;
            }
            if (!all.TryGetValue(id, out var region))
                all[id] = region = new(id);
            (region.IsWanted, region.SeenAt) = (true, tick);
            // A side gets its bit when the neighbour there is within SkirtRegions of the player.
            // For dx 2 and dz 0 the neighbours are 1, 2, 3 and 2 away, which sets bits 0, 1 and 3,
            // so 11.
            var skirts = 0;
            for (var side = 0; side < Sides.Length; side++)
                if (Math.Max(Math.Abs(dx + Sides[side].X), Math.Abs(dz + Sides[side].Z)) <= SkirtRegions)
                    skirts |= 1 << side;
            // Has to compare before the next line overwrites the old value.
            region.IsDirty |= region.Skirts != skirts;
            region.Skirts = skirts;
            // Without a source there is nothing to mesh yet; TakeResults sets the levels once it
            // is read.
            if (region.Source != null)
                region.SetLevels(eye.X, eye.Z);
        }
        foreach (var region in all.Values)
            if (!region.IsWanted)
            {
                region.Release();
                shown.Remove(region);
            }
        // Forgets those seen longest ago. Wanted regions stay, so there may be more than MostKept.
        // One with a job stays too, since TakeResults finds jobs only through this dictionary and
        // would otherwise not lower the count.
        while (all.Count > MostKept && all.Values.Where(static region => region is { IsWanted: false, Job: null }).MinBy(static region => region.SeenAt) is { } oldest)
            all.Remove(oldest.Id);
    }

    void TakeResults()
    {
        if (jobs == 0)
            return;
        foreach (var region in all.Values)
        {
            if (region.Job is not { IsCompleted: true } job)
                continue;
            region.Job = null;
            jobs--;
            if (!job.IsCompletedSuccessfully)
            {
                // A missing source tells a failed read from a failed mesh. After a failed read the
                // source stays null, and TriedAt holds back the next try.
                Warn($"far region {region.Id}{(region.Source == null ? "" : " mesh")}: {job.Exception?.GetBaseException().Message}");
            }
            else if (job is Task<FarRegionMesh> built)
                region.Ready = region.IsWanted ? built.Result : null;
            else if (job is Task<FarRegionSource?> read)
            {
                region.Source = read.Result;
                Reads++;
                region.IsEmpty = read.Result == null;
                // Refresh skipped the levels while there was no source. Without this call the
                // first mesh would be built with all of them zero.
                if (region is { IsWanted: true, IsEmpty: false } && looked is { } eye)
                    region.SetLevels(eye.X, eye.Z);
            }
        }
    }

    // Nearest first.
    void StartJobs()
    {
        foreach (var id in inView)
        {
            // While Unseen is true the limit doesn't hold, and each region that needs work gets
            // its job at once.
            if (jobs >= MaxJobs && !regions.Objects.Unseen)
                return;
            // A region has one job at a time, so a change during its job waits for the next.
            if (!all.TryGetValue(id, out var region) || region is not { IsWanted: true, IsEmpty: false, Job: null })
                continue;
            if (region.Source == null)
            {
                // What failed is tried again when the player has moved on.
                if (region.TriedAt == looked)
                    continue;
                region.TriedAt = looked;
                region.Job = StartRead(id);
            }
            else if (region.IsDirty)
                region.Job = region.StartMesh();
            else
                continue;
            jobs++;
        }
    }

    Task<FarRegionSource?> StartRead(int regionId) => ZyrLoads.Run("far terrain read", () => ReadSource(regionId));

    FarRegionSource? ReadSource(int regionId)
    {
        var stem = RegionData.StemOf(regionId);
        // Null marks the region as empty in TakeResults, while an exception makes the job fail and
        // allows another try.
        if (!ThreadReadBuffer.TryParse(files, "Map", stem + ".m", MapFormats.ParseTerrain, out var terrain))
            return null;
        RgbaImage? shading = null;
        try
        {
            if (files.Read("Map", stem + ".t") is { } bytes)
                shading = Dds.Decode(MapFormats.ParseTerrainShadowDds(bytes), 0);
        }
        catch (Exception failure) when (failure is FormatException or NotSupportedException or EndOfStreamException)
        {
            // The land is shown without its shadows.
        }
        return FarRegionSource.Build(regionId, terrain, tileColors, shading);
    }

    void Upload()
    {
        var started = Stopwatch.GetTimestamp();
        foreach (var id in inView)
        {
            if (!all.TryGetValue(id, out var region) || region.Ready is not { } mesh)
                continue;
            region.Ready = null;
            if (!region.IsWanted)
                continue;
            region.Show(mesh, root, regions.RegionOffset(id));
            if (region.Root != null && !shown.Contains(region))
                shown.Add(region);
            // Measured from the start of this frame's uploads, not for each region alone.
            WorstUploadMs = Math.Max(WorstUploadMs, (float)Stopwatch.GetElapsedTime(started).TotalMilliseconds);
            // Checked after an upload, so a frame finishes at least one waiting region even if
            // that alone exceeds the budget. The others keep Ready for the next frame.
            if (Stopwatch.GetElapsedTime(started).TotalMilliseconds > ApplyBudgetMs)
                return;
        }
    }

    // One line is enough when the map is broken.
    void Warn(string message)
    {
        if (!isWarned)
            Log.Warning("[ZyrMobile] " + message);
        isWarned = true;
    }
}
