using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Keeps the camera on the player's side of walls and ground.</summary>
partial class ZyrCameraRig
{
    // All but previews, and boxes that only taps find.
    const uint RayMask = ~(1u << ModelPicture.Layer | 1u << ZyrEntity.PickLayer);

    // What the camera sees begins in a small window before it, which must not cut into a wall either. Its corners are
    // looked at this much farther out.
    const float WindowMargin = 1.5f;
    const int WindowCorners = 4, MostSteps = 12;

    static readonly Collider[] touched = new Collider[16];

    /// <summary>How far the camera can go from a point; null when nothing is in its way.</summary>
    float? Obstacle(Vector3 look, Quaternion turned, float distance)
    {
        var back = Vector3.Transform(-Vector3.UnitZ, turned);
        var free = distance;
        if (EyeRay(look, look + back * distance, out var hit))
            free = Math.Clamp(CameraDistance.AtHit(Vector3.Distance(look, hit)), 0, distance);
        if (Owner.Get<Camera>() is not { } camera)
            return free < distance ? free : null;

        var half = MathF.Tan(camera.FieldOfView / 2 / CameraStart.RadToDeg) * camera.Near;
        var (right, up) = (Vector3.Transform(Vector3.UnitX, turned) * half * camera.Aspect, Vector3.Transform(Vector3.UnitY, turned) * half);
        var reach = new Vector3((right + up).Length());
        // Nearer by, the window's corners are seen in other directions: they are looked at again.
        for (var step = 0; step < MostSteps && free > 0; step++)
        {
            var window = look + back * (free - camera.Near);
            var share = 1f;
            for (var corner = 0; corner < WindowCorners; corner++)
            {
                var at = window + ((corner & 1) == 0 ? -right : right) * WindowMargin + ((corner & 2) == 0 ? -up : up) * WindowMargin;
                if (EyeRay(look, at, out hit))
                    share = Math.Min(share, Vector3.Distance(look, hit) / Vector3.Distance(look, at));
            }
            // Beams and ledges can stick into it between the corners.
            if (share == 1 && !IsTouched(new(window, reach)))
                break;
            free *= Math.Min(share, 0.95f);
        }
        return free < distance ? free : null;
    }

    static bool IsTouched(in Bounds window)
    {
        var found = false;
        foreach (ref var collider in touched.AsSpan(0, Physics.Overlap(window, RayMask, touched)))
        {
            found |= ZyrMapObjects.StopsCamera(collider.Owner);
            collider = null!;
        }
        return found;
    }

    static bool EyeRay(Vector3 start, Vector3 end, out Vector3 point)
    {
        const float shortest = 0.0001f;

        if (ZyrMapObjects.CameraField is { } land)
            return land.CameraRay(start, end, out point);
        point = end;
        var length = Vector3.Distance(start, end);
        if (!(length > shortest) || !Physics.Cast(new(start, (end - start) / length), length, RayMask, out var hit, backFaces: true))
            return false;
        point = hit.Point;
        return true;
    }
}
