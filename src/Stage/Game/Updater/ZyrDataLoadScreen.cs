using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>How far the game data has loaded, over the intro.</summary>
public sealed class ZyrDataLoadScreen : Component
{
    PcText text = null!;
    int shown = -1;

    public static ZyrDataLoadScreen Show(UiRect parent)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(parent, "Data load screen"));
        return root.Owner.Add<ZyrDataLoadScreen>(screen =>
        {
            screen.text = ZyrUi.Label(root, "", 24, Alignment.LowerCenter);
            screen.text.Rect.Fill(new(48));
        });
    }

    /// <param name="value">0 to 1.</param>
    public void Progress(float value)
    {
        var percent = (int)(Math.Clamp(value, 0, 1) * 100);
        if (percent == shown)
            return;
        shown = percent;
        text.Text = $"Loading game data {percent} %";
    }
}
