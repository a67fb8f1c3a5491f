using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Where it stands and faces. Yaws are in radians: 0 faces −z, π/2 faces +x. The server's angle words are 0 for +x and
/// 65535 for a full turn.
/// </summary>
public sealed partial class ZyrEntity
{
    // The same for all.
    static ZyrWalkGround? ground;

    (Quaternion Turn, float Yaw) facing;

    /// <summary>Ground height near a point and a height; may be NaN. Without it heights stay, and ways are straight.</summary>
    public static Func<Vector3, float, float>? GroundProbe { get; set; }

    /// <summary>Where it is drawn.</summary>
    public Vector3 Position => Transform.Position;
    /// <summary>Where the server has it.</summary>
    public Vector3 SyncedPosition => walk.SyncedPosition;
    public float SyncedAngle => walk.SyncedAngle;

    /// <summary>Kept until it turns: several ask in each frame, and most stand or walk straight on.</summary>
    public float FacingAngle
    {
        get
        {
            var turn = Transform.Rotation;
            if (facing.Turn == turn)
                return facing.Yaw;
            // Models are made to look backwards.
            var way = Vector3.Transform(-Vector3.UnitZ, turn);
            facing = (turn, SkillFacing.TryAngleOf(way.X, way.Z, out var yaw) ? yaw : 0);
            return facing.Yaw;
        }
    }

    Vector3 IWalkBody.Position
    {
        get => Transform.Position;
        set => Transform.Position = value;
    }

    float IWalkBody.Yaw
    {
        get => FacingAngle;
        set => SetYaw(value);
    }

    /// <summary>Its place on the navigation mesh.</summary>
    public bool TryNavHere(out NavState state) => Walk.TryNavHere(out state);

    /// <summary>Puts it there, on the ground, and stops it.</summary>
    public void Teleport(Vector3 position) => Walk.Teleport(position);

    /// <summary>Puts it there; a walk goes on.</summary>
    public void PlaceAt(Vector3 position, bool fromNavigation) => Walk.PlaceAt(position, fromNavigation);

    /// <summary>Takes the server's place; what is drawn follows, or snaps there from afar.</summary>
    public void ServerSource(Vector3 position, bool fromWalk) => Walk.ServerSource(position, fromWalk);

    /// <summary>Faces a direction at once; its height doesn't count.</summary>
    public void Face(Vector3 direction) => walk.Face(direction);

    public void SetYaw(float yaw)
    {
        if (float.IsFinite(yaw))
            Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -yaw);
    }

    public void SetAngle(ushort word) => walk.Face(Way.OfWord(word));

    /// <summary>Turns there over time.</summary>
    public void ServerAngle(float yaw) => Walk.ServerAngle(yaw);

    /// <summary>Turns towards a point, by at most so many radians.</summary>
    public void TurnToward(Vector3 point, float step) => walk.TurnToward(point, step);
}
