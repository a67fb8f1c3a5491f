using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// The rules of space, in one place: left-handed, x right, y up, z forward; clockwise triangles face the
/// viewer; row vectors. Angles are degrees and apply z, then x, then y; a positive pitch (x) looks down.
/// </summary>
public static class Space
{
    const float Degree = MathF.PI / 180;

    /// <summary>A length up to this has no direction.</summary>
    const float Shortest = 1e-5f;

    public static Matrix4x4 Place(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var turn = Matrix4x4.CreateFromQuaternion(rotation);
        return Matrix4x4.Create(turn.X * scale.X, turn.Y * scale.Y, turn.Z * scale.Z, new(position, 1));
    }

    /// <summary>The place of something that hangs, in its own size, from what is at another place.</summary>
    public static Matrix4x4 PlaceOn(in Matrix4x4 place, Vector3 position, Quaternion rotation)
    {
        var (x, y, z) = (place.X, place.Y, place.Z);
        var turn = Matrix4x4.CreateFromQuaternion(rotation);
        return Matrix4x4.Create(
            x * turn.M11 + y * turn.M12 + z * turn.M13,
            x * turn.M21 + y * turn.M22 + z * turn.M23,
            x * turn.M31 + y * turn.M32 + z * turn.M33,
            x * position.X + y * position.Y + z * position.Z + place.W);
    }

    /// <summary>The inverse, or zero for a matrix that has none (a scale of 0).</summary>
    public static Matrix4x4 Inverse(in Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : default;

    /// <summary>Turns about z, then x, then y, in degrees.</summary>
    public static Quaternion Turn(float x, float y, float z) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, y * Degree) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, x * Degree) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, z * Degree);

    /// <summary>The turn that looks along a direction, upright.</summary>
    public static Quaternion LookAlong(Vector3 direction)
    {
        var forward = Direction(direction);
        if (forward == Vector3.Zero)
            return Quaternion.Identity;
        var yaw = MathF.Atan2(forward.X, forward.Z) / Degree;
        var pitch = -MathF.Asin(Math.Clamp(forward.Y, -1, 1)) / Degree;
        return Turn(pitch, yaw, 0);
    }

    /// <summary>The vector at length 1, or zero when it is too short to have a direction.</summary>
    public static Vector3 Direction(Vector3 vector)
    {
        var length = vector.Length();
        return length > Shortest ? vector / length : Vector3.Zero;
    }

    /// <summary>Equal but for rounding.</summary>
    public static bool Near(float a, float b) =>
        Math.Abs(a - b) < Math.Max(1e-6f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
}
