using System.Collections;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Keeps the regions around a point built and drops those far behind. Workers read them; they are built one at a time,
/// nearest first, a slice a frame.
/// </summary>
public sealed class RegionStream(ZyrRegionBuilder regions) : IDisposable
{
    /// <summary>In regions to each side: how far they are built, and how far they stay.</summary>
    public const int LoadRadius = 1, KeepRadius = 2;

    readonly Dictionary<int, Task<RegionData?>> reading = [];
    readonly BuildCount count = new();
    IEnumerator? building;
    // Read before one goes there: the regions, and the one in their middle.
    readonly HashSet<int> ahead = [];
    int buildingRegion = ZyrRegionBuilder.NoRegion, aheadHome = ZyrRegionBuilder.NoRegion;
    int wanted;

    /// <summary>The region in the middle.</summary>
    public int Home { get; private set; } = ZyrRegionBuilder.NoRegion;

    public bool Busy => Left > 0;

    /// <summary>From 0 to 1, of what the last move of the middle asked for.</summary>
    public float Progress => wanted == 0 ? 1 : Math.Clamp(1 - (Left - (building == null ? 0 : count.Fraction)) / wanted, 0, 1);

    int Left => reading.Count - ahead.Count + (building == null ? 0 : 1);

    /// <summary>Reads a region and those around it before one goes there, the region first.</summary>
    public void ReadAhead(int region)
    {
        DropAhead();
        aheadHome = region;
        foreach (var wanted in Around(region).OrderBy(near => near != region))
            if (!regions.IsLoaded(wanted) && !reading.ContainsKey(wanted))
            {
                Read(wanted);
                ahead.Add(wanted);
            }
    }

    /// <summary>The region that one goes to is ready, or there is none.</summary>
    public bool HasReadAhead => !reading.TryGetValue(aheadHome, out var read) || read.IsCompleted;

    /// <summary>Makes a region the middle.</summary>
    /// <returns>Regions have been unloaded.</returns>
    public bool MoveTo(int home)
    {
        Home = home;
        var unloaded = UnloadBeyond(KeepRadius);
        foreach (var region in reading.Keys)
            if (!ahead.Contains(region) && Away(region) > KeepRadius)
                Drop(region);
        foreach (var region in Around(home))
            if (!ahead.Remove(region) && !regions.IsLoaded(region) && !reading.ContainsKey(region))
                Read(region);
        if (Away(aheadHome) <= LoadRadius)
            DropAhead();
        wanted = Left;
        return unloaded > 0;
    }

    /// <summary>Builds for one frame.</summary>
    /// <returns>A region is finished, and the next one could begin.</returns>
    public bool Build(float budgetMs)
    {
        if (building == null && Nearest() is >= 0 and var next)
        {
            reading.Remove(next, out var read);
            if (read!.IsFaulted)
                Log.Warning($"[ZyrMobile] region {next}: {read.Exception!.GetBaseException().Message}");
            else if (read.Result is { } data)
                (building, buildingRegion) = (regions.Build(data, budgetMs, count), next);
        }
        Advance();
        return building == null && Nearest() >= 0;
    }

    /// <summary>Builds everything around the middle at once.</summary>
    public void BuildNow()
    {
        while (building != null)
            Advance();
        foreach (var region in Around(Home))
        {
            Drop(region);
            try
            {
                regions.BuildRegion(region);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] region {region}: {failure.Message}");
            }
        }
    }

    /// <returns>How many were unloaded.</returns>
    public int UnloadBeyond(int radius)
    {
        var count = 0;
        foreach (var region in regions.LoadedRegions.ToArray())
            if (Away(region) > radius)
            {
                Unload(region);
                count++;
            }
        return count;
    }

    /// <summary>Leaves the open land, for a dungeon.</summary>
    public void Clear()
    {
        aheadHome = Home = ZyrRegionBuilder.NoRegion;
        foreach (var region in reading.Keys)
            Drop(region);
        foreach (var region in regions.LoadedRegions.ToArray())
            Unload(region);
        EndBuilding();
    }

    public void Dispose()
    {
        Clear();
        regions.Dispose();
    }

    void Read(int region) => reading.Add(region, regions.PrepareAsync(region));

    int Nearest()
    {
        var (nearest, distance) = (ZyrRegionBuilder.NoRegion, int.MaxValue);
        foreach (var (region, read) in reading)
            if (read.IsCompleted && !ahead.Contains(region) && Away(region) < distance)
                (nearest, distance) = (region, Away(region));
        return nearest;
    }

    void Advance()
    {
        try
        {
            if (building?.MoveNext() != true)
                EndBuilding();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] region {buildingRegion}", failure);
            EndBuilding();
        }
    }

    void Unload(int region)
    {
        regions.Unload(region);
        // Its building finds it gone, and gives its arrays back.
        if (region == buildingRegion)
            Advance();
    }

    void EndBuilding() => (building, buildingRegion) = (null, ZyrRegionBuilder.NoRegion);

    void DropAhead()
    {
        foreach (var region in ahead)
            Drop(region);
        aheadHome = ZyrRegionBuilder.NoRegion;
    }

    // What nobody builds gives its arrays back when it has been read.
    async void Drop(int region)
    {
        ahead.Remove(region);
        if (!reading.Remove(region, out var read))
            return;
        try
        {
            (await read)?.GiveBackArrays();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] region {region}: {failure.Message}");
        }
    }

    int Away(int region) => region < 0 || Home < 0 ? int.MaxValue : Math.Max(
        Math.Abs(MapConstants.RegionX(region) - MapConstants.RegionX(Home)), Math.Abs(MapConstants.RegionY(region) - MapConstants.RegionY(Home)));

    static IEnumerable<int> Around(int home)
    {
        for (var y = -LoadRadius; y <= LoadRadius; y++)
            for (var x = -LoadRadius; x <= LoadRadius; x++)
                if (MapConstants.RegionX(home) + x is >= 0 and <= byte.MaxValue and var regionX &&
                    MapConstants.RegionY(home) + y is >= 0 and <= sbyte.MaxValue and var regionY)
                    yield return MapConstants.RegionId(regionX, regionY);
    }
}
