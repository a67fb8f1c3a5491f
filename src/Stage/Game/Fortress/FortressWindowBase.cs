using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A window about the services of a fortress.</summary>
/// <param name="name">What the log calls it.</param>
/// <param name="width">In desktop pixels, as the height.</param>
abstract class FortressWindowBase(WindowContext context, ZyrFortressFeature feature, string name, int width, int height) : FramedBox(context, name, width, height)
{
    protected ZyrFortressFeature Feature => feature;
    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override bool HasClose => true;

    /// <summary>Explains a control while it is held or a mouse rests on it.</summary>
    /// <param name="key">Of the text.</param>
    protected void Explain(PcWindow window, string control, string key)
    {
        if (window[control] is { } place)
            CommunityUi.HoldTip(ZyrUi.Touchable(place).Rect, Context.Text, key, Context.Scale, beside: true);
    }
}
