using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Downloads the whole game.</summary>
public sealed class ZyrInstallScreen : Component
{
    /// <param name="mustPass">The client version that the new files must exceed; 0 for any.</param>
    public static ZyrInstallScreen Show(UiRect canvas, string root, DownloadMirrors? mirrors, Action onDone, uint mustPass) =>
        PlainScreen.Make(canvas, "Install screen", ["The game files can't be downloaded yet.", "Copy them into this folder:", root],
            ("Check again", onDone), ("Exit", ZyrApp.Quit)).Owner.Add<ZyrInstallScreen>();
}
