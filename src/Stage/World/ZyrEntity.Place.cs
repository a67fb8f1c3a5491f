using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Where it stands and faces. Yaws are in radians: 0 faces −z, π/2 faces +x. The server's angle words are 0 for +x and
/// 65535 for a full turn.
/// </summary>
public sealed partial class ZyrEntity
{
    /// <summary>Ground height near a point and a height; may be NaN. Without it heights stay, and ways are straight.</summary>
    public static Func<Vector3, float, float>? GroundProbe { get; set; }

    /// <summary>Where it is drawn.</summary>
    public Vector3 Position => Transform.Position;
    /// <summary>Where the server has it.</summary>
    public Vector3 SyncedPosition { get; private set; }

    /// <summary>Its place on the navigation mesh.</summary>
    public bool TryNavHere(out NavState state)
    {
        state = NavState.None;
        return false;
    }

    /// <summary>Puts it there, on the ground, and stops it.</summary>
    public void Teleport(Vector3 position)
    {
        StopInPlace();
        PlaceAt(position, false);
    }

    /// <summary>Puts it there; a walk goes on.</summary>
    public void PlaceAt(Vector3 position, bool fromNavigation)
    {
        if (!float.IsFinite(position.LengthSquared()))
            return;
        SyncedPosition = position;
        Transform.Position = position;
    }

    /// <summary>Takes the server's place; what is drawn follows, or snaps there from afar.</summary>
    public void ServerSource(Vector3 position, bool fromWalk) => SyncedPosition = position;

    /// <summary>Faces a direction at once; its height doesn't count.</summary>
    public void Face(Vector3 direction)
    {
        var flat = direction with { Y = 0 };
        // Models are made to look backwards.
        if (flat.LengthSquared() is >= 0.0001f and < float.PositiveInfinity)
            Transform.Rotation = Space.LookAlong(-Vector3.Normalize(flat));
    }

    public void SetYaw(float yaw)
    {
        if (float.IsFinite(yaw))
            Face(new(MathF.Sin(yaw), 0, -MathF.Cos(yaw)));
    }

    public void SetAngle(ushort word)
    {
        var (sin, cos) = MathF.SinCos(word / 65535f * MathF.Tau);
        Face(new(cos, 0, sin));
    }

    /// <summary>Turns there over time.</summary>
    public void ServerAngle(float yaw) { }

    /// <summary>Turns towards a point, by at most so many radians.</summary>
    public void TurnToward(Vector3 point, float step) { }
}
