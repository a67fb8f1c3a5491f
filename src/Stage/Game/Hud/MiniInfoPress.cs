using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Does something as soon as its control is pressed.</summary>
public sealed class MiniInfoPress : Component, IPointerDown
{
    public Action? Pressed { get; set; }

    public void PointerDown(PointerEvent e) => Handlers.Run(Pressed, "to answer a pressed panel");
}
