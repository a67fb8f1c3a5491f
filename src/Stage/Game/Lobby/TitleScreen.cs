using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Where the player chooses a server and logs in.</summary>
public sealed class TitleScreen : Component
{
    PcText? log;

    public Action? LoggedIn { get; set; }

    /// <summary>Gets user, password and server of a login that succeeded, before <see cref="LoggedIn"/>.</summary>
    public Action<string, string, Shard>? Remember { get; set; }

    /// <summary>Opens the session with the gateway anew.</summary>
    public Func<Task>? ReconnectGateway { get; set; }

    /// <summary>The same in the region that the player has just chosen.</summary>
    public Func<Task>? SwitchRegion { get; set; }

    /// <summary>The latest try to reach the gateway.</summary>
    public Func<Task?>? GatewayTask { get; set; }
    public Func<Task<LoginCheckMove>>? CheckServer { get; set; }

    /// <summary>With it the screen offers to repair the game files.</summary>
    public Action? RepairRequested { get; set; }

    /// <summary>A login is on its way, or a question of it is open: the session with the gateway must stay.</summary>
    public bool KeepsSession => false;

    /// <summary>Nothing needs to hide the screen any more.</summary>
    public bool SceneStarted => true;
    public bool WindowsShown => true;

    /// <param name="flight">Play the opening flight before the windows show.</param>
    public static TitleScreen Show(LobbyContext context, bool flight)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, "CPSTitle"));
        ZyrUi.Label(root, "Kestrava", 48, Alignment.MiddleCenter, ZyrUi.Gold).Rect.Fill();
        return root.Owner.Add<TitleScreen>(title =>
        {
            title.log = ZyrUi.Label(root, "", 20, Alignment.LowerCenter);
            title.log.Rect.Fill(new(24));
        });
    }

    /// <summary>A line for the player, below the windows.</summary>
    public void AddMessage(string? text)
    {
        if (!string.IsNullOrEmpty(text) && log != null)
            log.Text = text;
    }
}
