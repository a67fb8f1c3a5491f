using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// One model in a picture, for windows. It stands far below the world, on a layer that no other camera draws, and has
/// a light of its own, so that it looks the same at any hour. Pictures don't see each other's models.
/// </summary>
/// <remarks>
/// Whoever makes one aims its <see cref="Camera"/>, and either switches that on and calls <see cref="Update"/> in each
/// frame, or takes single pictures with <see cref="Draw"/>.
/// </remarks>
public sealed class ModelPicture : IDisposable
{
    public const int Layer = 28;

    // Models are drawn at double strength, so that this is full light.
    const float LightIntensity = 0.55f;
    const int LeastSide = 16;
    const float RelayerSeconds = 1;

    // No camera here sees as far as the next place.
    const float Depth = -9000, PlaceWidth = 2000;

    static readonly List<ModelPicture?> places = [];
    static readonly List<ZyrEffect> effects = [];
    static readonly PropertyName worldLight = "_ZyrLightAmbient";

    readonly string name;
    readonly Light? sun;
    RenderTarget? target;
    SceneObject? stood;
    double relayerAt;
    bool failed;

    // What the other cameras get back.
    bool sunWasOn;
    Vector4 worldLightWas, ambientWas;
    FogKind fogWas;

    /// <param name="sun">The scene's light, which doesn't shine here.</param>
    public ModelPicture(string name, Light? sun)
    {
        (this.name, this.sun) = (name, sun);
        if (!places.Contains(null))
            places.Add(null);
        var place = places.IndexOf(null);
        places[place] = this;
        Stage = new(place * PlaceWidth, Depth, 0);

        Camera = new SceneObject(name + " camera").Add<Camera>(static camera =>
        {
            (camera.IsEnabled, camera.LayerMask, camera.Order) = (false, 1u << Layer, -1);
            (camera.Clear, camera.ClearColor) = (CameraClear.Color, default);
            (camera.FieldOfView, camera.Near, camera.Far) = (30, 0.5f, 500);
        });
        Light = new SceneObject(name + " light", Camera.Owner).Add<Light>(static light =>
            (light.IsEnabled, light.Intensity, light.Color) = (false, LightIntensity, new(1, 0.97f, 0.92f, 1)));
        Light.Transform.LocalRotation = Space.Turn(20, -25, 0);
        Cameras.Beginning += Begin;
        Cameras.Ended += End;
    }

    /// <summary>Where the model stands.</summary>
    public Vector3 Stage { get; }
    public Camera Camera { get; }

    /// <summary>Shines in this picture alone; it turns with the camera.</summary>
    public Light Light { get; }
    public Vector4 Ambient { get; set; } = new(0.36f, 0.36f, 0.4f, 1);
    public ZyrModel? Model { get; private set; }

    /// <summary>The picture; null before it has a size.</summary>
    public Texture? Texture => target.Lives() ? target.Color : null;

    /// <summary>Shows another model, which belongs to the picture from now on.</summary>
    /// <param name="group">What holds the model and others that show beside it.</param>
    public void SetModel(ZyrModel? model, SceneObject? group = null)
    {
        group ??= model?.Owner;
        if (stood.Lives() && stood != group)
            stood.Destroy();
        (Model, stood) = (model, group);
        if (model == null || group == null)
            return;
        group.Name = name;
        group.Attach(null);
        model.Animator?.OnlyWhenVisible = false;
        group.Transform.SetLocal(Stage, Quaternion.Identity, group.Transform.LocalScale);
        PutOnLayer(group);
    }

    /// <summary>Lets this picture alone show an object with all that is below it.</summary>
    public void PutOnLayer(SceneObject shown)
    {
        SetLayer(shown);
        effects.Clear();
        shown.CollectBelow(effects, inactiveToo: true);
        foreach (var effect in effects)
            effect.Camera = Camera;
        effects.Clear();
        relayerAt = Clock.UnscaledTime + RelayerSeconds;
    }

    /// <summary>Keeps what the model puts on later in the picture; once a frame while the camera runs.</summary>
    public void Update()
    {
        if (stood.Lives() && Clock.UnscaledTime >= relayerAt)
            PutOnLayer(stood);
    }

    /// <summary>Stands the camera at a point and turns it to another; both are distances from <see cref="Stage"/>.</summary>
    public void Look(Vector3 from, Vector3 at) =>
        Camera.Transform.SetLocal(Stage + from, Space.LookAlong(at - from), Vector3.One);

    /// <summary>Gives the picture a size in pixels.</summary>
    /// <returns>False when the device can't draw such a picture.</returns>
    public bool Fit(int width, int height)
    {
        if (target.Lives() && target.Width == width && target.Height == height)
            return true;
        DropTarget();
        try
        {
            Camera.Target = target = new(name, width, height);
            failed = false;
        }
        catch (NotSupportedException failure)
        {
            if (!failed)
                Log.Warning($"[ZyrMobile] {name}: {failure.Message}");
            failed = true;
        }
        return !failed;
    }

    /// <summary>Fills a control with the picture, as sharp as the screen shows it but no larger than these sides.</summary>
    /// <returns>False when there is nothing to show.</returns>
    public bool Fill(Picture shown, int mostWidth, int mostHeight)
    {
        var (size, scale) = (shown.Rect.Size, shown.Canvas?.Topmost.Scale ?? 1);
        var high = (int)Math.Clamp(MathF.Round(size.Y * scale), LeastSide, mostHeight);
        var wide = (int)Math.Clamp(MathF.Round(size.X * high / Math.Max(size.Y, 1)), LeastSide, mostWidth);
        var fits = Model.Lives() && Fit(wide, high);
        (shown.Texture, shown.IsEnabled) = (Texture, fits);
        if (!fits)
            return false;
        // A control too wide for the picture draws its columns out: the camera makes them as much narrower.
        Camera.ResetProjection();
        Camera.Projection = Matrix4x4.CreateScale(Camera.Aspect * size.Y / Math.Max(size.X, 1), 1, 1) * Camera.Projection;
        return true;
    }

    /// <summary>Nobody looks at the picture: its model no longer moves, unseen.</summary>
    public void Rest()
    {
        if (Camera.Lives())
            Camera.IsEnabled = false;
        if (Model.Lives())
            Model.Owner.ActiveSelf = false;
    }

    /// <summary>Draws one picture now.</summary>
    public void Draw()
    {
        if (target.Lives())
            Camera.Render();
    }

    public void Dispose()
    {
        Cameras.Beginning -= Begin;
        Cameras.Ended -= End;
        SetModel(null);
        Camera.Owner.Destroy();
        DropTarget();
        if (places.IndexOf(this) is >= 0 and var place)
            places[place] = null;
    }

    void DropTarget()
    {
        if (Camera.Lives())
            (Camera.IsEnabled, Camera.Target) = (false, null);
        target?.Destroy();
        target = null;
    }

    // The scene's light, by whichever hour, and its fog stay outside.
    void Begin(Camera drawn)
    {
        if (drawn != Camera)
            return;
        sunWasOn = sun is { Gone: false, IsEnabled: true };
        if (sunWasOn)
            sun!.IsEnabled = false;
        Light.IsEnabled = true;
        (worldLightWas, ambientWas, fogWas) = (Shader.Globals.GetVector(worldLight), Surroundings.Ambient, Surroundings.Fog);
        Shader.Globals.Set(worldLight, default(Vector4));
        (Surroundings.Ambient, Surroundings.Fog) = (Ambient, FogKind.Off);
    }

    void End(Camera drawn)
    {
        if (drawn != Camera)
            return;
        Light.IsEnabled = false;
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
