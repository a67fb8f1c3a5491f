using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>How far the game data has loaded, over the intro.</summary>
public sealed class ZyrDataLoadScreen : Component
{
    ZyrUpdaterView view = null!;
    int shown = -1;

    public static ZyrDataLoadScreen Show(UiRect parent)
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect(parent, "Data load screen"));
        var screen = rect.Owner.Add<ZyrDataLoadScreen>(screen => screen.view = new(rect));
        // Touches reach the intro below.
        screen.view.Canvas.TakesTouches = false;
        screen.Progress(0);
        return screen;
    }

    /// <param name="value">0 to 1.</param>
    public void Progress(float value)
    {
        value = Math.Clamp(value, 0, 1);
        var percent = (int)(value * 100);
        if (percent == shown)
            return;
        shown = percent;
        view.SetMain("Loading game data", "", value);
    }

    protected override void Update() => view.Tick();
}
