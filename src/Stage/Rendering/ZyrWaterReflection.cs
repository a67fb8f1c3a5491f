using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Knows where the water lies that a reflection is drawn for.</summary>
public interface IWaterPlaneSource
{
    /// <summary>The height of the nearest water in view.</summary>
    /// <param name="isPlayerOverWater">The player's block has water, seen or not.</param>
    bool FindWaterPlane(ReadOnlySpan<Plane> frustum, out float height, out bool isPlayerOverWater);
}

/// <summary>
/// Lets water mirror the scenery: before a camera draws, a second one draws what is above the surface as seen from below
/// it. Under water it draws what lies below the surface instead.
/// </summary>
public sealed class ZyrWaterReflection : Component
{
    /// <summary>Only scenery is mirrored; water itself lies on another layer.</summary>
    public const int WorldLayer = 25;

    const string BumpPicture = @"skybox\waterbump3.ddj";
    const float LeastNear = 0.01f, LeastDepth = 0.001f;

    static readonly PropertyName ReflectionTex = "_ZyrReflectionTex", BumpTex = "_ZyrWaterBump", BumpMatrix = "_ZyrBumpMatrix",
        ReflectScale = "_ZyrReflectScale", ReflectView = "_ZyrReflectView", ReflectKeyword = "ZYR_WATER_REFLECT", UnderKeyword = "ZYR_WATER_UNDER";

    Camera camera = null!;
    Camera? mirror;
    Texture? bump;
    bool failed;
    Mode mode;

    enum Mode { Off, Reflect, Under }

    /// <summary>The player's choice.</summary>
    public static bool On { get; set; }
    public static IWaterPlaneSource? Source { get; set; }

    public static void Attach(Camera? camera)
    {
        if (camera.Lives() && !camera.Owner.Has<ZyrWaterReflection>(out _))
            camera.Owner.Add<ZyrWaterReflection>(made => made.camera = camera);
    }

    protected override void Enabled() => Cameras.Beginning += Begin;

    protected override void Disabled()
    {
        Cameras.Beginning -= Begin;
        SetMode(Mode.Off);
    }

    protected override void Destroyed()
    {
        ReleaseTarget();
        bump?.Destroy();
    }

    void Begin(Camera beginning)
    {
        if (beginning != camera)
            return;
        if (!On)
            ReleaseTarget();
        try
        {
            SetMode(On && !failed ? Refresh() : Mode.Off);
        }
        catch (Exception failure)
        {
            // Until the options are applied again.
            On = false;
            SetMode(Mode.Off);
            Log.Error("[ZyrMobile] water reflection", failure);
        }
    }

    Mode Refresh()
    {
        Span<Plane> frustum = stackalloc Plane[6];
        camera.GetPlanes(frustum);
        if (Source?.FindWaterPlane(frustum, out var height, out var isPlayerOverWater) != true || !float.IsFinite(height) || !Prepare())
            return Mode.Off;
        var isUnder = WaterReflection.IsUnderwater(camera.Transform.Position.Y, height, isPlayerOverWater);
        var next = isUnder ? Mode.Under : Mode.Reflect;
        var globals = Shader.Globals;
        Draw(height, isUnder);
        globals.Set(ReflectView, camera.View);
        var shape = camera.Projection;
        globals.Set(ReflectScale, new Vector4(
            WaterReflection.ScaleU(shape.M11), WaterReflection.ScaleV(shape.M22), height, WaterReflection.UnderAlpha / 255f));
        // Within one turn: after some days, single precision would lose the small steps of a frame.
        WaterReflection.BumpMatrix(Clock.Real % (Math.Tau / WaterReflection.BumpTurnRate), out var m00, out var m01, out var m10, out var m11);
        globals.Set(BumpMatrix, new Vector4(m00, m01, m10, m11));
        globals.Set(ReflectionTex, mirror!.Target!.Color);
        globals.Set(BumpTex, bump);
        return next;
    }

    void Draw(float height, bool isUnder)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.WaterReflection);
        var (at, forward, up) = (camera.Transform.Position, camera.Transform.Forward, camera.Transform.Up);
        if (!isUnder)
            WaterReflection.MirrorCamera(height, ref at.Y, ref forward.Y, ref up.X, ref up.Z);
        var right = Vector3.Cross(up, forward);
        var place = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, at.X, at.Y, at.Z, 1);
        (mirror!.View, mirror.ClearColor) = (Space.Inverse(place) * Matrix4x4.CreateScale(1, 1, -1), camera.ClearColor);

        // What lies beyond the surface, in the mirror's own space.
        var surface = Plane.Transform(new(0, isUnder ? -1 : 1, 0, isUnder ? height : -height), mirror.View);
        mirror.Projection = isUnder ? FarPlaneOn(camera.Projection, surface, camera.Near) : NearPlaneOn(camera.Projection, surface);
        mirror.Render();
    }

    /// <summary>Lets a projection begin at a plane that has the eye behind it.</summary>
    public static Matrix4x4 NearPlaneOn(Matrix4x4 projection, Plane plane)
    {
        var cut = new Vector4(plane.Normal, plane.D);
        // The corner of the view that lies deepest behind the plane keeps its depth.
        var corner = Vector4.Transform(new Vector4(MathF.Sign(cut.X), MathF.Sign(cut.Y), 1, 1), Space.Inverse(projection));
        return WithDepth(projection, cut * (2 / Vector4.Dot(cut, corner)) - Side(projection));
    }

    /// <summary>Lets a projection end at a plane that has the eye before it.</summary>
    public static Matrix4x4 FarPlaneOn(Matrix4x4 projection, Plane plane, float near) =>
        WithDepth(projection, Side(projection) - 2 * Math.Max(near, LeastNear) / Math.Max(plane.D, LeastDepth) * new Vector4(plane.Normal, plane.D));

    static Vector4 Side(in Matrix4x4 projection) => new(projection.M14, projection.M24, projection.M34, projection.M44);

    static Matrix4x4 WithDepth(Matrix4x4 projection, Vector4 depth)
    {
        (projection.M13, projection.M23, projection.M33, projection.M43) = (depth.X, depth.Y, depth.Z, depth.W);
        return projection;
    }

    /// <summary>Makes what the first water in view needs; false when it can't be made, also later.</summary>
    bool Prepare()
    {
        if (mirror.Lives())
            return true;
        if ((bump ??= BuildBump()) == null)
        {
            failed = true;
            return false;
        }
        var target = new RenderTarget("water reflection", WaterReflection.TargetSize, WaterReflection.TargetSize, wrap: GpuWrap.Repeat);
        mirror = new SceneObject("water reflection camera", Owner).Add<Camera>(made =>
            (made.IsEnabled, made.LayerMask, made.Target) = (false, 1u << WorldLayer, target));
        return true;
    }

    /// <summary>The slopes of the game's ripples.</summary>
    static Texture? BuildBump()
    {
        try
        {
            if (ClientFiles.ReadMap(BumpPicture) is not { } file)
                Log.Warning($"[ZyrMobile] {BumpPicture} missing: the water reflection stays off");
            else if (Ddj.Decode(file) is var picture && WaterReflection.BuildBumpMap(picture) is { } slopes)
                return Texture.From("water ripples", picture.Width, picture.Height, MemoryMarshal.AsBytes<sbyte>(slopes), GpuPixels.SignedRg8, wrap: GpuWrap.Repeat);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] waterbump3.ddj: {failure.Message}");
        }
        return null;
    }

    void SetMode(Mode next)
    {
        if (mode == next)
            return;
        mode = next;
        Shader.SetKeyword(ReflectKeyword, mode == Mode.Reflect);
        Shader.SetKeyword(UnderKeyword, mode == Mode.Under);
    }

    void ReleaseTarget()
    {
        if (mirror == null)
            return;
        if (mirror.Target is { } target)
        {
            if (Shader.Globals.GetTexture(ReflectionTex) == target.Color)
                Shader.Globals.Set(ReflectionTex, Texture.Black);
            target.Destroy();
        }
        if (mirror.Lives())
            mirror.Owner.Destroy();
        mirror = null;
    }
}
