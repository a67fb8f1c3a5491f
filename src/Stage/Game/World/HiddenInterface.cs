namespace ZyrMobile.Stage.Game;

/// <summary>F12 hides all panels, and brings back those that showed.</summary>
public sealed class HiddenInterface(WorldServices services, ZyrHud hud)
{
    readonly List<SceneObject> hidden = [];

    /// <summary>Windows wait for the interface to come back.</summary>
    public bool KeepsWindows => hidden.Count > 0;

    public void Toggle()
    {
        if (services.InterfaceHidden)
        {
            foreach (var panel in hidden)
                if (!panel.Gone)
                    panel.ActiveSelf = true;
            hidden.Clear();
            Set(false);
            return;
        }
        hidden.Clear();
        foreach (var panel in hud.Root.Children)
        {
            if (!panel.ActiveSelf || panel == hud.LoadingPanel)
                continue;
            panel.ActiveSelf = false;
            // Whether there is a target decides about its own window.
            if (panel != hud.TargetFrame)
                hidden.Add(panel);
        }
        Set(true);
    }

    /// <summary>A window that closed meanwhile no longer comes back with the interface.</summary>
    public void Forget(SceneObject? window)
    {
        if (window != null)
            hidden.Remove(window);
    }

    void Set(bool isHidden)
    {
        services.InterfaceHidden = isHidden;
        hud.Target?.InterfaceHidden = isHidden;
    }
}
