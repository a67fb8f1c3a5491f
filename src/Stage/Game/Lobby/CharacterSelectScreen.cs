using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Where the player chooses who enters the world.</summary>
public sealed class CharacterSelectScreen : Component
{
    public Action? BackToTitle { get; set; }

    /// <summary>Gets the race: 0 Chinese, 1 European.</summary>
    public Action<int>? CreateRequested { get; set; }

    /// <summary>Gets the character's name.</summary>
    public Action<string>? StartRequested { get; set; }

    /// <summary>Gets the text that tells the player so; once.</summary>
    public Action<string>? Disconnected { get; set; }

    /// <param name="askList">Ask the server for the characters; else those of the login are shown.</param>
    public static CharacterSelectScreen Show(LobbyContext context, bool askList)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, "CPSCharacterSelect"));
        ZyrUi.Label(root, "Characters", 32, Alignment.MiddleCenter, ZyrUi.Gold).Rect.Fill();
        return root.Owner.Add<CharacterSelectScreen>();
    }

    /// <summary>The world could not be entered.</summary>
    /// <param name="code">The server's error, 0 for any other failure.</param>
    public void EnterFailed(ushort code, Exception failure)
    {
    }
}
