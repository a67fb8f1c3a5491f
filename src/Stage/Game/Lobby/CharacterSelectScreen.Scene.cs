/*
 * Builds the scene behind the windows and moves the camera through it. BuildScene shows the region
 * and starts BuildProps, which loads the props and sets them up over several frames. Fly starts a
 * camera path, StepFlight advances it by the time passed, and the action given to Fly runs on
 * arrival, which is how the screen's mode moves on. ProjectToUi turns places in the scene into
 * places for the windows.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// The place behind the windows: its things, and the camera's flights through it.
public sealed partial class CharacterSelectScreen
{
    /// <summary>
    /// Look writes the camera's last state here and Current reads it, so it holds nothing useful
    /// before the first Fly.
    /// </summary>
    readonly float[] sample = new float[LobbyCameraPath.Values];

    /// <summary>The scene's place of its region.</summary>
    Vector3 offset;
    LobbyCameraPath? path;
    float flown, stageWait;
    Action? arrived;
    bool waitsForStage = true;
    ZyrModel? idolEurope, idolChina, lizard;

    Camera? Camera => context.Stage is { Camera.Gone: false } stage ? stage.Camera : null;

    void BuildScene()
    {
        if (context.Stage is not { } stage)
            return;
        stage.ClearProps();
        stage.Show(scene.Region, LobbyStage.Around(scene.Region, 1, 1, 1, 1), context.WorldHour, fadeHour: false);
        // PutAt adds this offset to each prop's place, so it has to be known before BuildProps
        // starts.
        offset = stage.RegionOffset(scene.Region);
        stage.SweepAfter(BuildProps(stage));
    }

    /// <summary>Builds the things for the choice of a race, one a frame; the characters are seen first.</summary>
    async Task BuildProps(LobbyStage stage)
    {
        const string Box = @"res\interface\box.bsr", Europe = @"res\interface\interface_idol_europe.bsr",
            China = @"res\interface\interface_idol_china.bsr", Lizard = @"res\interface\interface_lizard.bsr";
        var files = ClientFiles.Files;
        await ZyrLoads.Run("lobby props", () =>
        {
            foreach (var resource in (ReadOnlySpan<string>)[Box, Europe, China, Lizard])
                ZyrResources.Prefetch(resource, files);
        });
        foreach (var (resource, place) in new[] { (Box, scene.Box), (Europe, scene.IdolEurope), (China, scene.IdolChina), (Lizard, scene.Lizard) })
        {
            // Each wait may outlast the screen, so Gone is tested before anything more is built.
            if (Gone)
                return;
            var prop = Prop(stage, resource, place);
            if (resource == Europe)
                idolEurope = prop;
            else if (resource == China)
                idolChina = prop;
            else if (resource == Lizard)
                lizard = prop;
            await MainThread.NextFrame();
        }
        if (Gone)
            return;
        // The standing loop starts first, so a lizard without an arrival clip still moves. The
        // camera may have reached the region during the loading, hence the mode decides whether it
        // shows.
        lizard?.Play(ZyrAnimationType.Stand, ZyrModel.DefaultGroup, loop: true);
        ShowLizard(mode == Mode.Region);
        PlaceIdolCards();
    }

    /// <summary>
    /// A prop that can't be built gives null and a warning, and the others are still built; users
    /// of the idols and the lizard therefore test them with Lives.
    /// </summary>
    ZyrModel? Prop(LobbyStage stage, string resource, LobbyScenePlace place)
    {
        try
        {
            var prop = ZyrModelBuilder.BuildResource(resource);
            prop.Owner.Attach(stage.Props);
            PutAt(prop, place, 1);
            return prop;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {resource}: {failure.Message}");
            return null;
        }
    }

    void PutAt(ZyrModel model, LobbyScenePlace place, float size) => model.Transform.SetLocal(
        offset + new Vector3(place.X, place.Y, place.Z), Space.Turn(0, MapConstants.YawToStageDegrees(place.Yaw), 0), new(size));

    /// <summary>
    /// Starts at time 0 and drops the arrival action of a flight still under way. With a null
    /// action only the first moment is shown, since StepFlight doesn't advance such a path.
    /// </summary>
    void Fly(IReadOnlyList<LobbyCameraKey> keys, Action? then)
    {
        (path, flown, arrived) = (new(keys, shortestYaw: true), 0, then);
        Look();
    }

    void StepFlight(float seconds)
    {
        if (waitsForStage)
        {
            // Until the stage is ready, or MaxStageWait has passed, the flight stands still behind
            // the cover; with no stage at all it goes on at once.
            stageWait += seconds;
            if (context.Stage is { Ready: false } && stageWait <= MaxStageWait)
                return;
            waitsForStage = false;
            LobbyFader.Of(Control(Cover))?.FadeFromTo(LobbyFader.Shade, 0, LobbyFader.UsualSeconds, 0);
        }
        if (path == null || arrived == null)
            return;
        flown += seconds;
        Look();
        if (flown < path.Duration)
            return;
        var then = arrived;
        // Cleared before the action runs, because the action may call Fly and set the next one,
        // which clearing afterwards would lose.
        arrived = null;
        KitEvents.Run(then, "when the camera arrived");
    }

    void Look()
    {
        path!.Sample(flown, sample);
        context.Stage?.Look(sample, offset);
    }

    /// <summary>
    /// A flight that begins with this key starts where the camera is now, without a jump.
    /// </summary>
    LobbyCameraKey Current => path == null ? scene.Overview(0) : scene.Key(0, sample);

    void LookOverview() => Fly([scene.Overview(0)], null);

    void OnSceneTapped(Vector2 point)
    {
        if (busy || entering || warningOpen || renameOpen || noticeOpen)
            return;
        if (mode == Mode.Region)
            PickIdol(point);
        else if (mode == Mode.Overview)
            PickCharacter(point);
    }

    /// <summary>Where a point of the world is on the screen, in units from the top left.</summary>
    /// <returns>False for one that isn't before the camera.</returns>
    bool ProjectToUi(Vector3 point, out Vector2 at)
    {
        const float Nearest = 0.0001f, Farthest = 100_000;
        at = default;
        var size = context.Canvas.Size;
        if (Camera is not { } camera || size.X < 1 || size.Y < 1)
            return false;
        var seen = camera.ToViewport(point);
        // The viewport counts y from the bottom, the windows from the top: 0.5, 0.25 on a canvas
        // of 1280 by 720 becomes 640, 540.
        at = new(seen.X * size.X, (1 - seen.Y) * size.Y);
        // Points near the camera's plane can give huge values; the limit also keeps the callers'
        // casts to int in range.
        return seen.Z > Nearest && Math.Abs(at.X) <= Farthest && Math.Abs(at.Y) <= Farthest;
    }
}
