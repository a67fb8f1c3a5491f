/*
 * Decides by separating axes whether an upright box meets another box or a triangle. Both Touches
 * project the shapes on each candidate axis and stop at the first that parts them; if none does,
 * they meet. Comparisons are strict, so shapes that only touch count as meeting.
 */
using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>Tests of upright boxes against each other, triangles and placed boxes: they meet unless some axis parts them.</summary>
static class BoxTests
{
    public static bool Overlap(Vector3 min, Vector3 max, Vector3 otherMin, Vector3 otherMax) =>
        Vector3.LessThanOrEqualAll(min, otherMax) && Vector3.LessThanOrEqualAll(otherMin, max);

    /// <summary>Half the surface of a box.</summary>
    public static float Surface(Vector3 min, Vector3 max)
    {
        var size = max - min;
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    public static bool Touches(in Bounds box, Vector3 a, Vector3 b, Vector3 c)
    {
        // With the box centre as origin, the box covers -radius to radius on each axis.
        var reach = box.Extents;
        (a, b, c) = (a - box.Center, b - box.Center, c - box.Center);
        var (ab, bc, ca) = (b - a, c - b, a - c);
        // Thirteen axes: three box normals, the triangle's normal, and three edges crossed with
        // three box axes.
        return !(Apart(Vector3.UnitX) || Apart(Vector3.UnitY) || Apart(Vector3.UnitZ) || Apart(Vector3.Cross(ab, bc)) ||
            ApartAlong(ab) || ApartAlong(bc) || ApartAlong(ca));

        // The cross products of X, Y and Z with the edge, written out without their zero terms.
        bool ApartAlong(Vector3 edge) =>
            Apart(new(0, -edge.Z, edge.Y)) || Apart(new(edge.Z, 0, -edge.X)) || Apart(new(-edge.Y, edge.X, 0));

        bool Apart(Vector3 axis)
        {
            var (x, y, z) = (Vector3.Dot(axis, a), Vector3.Dot(axis, b), Vector3.Dot(axis, c));
            var radius = Vector3.Dot(Vector3.Abs(axis), reach);
            // A zero axis, as from parallel edges, gives 0 > 0 and so parts nothing.
            return Math.Min(x, Math.Min(y, z)) > radius || Math.Max(x, Math.Max(y, z)) < -radius;
        }
    }

    /// <summary>Whether a box in a space of its own, turned or skewed into the world, touches an upright one there.</summary>
    public static bool Touches(in Bounds box, in Bounds local, in Matrix4x4 toWorld)
    {
        var reach = box.Extents;
        var way = Vector3.Transform(local.Center, toWorld) - box.Center;
        // Rows of the matrix are the box's own axes in the world; scaled, each runs from its
        // centre to a face.
        var x = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * local.Extents.X;
        var y = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23) * local.Extents.Y;
        var z = new Vector3(toWorld.M31, toWorld.M32, toWorld.M33) * local.Extents.Z;
        // Face normals come from cross products because in a skewed box the edges needn't be
        // perpendicular to the faces.
        return !(Apart(Vector3.UnitX) || Apart(Vector3.UnitY) || Apart(Vector3.UnitZ) ||
            Apart(Vector3.Cross(x, y)) || Apart(Vector3.Cross(y, z)) || Apart(Vector3.Cross(z, x)) ||
            ApartAlong(x) || ApartAlong(y) || ApartAlong(z));

        bool ApartAlong(Vector3 edge) =>
            Apart(new(0, -edge.Z, edge.Y)) || Apart(new(edge.Z, 0, -edge.X)) || Apart(new(-edge.Y, edge.X, 0));

        // Parted when the centres lie farther apart than both half widths together: with 1 and 2
        // along X, beyond 3.
        bool Apart(Vector3 axis) => Math.Abs(Vector3.Dot(axis, way)) > Vector3.Dot(Vector3.Abs(axis), reach) +
            Math.Abs(Vector3.Dot(axis, x)) + Math.Abs(Vector3.Dot(axis, y)) + Math.Abs(Vector3.Dot(axis, z));
    }
}
