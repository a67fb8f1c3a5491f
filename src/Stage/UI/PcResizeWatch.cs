namespace ZyrMobile.Stage.UI;

/// <summary>
/// Tells once a frame that a rectangle's size has changed, or the screen's: letters are measured anew then, though the
/// rectangle may have as many units as before.
/// </summary>
public sealed class PcResizeWatch : Component
{
    Vector2 screen = Canvas.ScreenSize;

    public event Action? Resized;

    /// <summary>The rectangle's watch, added when it has none.</summary>
    public static PcResizeWatch On(UiRect rect) => rect.Owner.Get<PcResizeWatch>() ?? rect.Owner.Add<PcResizeWatch>();

    protected override void Enabled() => ((UiRect)Transform).Resized += Tell;
    protected override void Disabled() => ((UiRect)Transform).Resized -= Tell;
    protected override void Destroyed() => Resized = null;

    // Changes of the rectangle are told before all late updates.
    protected override void LateUpdate()
    {
        if (screen != Canvas.ScreenSize)
            Tell();
    }

    void Tell()
    {
        screen = Canvas.ScreenSize;
        Handlers.Tell(Resized, "after a change of size");
    }
}
