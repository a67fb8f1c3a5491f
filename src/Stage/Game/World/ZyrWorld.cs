using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The world that the player is in, until it calls its leave callback. Features reach it by <see cref="WorldServices"/>.</summary>
public sealed partial class ZyrWorld : Component
{
    /// <summary>Scale of the interface and all windows in the world.</summary>
    public const float HudScale = 1.25f;

    SceneObject? panel;
    ZyrConnection? agent;
    Action<string?>? left;

    // Both are set before Begin.
    public ServerClientConfig? ServerConfig { get; set; }
    public ClientSettings? ClientSettings { get; set; }

    /// <summary>The line to the game server was lost. Leaving closes it too, which doesn't count.</summary>
    public bool Disconnected { get; private set; }

    /// <summary>Sky and clock, once they are there.</summary>
    public ZyrEnvironment? Environment => null;

    public static Guild? MyGuild => null;
    public static uint MyGuildId => MyGuild?.Id ?? 0;

    /// <summary>Points for the item mall, as the server tells them by chat.</summary>
    public int ItemPoints { get; set; }

    /// <summary>Keeps what players write from making tags.</summary>
    public static string Escape(string? text) => text?.Replace('<', '‹').Replace('>', '›') ?? "";

    /// <param name="connection">Null plays offline.</param>
    /// <param name="onLeave">Called once when the world ends, with the reason for the player; null when the player chose to leave.</param>
    public void Begin(ZyrConnection? connection, GameData data, MyCharacter me, UiRect canvas, Action<string?> onLeave)
    {
        (agent, left) = (connection, onLeave);
        var box = ZyrUi.Centered(ZyrUi.Panel(canvas, "World", ZyrUi.PanelColor, 24, 12), 700, 220);
        ZyrUi.Label(box, $"{me.Name} is in the world", 28, Alignment.MiddleCenter, ZyrUi.Gold, 60);
        ZyrUi.Button(box, "Leave", () => Leave(null), 56);
        panel = box.Owner;
        ZyrLoadingScreen.CloseCurrent();
    }

    /// <param name="reason">For the player; null when leaving is the player's choice.</param>
    public void Leave(string? reason)
    {
        var tell = left;
        left = null;
        tell?.Invoke(reason);
        if (!Gone)
            Owner.Destroy();
    }

    public void Abort(string? reason) => Leave(reason);
    public void LeaveNow(string? reason) => Leave(reason);

    /// <summary>What is around, for the frame probe; asking starts its figures anew.</summary>
    public string CrowdLine() => "";

    /// <summary>Tries other switches of the server while playing.</summary>
    public void DebugServerConfig(ServerClientConfig? config) => ServerConfig = config;

    public void DebugArenaScore(int score)
    {
    }

    public void OnOptionsChanged()
    {
    }

    protected override void Update()
    {
        if (agent is not { IsConnected: false } || left == null)
            return;
        Disconnected = true;
        Leave(DisconnectText.ForPlayer(null));
    }

    protected override void Destroyed() => panel?.Destroy();
}
