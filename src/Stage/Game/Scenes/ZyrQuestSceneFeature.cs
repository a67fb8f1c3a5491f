/*
 * Loads a quest script by name and steps it once a tick until its runner says it is over. Play
 * makes the runner and a View; Tick takes the commands that are due, runs them, then moves camera,
 * shake, actors and overlay by the same milliseconds. The View sets the main camera in its late
 * update, from what Tick has left in the scene camera. A runner that isn't null is what marks a
 * scene as playing. Stop undoes the changes, whether the script ends, another begins or the
 * feature is detached.
 */
using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Plays the scripted scenes that the server names. Meanwhile the player looks on; he gets his hands back when the scene
/// ends, when nothing happens any more and when the line is cut.
/// </summary>
/// <param name="pets">Gives the feature that knows the player's pets and vehicles.</param>
public sealed partial class ZyrQuestSceneFeature(Func<ZyrCosFeature?> pets) : WorldFeature
{
    readonly List<QuestScriptCommand> due = new(16);
    readonly Random random = new();
    readonly QuestSceneShake shake = new();
    QuestSceneRunner? runner;
    QuestSceneCamera camera = new();
    QuestSceneOverlay? overlay;
    ZyrQuestSceneActors actors = null!;
    bool hasMusic;
    /// <summary>
    /// The game's camera rig that this scene switched off. Null means there is none to switch on
    /// again.
    /// </summary>
    ZyrCameraRig? rig;
    /// <summary>
    /// Below zero while there is nothing to put back; Stop restores only a value above 0.
    /// </summary>
    float viewDistance = -1;
    View? view;

    public bool Playing => runner != null;

    public bool Play(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return false;
        // Comes before loading, so a name that can't be loaded still ends the running scene. An
        // empty name has returned above and leaves it running.
        Stop();
        QuestScript? script = null;
        try
        {
            script = QuestScript.Load(ClientFiles.Files, name, random.Next, World.PartyNames);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] quest scene {name}: {failure.Message}");
        }
        if (script == null)
        {
            Log.Warning($"[ZyrMobile] quest scene {name}: no {QuestScript.PathOf(name)}");
            return false;
        }
        // Errors within a script are only logged; its commands play all the same.
        foreach (var issue in script.Errors)
            Log.Warning($"[ZyrMobile] quest scene {name} {issue}");
        (runner, camera) = (new(script), new());
        view = new SceneObject("Scene view").Add<View>(view => view.Place = PlaceCamera);
        Log.Info($"[ZyrMobile] quest scene {name}: {script.Commands.Count} commands");
        return true;
    }

    /// <summary>Ends the scene and puts everything back as it was.</summary>
    public void Stop()
    {
        if (runner == null)
            return;
        // Cleared before the rest: Playing turns false at once, and Tick, if a command of its own
        // led here, sees it and leaves its loop.
        runner = null;
        view?.Owner.Destroy();
        view = null;
        Centre(World.Player?.Owner);
        shake.Stop();
        camera.Release();
        actors.Clear();
        overlay?.Clear();
        ShowAgain();
        if (rig.Lives())
            rig.IsEnabled = true;
        if (hasMusic)
            ZyrAudio.Existing?.StopChannel(MusicChannels.SceneChannel);
        if (viewDistance > 0 && Scene.Current.First<ZyrEnvironment>() is { } land)
            land.ViewDistance = viewDistance;
        (rig, hasMusic, viewDistance) = (null, false, -1);
        (World.ScriptMode, World.StreamFocus) = (false, null);
    }

    public override void Tick(float deltaTime)
    {
        if (runner == null)
            return;
        // Behind the loading picture it only sets the stage: many begin where the player has just arrived.
        var ms = ZyrLoadingScreen.Current == null ? Clock.DeltaMs : runner.ClockMs == 0 ? 1 : 0;
        // While the loading picture is up, a clock at 0 gets 1 ms and after that 0, so the opening
        // commands come due and the later ones wait.
        runner.Frame(ms, due);
        foreach (var command in due)
        {
            // A command that throws is logged, and those after it still run.
            try
            {
                Run(command);
            }
            catch (Exception failure)
            {
                Log.Error($"[ZyrMobile] quest scene: {command.Name} in line {command.Line}", failure);
            }
            // The command may have ended the scene, and then nothing is left to move.
            if (runner == null)
                return;
        }
        camera.Frame(ms / 1000.0);
        shake.Frame(ms, () => random.Next(QuestScript.RandMax + 1));
        actors.Frame(ms);
        overlay?.Frame(ms);
        // The runner is told whether anything still moves or is busy, so that this counts in its
        // decision too.
        if (runner.IsOver(camera.Moves || shake.Running || overlay is { IsBusy: true } || actors.IsBusy))
            Stop();
    }

    protected override void Attached()
    {
        actors = new(World, random.Next);
        On(QuestSceneProtocol.Play, OnScene);
        Listen(() => World.TeleportStarted += LeavePlace, () => World.TeleportStarted -= LeavePlace);
    }

    protected override void Detached()
    {
        Stop();
        overlay?.Dispose();
        overlay = null;
    }

    /// <summary>What it showed is gone: until the next command for the camera, the game's own shows where he is.</summary>
    void LeavePlace()
    {
        // The rig is switched on and forgotten, so that TakeRig can take one again at the new
        // place.
        if (rig.Lives())
            rig.IsEnabled = true;
        rig = null;
        camera.Leave();
        World.StreamFocus = null;
        Centre(World.Player?.Owner);
    }

    void OnScene(Packet packet) => Play(QuestSceneProtocol.ReadName(packet));

    /// <summary>
    /// Made at first use and tried again later if there was no interface yet. Tick and Stop use the
    /// field instead, so they never make one.
    /// </summary>
    QuestSceneOverlay? Overlay => overlay ??= World.HudRoot is { } root ? QuestSceneOverlay.Above(root, World.HudScale) : null;

    void EnterScriptMode(QsStart start)
    {
        // Only the first start counts; another one during the same scene changes nothing.
        if (World.ScriptMode)
            return;
        World.ScriptMode = true;
        HideInterface();
        Overlay?.TakeTouches();
        // The double comes before HidePeople, which passes over whoever belongs to the actors.
        if (start.ClonePlayer)
            actors.CreatePlayer();
        HidePeople(start.HideUsers);
        // The game's own camera stands still, whoever moves.
        TakeRig();
        if (start.ClonePlayer)
            TakeGameView();
    }

    void TakeRig()
    {
        // Takes only a rig that is switched on, and keeps the one it already has.
        if (rig != null || Cameras.Main?.Owner.Get<ZyrCameraRig>() is not { IsEnabled: true } found)
            return;
        rig = found;
        rig.IsEnabled = false;
    }

    /// <summary>
    /// Lets the scene camera begin where the game's stood, with its degrees turned to radians. It
    /// needs the rig, so TakeRig has to come first.
    /// </summary>
    void TakeGameView()
    {
        const float radian = MathF.PI / 180;

        if (rig == null)
            return;
        var region = World.RegionOf(rig.LastFocus, out var at);
        camera.FromGame((ushort)region, at.X, at.Y, at.Z, rig.Pitch * radian, rig.Yaw * radian, 0, rig.DistanceInUse);
    }

    void PlaceCamera()
    {
        const float degree = 180 / MathF.PI;

        if (!camera.Active || Cameras.Main is not { } main)
            return;
        if (camera.Follows && actors.Double is { } figure)
        {
            // The rig's distance goes first even though the rig is switched off; without one the
            // scene camera keeps its own.
            var distance = rig?.DistanceInUse ?? camera.Distance;
            var lift = QuestSceneCamera.FollowLift(World.Player?.Height552 ?? 0, World.Player?.RidingOn != null, distance);
            var region = World.RegionOf(figure.Position + new Vector3(0, lift, 0), out var at);
            camera.Follow((ushort)region, at.X, at.Y, at.Z, distance);
        }
        var focus = World.ScenePosition(camera.Region, camera.X + shake.OffsetX, camera.Y + shake.OffsetY, camera.Z);
        var turned = Space.Turn(camera.Pitch * degree, camera.Yaw * degree, camera.Roll * degree);
        // The camera stands back from the focus along its own line of sight: unturned and with a
        // distance of 10, its Z is 10 less than that of the focus. A negative distance counts as
        // 0.
        main.Transform.SetLocal(focus - Vector3.Transform(Vector3.UnitZ, turned) * Math.Max(camera.Distance, 0), turned, Vector3.One);
        if ((camera.Region & 0x8000) == 0)
            World.StreamFocus = focus;
        view!.Transform.Position = focus;
        Centre(view.Owner);
    }

    /// <summary>Rooms, plants, far land, light and names are those around this.</summary>
    static void Centre(SceneObject? at)
    {
        // PlaceCamera calls this each frame, so the environment is looked up only when the centre
        // changes.
        if (ZyrNameplates.Viewer == at)
            return;
        ZyrNameplates.Viewer = at;
        Scene.Current.First<ZyrEnvironment>()?.Focus = at;
    }

    /// <summary>Places the camera once those whom it follows have moved.</summary>
    [UpdateOrder(late: FrameOrder.Camera)]
    sealed class View : Component
    {
        public Action Place { get; set; } = null!;

        protected override void LateUpdate() => Place();
    }
}
