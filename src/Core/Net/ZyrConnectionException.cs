namespace ZyrMobile.Net;

/// <summary>A session with a server could not be opened, or it ended.</summary>
public sealed class ZyrConnectionException(string message, Exception? inner = null) : Exception(message, inner);
