using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Stage.World;

/// <summary>Leans a body with the ground below it.</summary>
public sealed class ZyrGroundLean : Component
{
    /// <summary>It turns with the drawn body that lags behind.</summary>
    public bool TakesYawEase { get; set; }
    public ZyrYawEase? YawEase { get; set; }
    public bool Easing => false;
    public Quaternion Local => Quaternion.Identity;

    /// <summary>Its walk took another direction.</summary>
    public static void WalkTurned(ZyrEntity entity) { }

    /// <param name="column80">How it leans, from its row in the object table.</param>
    /// <param name="ride">It is ridden.</param>
    public static ZyrGroundLean? Attach(ZyrEntity? entity, uint column80, bool ride) => null;
}
