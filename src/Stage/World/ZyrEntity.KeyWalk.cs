using System.Numerics;

namespace ZyrMobile.Stage.World;

/// <summary>What <see cref="ZyrKeyWalk"/> steers.</summary>
public sealed partial class ZyrEntity
{
    public float FacingAngle
    {
        get
        {
            var facing = -Transform.Forward;
            return MathF.Atan2(facing.X, -facing.Z);
        }
    }

    public float SyncedAngle => FacingAngle;
    public Vector3 ShownWay { get; private set; }

    public void KeyTurnDown() { }
    public void KeyFaceShown(float yaw) => SetYaw(yaw);
    public void KeyFaceSynced(float yaw) { }
    public void KeySyncedWay(Vector3 way) => ShownWay = way;
    public void KeyFactor(float factor) => SpeedFactor = factor;
    public void QuickRollback(Vector3 origin) { }
}
