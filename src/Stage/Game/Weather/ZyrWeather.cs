/*
 * Runs the weather around the camera in each frame. LateUpdate moves the simulation in Drops on,
 * then writes what is in view as triangles into one layer for each picture, draws the layers and
 * lays a flash over the view if one is fading. Set, SetOptions and SetFromEvent only change the
 * wanted weather, which Apply hands to Drops or holds back indoors. The static methods reach the
 * living instance through a shared field.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Rain, snow and thunder around the camera, and flashes over the whole screen.</summary>
[UpdateOrder(late: FrameOrder.Weather)]
public sealed class ZyrWeather : Component
{
    const int RainQueue = 3050, RippleQueue = 3051, SnowQueue = 3052, Snow2Queue = 3053, FlashQueue = 3060;
    const int TakePicture = 2, Multiply = 4;

    /// <summary>
    /// Ripples are drawn once, where they are; falling drops are repeated at the offsets below.
    /// </summary>
    static readonly Matrix4x4[] Here = [Matrix4x4.Identity];
    /// <summary>Each drop falls in several places.</summary>
    static readonly Matrix4x4[] Around = Array.ConvertAll(WeatherDrops.Copies, static copy => Matrix4x4.CreateTranslation(copy.X, 0, copy.Y));

    /// <summary>
    /// Set in Made and cleared in Destroyed; the static methods do nothing and return false while
    /// it is null.
    /// </summary>
    static ZyrWeather? current;

    /// <summary>
    /// The camera's view in this frame. LateUpdate fills it before anything asks IsInView.
    /// </summary>
    readonly Plane[] planes = new Plane[Frustum.Planes];
    readonly Func<float, float, float> floor;
    readonly Func<Vector3, bool> isInView;
    readonly Vector4[] flashColors = new Vector4[4];
    WeatherLayer? rain, ripples, snow, snow2;
    Mesh? flash;
    Material? flashMaterial;
    (byte Type, int Intensity) outside = (WeatherDrops.TypeClear, 0);

    /// <summary>
    /// Kept as fields because turning the methods into delegates in LateUpdate would allocate in
    /// each frame.
    /// </summary>
    public ZyrWeather() => (floor, isInView) = (FloorAt, IsInView);

    /// <summary>The server wants no thunder.</summary>
    public static bool ThunderDisabled { get; set; }

    public Camera? Camera { get; set; }
    /// <summary>The height of the water at a point; null over dry land.</summary>
    public Func<Vector3, float?>? WaterFloor { get; set; }
    /// <summary>A game master holds the weather: the server's is ignored.</summary>
    public bool Locked { get; set; }
    public WeatherDrops Drops { get; } = new((uint)System.Environment.TickCount);

    /// <summary>In a dungeon it neither rains nor snows.</summary>
    public bool Indoors
    {
        get;
        set
        {
            // Setting the same value again must not clear the drops.
            if (field == value)
                return;
            field = value;
            Drops.Clear();
            Apply();
        }
    }

    /// <summary>The weather that an event brings; false without a world.</summary>
    public static bool SetFromEvent(byte type, int intensity)
    {
        current?.SetOptions(type, intensity);
        return current != null;
    }

    /// <summary>Colours the whole screen for a moment; false without a world.</summary>
    /// <param name="up">Seconds until the colour is reached.</param>
    /// <param name="down">Seconds until it is gone again.</param>
    public static bool Flash(uint argb, float up, float down)
    {
        // The bytes are reordered to red, green, blue, alpha: 0x80FF0000 becomes 255, 0, 0, 128.
        // DrawFlash brings them down to 0..1.
        current?.Drops.Fade.Start(new(argb >> 16 & 255, argb >> 8 & 255, argb & 255, argb >> 24), up, down);
        return current != null;
    }

    /// <summary>The server's weather; an event may go before it.</summary>
    public void Set(byte type, byte intensity)
    {
        WeatherEvents.Packet(type, intensity, out var shown, out var strength);
        SetOptions(shown, strength);
    }

    public void SetOptions(byte type, int intensity)
    {
        // Remembered even indoors, so that stepping outside brings back the latest weather.
        outside = (type, intensity);
        Apply();
    }

    protected override void Made() => current = this;

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Weather);
        if (!Camera.Lives())
            return;
        // Must come before Drops.Tick, which is given the view test and may call it.
        Camera.GetPlanes(planes);
        var eye = Camera.Transform.Position;
        Drops.ThunderOff = ThunderDisabled;
        Drops.Tick(Clock.Delta, eye, floor, FixedSky.On && !Indoors, isInView);
        Owner.Get<ZyrEnvironment>()?.Weather = Drops.Type;
        // Below 0 there is no thunder in this frame; otherwise the number picks the sound.
        if (Drops.ThunderThisFrame is >= 0 and var thunder)
            ZyrAudio.Existing?.PlayFlatLive(WeatherDrops.ThunderSounds[thunder], 1);

        // Written after the tick, from this frame's positions. Drawing empties a layer, so nothing
        // carries over to the next frame.
        AddDrops(Camera.Transform);
        AddRipples();
        // A layer is null until the first drop of its kind comes into view, so dry weather makes
        // no meshes or textures.
        rain?.Draw(eye, Around);
        ripples?.Draw(eye, Here);
        snow?.Draw(eye, Around);
        snow2?.Draw(eye, Around);
        if (!Drops.Fade.Done)
            DrawFlash(Camera);
    }

    protected override void Destroyed()
    {
        // A newer instance may have taken the field already and must keep it.
        if (current == this)
            current = null;
        foreach (var layer in (ReadOnlySpan<WeatherLayer?>)[rain, ripples, snow, snow2])
            layer?.Destroy();
        flash?.Destroy();
        flashMaterial?.Destroy();
    }

    void Apply()
    {
        if (Indoors)
            Drops.Set(WeatherDrops.TypeClear, 0);
        else
            Drops.Set(outside.Type, outside.Intensity);
    }

    void AddDrops(Transform eye)
    {
        const float half = WeatherDrops.SnowSize / 2;

        var (forward, right, up) = (eye.Forward, eye.Right, eye.Up);
        // Rain stands upright and shows its side to the eye.
        var side = new Vector3(forward.Z, 0, -forward.X);
        // The side lies level and at a right angle to the view: looking along (0, 0, 1) gives (1,
        // 0, 0). Looking straight up or down leaves almost no length to normalize, so the camera's
        // right is used.
        side = side.LengthSquared() > 1e-8f ? Vector3.Normalize(side) : Vector3.Normalize(right with { Y = 0 });
        foreach (ref readonly var drop in Drops.Drops)
        {
            if (!IsInView(drop.Position))
                continue;
            if (drop.Kind == WeatherDrops.KindRain)
            {
                rain ??= Layer("Rain", @"weather\rain1.ddj", RainQueue);
                for (var i = 0; i < 3; i++)
                    rain.Add(drop.Position + WeatherDrops.RainTriangle[i].X * side + new Vector3(0, WeatherDrops.RainTriangle[i].Y, 0), WeatherDrops.RainUv[i]);
                continue;
            }
            var flakes = drop.Kind == WeatherDrops.KindSnow
                ? snow ??= Layer("Snow", @"weather\snow1.ddj", SnowQueue)
                : snow2 ??= Layer("Snow2", @"weather\snow2.ddj", Snow2Queue);
            // One corner above the centre and two below it, built from the camera's own axes, so
            // that flakes face the eye however it tilts.
            flakes.Add(drop.Position + up * half, WeatherDrops.SnowUv[0]);
            flakes.Add(drop.Position + (right - up) * half, WeatherDrops.SnowUv[1]);
            flakes.Add(drop.Position - (right + up) * half, WeatherDrops.SnowUv[2]);
        }

        // Three corners for each possible drop; Add ignores what goes beyond that room.
        static WeatherLayer Layer(string name, string picture, int queue) => new(name, picture, WeatherDrops.MaxDrops * 3, queue, TakePicture);
    }

    void AddRipples()
    {
        foreach (ref readonly var ripple in Drops.Ripples)
        {
            if (!IsInView(ripple.Position))
                continue;
            ripples ??= new("Rain ripples", @"weather\rain2.ddj", WeatherDrops.MaxRipples * WeatherDrops.RippleFan.Length, RippleQueue, Multiply);
            // Age alone decides size and alpha, so they are worked out once for the whole ripple.
            WeatherDrops.RippleLook(ripple.AgeMs, out var scale, out var alpha);
            foreach (var corner in WeatherDrops.RippleFan)
            {
                // The corner's Y becomes the world's Z, which lays the ripple flat on the water.
                var at = WeatherDrops.RippleCorners[corner] * scale;
                ripples.Add(ripple.Position + new Vector3(at.X, 0, at.Y), WeatherDrops.RippleUv[corner], alpha);
            }
        }
    }

    /// <summary>Covers the view just before the eye.</summary>
    void DrawFlash(Camera camera)
    {
        const float wider = 1.05f;

        // The square and its material are made at the first flash and kept; later frames only
        // write the colours.
        if (flash == null)
        {
            flash = new("lightning flash");
            flash.SetPositions([new(-1, -1, 0), new(1, -1, 0), new(1, 1, 0), new(-1, 1, 0)]);
            flash.SetIndices([0, 2, 1, 0, 3, 2]);
            flashMaterial = WeatherLayer.EffectMaterial("lightning flash", FlashQueue);
            // Alpha lightens, dark colours darken.
            foreach (var (name, value) in (ReadOnlySpan<(string, float)>)[("_SrcBlend", 5), ("_DstBlend", 3), ("_ZTest", 8), ("_ColorOp", 2), ("_ColorArg1", 0), ("_AlphaOp", 2), ("_AlphaArg1", 0)])
                flashMaterial.Set(name, value);
        }
        Array.Fill(flashColors, Drops.Fade.Color / 255);
        flash.SetColors(flashColors);
        // Twice the near distance, so that the near plane doesn't cut the square away, and at
        // least 0.02 for a very small Near.
        var distance = Math.Max(2 * camera.Near, 0.02f);
        // Half the view's height at that distance, a little enlarged so no edge shows. A Near of
        // 0.3 gives a distance of 0.6, and with a 60 degree field of view 0.6 * 0.577 * 1.05,
        // about 0.36. A camera with a Size uses that instead.
        var half = wider * (camera.Size > 0 ? camera.Size : distance * MathF.Tan(camera.FieldOfView / 2 / CameraStart.RadToDeg));
        var eye = camera.Transform;
        Draw.Once(flash, 0, flashMaterial!, Space.Place(eye.Position + eye.Forward * distance, eye.Rotation, new(half * camera.Aspect, half, 1)));
    }

    /// <summary>
    /// Without a delegate, or where it returns null, the answer is NoFloor.
    /// </summary>
    float FloorAt(float x, float z) => WaterFloor?.Invoke(new(x, 0, z)) ?? WeatherDrops.NoFloor;

    bool IsInView(Vector3 point)
    {
        // The planes face inwards, so one negative distance is enough to be outside; a point
        // exactly on a plane counts as seen.
        foreach (ref readonly var plane in planes.AsSpan())
            if (Plane.DotCoordinate(plane, point) < 0)
                return false;
        return true;
    }
}
