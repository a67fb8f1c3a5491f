namespace ZyrMobile.Stage.Game;

/// <summary>An icon that opens the search for what stalls sell, where the server shows it.</summary>
/// <param name="open">Opens that window.</param>
public sealed class ZyrBrenxStallGuideFeature(Action open) : WorldFeature
{
    protected override void Attached()
    {
        if (!BrenxIconGuides.StallGuideShown(World.ClientSettings, World.ServerConfig) || World.AlarmGuides is not { } icons)
            return;
        var (picture, glow) = AlarmGuidePictures.BrenxStallNetwork;
        Listen(() => icons.Add(AlarmGuideIds.BrenxStallNetwork, picture, glow, open, AlarmGuidePictures.BrenxPeriodMs),
            () => icons.Remove(AlarmGuideIds.BrenxStallNetwork));
    }
}
