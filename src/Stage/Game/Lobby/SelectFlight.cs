using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The place in which the characters stand, and the camera's flights through it.</summary>
sealed class SelectFlight(LobbyContext context, LobbySelectScene scene)
{
    readonly float[] sample = new float[LobbyCameraPath.Values];

    /// <summary>The scene's place of its region.</summary>
    Vector3 offset;
    LobbyCameraPath? path;
    float flown;
    Action? arrived;

    /// <summary>Where the camera is.</summary>
    public LobbyCameraKey Current => path == null ? scene.Overview(0) : scene.Key(0, sample);

    Camera? Camera => context.Stage is { Camera.Gone: false } stage ? stage.Camera : null;

    public void ShowPlace(LobbyStage stage)
    {
        stage.ClearProps();
        stage.Show(scene.Region, LobbyStage.Around(scene.Region, 1, 1, 1, 1), context.WorldHour, fadeHour: false);
        offset = stage.RegionOffset(scene.Region);
    }

    public void Fly(IReadOnlyList<LobbyCameraKey> keys, Action? then)
    {
        (path, flown, arrived) = (new(keys, shortestYaw: true), 0, then);
        Look();
    }

    public void Step(float seconds)
    {
        if (path == null || arrived == null)
            return;
        flown += seconds;
        Look();
        if (flown < path.Duration)
            return;
        var then = arrived;
        arrived = null;
        Handlers.Run(then, "when the camera arrived");
    }

    public Vector3 PointOf(LobbyScenePlace place) => offset + new Vector3(place.X, place.Y, place.Z);

    public void Put(ZyrModel model, LobbyScenePlace place, float size) =>
        model.Transform.SetLocal(PointOf(place), Space.Turn(0, MapConstants.YawToStageDegrees(place.Yaw), 0), new(size));

    /// <summary>What lies below a point of the screen; null without a camera.</summary>
    public Ray? RayAt(Vector2 point) => Camera?.RayAt(point);

    /// <summary>Where a point of the world is on the screen, in units from the top left.</summary>
    /// <returns>False for one that isn't before the camera.</returns>
    public bool Project(Vector3 point, out Vector2 at)
    {
        const float nearest = 0.0001f, farthest = 100_000;
        at = default;
        var size = context.Canvas.Size;
        if (Camera is not { } camera || size.X < 1 || size.Y < 1)
            return false;
        var seen = camera.ToViewport(point);
        at = new(seen.X * size.X, (1 - seen.Y) * size.Y);
        return seen.Z > nearest && Math.Abs(at.X) <= farthest && Math.Abs(at.Y) <= farthest;
    }

    void Look()
    {
        path!.Sample(flown, sample);
        context.Stage?.Look(sample, offset);
    }
}
