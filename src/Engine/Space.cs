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
        var matrix = Matrix4x4.CreateFromQuaternion(rotation);
        (matrix.M11, matrix.M12, matrix.M13) = (matrix.M11 * scale.X, matrix.M12 * scale.X, matrix.M13 * scale.X);
        (matrix.M21, matrix.M22, matrix.M23) = (matrix.M21 * scale.Y, matrix.M22 * scale.Y, matrix.M23 * scale.Y);
        (matrix.M31, matrix.M32, matrix.M33) = (matrix.M31 * scale.Z, matrix.M32 * scale.Z, matrix.M33 * scale.Z);
        matrix.Translation = position;
        return matrix;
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
