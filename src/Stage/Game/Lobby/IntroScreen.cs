using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Black while the game data loads and the gateway is reached; it ends by itself.</summary>
public sealed class IntroScreen : Component
{
    public const float MinSeconds = 0, MaxGatewaySeconds = 8;

    Func<bool>? dataReady, gatewayDone;
    Action? done;
    float time;
    bool skipped, finished;

    /// <param name="gatewayDone">Waited for only so long, or until a tap.</param>
    /// <param name="done">Called once, from an update.</param>
    public static IntroScreen Show(UiRect parent, float scale, Func<bool>? dataReady, Func<bool>? gatewayDone, Action? done)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(parent, "CPSVersionCheck"));
        root.Owner.Add<Picture>(static black => black.Color = new Vector4(0, 0, 0, 1));
        var intro = root.Owner.Add<IntroScreen>(intro => (intro.dataReady, intro.gatewayDone, intro.done) = (dataReady, gatewayDone, done));
        LobbyTapArea.Create(root, "Tap").Tapped += _ => intro.skipped = true;
        return intro;
    }

    protected override void Update()
    {
        if (finished)
            return;
        time += Clock.UnscaledDelta;
        if (time < MinSeconds || dataReady?.Invoke() == false)
            return;
        if (!skipped && time < MaxGatewaySeconds && gatewayDone?.Invoke() == false)
            return;
        finished = true;
        Handlers.Run(done, "when the intro ended");
    }
}
