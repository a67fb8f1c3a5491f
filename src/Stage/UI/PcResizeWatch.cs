namespace ZyrMobile.Stage.UI;

/// <summary>Tells once about all changes of a rectangle's size in a frame.</summary>
public sealed class PcResizeWatch : Component
{
    public event Action? Resized;

    /// <summary>The rectangle's watch, added when it has none.</summary>
    public static PcResizeWatch On(UiRect rect) => rect.Owner.Get<PcResizeWatch>() ?? rect.Owner.Add<PcResizeWatch>();

    protected override void Enabled() => ((UiRect)Transform).Resized += Tell;
    protected override void Disabled() => ((UiRect)Transform).Resized -= Tell;
    protected override void Destroyed() => Resized = null;

    void Tell() => KitEvents.Tell(Resized, "after a change of size");
}
