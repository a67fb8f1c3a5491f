namespace ZyrMobile.Stage.UI;

/// <summary>Takes every click on its place for a moment: the player's finger was on its way to something else.</summary>
// Ends before the windows get their keys.
[UpdateOrder(update: UpdateOrderAttribute.First - 1)]
public sealed class ClickGuard : Component, IPointerDown
{
    public const double Seconds = 0.3;

    /// <summary>Where frames take long, clicks of the last one still come after the next.</summary>
    const int LeastFrames = 2;

    /// <summary>Seconds of clicks on it, after which it gives way: by then he has seen that nothing else happens.</summary>
    const double LongestHold = 3;

    /// <summary>Whoever clicks on in the world hasn't looked up yet: it holds clicks back until he pauses, or for <see cref="LongestHold"/>.</summary>
    public bool WaitsForPause { get; set; }

    /// <summary>Keys are held back, too.</summary>
    public bool HoldsKeys { get; private set; } = true;

    /// <summary>People move up below it: the second half of a double click is for whomever the first was for.</summary>
    bool holdsDoubleClicks;

    double began = double.NaN, pressedAt = double.PositiveInfinity;
    int frames;

    /// <summary>Somebody else's doing has put another thing into this place: clicks on their way are for the one before.</summary>
    public static void Over(UiRect place)
    {
        UiInput.DropTaps(place.Owner);
        ZyrUi.Fill(ZyrUi.Rect(place, "Guard")).Owner.Add<ClickGuard>().holdsDoubleClicks = true;
    }

    public void PointerDown(PointerEvent e)
    {
        if (holdsDoubleClicks && double.IsInfinity(pressedAt))
            began = Clock.UnscaledTime + UiInput.TapPause - Seconds;
        pressedAt = Math.Min(pressedAt, Clock.UnscaledTime);
        // The press still brings its window to the front.
        UiInput.Send<IPointerDown>(UiInput.HandlerAbove<IPointerDown>(Owner.Parent), e, static (handler, e) => handler.PointerDown(e));
    }

    protected override void Made() => Owner.Add<Picture>(static clear => clear.Color = default);

    protected override void Update()
    {
        // Counts from the first frame that the player saw, however long this one takes.
        if (double.IsNaN(began))
            began = Clock.UnscaledTime;
        else if (++frames >= LeastFrames && Clock.UnscaledTime >= began + Seconds)
        {
            HoldsKeys = false;
            if (!WaitsForPause || !UiInput.IsClickingOn || Clock.UnscaledTime >= pressedAt + LongestHold)
                Owner.Destroy();
        }
    }
}
