using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.World;

/// <summary>What a camera can see, as planes that have the inside on their positive side.</summary>
public static class Frustum
{
    public const int Planes = 6;

    static readonly Plane[] Last = new Plane[Planes];
    static (int Frame, Camera? Camera) lastOf;

    /// <summary>What a camera sees in this frame, worked out once for all who ask.</summary>
    public static ReadOnlySpan<Plane> Of(Camera camera)
    {
        if (lastOf != (Clock.Frame, camera))
        {
            lastOf = (Clock.Frame, camera);
            camera.GetPlanes(Last);
        }
        return Last;
    }

    /// <summary>Whether some of a box may be in view.</summary>
    public static bool Meets(ReadOnlySpan<Plane> planes, in Bounds box)
    {
        foreach (ref readonly var plane in planes)
            if (Plane.DotCoordinate(plane, box.Center) + Vector3.Dot(Vector3.Abs(plane.Normal), box.Extents) < 0)
                return false;
        return true;
    }

    /// <summary>A block of the map between two heights.</summary>
    /// <param name="corner">Its corner in the scene; the height doesn't matter.</param>
    public static Bounds Block(Vector3 corner, float low, float high)
    {
        const float half = Formats.MapObjectView.BlockSize / 2;
        return new(new(corner.X + half, (low + high) / 2, corner.Z + half), new(half, Math.Max(high - low, 0.01f) / 2, half));
    }
}
