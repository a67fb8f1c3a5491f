using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>F12 hides all panels, and brings back those that showed and haven't closed meanwhile.</summary>
public sealed class HiddenInterface(WorldServices services, ZyrHud hud)
{
    public void Toggle()
    {
        var hides = !services.InterfaceHidden;
        foreach (var panel in hud.Root.Children.ToArray())
            // Whether there is a target decides about its own window.
            if (panel != hud.LoadingPanel && panel != hud.TargetFrame)
                panel.Veiled = hides && panel.ActiveSelf;
        // Windows that opened meanwhile came to the front without them.
        OpenWindows.RaiseQuestions(hud.Root);
        services.InterfaceHidden = hides;
        hud.Target?.InterfaceHidden = hides;
    }
}
