using ZyrMobile.Client;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>What the game hands to each of its lobby screens.</summary>
public sealed class LobbyContext
{
    /// <summary>The screen's canvas; every lobby screen stands below it.</summary>
    public required UiRect Canvas { get; init; }
    public required InterfaceRegistry Registry { get; init; }
    public Camera? Camera { get; init; }
    public LobbyStage? Stage { get; init; }
    public ClientInfo? Info { get; init; }
    public GameFileSystem? Files { get; init; }
    public GameData? Data { get; init; }

    /// <summary>The login of the moment; null before there is one. A new one may replace it at any time.</summary>
    public Func<ZyrLogin?> Login { get; init; } = static () => null;
    public IMessageBox? MessageBox { get; set; }

    /// <summary>Hour of the day in the lobby's scene.</summary>
    public float WorldHour { get; set; } = 22;

    /// <summary>The game's text of a key, as the lobby shows it.</summary>
    public string Text(string? key, string fallback) =>
        string.IsNullOrEmpty(key) || LobbyText.Clean(Data?.Names?.Get(key)) is not { Length: > 0 } text ? fallback : text;

    /// <summary>The same for layouts, whose missing texts stay empty.</summary>
    public string LayoutText(string? key) => Text(key, "");

    /// <summary>A file of the Media archive, or null when it is missing or can't be read.</summary>
    public byte[]? ReadMedia(string path)
    {
        try
        {
            return Files?.Read("Media", path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {path}: {failure.Message}");
            return null;
        }
    }
}
