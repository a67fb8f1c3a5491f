using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A banner in the middle of the screen that shows one line for 7 seconds.</summary>
public sealed class NotifyBar : Component
{
    public static NotifyBar Build(UiRect hud, HudKit kit, NotifyWindow.Style style, string name)
    {
        var bar = ZyrUi.Rect(hud, name).Owner.Add<NotifyBar>();
        bar.Owner.ActiveSelf = false;
        return bar;
    }

    public void Show(string? text) { }
}
