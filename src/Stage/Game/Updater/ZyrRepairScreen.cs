using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Compares the game files with those of the publisher and fetches the damaged ones anew.</summary>
public sealed class ZyrRepairScreen : Component
{
    /// <param name="onCancel">The player decided against it; without it the screen just closes.</param>
    /// <param name="onStart">The repair really begins: everything that reads the files must end now.</param>
    public static ZyrRepairScreen Show(UiRect canvas, string root, DownloadMirrors? mirrors, Action onDone, Action? onCancel, Action? onStart)
    {
        ZyrRepairScreen screen = null!;
        return screen = PlainScreen.Make(canvas, "Repair screen", ["The game files can't be repaired yet."], ("Close", () =>
        {
            screen.Owner.Destroy();
            onCancel?.Invoke();
        })).Owner.Add<ZyrRepairScreen>();
    }
}
