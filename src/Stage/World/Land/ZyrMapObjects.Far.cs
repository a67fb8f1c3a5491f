using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

// Reads what stands in regions that are in view, but too far to be loaded.
partial class ZyrMapObjects
{
    /// <summary>Far regions that are read at a time while one plays.</summary>
    public const int MaxJobs = 2;

    // A region that left the view stays this much longer, so that steps to and fro cost nothing.
    const float KeptBeyondView = 320;

    readonly List<FarRead> reads = [];
    readonly List<int> inView = [], outOfView = [];

    /// <summary>Regions seen only from afar.</summary>
    public int FarSources { get; private set; }

    void RefreshFar()
    {
        FarTerrain.RegionsInView(eyeX, eyeZ, viewDistance, inView);
        foreach (var region in inView)
            if (sources.TryGetValue(region, out var source) && source.IsListed)
                source.Far = true;
            else if (!reads.Exists(read => read.Region == region))
                reads.Add(new(region));

        outOfView.Clear();
        foreach (var (region, source) in sources)
            if (source.Far && IsOut(region))
                outOfView.Add(region);
        foreach (var region in outOfView)
            ReleaseSource(region, near: false);
        reads.RemoveAll(read => IsOut(read.Region));
        CountFar();

        bool IsOut(int region) => !MapObjectView.RegionInView(eyeX, eyeZ, region, viewDistance + KeptBeyondView);
    }

    void PollReads()
    {
        if (reads.Count == 0)
            return;
        var running = 0;
        for (var i = 0; i < reads.Count; i++)
        {
            var (region, task) = (reads[i].Region, reads[i].Task);
            if (task == null)
            {
                if (running >= MaxJobs && !Unseen)
                    continue;
                reads[i].Task = ReadFar(region);
                running++;
                continue;
            }
            if (!task.IsCompleted)
            {
                running++;
                continue;
            }
            reads.RemoveAt(i--);
            if (task.IsCompletedSuccessfully)
                AddSource(region, task.Result, near: false);
            else
                Log.Warning($"[ZyrMobile] far objects of region {region}: {task.Exception?.GetBaseException().Message}");
        }
        CountFar();
    }

    Task<List<MapObject>?> ReadFar(int region)
    {
        ZyrTextureCache.Init();
        var (files, known, x, z, blockX, blockZ, distance, reachable) =
            (ClientFiles.Files, regions.KnownTemplates(), eyeX, eyeZ, eyeBlockX, eyeBlockZ, viewDistance, radius + 1);
        return ZyrLoads.Run("map objects", () =>
        {
            // An empty list counts as read: a region without objects is asked for once.
            var objects = ZyrRegionBuilder.ReadObjects(region, files) ?? [];
            var read = new HashSet<string>(known, StringComparer.OrdinalIgnoreCase);
            foreach (var placed in objects)
                if (regions.ObjectPath(placed.ObjectId, out var path) && !read.Contains(path) &&
                    MapObjectView.ListingDrawn((regions.ObjectFlags(placed.ObjectId) & MapObjectView.RegionDrawnFlag) != 0,
                        region, placed.Blocks, 0, x, z, blockX, blockZ, reachable, distance, null))
                {
                    read.Add(path);
                    ZyrResources.Prefetch(path, files, clips: 1);
                }
            return (List<MapObject>?)objects;
        });
    }

    void CountFar()
    {
        FarSources = 0;
        foreach (var source in sources.Values)
            if (source is { Far: true, Near: false })
                FarSources++;
    }

    sealed class FarRead(int region)
    {
        public int Region { get; } = region;
        public Task<List<MapObject>?>? Task { get; set; }
    }
}
