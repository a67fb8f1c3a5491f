namespace ZyrMobile.Stage.Game;

/// <summary>Lets a stall go on selling while its owner is logged out.</summary>
public sealed class ZyrOfflineStallFeature : WorldFeature
{
    public void Bind(ZyrStallWindow? window) { }
}
