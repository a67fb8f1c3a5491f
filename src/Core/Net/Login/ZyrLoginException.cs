namespace ZyrMobile.Net;

/// <summary>A step of the login or of the character lobby failed.</summary>
public class ZyrLoginException(string message) : Exception(message)
{
    /// <summary>The server's code, 0 without one.</summary>
    public ushort ErrorCode { get; init; }

    /// <summary>No gateway could be opened.</summary>
    public bool Unreachable { get; init; }

    /// <summary>The server refused a lobby request with <see cref="ErrorCode"/>.</summary>
    public bool Refused { get; init; }

    /// <summary>The code with which the agent server refused the login, else -1.</summary>
    public int AgentError { get; init; } = -1;

    /// <summary>The server's answer made no sense.</summary>
    public bool Unreadable { get; init; }

    /// <summary>The character has something that the game files don't know.</summary>
    public bool HasOldFiles { get; init; }
}
