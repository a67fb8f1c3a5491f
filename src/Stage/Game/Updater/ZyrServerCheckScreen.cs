using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Waits for the publisher's signed configuration.</summary>
public sealed class ZyrServerCheckScreen : Component
{
    /// <param name="onVerified">Called once, after the screen has closed itself.</param>
    public static ZyrServerCheckScreen Show(UiRect canvas, Action<ZyrServerConfigGate.Fetched> onVerified)
    {
        var screen = ZyrUi.Fill(ZyrUi.Rect(canvas, "Server check screen")).Owner.Add<ZyrServerCheckScreen>();
        screen.Check(onVerified);
        return screen;
    }

    async void Check(Action<ZyrServerConfigGate.Fetched> onVerified)
    {
        var shown = PlainScreen.Make((UiRect)Transform, "Checking", ["Connecting to the server…"]);
        var fetched = await ZyrServerConfigGate.FetchAndVerify();
        if (Gone)
            return;
        if (fetched.Result.Ok)
        {
            Log.Info($"[ZyrMobile] server config from {fetched.Source}, serial {fetched.Result.Serial}");
            Owner.Destroy();
            onVerified(fetched);
            return;
        }
        Log.Warning($"[ZyrMobile] server config rejected ({fetched.Result.Error}): {fetched.Result.Message}");
        shown.Owner.Destroy();
        UiRect failed = null!;
        failed = PlainScreen.Make((UiRect)Transform, "Failed",
            ["Could not reach the game server.", "Please check the internet connection and try again."], ("Try again", () =>
            {
                failed.Owner.Destroy();
                Check(onVerified);
            }));
    }
}
