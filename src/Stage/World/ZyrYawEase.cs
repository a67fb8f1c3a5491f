using ZyrMobile.Engine;

namespace ZyrMobile.Stage.World;

/// <summary>Lets the drawn body of whom the player controls turn softly.</summary>
public sealed class ZyrYawEase : Component
{
    /// <summary>Degrees by which the body lags.</summary>
    public float Behind => 0;
}
