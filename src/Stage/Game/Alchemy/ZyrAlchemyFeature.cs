namespace ZyrMobile.Stage.Game;

/// <summary>Makes items better, or breaks them.</summary>
public sealed class ZyrAlchemyFeature : WorldFeature
{
    public Func<bool>? OpenRefused { get; set; }
    public bool WindowOpen => false;

    public void Toggle() { }
}
