namespace ZyrMobile.Net;

/// <summary>The gateway refused the version of the game files.</summary>
public sealed class ZyrPatchException : ZyrLoginException
{
    public ZyrPatchException(PatchResult result, uint clientVersion) : base(Describe(result, clientVersion, null))
    {
        Result = result;
        ErrorCode = result.ErrorCode;
    }

    public PatchResult Result { get; }

    public static string Describe(PatchResult result, uint clientVersion, Func<string, string?>? text) => result.ErrorCode switch
    {
        PatchResult.UpdateNeeded => LobbyText.Lookup(text, "UIO_MSG_ERROR_VERSION", "Wrong Version. You need the most recent update."),
        PatchResult.NotInService => LobbyText.Lookup(text, "UIO_MSG_ERROR_NOT_SERVICE_TIME",
            "Servers are offline . Please visit our homepage to check when they are back."),
        PatchResult.TooOld => $"The game files (version {clientVersion}) are too old for the server: the whole game must be installed again.",
        _ => LobbyText.Lookup(text, LoginErrors.ConnectKey, LoginErrors.ConnectText) + "(C4)",
    };
}
