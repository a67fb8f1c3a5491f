using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// Space as the ray sees it: it runs along z from the origin, one length of its direction to a unit. A corner
/// lands at the same place for all triangles that share it, so no ray slips between two of them.
/// </summary>
readonly struct RayView
{
    readonly Vector3 origin, x, y, z;

    public RayView(Vector3 origin, Vector3 direction)
    {
        this.origin = origin;
        var along = Vector3.Normalize(direction);
        var side = Math.Abs(along.X) < 0.6f ? Vector3.UnitX : Vector3.UnitY;
        var right = Vector3.Normalize(Vector3.Cross(along, side));
        var up = Vector3.Cross(along, right);
        var depth = along / direction.Length();
        (x, y, z) = (new(right.X, up.X, depth.X), new(right.Y, up.Y, depth.Y), new(right.Z, up.Z, depth.Z));
    }

    public bool Meet(ReadOnlySpan<Vector3> triangle, ref float far, bool backFaces)
    {
        var (a, b, c) = (See(triangle[0]), See(triangle[1]), See(triangle[2]));
        // Twice the areas between the ray and each edge; negative for a triangle that faces it.
        var (u, v, w) = (b.X * c.Y - b.Y * c.X, c.X * a.Y - c.Y * a.X, a.X * b.Y - a.Y * b.X);
        if (!(u <= 0 && v <= 0 && w <= 0) && !(backFaces && u >= 0 && v >= 0 && w >= 0))
            return false;
        var area = u + v + w;
        if (area == 0)
            return false;
        var distance = (u * a.Z + v * b.Z + w * c.Z) / area;
        if (!(distance >= 0 && distance <= far))
            return false;
        far = distance;
        return true;
    }

    Vector3 See(Vector3 point)
    {
        var way = point - origin;
        return way.X * x + way.Y * y + way.Z * z;
    }
}
