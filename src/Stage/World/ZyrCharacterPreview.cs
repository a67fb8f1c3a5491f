using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>Shows somebody on a picture of a window, where he can be turned.</summary>
public sealed class ZyrCharacterPreview : Component
{
    public ZyrEntity? Source { get; set; }
    public Func<ZyrEntity, ZyrModel?>? Build { get; set; }
    public PcHoldButton? TurnLeft { get; set; }
    public PcHoldButton? TurnRight { get; set; }

    public void ResetTurn() { }

    /// <summary>Builds the model anew when it next shows.</summary>
    public void Invalidate() { }
}
