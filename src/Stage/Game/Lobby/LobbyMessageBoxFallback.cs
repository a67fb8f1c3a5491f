using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Asks the player without any layout of the game files.</summary>
public sealed class LobbyMessageBoxFallback(UiRect parent, float scale) : IMessageBox
{
    public UiRect Parent { get; } = parent;
    public float Scale { get; } = scale;

    public void Ask(string text, string? yes, string? no, Action<bool>? answer) => answer?.Invoke(false);
    public void AskText(string text, string? initial, string? ok, Action<string?>? done, int limit, bool numeric) => done?.Invoke(null);
    public void Notify(string text, Action? closed) => closed?.Invoke();
    public void CloseQuestion() { }
}
