using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Tells the player that the servers ask for a newer program.</summary>
public sealed class ZyrAppUpdateScreen : Component
{
    Action? update;

    /// <param name="onUpdate">Opens the download; without it the screen offers none.</param>
    public static ZyrAppUpdateScreen Show(UiRect canvas, string current, string required, Action? onUpdate) =>
        Make(canvas, ["A new version of Kestrava Mobile is out.", $"Your version: {current}      New version: {required}"], onUpdate);

    /// <summary>No browser opened; the link was copied.</summary>
    public void ShowNoBrowser(string link)
    {
        var canvas = (UiRect)Owner.Parent!.Transform;
        Owner.Destroy();
        Make(canvas, ["The link was copied. Paste it in a browser:", link], update);
    }

    static ZyrAppUpdateScreen Make(UiRect canvas, string[] lines, Action? update)
    {
        (string, Action)[] buttons = update == null ? [("Exit", ZyrApp.Quit)] : [("Update", update), ("Exit", ZyrApp.Quit)];
        return PlainScreen.Make(canvas, "App update screen", lines, buttons).Owner.Add<ZyrAppUpdateScreen>(screen => screen.update = update);
    }
}
