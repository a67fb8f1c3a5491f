using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Black while the game data loads; it ends by itself.</summary>
public sealed class IntroScreen : Component
{
    Func<bool> dataReady = null!, gatewayDone = null!;
    Action? done;

    /// <param name="done">Called once, from an update, when the data is ready and the gateway has answered or was waited for long enough.</param>
    public static IntroScreen Show(UiRect parent, float scale, Func<bool> dataReady, Func<bool> gatewayDone, Action done)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(parent, "CPSVersionCheck"));
        root.Owner.Add<Picture>(static black => black.Color = new Vector4(0, 0, 0, 1));
        return root.Owner.Add<IntroScreen>(intro => (intro.dataReady, intro.gatewayDone, intro.done) = (dataReady, gatewayDone, done));
    }

    protected override void Update()
    {
        if (done == null || !dataReady() || !gatewayDone())
            return;
        var end = done;
        done = null;
        end();
    }
}
