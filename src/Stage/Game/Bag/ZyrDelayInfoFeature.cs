namespace ZyrMobile.Stage.Game;

/// <summary>The bar that shows how far something is that takes its time.</summary>
public sealed class ZyrDelayInfoFeature : WorldFeature
{
    public static ZyrDelayInfoFeature? Current { get; private set; }

    /// <summary>The player has to wait for it.</summary>
    public bool HoldsActions => false;

    public bool OpenItemCast(string name, int ms, Action done, Action cancel) => false;
    public void CloseItemCast() { }

    protected override void Attached() => Current = this;

    protected override void Detached()
    {
        if (Current == this)
            Current = null;
    }
}
