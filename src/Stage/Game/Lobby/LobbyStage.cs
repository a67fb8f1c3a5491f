using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The piece of the world behind the lobby's screens.</summary>
public sealed class LobbyStage : Component
{
    public static LobbyStage Create(Camera camera) => new SceneObject("Lobby stage").Add<LobbyStage>();
}
