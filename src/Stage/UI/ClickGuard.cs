namespace ZyrMobile.Stage.UI;

/// <summary>Takes every click on its place for a moment: the player's finger was on its way to something else.</summary>
// Ends before the windows get their keys.
[UpdateOrder(update: UpdateOrderAttribute.First - 1)]
public sealed class ClickGuard : Component
{
    public const double Seconds = 0.3;

    /// <summary>Until somebody who is at work in a window has seen that another one stands there now.</summary>
    public const double SurprisedSeconds = 1;

    /// <summary>Where frames take long, clicks of the last one still come after the next.</summary>
    const int LeastFrames = 2;

    double until = double.NaN;
    int frames;

    /// <summary>Seconds that it still lasts.</summary>
    public double Left
    {
        get => double.IsNaN(until) ? field : until - Clock.UnscaledTime;
        set;
    } = Seconds;

    protected override void Made() => Owner.Add<Picture>(static clear => clear.Color = default);

    protected override void Update()
    {
        // Counts from the first frame that the player saw, however long this one takes.
        if (double.IsNaN(until))
            until = Clock.UnscaledTime + Left;
        else if (++frames >= LeastFrames && Clock.UnscaledTime >= until)
            Owner.Destroy();
    }
}
