using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Where the player is: regions or a dungeon, the sky and the weather over them, and the ring on the ground.</summary>
public sealed class WorldLand : IDisposable
{
    /// <summary>Time for building regions in a frame: while nobody sees the frames, and during play.</summary>
    public const float CoveredBudgetMs = 40;
    const float PlayBudgetMs = 8, PhoneBudgetMs = 4;

    // Seconds between two sweeps, and between two answers to a shortage of memory.
    const double SweepEvery = 10, TrimEvery = 30;

    /// <summary>So many bring a sweep where the player crosses no border, too.</summary>
    const int MostNewTextures = 500;

    // Scenes in dungeons lie around this region's corner.
    static readonly int DungeonOrigin = MapConstants.RegionId(168, 97);

    // Files of the navigation.
    internal const string EventZones = RefObjectTable.TextDataDir + "eventzonedata.txt", ObjectNames = @"navmesh\objectstring.ifo";

    readonly WorldServices services;
    readonly Myself my;
    readonly RegionStream stream;
    readonly ZyrGroundReach groundReach = new();
    double sweepAt = double.PositiveInfinity, lastSweep = double.NegativeInfinity, lastTrim = double.NegativeInfinity;

    /// <param name="root">Everything of the world stands below it.</param>
    public WorldLand(SceneObject root, WorldServices services, WorldLine line, Myself my)
    {
        (Root, this.services, this.my) = (root, services, my);
        var start = my.Character.Position;
        Regions = new(start.IsDungeon ? DungeonOrigin : start.Region) { TerrainColliders = true, Parent = root };
        stream = new(Regions);
        line.On(WeatherProtocol.Weather, OnWeather);
        line.On(CelestialProtocol.Clock, packet =>
        {
            if (CelestialProtocol.TryRead(packet, withUniqueId: false, out _, out var day, out var hour, out var minute) && Sky.Lives())
                Sky.UpdateClock(day, hour, minute);
        });
        line.On(ServerClock.SyncOpcode, static packet =>
        {
            if (packet.RemainingRead() >= sizeof(uint))
                ServerClock.Shared.Sync(packet.ReadUInt32());
        });
    }

    public SceneObject Root { get; }
    public ZyrRegionBuilder Regions { get; }
    public ZyrDungeon? Dungeon { get; private set; }

    /// <summary>Sky and clock, once they are there.</summary>
    public ZyrEnvironment? Sky { get; private set; }
    public ZyrWeather? Weather { get; private set; }

    /// <summary>Shows the target, or where the player is going.</summary>
    public ZyrGroundDecal? Ring { get; private set; }

    /// <summary>The region that one goes to is ready.</summary>
    public bool HasReadAhead => stream.HasReadAhead;

    /// <summary>Regions are still being built.</summary>
    public bool Busy => stream.Busy;

    /// <summary>From 0 to 1, of these.</summary>
    public float Progress => stream.Progress;

    /// <summary>What stands on them is still being placed. What is only seen from afar may come later.</summary>
    public bool ObjectsMissing => Dungeon?.CollisionPending ?? Regions.Objects.PlacingForRegions;

    /// <summary>Turns a region's point into one of the scene; a dungeon's points are those of its scene.</summary>
    public Vector3 ToScene(int region, float x, float y, float z) => (region & Position.DungeonBit) != 0 ? new(x, y, z) : Regions.ToWorld(region, x, y, z);
    public Vector3 ToScene(Position place) => ToScene(place.Region, place.X, place.Y, place.Z);

    /// <summary>Where a walk leads.</summary>
    public Vector3 ToScene(Movement way) => ToScene(way.DestRegion, way.DestX, way.DestY, way.DestZ);

    /// <summary>The region of a point of the scene, and the point within it.</summary>
    public int PlaceOf(Vector3 scene, out Vector3 local)
    {
        local = scene;
        return my.Character.Position.IsDungeon ? my.Character.Position.Region : Regions.ToRegion(scene, out local);
    }

    /// <summary>Reads the files of a place on workers.</summary>
    public void ReadAhead(Position place)
    {
        if (!place.IsDungeon)
            stream.ReadAhead(place.Region);
    }

    /// <summary>Keeps the land around the player built, as far as this frame has time.</summary>
    /// <param name="covered">Nobody sees it: it may take longer.</param>
    /// <param name="leapt">He came here in one leap.</param>
    public void Stream(bool covered, bool leapt = false)
    {
        if (my.Character.Position.IsDungeon)
        {
            SweepIfDue();
            return;
        }
        if (my.Figure is not { Gone: false } figure)
            return;
        var home = Regions.ToRegion(services.StreamFocus ?? figure.Position, out _);
        if (home != ZyrRegionBuilder.NoRegion && (leapt || home != stream.Home))
        {
            if (stream.MoveTo(home))
                SweepSoon();
            if (leapt && !covered)
                stream.BuildNow();
        }
        Regions.Objects.Unseen = covered;
        if (!covered)
            stream.Build(ZyrPlatform.IsDesktop ? PlayBudgetMs : PhoneBudgetMs);
        else
            for (var start = Clock.Ticks; stream.Build(CoveredBudgetMs) && System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds < CoveredBudgetMs;)
            {
            }
        SweepIfDue();
    }

    /// <summary>Shows or leaves the dungeon that the player is in.</summary>
    public void SyncDungeon()
    {
        var place = my.Character.Position;
        if (Dungeon != null && !(place.IsDungeon && Dungeon.RegionId == place.Region))
        {
            Dungeon.Destroy();
            Dungeon = null;
            SweepSoon();
        }
        if (place.IsDungeon && Dungeon == null)
        {
            stream.Clear();
            SweepSoon();
            try
            {
                Dungeon = ZyrDungeon.Load(place.Region, Root);
                Log.Info($"[ZyrMobile] dungeon {place.Region & ~Position.DungeonBit}: {Dungeon.Rooms} rooms");
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] dungeon {place.Region & ~Position.DungeonBit}: {failure.Message}");
                services.Notice($"This dungeon could not be drawn ({failure.Message}).");
            }
        }
        ShowRoof();
    }

    public void ReadNavigation()
    {
        Try("eventzonedata.txt", static () => ZyrNavigation.LoadEventZones(RefObjectTable.TextLines(Read("Media", EventZones))));
        Try("objectstring.ifo", static () => ZyrNavigation.LoadObjectStrings(Read("Data", ObjectNames)));
        ZyrNavigation.EventZones.FlagWorldTeam = my.Character.PkFlag;

        static byte[] Read(string archive, string path) => ClientFiles.Files.Read(archive, path) ?? throw new FileNotFoundException("missing");

        static void Try(string file, Action load)
        {
            try
            {
                load();
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] {file}: {failure.Message}");
            }
        }
    }

    public void MakeRing()
    {
        Ring = ZyrGroundDecal.Create(Root, Regions.TerrainHeight, Regions.IcePicksAt);
        ZyrShadowDetail.TerrainHeight = Regions.TerrainHeight;
    }

    public void StartSky(Camera camera, Light sun)
    {
        Sky = Root.Add<ZyrEnvironment>(sky =>
            (sky.Focus, sky.Camera, sky.Sun, sky.Regions, sky.ViewDistance) = (my.Figure!.Owner, camera, sun, Regions, ZyrOptions.ViewDistance));
        Sky.Init(my.Character.ServerTime);
        Weather = Root.Add<ZyrWeather>(made => (made.Camera, made.WaterFloor) = (camera, Regions.WaterFloor));
        ShowRoof();
    }

    /// <summary>A tap there means the ground.</summary>
    public bool TakesGround(in RayHit hit, Camera camera) => my.Character.Position.IsDungeon
        ? ZyrGroundReach.TakesDungeon(hit, camera.Transform.Position, my.Mover)
        : groundReach.TakesField(hit, camera, Regions);

    /// <summary>The system runs out of memory: what lies behind the player goes.</summary>
    public void FreeMemory()
    {
        if (Clock.Real - lastTrim < TrimEvery)
            return;
        lastTrim = Clock.Real;
        var unloaded = stream.UnloadBeyond(RegionStream.LoadRadius);
        (sweepAt, lastSweep) = (Clock.Real, double.NegativeInfinity);
        Log.Info($"[ZyrMobile] low memory: {unloaded} far regions unloaded, the sweep asked");
    }

    public void Dispose()
    {
        ZyrShadowDetail.TerrainHeight = null;
        Dungeon?.Destroy();
        stream.Dispose();
    }

    void ShowRoof()
    {
        if (Sky.Lives())
            Sky.Dungeon = Dungeon;
        if (Weather.Lives())
            Weather.Indoors = Dungeon != null;
    }

    void OnWeather(Packet packet)
    {
        if (WeatherProtocol.TryRead(packet, out var type, out var intensity) && Weather is { Locked: false } weather)
            weather.Set(type, intensity);
    }

    void SweepSoon() => sweepAt = Clock.Real + 1;

    void SweepIfDue()
    {
        // Whoever passes by brings his clothes, and they stay.
        if (ZyrTextureCache.MadeSinceSweep > MostNewTextures)
            sweepAt = Math.Min(sweepAt, Clock.Real);
        if (Clock.Real < Math.Max(sweepAt, lastSweep + SweepEvery) || stream.Busy || Dungeon is { CollisionPending: true } or { ObjectsPending: > 0 })
            return;
        (sweepAt, lastSweep) = (double.PositiveInfinity, Clock.Real);
        Log.Info($"[ZyrMobile] assets: {ZyrAssetSweep.Run()} ({ZyrMeshCache.Count} meshes, {ZyrTextureCache.Count} textures, " +
            $"{Regions.Templates} map templates, {ZyrActors.TemplateCount} actor templates kept)");
        Regions.Objects.ForgetReads();
    }
}
