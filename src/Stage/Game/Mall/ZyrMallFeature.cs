namespace ZyrMobile.Stage.Game;

/// <summary>The shop that takes points.</summary>
public sealed class ZyrMallFeature : WorldFeature
{
    /// <summary>Closes the mall; false when it wasn't open.</summary>
    public bool EscClose() => false;
}
