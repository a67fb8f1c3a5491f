using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Shows the character that is being created, whole or close to the face.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class LobbyModelView : Component
{
    public const float FieldOfView = 45;

    /// <summary>Pixels.</summary>
    public const int MaxTextureHeight = 1080;

    /// <summary>Length of a move to the face or back.</summary>
    public const float ZoomSeconds = 1;

    /// <summary>How far a drag turns the character, in degrees a pixel of the screen.</summary>
    public const float DragDegrees = 0.5f;

    /// <summary>Where the character stands beside the middle of the picture's stage.</summary>
    public static readonly Vector3 ModelPlace = new(3, 0.5f, 0);

    const int MaxTextureWidth = 2160;
    const float HeadWoman = 14, HeadMan = 15;

    static readonly Vector3 wholeTarget = new(0.5f, 9.8f, 0);
    // Pitch in radians, and distance.
    static readonly Vector2 wholeAngle = new(0.2f, 28.5f), faceAngle = new(0.2f, 11);

    Picture shown = null!;
    ModelPicture picture = null!;
    Light? sun;
    Vector3 fromTarget = wholeTarget, toTarget = wholeTarget;
    Vector2 fromAngle = wholeAngle, toAngle = wholeAngle;
    float zoomTime = ZoomSeconds;

    /// <summary>How far the model is turned, in degrees.</summary>
    public float Yaw { get; set; }
    public ZyrModel? Model => picture.Model;

    public Vector3 CurrentTarget => Vector3.Lerp(fromTarget, toTarget, Math.Clamp(ZoomT, 0, 1));
    public Vector2 CurrentAngle => Vector2.Lerp(fromAngle, toAngle, Math.Clamp(ZoomT, 0, 1));

    /// <summary>How far the camera's move has come, slow at first and at last.</summary>
    public float ZoomT => LobbyCameraPath.CatmullRom(0, 0, 1, 1, Math.Clamp(zoomTime / ZoomSeconds, 0, 1));

    /// <param name="sun">The scene's light, which doesn't shine here.</param>
    public static LobbyModelView Create(UiRect parent, Light? sun)
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect(parent, "GDR_CWND_CHARACTER"));
        return rect.Owner.Add<LobbyModelView>(view => view.sun = sun);
    }

    /// <summary>Shows another model, which belongs to the view from now on.</summary>
    public void SetModel(ZyrModel? model)
    {
        picture.SetModel(model);
        if (model != null)
            Place();
    }

    /// <summary>Lets this view alone draw an object with all that is below it.</summary>
    public void PutOnLayer(SceneObject shown) => picture.PutOnLayer(shown);

    /// <summary>Moves the camera to the face, or back to the whole body.</summary>
    public void Zoom(bool zoomed, float heightFactor, bool female)
    {
        (fromTarget, fromAngle) = (CurrentTarget, CurrentAngle);
        (toTarget, toAngle) = zoomed
            ? (new(2, (female ? HeadWoman : HeadMan) * heightFactor, 0), faceAngle)
            : (wholeTarget, wholeAngle);
        zoomTime = 0;
    }

    protected override void Made()
    {
        shown = Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));
        picture = new("Create screen character", sun) { Camera = { FieldOfView = FieldOfView } };
    }

    protected override void LateUpdate()
    {
        picture.Camera.IsEnabled = picture.Fill(shown, MaxTextureWidth, MaxTextureHeight);
        if (!picture.Camera.IsEnabled)
            return;
        picture.Update();
        zoomTime = Math.Min(zoomTime + Clock.UnscaledDelta, ZoomSeconds);
        Place();
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, CurrentAngle.X);
        picture.Look(CurrentTarget - CurrentAngle.Y * Vector3.Transform(Vector3.UnitZ, turn), CurrentTarget);
    }

    protected override void Disabled()
    {
        if (picture.Camera.Lives())
            picture.Camera.IsEnabled = false;
    }

    protected override void Destroyed() => picture.Dispose();

    void Place() => Model!.Transform.SetLocal(picture.Stage + ModelPlace, Space.Turn(0, -Yaw, 0), Model.Transform.LocalScale);
}
