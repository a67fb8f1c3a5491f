using System.Diagnostics;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

// Makes the wanted objects bit by bit, nearest first.
partial class ZyrMapObjects
{
    /// <summary>So many of the next objects have their models read at a time.</summary>
    const int ReadAhead = 8;

    // An object is in one of them at most. The nearest pending one is the last.
    readonly List<Placement> pending = [], waiting = [], ready = [];

    // Models that workers read or have read, until they are made or a sweep comes.
    readonly Dictionary<string, Task> modelReads = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>After a leap all is made at once.</summary>
    bool isBurst;
    bool isPendingSorted;

    /// <summary>Time that a frame may spend on making objects.</summary>
    public float PumpBudgetMs => Unseen ? 40 : EngineHost.Options.Phone ? 2 : 4;
    public float WorstPumpMs { get; private set; }
    /// <summary>The same after a leap.</summary>
    public float WorstBurstMs { get; private set; }

    /// <summary>Objects of the regions that were just built are still to come.</summary>
    public bool PlacingForRegions => ready.Count > 0 || waiting.Exists(static placement => placement is { IsDirect: true, Wanted: true });

    /// <summary>A sweep may have dropped what was read for models that aren't made yet: workers look again.</summary>
    public void ForgetReads()
    {
        // On a slow disk, a read that lost its turn with each sweep would never come to its end.
        foreach (var (path, read) in modelReads)
            if (read.IsCompleted)
                modelReads.Remove(path);
    }

    // Moves on what waited for its model's colliders. In a dungeon nobody waits for a budget.
    void TakeReady(bool active)
    {
        if (!active)
            for (var i = ready.Count - 1; i >= 0; i--)
            {
                var placement = ready[i];
                ready.RemoveAt(i);
                placement.Left();
                if (placement is { IsMissing: true, Wanted: true })
                    Make(placement);
            }
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            var placement = waiting[i];
            if (regions.TemplatePending(placement.Path))
                continue;
            waiting.RemoveAt(i);
            placement.Left();
            if (placement is not { IsMissing: true, Wanted: true })
                continue;
            if (!active)
                Make(placement);
            else if (placement.IsDirect)
                placement.Join(ready, Place.Ready);
            else
            {
                placement.Join(pending, Place.Pending);
                isPendingSorted = false;
            }
        }
    }

    void Pump()
    {
        if (pending.Count == 0 && ready.Count == 0)
            return;
        if (!isPendingSorted)
            SortPending();
        var (started, budget, isLeap) = (Stopwatch.GetTimestamp(), PumpBudgetMs, isBurst);
        isBurst = false;
        var made = 0;
        while (ready.Count > 0 && HasTime())
            if (TakeLast(ready) is { IsMissing: true, Wanted: true } placement)
            {
                Make(placement);
                made++;
            }
        for (var i = pending.Count - 1; i >= 0 && HasTime(); i--)
        {
            var next = pending[i];
            var isMade = next is { IsMissing: true, Wanted: true };
            // A new model takes long: only the nearest, nothing before it, and only once workers have read its files. What
            // stands elsewhere already doesn't wait for that.
            if (isMade && !isLeap && !Unseen && !regions.HasTemplate(next.Path) && (made > 0 || i < pending.Count - 1 || !TakeRead(next.Path)))
                continue;
            pending.RemoveAt(i);
            next.Left();
            if (!isMade)
                continue;
            Make(next);
            made++;
        }
        var took = (float)Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        if (isLeap)
            WorstBurstMs = Math.Max(WorstBurstMs, took);
        else
            WorstPumpMs = Math.Max(WorstPumpMs, took);

        bool HasTime() => isLeap || Stopwatch.GetElapsedTime(started).TotalMilliseconds < budget;
    }

    /// <summary>Lets workers read the models that come next, and takes the nearest one if it has been read: whoever gets it makes it now.</summary>
    bool TakeRead(string nearest)
    {
        for (var i = 1; i <= Math.Min(ReadAhead, pending.Count); i++)
            if (pending[^i] is { Wanted: true, Path: var path } && !regions.HasTemplate(path) && !modelReads.ContainsKey(path))
                modelReads.Add(path, ReadModel(path));
        return modelReads[nearest].IsCompleted && modelReads.Remove(nearest);
    }

    static Task ReadModel(string path)
    {
        ZyrTextureCache.Init();
        var files = ClientFiles.Files;
        return ZyrLoads.Run("map object", () => ZyrResources.Prefetch(path, files, clips: 1));
    }

    static Placement TakeLast(List<Placement> list)
    {
        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        last.Left();
        return last;
    }

    void SortPending()
    {
        foreach (var placement in pending)
        {
            var at = regions.ToWorld(placement.Object.Region, placement.Object.X, 0, placement.Object.Z);
            var (x, z) = (at.X + OriginX - eyeX, at.Z + OriginZ - eyeZ);
            placement.QueueDistance = (float)(x * x + z * z);
        }
        pending.Sort(static (a, b) => b.QueueDistance.CompareTo(a.QueueDistance));
        isPendingSorted = true;
    }
}
