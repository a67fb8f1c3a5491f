namespace ZyrMobile.Net;

/// <summary>Logging in again needs the player, such as for an image code.</summary>
public sealed class ReloginNeedsPlayerException(string message) : ZyrLoginException(message);
