namespace ZyrMobile.Stage.UI;

/// <summary>Tells whether the button on the same object is being held down.</summary>
public sealed class PcHoldButton : Component, IPointerDown, IPointerUp, IPointerExit
{
    public bool Held { get; private set; }

    public void PointerDown(PointerEvent e) => Held = true;
    public void PointerUp(PointerEvent e) => Held = false;
    public void PointerExit(PointerEvent e) => Held = false;

    protected override void Disabled() => Held = false;
}
