/*
 * Turns a refusal code of the server into the line that the player reads. ErrorText gets a text
 * key from ErrorKey, looks it up through the caller's function, strips the markup and, for
 * TooManyError, fills in the number of characters. A null key ends this path without a line, and
 * withCode decides whether the number is appended, as in "(S1027)".
 */
namespace ZyrMobile.Net;

// What the player is told when the server refuses something in the lobby.
public static partial class LobbyProtocol
{
    const ushort SilentError = 1025, TooManyError = 1029;

    /// <summary>The text key of a refusal: null for one that is not shown, empty for an unknown one.</summary>
    public static string? ErrorKey(ushort code, out bool withCode)
    {
        var key = code switch
        {
            SilentError => null,
            1028 => "UIO_MSG_ERROR_CHARACTER_SELECTWEAPON",
            TooManyError => "UIO_MSG_ERROR_CHARACTER_OVER_3",
            1036 => "UIO_MSG_ERROR_CHARACTER_NAME_STRING",
            1037 => "UIO_SMERR_NOT_ALLOWED_CHARNAME",
            1040 => "UIO_MSG_ERROR_ID",
            1041 => "UIO_MSG_ERROR_OVERLAP",
            1044 => "UIO_SMERR_MAX_USER_EXCEEDED",
            _ => "",
        };
        // Null is not "", so SilentError comes out with a null key and withCode false.
        withCode = key == "";
        return !withCode ? key : code switch
        {
            1027 => "UIO_SMERR_INVALID_CHARGEN_INFO",
            1030 => "UIO_SMERR_FAILED_TO_CREATE_CHARACTER",
            1033 => "UIO_SMERR_CANT_FIND_GAMESERVER",
            1039 => "UIO_SMERR_CANT_ACCESS_PARENT_SERVER",
            1042 => "UIO_SMERR_FAILED_TO_CREATE_NEW_USER",
            1045 => "UIO_SMERR_FAILED_TO_ENTERLOBBY",
            > SilentError and <= 1048 => "UIO_MSG_ERROR_SEVER_CONNECT",
            _ => "",
        };
    }

    public static string? ErrorText(ushort code, Func<string, string?>? text)
    {
        if (ErrorKey(code, out var withCode) is not { } key)
            return null;
        var shown = key.Length == 0 ? "" : LobbyText.Clean(text?.Invoke(key));
        if (code == TooManyError)
            shown = LobbyText.Format(shown, CharacterListResult.MostPerAccount);
        if (withCode)
            return $"{shown}(S{code})";
        // Code 1040 without a text gives "Error", while 1049 has no key and has already returned
        // "(S1049)".
        return shown.Length > 0 ? shown : "Error";
    }
}
