using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells ground from all else that a ray meets.</summary>
public static class ZyrGroundPick
{
    public static bool IsGround(Collider? collider) => IsFloor(collider) || collider?.Owner.GetAbove<ZyrTerrainGround>() != null;

    /// <summary>The floor of an object or a room.</summary>
    public static bool IsFloor(Collider? collider) => collider?.Owner.GetAbove<ZyrNavObject>() != null;
}
