namespace ZyrMobile.Net;

/// <summary>The characters of the account.</summary>
public sealed class CharacterListResult
{
    /// <summary>So many an account may have; a server can set less.</summary>
    public const int MostPerAccount = 4;

    public CharacterListResult()
    {
    }

    internal CharacterListResult(LobbyActionResult answer)
    {
        Action = answer.Action;
        Success = answer.Success;
        ErrorCode = answer.ErrorCode;
        TrailingBytes = answer.TrailingBytes;
        Characters = [.. answer.Characters];
    }

    public byte Action { get; set; }
    public bool Success { get; set; }
    public ushort ErrorCode { get; set; }
    public List<LobbyCharacter> Characters { get; } = [];
    public int TrailingBytes { get; set; }
}
