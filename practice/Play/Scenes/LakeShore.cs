/*
 * Puts a crowd of people on a lake shore under a fixed camera at hour 7, so that glow, reflection,
 * flare, shadows and brightness have something to work on. The constructor builds the land,
 * attaches the camera effects, wraps the crowd's models in entities and runs one Step; the owner
 * then calls Step once a frame. The switches in Passes are static and change global options, so
 * they need no instance and outlast the one that was on view.
 */
using ZyrMobile.Data;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Dawn over the practice land's lake, and people on its shore: one view with work for every display pass.</summary>
public sealed class LakeShore
{
    static readonly Vector3 eye = new(2318, 27, 1030), lookedAt = new(2700, -12, 1010);

    readonly ZyrOptionRuntime runtime;

    public LakeShore(int people = 9)
    {
        Land = new(Names.Regions.Village);
        ZyrGlow.Attach(Land.Camera);
        ZyrWaterReflection.Attach(Land.Camera);
        // This hook is static, so the shore built last is the one that supplies the heights.
        ZyrShadowDetail.TerrainHeight = Land.Regions.TerrainHeight;
        runtime = new SceneObject("Option runtime").Add<ZyrOptionRuntime>();
        foreach (var (i, model) in new Crowd(people).People.Index())
        {
            var entity = new SceneObject("bather").Add<ZyrEntity>();
            entity.Init((uint)i + 1, SpawnKind.Player, null, null, null);
            entity.BcRadius = 5;
            entity.AttachVisual(model);
            People.Add(entity);
            runtime.OnSpawned(entity);
        }
        Step();
    }

    /// <summary>What can be switched, by name.</summary>
    public static IReadOnlyList<(string Name, Action<bool> Switch)> Passes { get; } =
    [
        ("glow", static on => ZyrGlow.On = on),
        ("reflection", static on => ZyrWaterReflection.On = on),
        ("flare", static on => ZyrOptions.LensFlare = on),
        ("circles", static on => ZyrOptions.Shadow = on ? OptionSet.ShadowCircle : OptionSet.ShadowNone),
        ("shadows", static on => ZyrOptions.Shadow = on ? OptionSet.ShadowDetail : OptionSet.ShadowNone),
        ("brightness", static on => ZyrBrightness.Apply(on ? OptionSet.DefaultBrightness + 1 : OptionSet.DefaultBrightness)),
    ];

    public LandStage Land { get; }
    public List<ZyrEntity> People { get; } = [];

    public static void SwitchAll(bool on)
    {
        // Runs in the order of the list, which matters because "circles" and "shadows" write the
        // same option: after SwitchAll(true) the later one holds, ShadowDetail.
        foreach (var (_, change) in Passes)
            change(on);
    }

    /// <summary>Once a frame.</summary>
    public void Step()
    {
        var at = Above(eye);
        Land.Focus.Transform.Position = at;
        // Only X and Z of the looked-at place count; its Y becomes the eye's height minus 12, so
        // the tilt doesn't change with the ground over there.
        Land.Camera.Transform.SetLocal(at, Space.LookAlong(Above(lookedAt) with { Y = at.Y + lookedAt.Y } - at), Vector3.One);
        Land.Environment.SetHour(7);
        Land.Step();
        runtime.Bind(Land.Camera, null, 1);
        // Each row has nine people, 9 apart in Z and scattered in X by i * 37 % 60; each further
        // row shifts by 13. Person 10 gets X 2376 + 10 + 13 = 2399 and Z 990 + 9 = 999. This runs
        // again each frame because the ground may load later.
        for (var i = 0; i < People.Count; i++)
            People[i].Transform.Position = Above(new(2376 + i * 37 % 60 + i / 9 * 13, 0, 990 + i % 9 * 9));
    }

    /// <summary>
    /// Takes Y as a height above the ground; where no ground height is known, the ground counts as
    /// 0.
    /// </summary>
    Vector3 Above(Vector3 place) => place with { Y = (Land.Regions.GroundHeight(place) ?? 0) + place.Y };
}
