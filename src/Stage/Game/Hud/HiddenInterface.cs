namespace ZyrMobile.Stage.Game;

/// <summary>F12 hides all panels, and brings back those that showed and haven't closed meanwhile.</summary>
public sealed class HiddenInterface
{
    readonly WorldServices services;
    readonly ZyrHud hud;

    public HiddenInterface(WorldServices services, ZyrHud hud)
    {
        (this.services, this.hud) = (services, hud);
        services.OnEscape(EscapeOrder.HiddenInterface, EscShow);
    }

    public void Toggle()
    {
        var hides = !services.InterfaceHidden;
        foreach (var panel in hud.Root.Children.ToArray())
            // Whether there is a target decides about its own window.
            if (panel != hud.LoadingPanel && panel != hud.TargetFrame)
                panel.Veiled = hides && panel.ActiveSelf;
        services.InterfaceHidden = hides;
        hud.Target?.InterfaceHidden = hides;
    }

    /// <summary>A talk that nobody sees still holds the player: he gets it back.</summary>
    bool EscShow()
    {
        if (!services.InterfaceHidden || !services.IsHeld(Holds.Actions))
            return false;
        Toggle();
        return true;
    }
}
