namespace ZyrMobile.Stage.UI;

/// <summary>Tells once about all changes of a rectangle's size in a frame, and of the screen's: letters take other room at another scale.</summary>
public sealed class PcResizeWatch : Component
{
    Vector2 screen;

    public event Action? Resized;

    /// <summary>The rectangle's watch, added when it has none.</summary>
    public static PcResizeWatch On(UiRect rect) => rect.Owner.Get<PcResizeWatch>() ?? rect.Owner.Add<PcResizeWatch>();

    protected override void Enabled()
    {
        screen = Canvas.ScreenSize;
        ((UiRect)Transform).Resized += Tell;
    }

    protected override void Disabled() => ((UiRect)Transform).Resized -= Tell;
    protected override void Destroyed() => Resized = null;

    // Sizes in units are told before the late updates.
    protected override void LateUpdate()
    {
        if (screen != Canvas.ScreenSize)
            Tell();
    }

    void Tell()
    {
        screen = Canvas.ScreenSize;
        KitEvents.Tell(Resized, "after a change of size");
    }
}
