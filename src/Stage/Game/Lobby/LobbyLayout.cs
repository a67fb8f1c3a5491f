using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>How the lobby's layouts fit the screen.</summary>
public sealed class LobbyLayout
{
    public LobbyLayout(UiRect? screen) => Update(screen);

    public float W { get; private set; }
    public float H { get; private set; }
    public float Scale { get; private set; }

    public void Update(UiRect? screen)
    {
        var size = screen?.Size ?? new(Canvas.ReferenceWidth, Canvas.ReferenceHeight);
        (W, H) = (Math.Max(size.X, 320), Math.Max(size.Y, 240));
        Scale = EngineHost.Options.Phone ? Math.Clamp(H / 560, 1, 1.35f) : 1;
    }
}
