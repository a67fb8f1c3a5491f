using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The camera in the world: it circles the player's character, zooms, keeps out of walls, and tells taps. Points are
/// pixels of the screen from the bottom left. A scene takes the camera by switching this off.
/// </summary>
[UpdateOrder(late: FrameOrder.Camera)]
public sealed partial class ZyrCameraRig : Component
{
    /// <summary>The steepest pitch in radians.</summary>
    public const float MaxPitchRadians = CameraTurn.MaxPitch;

    const float MaxPitch = MaxPitchRadians * CameraStart.RadToDeg;
    const int Opaque = 255;

    /// <summary>One a millisecond, so that a turn takes as long on every computer.</summary>
    const int TurnStepsPerSecond = 1000;

    readonly CameraFade fade = new();
    readonly CameraTurn turn = new();
    readonly CameraShake shake = new();
    readonly SeeThroughBody body = new(), mount = new();

    SceneObject? followed;
    ZyrEntity? entity;

    // What the player chose is Distance; looking up from below brings the camera nearer, and so does an obstacle.
    float inUse = -1, wantedSeen = -1, farKept;

    /// <summary>Zooms out to 5500 units, whatever <see cref="MaxDistance"/> says.</summary>
    public static bool InfiniteZoom { get; set; }

    /// <summary>Whom it follows; without anybody it stands still.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The point that it looks at.</summary>
    public Vector3 LastFocus { get; private set; }

    /// <summary>Degrees; 0 looks along +z.</summary>
    public float Yaw { get; set; } = CameraStart.YawDegrees;
    /// <summary>Degrees; positive looks down.</summary>
    public float Pitch { get; set; } = CameraStart.PitchDegrees;

    /// <summary>How far the player wants it to be.</summary>
    public float Distance { get; set; } = CameraStart.Distance;
    public float MinDistance { get; set; } = CameraDistance.ZoomNearest;
    public float MaxDistance { get; set; } = CameraDistance.ZoomFarthest;

    /// <summary>The player walks towards the camera. A view that stays behind him waits meanwhile: it would turn him round for ever.</summary>
    public bool IsFaced { get; set; }

    /// <summary>How far it would be without an obstacle.</summary>
    public float DistanceInUse => inUse > 0 ? inUse : Distance;

    float PitchRadians => Pitch / CameraStart.RadToDeg;

    /// <summary>The yaw that looks where the body does, which looks back along its own axis.</summary>
    float YawOfBody
    {
        get
        {
            var ahead = -Target!.Transform.Forward;
            return MathF.Atan2(ahead.X, ahead.Z) * CameraStart.RadToDeg + (Target.Get<ZyrYawEase>()?.Behind ?? 0);
        }
    }

    /// <summary>Looks as at the beginning.</summary>
    public void EnterWorld()
    {
        (Yaw, Pitch) = (CameraStart.YawDegrees, CameraStart.PitchDegrees);
        SetZoom(CameraStart.Distance);
        turn.Stop();
        shake.Stop();
        Owner.Get<Camera>()?.FieldOfView = CameraStart.FieldOfViewDegrees;
    }

    /// <param name="stepMs">Time between two shakes.</param>
    public void Shake(float amplitude, int lengthMs, int stepMs) =>
        shake.Start((int)Math.Min(amplitude, CameraShake.MaxAmplitude), lengthMs, stepMs, Clock.Time);

    /// <summary>Turns smoothly to look there.</summary>
    public void TurnToward(Vector3 point)
    {
        if (!Target.Lives())
            return;
        var from = Target.Transform.Position;
        Yaw = CameraStart.RadToDeg * turn.Start(
            Yaw / CameraStart.RadToDeg, PitchRadians, CameraTurn.YawTo(from.X, from.Z, point.X, point.Z), CameraTurn.TargetPitch, TurnStepsPerSecond);
    }

    /// <param name="delta">Units of the wheel, 120 a notch; positive comes nearer.</param>
    public void Wheel(float delta) => SetZoom(CameraDistance.Wheel(DistanceInUse, delta, restore: true, InfiniteZoom));

    public void SetZoom(float distance)
    {
        Distance = inUse = wantedSeen = distance;
        farKept = distance > MaxDistance ? distance : 0;
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Camera);
        var before = Yaw;
        HandleInput();
        if (!Target.Lives())
            return;
        if (Target != followed)
            Follow(Target);
        StepTurn();
        if (ZyrOptions.CameraView == OptionSet.CameraThirdPerson)
        {
            // Nothing but his body turns this view.
            Yaw = before;
            var most = CameraTurn.BehindDegreesPerSecond * Clock.Delta;
            if (!IsFaced)
                Yaw += Math.Clamp(MathF.IEEERemainder(YawOfBody - Yaw, 360), -most, most);
        }
        Pitch = Math.Clamp(Pitch, -MaxPitch, MaxPitch);
        ChooseDistance();
        Place();
    }

    // What was pressed before a scene is no tap after it.
    protected override void Disabled() => ForgetPointers();

    protected override void Destroyed() => ShowFollowed();

    void Follow(SceneObject target)
    {
        (followed, entity) = (target, target.Get<ZyrEntity>());
        fade.Reset();
        turn.Stop();
        ShowFollowed();
    }

    void StepTurn()
    {
        if (turn.Running)
        {
            var (yaw, pitch) = (Yaw / CameraStart.RadToDeg, PitchRadians);
            for (var step = 0; step < Clock.DeltaMs; step++)
                turn.Step(ref yaw, ref pitch);
            (Yaw, Pitch) = (yaw * CameraStart.RadToDeg, pitch * CameraStart.RadToDeg);
            if (!CameraFade.Hides(pitch))
                fade.Set(hidden: false);
        }
        fade.Step(Clock.Delta);
    }

    void ChooseDistance()
    {
        var farthest = Math.Max(MaxDistance, InfiniteZoom ? CameraDistance.InfiniteFarthest : farKept);
        Distance = Math.Clamp(float.IsFinite(Distance) ? Distance : CameraDistance.Start, MinDistance, farthest);
        if (Distance != wantedSeen)
            wantedSeen = inUse = Distance;
        inUse = CameraDistance.InUse(inUse, Distance, PitchRadians, restore: true);
    }

    void Place()
    {
        LastFocus = LookPoint(inUse) + shake.At(Clock.Time);
        var turned = Space.Turn(Pitch, Yaw, 0);
        var distance = Obstacle(LastFocus, turned, inUse) ?? inUse;
        Transform.SetLocal(LastFocus - Vector3.Transform(Vector3.UnitZ, turned) * distance, turned, Vector3.One);
        DrawFollowed(distance);
    }

    /// <param name="distance">
    /// From near one looks at his face, from afar a little higher. An obstacle doesn't count here: the view would jump at its edges.
    /// </param>
    Vector3 LookPoint(float distance)
    {
        var (at, lift) = (Target!.Transform.Position, CameraLift.Base);
        if (entity is { Gone: false, Height552: > 0 and var height })
            if (entity.RidingOn is { Height552: > 0 } ridden)
                (at, lift) = (ridden.Position, CameraLift.VehicleBase(ridden.Height552) + CameraLift.Lift(height, riding: true, distance));
            else
                lift = CameraLift.Lift(height, riding: false, distance);
        return at + new Vector3(0, lift, 0);
    }

    void DrawFollowed(float distance)
    {
        var alpha = Math.Min(fade.Drawn ?? Opaque, (int)(CameraFade.NearShare(distance) * Opaque));
        body.Fade(entity, alpha);
        mount.Fade(entity is { Gone: false } ? entity.RidingOn : null, alpha);
    }

    void ShowFollowed()
    {
        body.ShowAgain();
        mount.ShowAgain();
    }
}
