using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

public enum CameraClear { Nothing, Depth, Color }

/// <summary>
/// Looks along its object's forward axis. In camera space that is −z, and clip depth runs from −1 to 1.
/// Screen points are pixels from the bottom left.
/// </summary>
public sealed class Camera : Component
{
    Matrix4x4? view, projection;

    /// <summary>Low ones draw first, ties by age.</summary>
    public int Order { get; set; }

    /// <summary>Bit n draws layer n.</summary>
    public uint LayerMask { get; set; } = uint.MaxValue;

    public CameraClear Clear { get; set; } = CameraClear.Color;
    public Vector4 ClearColor { get; set; } = new(0, 0, 0, 1);

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000;

    /// <summary>Degrees from the bottom to the top of the picture.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Half the height that the picture shows, for a view without perspective; 0 for one with.</summary>
    public float Size { get; set; }

    /// <summary>What it draws into; null is the window.</summary>
    public RenderTarget? Target { get; set; }

    public int PixelWidth => Target?.Width ?? Cameras.Screen.Width;
    public int PixelHeight => Target?.Height ?? Cameras.Screen.Height;
    public float Aspect => (float)PixelWidth / PixelHeight;

    /// <summary>From the world to the camera's own space. Setting it lets go of the object's place.</summary>
    public Matrix4x4 View
    {
        get => view ?? Space.Inverse(Space.Place(Transform.Position, Transform.Rotation, Vector3.One)) * Matrix4x4.CreateScale(1, 1, -1);
        set => view = value;
    }

    /// <summary>Setting it lets go of field of view, size, near and far until <see cref="ResetProjection"/>.</summary>
    public Matrix4x4 Projection
    {
        get => projection ?? (Size > 0 ? Flat(Size * Aspect, Size, Near, Far) : Perspective(FieldOfView, Aspect, Near, Far));
        set => projection = value;
    }

    /// <summary>Where it looks from.</summary>
    public Vector3 Eye => view is { } set ? Space.Inverse(set).Translation : Transform.Position;

    public void ResetProjection() => projection = null;

    /// <summary>Left, right, bottom, top, near and far; a point inside has a positive distance to each.</summary>
    public void GetPlanes(Span<Plane> planes)
    {
        var m = View * Projection;
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        planes[0] = Plane.Normalize(new(w + x));
        planes[1] = Plane.Normalize(new(w - x));
        planes[2] = Plane.Normalize(new(w + y));
        planes[3] = Plane.Normalize(new(w - y));
        planes[4] = Plane.Normalize(new(w + z));
        planes[5] = Plane.Normalize(new(w - z));
    }

    /// <summary>The ray into the world through a screen point.</summary>
    public Ray RayAt(Vector2 screenPoint)
    {
        // Reckoned from the eye, as in view.glsl.
        var back = Space.Inverse(View with { Translation = default } * Projection);
        var x = screenPoint.X / PixelWidth * 2 - 1;
        var y = screenPoint.Y / PixelHeight * 2 - 1;
        var near = FromClip(new(x, y, -1, 1), back);
        return new(Eye + near, Space.Direction(FromClip(new(x, y, 1, 1), back) - near));
    }

    /// <summary>Pixels from the bottom left, and the distance in front of the camera.</summary>
    public Vector3 ToScreen(Vector3 point)
    {
        var seen = ToViewport(point);
        return new(seen.X * PixelWidth, seen.Y * PixelHeight, seen.Z);
    }

    /// <summary>0 to 1 from the left and the bottom, and the distance in front of the camera.</summary>
    public Vector3 ToViewport(Vector3 point) => Sight.Of(point);

    /// <summary>How it looks now, for whoever asks about many points.</summary>
    public Viewport Sight => new(View, Eye, Projection);

    /// <summary>The world point that appears there, at a distance in front of the camera.</summary>
    public Vector3 FromViewport(Vector3 viewport)
    {
        var shape = Projection;
        var depth = Vector4.Transform(new Vector4(0, 0, -viewport.Z, 1), shape);
        var w = depth.W == 0 ? 1 : depth.W;
        var own = Vector4.Transform(new Vector4((viewport.X * 2 - 1) * w, (viewport.Y * 2 - 1) * w, depth.Z, w), Space.Inverse(shape));
        return Vector3.Transform(new Vector3(own.X, own.Y, own.Z) / own.W, Space.Inverse(View));
    }

    /// <summary>Draws now, whether it is enabled or not; for pictures on request.</summary>
    public void Render() => Cameras.Render(this);

    /// <summary>Adds a pass to the picture that is beginning; call it in the begin event.</summary>
    public void Add(CameraPass pass)
    {
        var at = Passes.FindIndex(other => (other.Stage, other.Order).CompareTo((pass.Stage, pass.Order)) > 0);
        Passes.Insert(at < 0 ? Passes.Count : at, pass);
    }

    /// <summary>What goes into the running picture, in order.</summary>
    internal List<CameraPass> Passes { get; } = [];

    protected override void Enabled() => Cameras.Join(this);
    protected override void Disabled() => Cameras.Leave(this);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (Camera)source;
        (Order, LayerMask, Clear, ClearColor) = (other.Order, other.LayerMask, other.Clear, other.ClearColor);
        (Near, Far, FieldOfView, Size, Target) = (other.Near, other.Far, other.FieldOfView, other.Size, other.Target);
        (view, projection) = (other.view, other.projection);
    }

    static Vector3 FromClip(Vector4 clip, in Matrix4x4 back)
    {
        var point = Vector4.Transform(clip, back);
        return new Vector3(point.X, point.Y, point.Z) / point.W;
    }

    static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var high = 1 / MathF.Tan(fieldOfView * MathF.PI / 360);
        return new(
            high / aspect, 0, 0, 0,
            0, high, 0, 0,
            0, 0, (far + near) / (near - far), -1,
            0, 0, 2 * far * near / (near - far), 0);
    }

    static Matrix4x4 Flat(float halfWidth, float halfHeight, float near, float far) => new(
        1 / halfWidth, 0, 0, 0,
        0, 1 / halfHeight, 0, 0,
        0, 0, 2 / (near - far), 0,
        0, 0, (far + near) / (near - far), 1);
}
