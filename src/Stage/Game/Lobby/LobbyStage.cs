using System.Collections;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// The piece of the world behind the lobby's screens: a few regions that load while a screen shows, an hour of the day
/// and a place to look from. It lives as long as the lobby; what the next screen shows too stays loaded.
/// </summary>
public sealed class LobbyStage : Component
{
    public const float FieldOfView = 60;

    /// <summary>Regions by which a scene may move without all being loaded anew.</summary>
    public const int ReuseRadius = 3;
    public const int MaxRegions = 12;

    /// <summary>Only character previews are on this layer.</summary>
    const int PreviewLayer = ModelPicture.Layer;
    const int NoRegion = ZyrRegionBuilder.NoRegion, LastColumn = 255, LastRow = 127;
    const float FarthestLook = 500, BudgetMs = 10, PhoneBudgetMs = 5;

    /// <summary>Hours of the day at which the title shows, by chance.</summary>
    public static IReadOnlyList<float> Hours { get; } = [5, 14, 18, 23];

    readonly List<int> wanted = [];
    readonly HashSet<int> missing = [];
    readonly Dictionary<int, Task<RegionData?>> preparing = [];

    ZyrRegionBuilder? regions;
    ZyrEnvironment? environment;
    SceneObject focus = null!;
    IEnumerator? building;
    int buildingRegion = NoRegion;
    bool sweepDue;

    /// <summary>What screens are still making for the scene.</summary>
    int making;

    /// <summary>What the screens put into the scene stands below it.</summary>
    public SceneObject Props { get; private set; } = null!;
    public Camera Camera { get; private set; } = null!;
    public Light? Sun { get; private set; }

    /// <summary>The region whose corner is the scene's origin.</summary>
    public int Origin { get; private set; } = NoRegion;

    /// <summary>All that can come is there.</summary>
    public bool Ready => regions != null && building == null && preparing.Count == 0 && wanted.TrueForAll(IsDone);

    /// <summary>0 to 1.</summary>
    public float Progress => wanted.Count == 0 ? 1 : (float)wanted.Count(IsDone) / wanted.Count;

    public static LobbyStage Create(Camera camera)
    {
        (camera.FieldOfView, camera.Near, camera.Far) = (FieldOfView, 1, 6000);
        (camera.Clear, camera.ClearColor) = (CameraClear.Color, new(0, 0, 0, 1));
        camera.LayerMask &= ~(1u << PreviewLayer);
        return new SceneObject("Lobby stage").Add<LobbyStage>(stage =>
            (stage.Camera, stage.Props, stage.focus) = (camera, new("Props", stage.Owner), new("Focus", stage.Owner)));
    }

    /// <summary>The region itself and, row by row, those around it as far as the world reaches.</summary>
    public static List<int> Around(int region, int west, int east, int south, int north)
    {
        List<int> around = [region];
        var (x, y) = (MapConstants.RegionX(region), MapConstants.RegionY(region));
        for (var row = Math.Max(y - south, 0); row <= Math.Min(y + north, LastRow); row++)
            for (var column = Math.Max(x - west, 0); column <= Math.Min(x + east, LastColumn); column++)
                if (MapConstants.RegionId(column, row) is var each && each != region)
                    around.Add(each);
        return around;
    }

    /// <summary>Shows these regions, the first ones first; at most <see cref="MaxRegions"/>.</summary>
    /// <param name="originRegion">The scene's origin, unless the one before is near enough to go on.</param>
    public void Show(int originRegion, IReadOnlyList<int> regions, float hour, bool fadeHour)
    {
        if (this.regions != null && !IsNear(originRegion, Origin))
            DropRegions();
        if (this.regions == null)
        {
            try
            {
                this.regions = new(originRegion) { Parent = Owner };
                Origin = originRegion;
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] lobby scene: {failure.Message}");
                wanted.Clear();
                return;
            }
        }
        wanted.Clear();
        missing.Clear();
        wanted.AddRange(regions.Distinct().Take(MaxRegions));
        foreach (var loaded in this.regions.LoadedRegions.Except(wanted).ToArray())
            Unload(loaded);
        foreach (var forgotten in preparing.Keys.Except(wanted).ToArray())
            Forget(forgotten);
        foreach (var region in wanted)
            if (!this.regions.IsLoaded(region) && !preparing.ContainsKey(region))
                preparing.Add(region, this.regions.PrepareAsync(region));
        sweepDue = true;
        ShowSky(hour, fadeHour);
    }

    /// <summary>The scene's point of a place in a region.</summary>
    public Vector3 ToWorld(int regionX, int regionZ, float x, float y, float z) => Origin == NoRegion ? new(x, y, z) : new(
        (regionX - MapConstants.RegionX(Origin)) * MapConstants.RegionSize + x, y,
        (regionZ - MapConstants.RegionY(Origin)) * MapConstants.RegionSize + z);

    public Vector3 RegionOffset(int region) => ToWorld(MapConstants.RegionX(region), MapConstants.RegionY(region), 0, 0, 0);

    /// <summary>Height of the ground; null where no region is loaded.</summary>
    public float? Ground(Vector3 point) => regions?.GroundHeight(point);

    /// <summary>Looks at a point from a distance.</summary>
    /// <param name="pitch">This and the next two are radians.</param>
    public void Look(Vector3 target, float pitch, float yaw, float roll, float distance)
    {
        if (!Camera.Lives() || !float.IsFinite(pitch + yaw + roll + distance))
            return;
        var turn = Quaternion.CreateFromYawPitchRoll(yaw, pitch, roll);
        var place = target - Math.Clamp(distance, 0, FarthestLook) * Vector3.Transform(Vector3.UnitZ, turn);
        Camera.Transform.SetLocal(place, turn, Vector3.One);
        focus.Transform.Position = target;
    }

    /// <param name="values">As <see cref="LobbyCameraPath.Sample"/> gives them.</param>
    public void Look(ReadOnlySpan<float> values, Vector3 offset)
    {
        if (values is [var x, var y, var z, var pitch, var yaw, var roll, var distance, ..])
            Look(offset + new Vector3(x, y, z), pitch, yaw, roll, distance);
    }

    public void SetHour(float hour) => environment?.SetHour(OfDay(hour));
    public void FadeToHour(float hour) => environment?.FadeToHour(OfDay(hour));

    public void ClearProps()
    {
        while (Props.Children is [.., var last])
            last.Destroy();
        sweepDue = true;
    }

    /// <summary>Frees nothing before this is over: a sweep would take away what was read ahead for it.</summary>
    public async void SweepAfter(Task work)
    {
        making++;
        try
        {
            await work;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] lobby scene", failure);
        }
        making--;
    }

    public void Clear()
    {
        ClearProps();
        DropRegions();
    }

    protected override void Update()
    {
        StepBuilding();
        if (!sweepDue || making > 0 || building != null || preparing.Count > 0)
            return;
        sweepDue = false;
        ZyrGame.FreeAssets("lobby sweep");
    }

    protected override void Destroyed()
    {
        DropRegions();
        Surroundings.Fog = FogKind.Off;
    }

    void StepBuilding()
    {
        if (regions == null)
            return;
        if (building == null)
            TakePrepared();
        if (building == null)
            return;
        try
        {
            if (building.MoveNext())
                return;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] lobby region {buildingRegion}", failure);
            regions.Unload(buildingRegion);
            missing.Add(buildingRegion);
        }
        (building, buildingRegion) = (null, NoRegion);
    }

    /// <summary>Begins to build the first region that is prepared; the others wait for their turn.</summary>
    void TakePrepared()
    {
        foreach (var region in wanted)
        {
            if (!preparing.TryGetValue(region, out var task) || !task.IsCompleted)
                continue;
            preparing.Remove(region);
            if (task.IsFaulted)
                Log.Warning($"[ZyrMobile] lobby region {region}: {task.Exception.GetBaseException().Message}");
            if (!task.IsCompletedSuccessfully || task.Result is not { } data)
                missing.Add(region);
            else
                (building, buildingRegion) = (regions!.Build(data, ZyrPlatform.IsDesktop ? BudgetMs : PhoneBudgetMs), region);
            return;
        }
    }

    void ShowSky(float hour, bool fade)
    {
        if (environment == null)
        {
            Sun = new SceneObject("Sun", Owner).Add<Light>();
            environment = Owner.Add<ZyrEnvironment>(sky => (sky.Camera, sky.Sun, sky.Focus) = (Camera, Sun, focus));
            environment.Init(0);
        }
        environment.Regions = regions;
        if (fade)
            FadeToHour(hour);
        else
            SetHour(hour);
    }

    void DropRegions()
    {
        foreach (var region in preparing.Keys.ToArray())
            Forget(region);
        (building, buildingRegion) = (null, NoRegion);
        wanted.Clear();
        missing.Clear();
        environment?.Regions = null;
        regions?.Dispose();
        (regions, Origin, sweepDue) = (null, NoRegion, true);
    }

    void Unload(int region)
    {
        if (region == buildingRegion)
            (building, buildingRegion) = (null, NoRegion);
        regions!.Unload(region);
    }

    /// <summary>What is still being read comes to nobody.</summary>
    void Forget(int region)
    {
        if (preparing.Remove(region, out var task))
            task.ContinueWith(static read => read.Result?.GiveBackArrays(), TaskContinuationOptions.OnlyOnRanToCompletion);
    }

    bool IsDone(int region) => missing.Contains(region) || regions?.IsLoaded(region) == true && region != buildingRegion;

    static bool IsNear(int a, int b) => a >= 0 && b >= 0 &&
        Math.Abs(MapConstants.RegionX(a) - MapConstants.RegionX(b)) <= ReuseRadius &&
        Math.Abs(MapConstants.RegionY(a) - MapConstants.RegionY(b)) <= ReuseRadius;

    static float OfDay(float hour) => hour - 24 * MathF.Floor(hour / 24);
}
