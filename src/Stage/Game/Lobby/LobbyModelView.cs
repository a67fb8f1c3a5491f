using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// Shows one model in a rectangle, with a camera and a light of its own. It stands far below the world, on a layer that
/// no other camera draws.
/// </summary>
[UpdateOrder(late: LateOrder.Preview)]
public sealed class LobbyModelView : Component
{
    public const int Layer = 28;
    public const float FieldOfView = 45;

    /// <summary>Pixels.</summary>
    public const int MaxTextureHeight = 1080;

    /// <summary>Length of a move to the face or back.</summary>
    public const float ZoomSeconds = 1;

    public static readonly Vector3 StagePoint = new(0, -9000, 0), ModelPlace = new(3, 0.5f, 0);

    // Models are drawn at double strength, so that this is full light.
    const float LightIntensity = 0.55f;
    const int LeastTexture = 16, MaxTextureWidth = 2160;
    const float RelayerSeconds = 1, HeadWoman = 14, HeadMan = 15;

    static readonly Vector3 wholeTarget = new(0.5f, 9.8f, 0);
    // Pitch in radians, and distance.
    static readonly Vector2 wholeAngle = new(0.2f, 28.5f), faceAngle = new(0.2f, 11);
    static readonly Vector4 ambient = new(0.36f, 0.36f, 0.4f, 1);
    static readonly PropertyName worldLight = "_ZyrLightAmbient";

    Picture picture = null!;
    Camera camera = null!;
    Light light = null!;
    Light? sun;
    RenderTarget? target;
    Vector3 fromTarget = wholeTarget, toTarget = wholeTarget;
    Vector2 fromAngle = wholeAngle, toAngle = wholeAngle;
    float zoomTime = ZoomSeconds;
    double relayerAt;

    // What the other cameras get back.
    bool sunWasOn;
    Vector4 worldLightWas, ambientWas;
    FogKind fogWas;

    /// <summary>How far the model is turned, in degrees.</summary>
    public float Yaw { get; set; }
    public ZyrModel? Model { get; private set; }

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
        if (Model.Lives() && Model != model)
            Model.Owner.Destroy();
        Model = model;
        if (model == null)
            return;
        model.Owner.Name = "Create screen character";
        model.Owner.Attach(null);
        model.Animator?.OnlyWhenVisible = false;
        Place();
        PutOnLayer(model.Owner);
    }

    /// <summary>Lets this view alone draw an object with all that is below it.</summary>
    public void PutOnLayer(SceneObject shown)
    {
        SetLayer(shown);
        relayerAt = Clock.UnscaledTime + RelayerSeconds;
    }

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
        picture = Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));
        camera = new SceneObject("Create screen camera").Add<Camera>(static camera =>
        {
            (camera.IsEnabled, camera.LayerMask, camera.Order) = (false, 1u << Layer, -1);
            (camera.Clear, camera.ClearColor) = (CameraClear.Color, default);
            (camera.FieldOfView, camera.Near, camera.Far) = (FieldOfView, 0.5f, 500);
        });
        light = new SceneObject("Create screen light", camera.Owner).Add<Light>(static light =>
            (light.IsEnabled, light.Intensity, light.Color) = (false, LightIntensity, new(1, 0.97f, 0.92f, 1)));
        light.Transform.LocalRotation = Space.Turn(20, -25, 0);
        Cameras.Beginning += Begin;
        Cameras.Ended += End;
    }

    protected override void LateUpdate()
    {
        var shows = Model.Lives() && FitTarget();
        (camera.IsEnabled, picture.IsEnabled) = (shows, shows);
        if (!shows)
            return;
        if (Clock.UnscaledTime >= relayerAt)
            PutOnLayer(Model!.Owner);
        zoomTime = Math.Min(zoomTime + Clock.UnscaledDelta, ZoomSeconds);
        Place();
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, CurrentAngle.X);
        camera.Transform.SetLocal(StagePoint + CurrentTarget - CurrentAngle.Y * Vector3.Transform(Vector3.UnitZ, turn), turn, Vector3.One);
        // A wide screen draws the picture's columns out: the camera makes them as much narrower.
        var shown = ((UiRect)Transform).Size;
        camera.ResetProjection();
        camera.Projection = Matrix4x4.CreateScale(camera.Aspect * shown.Y / Math.Max(shown.X, 1), 1, 1) * camera.Projection;
    }

    protected override void Disabled()
    {
        if (camera.Lives())
            camera.IsEnabled = false;
    }

    protected override void Destroyed()
    {
        Cameras.Beginning -= Begin;
        Cameras.Ended -= End;
        SetModel(null);
        camera.Owner.Destroy();
        target?.Destroy();
    }

    void Place() => Model!.Transform.SetLocal(StagePoint + ModelPlace, Space.Turn(0, -Yaw, 0), Model.Transform.LocalScale);

    bool FitTarget()
    {
        var (size, scale) = (((UiRect)Transform).Size, picture.Canvas?.Topmost.Scale ?? 1);
        var high = (int)Math.Clamp(MathF.Round(size.Y * scale), LeastTexture, MaxTextureHeight);
        var wide = (int)Math.Clamp(MathF.Round(size.X * high / Math.Max(size.Y, 1)), LeastTexture, MaxTextureWidth);
        if (target.Lives() && target.Width == wide && target.Height == high)
            return true;
        camera.Target = null;
        camera.IsEnabled = false;
        picture.Texture = null;
        target?.Destroy();
        target = null;
        try
        {
            target = new("Create screen character", wide, high);
        }
        catch (NotSupportedException failure)
        {
            Log.Warning($"[ZyrMobile] character preview: {failure.Message}");
            return false;
        }
        (camera.Target, picture.Texture) = (target, target.Color);
        return true;
    }

    // The scene's light, by whichever hour, and its fog stay outside.
    void Begin(Camera drawn)
    {
        if (drawn != camera)
            return;
        sunWasOn = sun is { Gone: false, IsEnabled: true };
        if (sunWasOn)
            sun!.IsEnabled = false;
        light.IsEnabled = true;
        (worldLightWas, ambientWas, fogWas) = (Shader.Globals.GetVector(worldLight), Surroundings.Ambient, Surroundings.Fog);
        Shader.Globals.Set(worldLight, default(Vector4));
        (Surroundings.Ambient, Surroundings.Fog) = (ambient, FogKind.Off);
    }

    void End(Camera drawn)
    {
        if (drawn != camera)
            return;
        light.IsEnabled = false;
        if (sunWasOn && sun.Lives())
            sun.IsEnabled = true;
        Shader.Globals.Set(worldLight, worldLightWas);
        (Surroundings.Ambient, Surroundings.Fog) = (ambientWas, fogWas);
    }

    static void SetLayer(SceneObject shown)
    {
        shown.Layer = Layer;
        for (var i = 0; i < shown.Children.Count; i++)
            SetLayer(shown.Children[i]);
    }
}
