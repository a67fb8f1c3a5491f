/*
 * Keeps the land around the player built and gives waiting entities their models, both in slices
 * of time so that frames stay short. StreamRegions moves the centre of the land, spends the
 * building budget and then lets a due asset sweep run. AttachPendingModels works through
 * pendingModels, which AwaitModel fills when an entity's files have yet to be read. Sweeps are
 * only asked for, through sweepAt, and run later from StreamRegions.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The land around me, and the models of those who stand there.
public sealed partial class ZyrWorld
{
    /// <summary>Time for building regions in a frame: during play, and while nobody sees the frames.</summary>
    const float PlayBudgetMs = 8, PhoneBudgetMs = 4, LoadingBudgetMs = 40;

    // Seconds between two sweeps, and between two answers to a shortage of memory.
    const double SweepEvery = 10, TrimEvery = 30;

    /// <summary>
    /// In the order asked. An entry leaves when its model is built or its entity is gone.
    /// </summary>
    readonly List<(ZyrEntity Entity, Task Read)> pendingModels = [];
    /// <summary>
    /// Infinity in sweepAt means that no sweep is asked for; minus infinity in the other two lets
    /// the first sweep and the first trim through without a wait.
    /// </summary>
    double sweepAt = double.PositiveInfinity, lastSweep = double.NegativeInfinity, lastTrim = double.NegativeInfinity;

    /// <param name="force">I came here in one leap.</param>
    void StreamRegions(bool force = false)
    {
        if (me.Position.IsDungeon || !player.Lives())
            return;
        // A StreamFocus, when set, takes the place of the player as the centre of the land.
        var home = regions.ToRegion(services.StreamFocus ?? player.Position, out _);
        if (home != ZyrRegionBuilder.NoRegion && (force || home != land.Home))
        {
            if (land.MoveTo(home))
                SweepSoon();
            // After a leap without a loading screen the new land is in view already, so it isn't
            // left to the frame budgets.
            if (force && !loadingScreen.Lives())
                land.BuildNow();
        }
        regions.Objects.Unseen = loadingScreen.Lives();
        // In play this is one call with a small budget. Behind the loading screen Build is
        // repeated until it returns false or 40 ms have gone by.
        if (!regions.Objects.Unseen)
            land.Build(ZyrPlatform.IsDesktop ? PlayBudgetMs : PhoneBudgetMs);
        else
            for (var start = Clock.Ticks; land.Build(LoadingBudgetMs) && MsSince(start) < LoadingBudgetMs;)
            {
            }
        SweepIfDue();
    }

    /// <summary>
    /// Each further call moves the time on again, so several moves in quick succession end in one
    /// sweep.
    /// </summary>
    void SweepSoon() => sweepAt = Clock.Real + 1;

    void SweepIfDue()
    {
        // Both times must have passed: after a sweep at 100, one asked for at 103 has sweepAt 104
        // but runs at 110 at the earliest. While the land is busy the request stays and is tried
        // again.
        if (Clock.Real < Math.Max(sweepAt, lastSweep + SweepEvery) || land.Busy)
            return;
        (sweepAt, lastSweep) = (double.PositiveInfinity, Clock.Real);
        Log.Info($"[ZyrMobile] assets: {ZyrAssetSweep.Run()} ({ZyrMeshCache.Count} meshes, {ZyrTextureCache.Count} textures, " +
            $"{regions.Templates} map templates, {ZyrActors.TemplateCount} actor templates kept)");
    }

    /// <summary>Gives their models to those whose files have been read, as far as this frame has time.</summary>
    void AttachPendingModels()
    {
        var start = Clock.Ticks;
        var budget = pendingModels.Count == 0 ? 0 : ModelBudgetMs();
        var built = 0;
        // The time is looked at between models only, so a single large one can run past the
        // budget.
        for (var i = 0; i < pendingModels.Count && MsSince(start) < budget;)
        {
            var (entity, read) = pendingModels[i];
            // An unfinished read is stepped over, so that it doesn't hold up those behind it. A
            // read that failed counts as completed too, and its entity goes on to BuildVisual.
            if (entity.Lives() && !read.IsCompleted)
            {
                i++;
                continue;
            }
            // The next entry moves into this place, so the index stays. Removing before building
            // also keeps a failing entry from coming back each frame.
            pendingModels.RemoveAt(i);
            if (!entity.Lives())
                continue;
            if (entity.ModelReadAt < 0)
                entity.ModelReadAt = Clock.Real;
            using (ZyrFrameProbe.ModelBuild(queued: true))
            {
                BuildVisual(entity, entity.Kind, out var model, out var fallback);
                entity.AttachVisual(model, fallback);
                if (entity.Kind == SpawnKind.EventObject && ZyrAppear.SpawnFades)
                    ZyrAppear.Begin(entity, ZyrAppear.Seconds);
            }
            built++;
        }
        ZyrFrameClock.BuildStepDone();
        if (ZyrFrameProbe.On)
            TellModelQueue(budget, MsSince(start), built);
    }

    void TellModelQueue(double budget, double spent, int built)
    {
        // Counts those that could have been built but found no time; entries still being read show
        // only in the total.
        var left = 0;
        foreach (var (entity, read) in pendingModels)
            if (entity.Lives() && read.IsCompleted)
                left++;
        if (built > 0 || left > 0)
            ZyrFrameProbe.ModelQueue(budget, spent, built, left, pendingModels.Count,
                budget <= ModelBuildBudget.FloorMs(!ZyrPlatform.IsDesktop), budget >= ModelBuildBudget.CapMs(!ZyrPlatform.IsDesktop));
    }

    static double ModelBudgetMs() => ModelBuildBudget.Ms(ModelBuildBudget.TargetMs(EngineHost.Current.TargetFrameRate),
        ZyrFrameClock.RecentFrameMs, ZyrFrameClock.ElapsedMs, ZyrFrameClock.RestMs, !ZyrPlatform.IsDesktop);

    static double MsSince(long ticks) => System.Diagnostics.Stopwatch.GetElapsedTime(ticks).TotalMilliseconds;

    static ZyrModel? MissingModel()
    {
        try
        {
            return ZyrActors.BuildMissing();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] the model for missing ones: {failure.Message}");
            return null;
        }
    }

    ZyrEntity? CreateActor(uint refObjId, SpawnKind kind, string? name, string? tag, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, IReadOnlyDictionary<uint, byte>? plus)
    {
        if (data.GetObject(refObjId) == null)
            return null;
        // Made with uid 0 and not entered in the table of entities, so the caller has to hold on
        // to it.
        return CreateEntity(0, kind, name, tag, refObjId, equipment, avatars, now: false, entity =>
        {
            foreach (var (item, level) in plus ?? new Dictionary<uint, byte>())
                entity.EquipmentPlus[item] = level;
        });
    }

    /// <summary>Gives somebody another body.</summary>
    bool ChangeEntityModel(uint uid, uint refObjId, IReadOnlyCollection<uint> items)
    {
        var entity = uid == me.UniqueId ? player : Find(uid);
        if (!entity.Lives() || !ZyrModelChange.Change(data, entity, refObjId, [.. items]))
            return false;
        ZyrOptimizeCloth.Apply(entity);
        return true;
    }

    public void OnLowMemory()
    {
        if (hasLeft || !player.Lives() || loadingScreen.Lives() || Clock.Real - lastTrim < TrimEvery)
            return;
        lastTrim = Clock.Real;
        // Lifting the wait since the last sweep makes one due at once, but it still runs from
        // StreamRegions, after the far regions have been let go.
        var unloaded = land.UnloadBeyond(RegionStream.LoadRadius);
        (sweepAt, lastSweep) = (Clock.Real, double.NegativeInfinity);
        Log.Info($"[ZyrMobile] low memory: {unloaded} far regions unloaded, the sweep asked");
    }
}
