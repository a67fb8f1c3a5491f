namespace ZyrMobile.Stage.UI;

// How far the mouse wheel scrolls lists.
public sealed partial class PcScrollBar
{
    /// <summary>Rows of a list that one notch of the wheel moves.</summary>
    public const int WheelRows = 1;

    WheelArea? wheelArea;

    /// <summary>Lets the wheel turn it anywhere over a control. Without that it does so over the rows beside the bar.</summary>
    /// <param name="steps">Of the bar, for one notch.</param>
    public void TakeWheel(UiRect area, int steps = WheelRows) =>
        wheelArea = area.Owner.Add<WheelArea>(wheel => (wheel.Bar, wheel.Steps) = (this, steps));

    /// <summary>Turns the bar of the rows that the pointer is on: the next one to its right. Lists and views take the wheel themselves.</summary>
    internal static void TurnBeside(SceneObject window, PointerEvent e)
    {
        List<PcScrollBar> bars = [];
        window.CollectBelow(bars);
        var beside = bars.Where(bar => bar.Axis == Kind.Vertical && ((UiRect)bar.Transform).ScreenArea.Right > e.Position.X)
            .MinBy(bar => (bar.FarAboveOrBelow(e.Position), ((UiRect)bar.Transform).ScreenArea.Right));
        if (beside is not { Runs: true, list: null, BoundScroll: null })
            return;
        // Between the rows of its control lies nothing that could hand the turn on.
        if (beside.wheelArea is not { } area)
            beside.Turn(e, WheelRows);
        else if (((UiRect)area.Transform).Contains(e.Position))
            area.Wheel(e);
    }

    // A fast turn may come as one event of several notches.
    internal static int Notches(PointerEvent e) => (int)e.Wheel.Y;

    // The arrows lie above and below the rectangle, and the thumb's way goes on by the thumb.
    float FarAboveOrBelow(Vector2 screen)
    {
        var (y, area, side) = (((UiRect)Transform).ToLocal(screen).Y, ((UiRect)Transform).Area, ThumbSide * scale);
        return Math.Max(0, Math.Max(y - area.Top - side, area.Bottom - 2 * side - y));
    }

    void Turn(PointerEvent e, int steps) => Value -= Notches(e) * steps;

    sealed class WheelArea : Component, IWheel
    {
        public PcScrollBar Bar { get; set; } = null!;
        public int Steps { get; set; }

        public void Wheel(PointerEvent e) => Bar.Turn(e, Steps);
    }
}
