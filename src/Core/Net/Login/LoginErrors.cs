using System.Net.Sockets;

namespace ZyrMobile.Net;

/// <summary>One plain sentence for whatever kept the player from connecting.</summary>
public static class LoginErrors
{
    public const string OutOfDate = "Your game is out of date. Close the game and open it again to download the update.";
    public const string TooOld = "Your game is too old for the server. Please install the game again.";
    public const string Offline = "The server is closed right now. Please try again in a few minutes.";
    public const string NoInternet = "No internet connection. Check your connection and try again.";
    public const string Unreachable = "The server is not answering right now. Please try again in a few minutes.";
    public const string Other = "Could not connect to the server. Please try again.";
    public const string BadAnswer = "The server sent an answer the game could not read. Please try again.";

    public static string Plain(Exception? failure, bool noNetwork, Func<string, string?>? text = null) => failure switch
    {
        ZyrLoginException { AgentError: >= 0 } login => AgentProtocol.AuthErrorText(login.AgentError, text) ?? Other,
        ZyrPatchException patch => patch.Result.ErrorCode switch
        {
            PatchResult.UpdateNeeded => OutOfDate,
            PatchResult.NotInService => Offline,
            PatchResult.TooOld => TooOld,
            _ => Other,
        },
        ZyrLoginException { Unreadable: true } => BadAnswer,
        _ when noNetwork => NoInternet,
        ZyrLoginException { Unreachable: true } => Unreachable,
        _ => IsNetworkFailure(failure) ? Unreachable : Other,
    };

    /// <summary>The same for a step of the character lobby, or null for a refusal that needs no message.</summary>
    public static string? Lobby(Exception? failure, bool noNetwork, Func<string, string?>? text = null) =>
        failure is ZyrLoginException { Refused: true } refused
            ? LobbyProtocol.ErrorText(refused.ErrorCode, text)
            : Plain(failure, noNetwork);

    static bool IsNetworkFailure(Exception? failure)
    {
        for (; failure is not null; failure = failure.InnerException)
        {
            if (failure is ZyrConnectionException or SocketException or TimeoutException or IOException and not EndOfStreamException)
                return true;
        }
        return false;
    }
}
