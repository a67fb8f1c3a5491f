namespace ZyrMobile.Net;

/// <summary>The server's answer to a request of the character lobby.</summary>
public sealed class LobbyActionResult
{
    public byte Action { get; set; }
    public bool Success { get; set; }
    public ushort ErrorCode { get; set; }

    /// <summary>Filled by a list answer only.</summary>
    public List<LobbyCharacter> Characters { get; } = [];

    /// <summary>Why the answer was unreadable.</summary>
    public string? Malformed { get; set; }
    public int TrailingBytes { get; set; }

    /// <summary>Why the list could not be fetched anew after a delete or restore that succeeded.</summary>
    public Exception? ListFailure { get; set; }
}
