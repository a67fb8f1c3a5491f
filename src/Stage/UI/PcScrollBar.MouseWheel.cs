namespace ZyrMobile.Stage.UI;

// How far the mouse wheel scrolls lists.
public sealed partial class PcScrollBar
{
    /// <summary>Rows of a list that one notch of the wheel moves.</summary>
    public const int WheelRows = 1;

    /// <summary>Lets the wheel turn it anywhere over a control, such as the list that it scrolls.</summary>
    /// <param name="steps">Of the bar, for one notch.</param>
    public void TakeWheel(UiRect area, int steps = WheelRows) => area.Owner.Add<WheelArea>(wheel => (wheel.Bar, wheel.Steps) = (this, steps));

    // A fast turn may come as one event of several notches, a touchpad's as less than one.
    internal static int Notches(PointerEvent e) => Math.Sign(e.Wheel.Y) * Math.Max(1, (int)MathF.Round(Math.Abs(e.Wheel.Y)));

    sealed class WheelArea : Component, IWheel
    {
        public PcScrollBar Bar { get; set; } = null!;
        public int Steps { get; set; }

        public void Wheel(PointerEvent e) => Bar.Value -= Notches(e) * Steps;
    }
}
