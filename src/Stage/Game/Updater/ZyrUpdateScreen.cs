using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Brings the game files to the version that the gateway asks for.</summary>
public sealed class ZyrUpdateScreen : Component
{
    /// <param name="first">The refusal that led here.</param>
    /// <param name="recheck">Asks the gateway again: null when it accepts the files now, else its new refusal.</param>
    public static ZyrUpdateScreen Show(UiRect canvas, string root, bool writable, uint version, PatchResult first,
        Func<Task<PatchResult?>> recheck, Action onDone) =>
        PlainScreen.Make(canvas, "Update screen", ["The game files are out of date.", $"Error Code({first.ErrorCode})"],
            ("Check again", onDone), ("Exit", ZyrApp.Quit)).Owner.Add<ZyrUpdateScreen>();
}
