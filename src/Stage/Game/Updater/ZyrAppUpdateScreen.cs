using ZyrMobile.Stage.UI;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Tells the player that the servers ask for a newer program. There is no way back from it.</summary>
public sealed class ZyrAppUpdateScreen : Component
{
    const float Width = 920;

    static readonly Vector4 Important = new(1, 0.85f, 0.4f, 1);

    ZyrUpdaterView view = null!;
    Action? update;

    /// <param name="onUpdate">Opens the download; without it the screen offers none.</param>
    public static ZyrAppUpdateScreen Show(UiRect canvas, string current, string required, Action? onUpdate)
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect(canvas, "App update screen"));
        var screen = rect.Owner.Add<ZyrAppUpdateScreen>(screen => (screen.view, screen.update) = (new(rect), onUpdate));
        screen.Ask(
            new($"A new version of {EngineHost.Options.Title} is out.", Line.Title, Vector4.One, true), Line.Gap(8),
            new("To keep playing, please download and install the new version.", 26), Line.Gap(8),
            new($"Your version: {current}      New version: {required}", 24, Important));
        return screen;
    }

    /// <summary>No browser opened; the link was copied.</summary>
    public void ShowNoBrowser(string link) => Ask(
        new($"No browser on {ZyrUpdaterView.Device} could open the download.", Line.Usual, Vector4.One, true), Line.Gap(8),
        new("The link was copied. Paste it in a browser, or install one and tap Update again:", 24), Line.Gap(6),
        new(link, 22, Important));

    protected override void Update() => view.Tick();

    void Ask(params Line[] lines)
    {
        if (update == null)
            view.ShowDialog(Width, lines, ("Exit", ZyrApp.Quit));
        else
            view.ShowDialog(Width, lines, ("Update", update), ("Exit", ZyrApp.Quit));
    }
}
