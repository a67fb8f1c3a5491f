namespace ZyrMobile.Stage.UI;

// How far the mouse wheel scrolls lists.
public sealed partial class PcScrollBar
{
    /// <summary>Rows of a list that one notch of the wheel moves.</summary>
    public const int WheelRows = 1;

    /// <summary>Lets the wheel turn it anywhere over a control, such as the list that it scrolls.</summary>
    public void TakeWheel(UiRect area) => area.Owner.Add<WheelArea>(wheel => wheel.Bar = this);

    sealed class WheelArea : Component, IWheel
    {
        public PcScrollBar Bar { get; set; } = null!;

        public void Wheel(PointerEvent e) => Bar.Value -= Math.Sign(e.Wheel.Y) * WheelRows;
    }
}
