using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Hands the server's wishes for looks to whoever draws, and takes them back afterwards.</summary>
public sealed class ZyrClientOptionsFeature : WorldFeature
{
    /// <summary>Players may see from as far as they like.</summary>
    public static bool ZoomAllowed { get; private set; }

    protected override void Attached()
    {
        var settings = World.ClientSettings;
        ZyrWeather.ThunderDisabled = On(BrenxWorldSwitches.DisableThunder);
        ZoomAllowed = On(BrenxWorldSwitches.ZoomHack);
        ZyrHeadMark.HidePvpSwords = On(BrenxWorldSwitches.DisablePvpSwords);
        TooltipWidth.ApplyBrenx(settings);
        BrenxLookOptions.Apply(settings);
        BrenxOldUi.Apply(settings);

        bool On(string key) => BrenxWorldSwitches.Row(settings, key, out var on) && on;
    }

    protected override void Detached()
    {
        ZyrWeather.ThunderDisabled = ZoomAllowed = ZyrHeadMark.HidePvpSwords = false;
        TooltipWidth.ResetBrenx();
        BrenxLookOptions.Reset();
        BrenxOldUi.Reset();
    }
}
