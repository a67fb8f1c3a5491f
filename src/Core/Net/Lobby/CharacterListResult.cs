/*
 * Holds a character-list answer on its own, filled from a LobbyActionResult; the copy leaves out
 * Malformed and ListFailure, so a caller that needs either must read the answer itself.
 */
namespace ZyrMobile.Net;

/// <summary>The characters of the account.</summary>
public sealed partial class CharacterListResult
{
    public CharacterListResult()
    {
    }

    internal CharacterListResult(LobbyActionResult answer)
    {
        Action = answer.Action;
        Success = answer.Success;
        ErrorCode = answer.ErrorCode;
        TrailingBytes = answer.TrailingBytes;
        // Copies the list, not the characters: both objects share the same LobbyCharacter
        // instances.
        Characters = [.. answer.Characters];
    }

    public byte Action { get; set; }
    public bool Success { get; set; }
    public ushort ErrorCode { get; set; }
    public List<LobbyCharacter> Characters { get; } = [];
    public int TrailingBytes { get; set; }
}
