namespace ZyrMobile.Stage.UI;

/// <summary>Tells when a rectangle's size changes, and when the screen's does: letters are measured anew then, though the rectangle may have as many units as before.</summary>
public sealed class PcResizeWatch : Component
{
    public event Action? Resized;

    /// <summary>The rectangle's watch, added when it has none.</summary>
    public static PcResizeWatch On(UiRect rect) => rect.Owner.Get<PcResizeWatch>() ?? rect.Owner.Add<PcResizeWatch>();

    Vector2 screen = Canvas.ScreenSize;

    protected override void LateUpdate()
    {
        if (screen == Canvas.ScreenSize)
            return;
        screen = Canvas.ScreenSize;
        Tell();
    }

    protected override void Enabled() => ((UiRect)Transform).Resized += Tell;
    protected override void Disabled() => ((UiRect)Transform).Resized -= Tell;
    protected override void Destroyed() => Resized = null;

    void Tell() => KitEvents.Tell(Resized, "after a change of size");
}
