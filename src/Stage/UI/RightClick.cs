namespace ZyrMobile.Stage.UI;

/// <summary>Does something at a click of the right mouse button; all other controls leave that one alone.</summary>
public sealed class RightClick : Component, ITap
{
    public Action? Clicked { get; set; }

    public void Tap(PointerEvent e)
    {
        if (e.Button == Input.RightButton)
            KitEvents.Run(Clicked, "to take a right click");
    }
}
