using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Lowest and highest point of a block; false where they aren't known.</summary>
public delegate bool BlockHeights(int regionId, int block, out float low, out float high);

/// <summary>
/// What stands on the map around the eye: houses, trees, rocks. Loaded regions bring their lists, those farther off are
/// read here. What the camera can use is made a few at a time, nearest first; the rest is hidden. Main thread only.
/// </summary>
public sealed partial class ZyrMapObjects(ZyrRegionBuilder regions) : IDisposable
{
    public const int MaxEffectsPerRegion = 40;

    // Rows beyond it would share their keys.
    const int MostForcedObjects = 256;

    readonly ZyrRegionBuilder regions = regions ?? throw new ArgumentNullException(nameof(regions));
    readonly Dictionary<int, Placement> placements = [];
    readonly Dictionary<int, Source> sources = [];
    readonly Dictionary<int, int> effects = [];
    readonly List<Placement> small = [];
    readonly HashSet<Placement> released = [];
    SceneObject? root;
    bool areSourcesChanged;

    /// <summary>The state of a fortress, for its buildings.</summary>
    public static Func<ushort, int>? ZoneState { get; set; }
    static int zoneChanges;
    int zonesSeen;

    /// <summary>The objects that the world's camera avoids.</summary>
    public static ZyrMapObjects? CameraField { get; private set; }

    /// <summary>Heights of blocks that only the far terrain knows.</summary>
    public BlockHeights? FarHeights { get; set; }

    /// <summary>Changes whenever more of them are known.</summary>
    public int FarHeightsKnown { get; set; }

    public int ObjectsPlaced { get; private set; }
    public int ObjectsMissing { get; private set; }
    public int Placements => placements.Count;
    public int Instances { get; private set; }
    public int Shown { get; private set; }

    /// <summary>All placed objects hang below it.</summary>
    public SceneObject Root => root ??= new("map objects", regions.Parent);

    /// <summary>The state of some fortress changed: what stands there falls, burns or stands again.</summary>
    public static void ZonesChanged() => zoneChanges++;

    /// <summary>Takes up what stands in a region.</summary>
    /// <param name="near">The region is loaded; else it is only seen from afar.</param>
    public void AddSource(int regionId, IReadOnlyList<MapObject>? objects, bool near)
    {
        if (!sources.TryGetValue(regionId, out var source))
            sources[regionId] = source = new();
        if (near)
            source.Near = true;
        else
            source.Far = true;
        if (objects == null || source.IsListed)
            return;
        source.IsListed = areSourcesChanged = true;
        foreach (var placed in objects)
            if (!regions.ObjectPath(placed.ObjectId, out var path))
                ObjectsMissing++;
            else
                List(source, placed.Key, new(regionId, placed.Blocks, placed.SmallBlocks), path, placed, null);

        var forced = regions.ForceObjects.InRegion(regionId);
        for (var i = 0; i < Math.Min(forced.Count, MostForcedObjects); i++)
        {
            var row = forced[i];
            List(source, int.MinValue | (regionId & 0x7FFF) << 8 | i, new(regionId, 1ul << row.Block, 0), row.Path,
                new(-1, row.X, row.Y, row.Z, 0, row.Yaw, 0, 0, row.Region, 0, 0), row);
        }
    }

    /// <summary>The region was unloaded, or is out of sight; what no region lists any more goes.</summary>
    public void ReleaseSource(int regionId, bool near)
    {
        if (!sources.TryGetValue(regionId, out var source))
            return;
        if (near)
            source.Near = false;
        else
            source.Far = false;
        if (source.Near || source.Far)
            return;
        sources.Remove(regionId);
        foreach (var key in source.Keys)
        {
            var placement = placements[key];
            placement.Listings.RemoveAll(listing => listing.Region == regionId);
            if (placement.Listings.Count > 0)
                continue;
            placements.Remove(key);
            Destroy(placement);
            released.Add(placement);
        }
        ForgetReleased();
        areSourcesChanged = true;
    }

    /// <summary>Takes what was released off all lists at once, with the models that nobody took or waits for.</summary>
    void ForgetReleased()
    {
        if (released.Count == 0)
            return;
        foreach (var list in (ReadOnlySpan<List<Placement>>)[small, pending, waiting, ready])
            list.RemoveAll(released.Contains);
        var awaited = waiting.Select(static placement => placement.Path).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var placement in released)
            if (!awaited.Contains(placement.Path))
                regions.DropUnusedTemplate(placement.Path);
        released.Clear();
    }

    /// <summary>The keys of what a region lists.</summary>
    public IReadOnlyList<int>? KeysOf(int regionId) => sources.GetValueOrDefault(regionId)?.Keys;

    /// <summary>Makes an object now if the eye can use it; true when it did.</summary>
    public bool MakeIfWanted(int key)
    {
        if (!placements.TryGetValue(key, out var placement) || !placement.IsMissing || IsNearEye(placement) && !IsWanted(placement))
            return false;
        placement.Wanted = placement.IsDirect = true;
        placement.Leave(this);
        Make(placement);
        return placement.Instance != null;
    }

    public void Dispose()
    {
        foreach (var placement in placements.Values)
            Destroy(placement);
        placements.Clear();
        sources.Clear();
        effects.Clear();
        small.Clear();
        pending.Clear();
        waiting.Clear();
        ready.Clear();
        reads.Clear();
        modelReads.Clear();
        FarSources = 0;
        if (CameraField == this)
            CameraField = null;
        root?.Destroy();
        root = null;
    }

    /// <summary>One line for whoever looks for the cause of a slow frame.</summary>
    public string Summary() => FormattableString.Invariant(
        $"map objects: {Placements} listed, {Instances} instances, {Shown} shown, {FarSources} far regions, reach {radius} blocks ({reach} of {ranked.Count} in view), pending {pending.Count}, waiting for collision {waiting.Count} ({regions.PendingCollisions} models), worst pump {WorstPumpMs:0.00} ms (jump {WorstBurstMs:0.0} ms), tick {LastTickMs:0.000} ms");

    void List(Source source, int key, Listing listing, string path, in MapObject placed, ForceAddObject? forced)
    {
        if (!placements.TryGetValue(key, out var placement))
            placements[key] = placement = new(key, path, placed, forced)
            {
                IsRegionDrawn = forced == null && (regions.ObjectFlags(placed.ObjectId) & MapObjectView.RegionDrawnFlag) != 0,
            };
        placement.Listings.Add(listing);
        if (listing.Small != 0 && !placement.IsSmall)
        {
            placement.IsSmall = true;
            small.Add(placement);
        }
        source.Keys.Add(key);
    }

    void Make(Placement placement)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.ObjectInstance);
        if (regions.AcquireTemplate(placement.Path, out var isPending) is not { } template)
        {
            if (isPending)
                placement.Join(waiting, Place.Waiting);
            else
            {
                placement.IsFailed = true;
                ObjectsMissing++;
            }
            return;
        }
        ref readonly var placed = ref placement.Object;
        if (placement.Forced == null)
            ZyrNavigation.RegisterObject(placed.ObjectId, template);
        var instance = placement.Instance = template.Copy(Root);
        instance.Transform.SetLocal(regions.ToWorld(placed.Region, placed.X, placed.Y, placed.Z),
            Space.Turn(0, MapConstants.YawToStageDegrees(placed.Yaw), 0), Vector3.One);
        placement.IsDirect = false;
        instance.ActiveSelf = placement.Wanted;
        Instances++;
        Shown += placement.Wanted ? 1 : 0;
        ObjectsPlaced++;

        ZyrRegionBuilder.StartAnimations(instance);
        var before = effects.GetValueOrDefault(placed.Region);
        var started = before;
        ZyrRegionBuilder.StartEffects(instance, ref started, MaxEffectsPerRegion);
        if (placement.Forced is { } forced)
            Apply(forced, instance);
        if (started == before)
            return;
        placement.Effects = started - before;
        effects[placed.Region] = started;
    }

    /// <summary>Fortress objects carry nobody, and their buildings show the state of the fortress.</summary>
    static void Apply(in ForceAddObject row, SceneObject instance)
    {
        var floors = new List<ZyrNavObject>();
        instance.CollectBelow(floors, inactiveToo: true);
        floors.ForEach(static floor => floor.Owner.Destroy());
        if (row.Type == ForceAddObject.TypeStructure)
            ShowState(row, instance);
    }

    void ShowZones()
    {
        if (zonesSeen == zoneChanges)
            return;
        zonesSeen = zoneChanges;
        foreach (var placement in placements.Values)
            if (placement is { Forced: { Type: ForceAddObject.TypeStructure } row, Instance: { } instance })
                ShowState(row, instance);
    }

    static void ShowState(in ForceAddObject row, SceneObject instance)
    {
        var state = 0;
        try
        {
            state = ZoneState?.Invoke(row.Zone) ?? 0;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] state of fortress {row.Zone}: {failure.Message}");
        }
        var isShown = ForceAddObject.StructureShown(state, out var motion);
        var renderers = new List<Renderer>();
        instance.CollectBelow(renderers, inactiveToo: true);
        foreach (var renderer in renderers)
            renderer.IsEnabled = isShown;
        // What has fallen neither burns in the air nor keeps the camera away.
        var fires = new List<ZyrEffect>();
        instance.CollectBelow(fires, inactiveToo: true);
        foreach (var fire in fires)
            fire.Hidden = !isShown;
        var walls = new List<Collider>();
        instance.CollectBelow(walls, inactiveToo: true);
        foreach (var wall in walls)
            wall.IsEnabled = isShown;
        if (!isShown)
            return;
        var models = new List<ZyrModel>();
        instance.CollectBelow(models, inactiveToo: true);
        foreach (var model in models)
            model.Play(motion, ZyrModel.DefaultGroup, loop: true);
    }

    void Destroy(Placement placement)
    {
        if (placement.Instance is { } instance)
        {
            Shown -= instance.ActiveSelf ? 1 : 0;
            Instances--;
            instance.Destroy();
            placement.Instance = null;
            regions.ReleaseTemplate(placement.Path);
            if (placement.Effects > 0)
                effects[placement.Object.Region] = Math.Max(0, effects[placement.Object.Region] - placement.Effects);
        }
    }

    /// <summary>The list in which an object waits to be made.</summary>
    enum Place { None, Pending, Waiting, Ready }

    /// <param name="Blocks">Those of the listing region in which the object shows from afar, a bit each.</param>
    /// <param name="Small">Those in which it shows from near.</param>
    readonly record struct Listing(int Region, ulong Blocks, ulong Small);

    sealed class Source
    {
        public bool Near, Far, IsListed;
        public List<int> Keys { get; } = [];
    }

    sealed class Placement(int key, string path, MapObject placed, ForceAddObject? forced)
    {
        public readonly MapObject Object = placed;
        public bool IsRegionDrawn, IsSmall, IsFailed, Wanted = true;
        /// <summary>Asked for by the building of its region.</summary>
        public bool IsDirect;
        public int Effects;
        public float QueueDistance;

        public int Key { get; } = key;
        public string Path { get; } = path;
        public ForceAddObject? Forced { get; } = forced;
        public List<Listing> Listings { get; } = new(1);
        public SceneObject? Instance { get; set; }
        public Place Place { get; private set; }

        /// <summary>It could be made now.</summary>
        public bool IsMissing => Instance == null && !IsFailed && Place != Place.Waiting;

        public void Join(List<Placement> list, Place place)
        {
            if (Place == place)
                return;
            list.Add(this);
            Place = place;
        }

        public void Left() => Place = Place.None;

        public void Leave(ZyrMapObjects owner)
        {
            (Place switch
            {
                Place.Pending => owner.pending,
                Place.Waiting => owner.waiting,
                Place.Ready => owner.ready,
                _ => null,
            })?.Remove(this);
            Place = Place.None;
        }
    }
}
