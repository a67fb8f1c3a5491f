using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>An upright box.</summary>
/// <param name="Extents">Half its size along each axis.</param>
public readonly record struct Bounds(Vector3 Center, Vector3 Extents)
{
    public Vector3 Min => Center - Extents;
    public Vector3 Max => Center + Extents;

    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, (max - min) / 2);

    /// <summary>The smallest box round some points; an empty one at the origin without any.</summary>
    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return Between(min, max);
    }

    public Bounds With(in Bounds other) => Between(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>How far along a ray the box begins, 0 from within; infinity when the ray misses it.</summary>
    public float Distance(in Ray ray) => new Slabs(ray.Origin, ray.Direction, Min, Max).Enter(Min, Max, float.PositiveInfinity);

    /// <summary>The upright box round this one after a change of place.</summary>
    public Bounds Transform(in Matrix4x4 matrix) => new(Vector3.Transform(Center, matrix), new(
        Math.Abs(matrix.M11) * Extents.X + Math.Abs(matrix.M21) * Extents.Y + Math.Abs(matrix.M31) * Extents.Z,
        Math.Abs(matrix.M12) * Extents.X + Math.Abs(matrix.M22) * Extents.Y + Math.Abs(matrix.M32) * Extents.Z,
        Math.Abs(matrix.M13) * Extents.X + Math.Abs(matrix.M23) * Extents.Y + Math.Abs(matrix.M33) * Extents.Z));
}
