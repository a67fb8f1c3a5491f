using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>
/// What the player walks by stick and keys: his character or its mount. The shown place is the one that is drawn, the
/// synced one is the server's. Angles are in radians.
/// </summary>
public interface IKeyWalkMover
{
    Vector3 Position { get; }
    Vector3 SyncedPosition { get; }
    bool IsMoving { get; }
    float Speed { get; }
    WalkKind WalkKind { get; }
    float FacingAngle { get; }
    float SyncedAngle { get; }
    /// <summary>Direction of the shown walk.</summary>
    Vector3 ShownWay { get; }

    void ServerSource(Vector3 position, bool fromWalk);
    void MoveInDirection(ushort word, Vector3? source = null);
    void ServerStop(Vector3 position, ushort word);
    void StopInPlace();
    void KeyTurnDown();
    void KeyFaceShown(float yaw);
    void KeyFaceSynced(float yaw);
    void KeySyncedWay(Vector3 way);
    void KeyFactor(float factor);
    /// <summary>Takes back a walk that the server did not confirm.</summary>
    void QuickRollback(Vector3 origin);
}
