using System.Collections;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>The practice land as one sees it in the game: regions come and go around a point that one moves.</summary>
public sealed class LandStage : IDisposable
{
    const int Kept = 2;

    readonly Dictionary<int, Task<RegionData?>> preparing = [];
    // Beyond the border of the land.
    readonly HashSet<int> missing = [];
    readonly float budgetMs;
    IEnumerator? building;

    /// <param name="budgetMs">Time that a frame may spend on building regions.</param>
    public LandStage(int origin, float budgetMs = 8)
    {
        this.budgetMs = budgetMs;
        Camera = new SceneObject("Camera").Add<Camera>();
        Camera.Near = 1;
        Focus = new("Focus");
        Regions = new(origin) { TerrainColliders = true, Parent = new("Land") };
        Environment = Regions.Parent.Add<ZyrEnvironment>(sky =>
        {
            (sky.Camera, sky.Focus, sky.Regions) = (Camera, Focus, Regions);
            sky.Sun = new SceneObject("Sun").Add<Light>();
        });
        Environment.Init(0);
    }

    public ZyrRegionBuilder Regions { get; }
    public ZyrEnvironment Environment { get; }
    public Camera Camera { get; }
    /// <summary>Where the player would be.</summary>
    public SceneObject Focus { get; }

    /// <summary>Everything that can be seen from here is there.</summary>
    public bool IsSettled => Regions.LoadedCount > 0 && preparing.Count == 0 && building == null && !Regions.Objects.Busy;

    /// <summary>Loads the regions around the focus and drops those far behind; once a frame.</summary>
    public void Step()
    {
        var home = Regions.ToRegion(Focus.Transform.Position, out _);
        foreach (var region in Regions.LoadedRegions.ToArray())
            if (Away(region) > Kept)
                Regions.Unload(region);
        for (var z = -1; z <= 1; z++)
            for (var x = -1; x <= 1; x++)
                if (home + z * 256 + x is var wanted && !Regions.IsLoaded(wanted) && !preparing.ContainsKey(wanted) && !missing.Contains(wanted))
                    preparing.Add(wanted, Regions.PrepareAsync(wanted));

        if (building != null)
        {
            Advance();
            return;
        }
        foreach (var (region, data) in preparing.OrderBy(each => Away(each.Key)))
            if (data.IsCompleted)
            {
                preparing.Remove(region);
                if (data.Result == null)
                    missing.Add(region);
                building = Regions.Build(data.Result, budgetMs);
                // From its first step on the region counts as loaded, and isn't prepared again.
                Advance();
                return;
            }

        void Advance()
        {
            if (!building.MoveNext())
                building = null;
        }

        int Away(int region) => Math.Max(Math.Abs(MapConstants.RegionX(region) - MapConstants.RegionX(home)),
            Math.Abs(MapConstants.RegionY(region) - MapConstants.RegionY(home)));
    }

    public void Dispose()
    {
        foreach (var data in preparing.Values)
            data.Result?.GiveBackArrays();
        Regions.Dispose();
    }
}
