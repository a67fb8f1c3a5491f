using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The world that the player is in, until it calls its leave callback.</summary>
public sealed class ZyrWorld : Component
{
    SceneObject? panel;
    ZyrConnection? agent;
    Action<string?>? left;

    public ServerClientConfig? ServerConfig { get; set; }
    public ClientSettings? ClientSettings { get; set; }

    /// <summary>The connection to the game server has ended.</summary>
    public bool Disconnected => agent is { IsConnected: false };

    /// <param name="onLeft">Called once when the world ends, with the reason for the player; null when the player chose to leave.</param>
    public void Begin(ZyrConnection connection, GameData data, MyCharacter me, UiRect canvas, Action<string?> onLeft)
    {
        (agent, left) = (connection, onLeft);
        var box = ZyrUi.Centered(ZyrUi.Panel(canvas, "World", ZyrUi.PanelColor, 24, 12), 700, 220);
        ZyrUi.Label(box, $"{me.Name} is in the world", 28, Alignment.MiddleCenter, ZyrUi.Gold, 60);
        ZyrUi.Button(box, "Leave", () => Leave(null), 56);
        panel = box.Owner;
        ZyrLoadingScreen.CloseCurrent();
    }

    public void Abort(string reason) => Leave(reason);

    protected override void Update()
    {
        if (Disconnected)
            Leave(DisconnectText.ForPlayer(null));
    }

    protected override void Destroyed() => panel?.Destroy();

    void Leave(string? reason)
    {
        var tell = left;
        left = null;
        tell?.Invoke(reason);
        Owner.Destroy();
    }
}
