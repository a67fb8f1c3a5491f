namespace ZyrMobile.Net;

/// <summary>The line that a player sees when the connection to the server drops.</summary>
public static class DisconnectText
{
    /// <summary>Key of the line among the game's texts.</summary>
    public const string NetOffKey = "UIIT_MSG_MSGBOX_NETOFF";

    public const string NetOff = "You have been disconnected from the server.";

    public static string ForPlayer(string? gameText) => string.IsNullOrWhiteSpace(gameText) ? NetOff : gameText.Trim();
}
