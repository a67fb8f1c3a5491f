/*
 * Builds the cellar with one man, the game's camera rig and a sky, then drives them in one of two
 * ways. For a person the man walks the route by himself, stop after stop. When pictures are saved,
 * each step puts man and camera at the next stop and draws frames of its own until the place has
 * loaded and settled. Build has to come first, since Step uses the man, rig and host it leaves
 * behind.
 */
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>A man walks through the cellar under the village, and the game's camera follows him.</summary>
public sealed class CellarScene : PlayScene
{
    const float LongestWait = 20;

    // Down the stairs, round the lower vault and back; the camera's yaw and how far it is.
    static readonly (Vector3 At, float Yaw, float Distance)[] route =
    [
        (new(0, 80, -90), 0, 120), (new(0, 80, 60), 40, 60), (new(0, 40, 190), 0, 90), (new(-60, 0, 330), 60, 110), (new(100, 0, 460), 215, 70),
    ];

    ZyrEntity man = null!;
    ZyrCameraRig rig = null!;
    EngineHost host = null!;
    int next = 1;
    bool leaps;

    public override string Name => "cellar";
    public override string Shows => "the cellar under the village, with the game's camera: drag to look round, turn the wheel to zoom";
    /// <summary>
    /// One picture for each stop, counted from 1: frame 1 shows route[0] and frame 5 route[4].
    /// </summary>
    public override IReadOnlyList<int> Pictures => [.. Enumerable.Range(1, route.Length)];

    public override void Build(EngineHost host, PlayOptions options)
    {
        (this.host, leaps) = (host, options.Shots != null);
        PracticeModels.Open();
        var dungeon = ZyrDungeon.Load(Names.Regions.Cellar);
        dungeon.PumpRooms(now: true);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        man = new SceneObject("man").Add<ZyrEntity>();
        man.Init(0, SpawnKind.Player, null, null, null);
        man.SpawnMotion(walking: true, 0);
        man.AttachVisual(new Crowd(1).People[0]);
        (man.IsMe, man.NameHeight) = (true, 22);
        man.Teleport(route[0].At);

        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Near = 1;
        rig = camera.Owner.Add<ZyrCameraRig>();
        rig.Target = man.Owner;
        rig.EnterWorld();
        Look(0);
        new SceneObject("Sky").Add<ZyrEnvironment>(sky =>
        {
            (sky.Camera, sky.Focus, sky.Dungeon) = (camera, man.Owner, dungeon);
            sky.Sun = new SceneObject("Sun").Add<Light>();
        }).Init(0);
    }

    public override void Step(int frame)
    {
        if (!leaps)
        {
            // A new goal is set only when he stands still; the remainder leads from the last stop
            // back to the first.
            if (!man.IsMoving)
                man.MoveTo(route[next = (next + 1) % route.Length].At);
            return;
        }
        if (frame > route.Length)
            return;
        man.Teleport(route[frame - 1].At);
        Look(frame - 1);
        // Passes no time, but lets the world notice the new place before its pending objects are
        // counted.
        host.Frame(0);
        // Waits by the real clock, because these frames do not move the game's time; after 20
        // seconds the picture is taken with what is there.
        for (var until = Clock.Real + LongestWait; ZyrDungeon.Current!.ObjectsPending > 0 && Clock.Real < until;)
            host.Frame(0);
        // Thirty steps of 0.05 are 1.5 seconds of game time for movement to settle.
        for (var i = 0; i < 30; i++)
            host.Frame(0.05f);
    }

    void Look(int stop) => (rig.Yaw, rig.Distance) = (route[stop].Yaw, route[stop].Distance);
}
