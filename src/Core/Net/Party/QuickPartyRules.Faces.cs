using System.Numerics;

namespace ZyrMobile.Net;

// The pictures of members' faces.
public static partial class QuickPartyRules
{
    /// <summary>Angles in radians, the field of view in degrees, distances in units.</summary>
    public const int FaceTextureSize = 64;
    public const float FaceHeadRaise = 1, FacePitch = 0, FaceYaw = 0.2f, FaceRoll = 0, FaceDistance = 6.5f, FaceFieldOfView = 30, FaceModelYaw = 0.1f;
    public const uint FacePoseType = 60;
    public const float FacePoseMs = 50;

    /// <summary>Where the camera of a face stands from its target, and what is up for it.</summary>
    public static void Orbit(float pitch, float yaw, float roll, float distance, out Vector3 offset, out Vector3 up)
    {
        var turn = Matrix4x4.CreateRotationZ(roll) * Matrix4x4.CreateRotationX(pitch) * Matrix4x4.CreateRotationY(yaw);
        (offset, up) = (-distance * new Vector3(turn.M31, turn.M32, turn.M33), new(turn.M21, turn.M22, turn.M23));
    }
}
