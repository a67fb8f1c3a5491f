using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Where the player makes a new character.</summary>
public sealed class CharacterCreateScreen : Component
{
    public Action? Cancelled { get; set; }
    public Action? Created { get; set; }

    /// <summary>Gets the text that tells the player so.</summary>
    public Action<string>? Disconnected { get; set; }

    /// <param name="race">0 Chinese, else European.</param>
    public static CharacterCreateScreen Show(LobbyContext context, int race)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, race == 0 ? "CPSCharacterCreateChina" : "CPSCharacterCreateEurope"));
        ZyrUi.Label(root, "New character", 32, Alignment.MiddleCenter, ZyrUi.Gold).Rect.Fill();
        return root.Owner.Add<CharacterCreateScreen>();
    }
}
