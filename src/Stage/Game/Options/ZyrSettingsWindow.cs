using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Volumes and quality, for games whose files lack the option window.</summary>
public sealed class ZyrSettingsWindow
{
    public ZyrSettingsWindow(UiRect parent)
    {
        Root = ZyrUi.Rect(parent, "Settings");
        Root.Owner.ActiveSelf = false;
    }

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>Leaves the player to the option window where there is one.</summary>
    public void Toggle() => Root.Owner.ActiveSelf = !ZyrOptionFeature.ToggleCurrent() && !IsOpen;
}
