namespace ZyrMobile.Net;

/// <summary>One plain sentence for whatever kept the player from connecting; the servers' refusals and their texts stand here too.</summary>
public static class LoginErrors
{
    public const string OutOfDate = "Your game is out of date. Close the game and open it again to download the update.";
    public const string TooOld = "Your game is too old for the server. Please install the game again.";
    public const string Offline = "The server is closed right now. Please try again in a few minutes.";
    public const string NoInternet = "No internet connection. Check your connection and try again.";
    public const string Unreachable = "The server is not answering right now. Please try again in a few minutes.";
    public const string Other = "Could not connect to the server. Please try again.";
    public const string BadAnswer = "The server sent an answer the game could not read. Please try again.";

    public const string OldFiles = "This character has something that the game files don't know yet. Please repair the game files, and try again.";

    /// <summary>Behind the region's name, while the title tries by itself.</summary>
    public const string NotAnswering = " is not answering. Trying again…";

    /// <summary>At the title, in a box with a button that tries again.</summary>
    public const string
        NoInternetNote = "No internet connection.\nPlease check the internet connection and try again.",
        NoServerNote = "Cannot connect to the server.\nPlease check the internet connection and try again.",
        OtherRegionNote = "\nThen you can also choose another region.",
        TryAgain = "Try again";

    internal const string IpLimitKey = "GATEWAY_IP_ADDRESS_LIMITED_ERROR", IpLimitText = "You have reached the ip limit.";

    const string
        ConnectKey = "UIO_MSG_ERROR_SEVER_CONNECT", ConnectText = "Failed to connect to server.",
        FullKey = "UIO_MSG_ERROR_SERVER_BUSY_CONNECT_IMPOSSIBILE", FullText = "The server is full, please try again later.",
        AddressLimitKey = "UIO_MSG_ERROR_CONTENT_FAIL_INSUFFICIENT_IP";

    public static string Plain(Exception? failure, bool noNetwork, Func<string, string?>? text = null) => failure switch
    {
        ZyrLoginException { AgentError: >= 0 } login => Agent(login.AgentError, text) ?? Other,
        ZyrPatchException patch => patch.Result.ErrorCode switch
        {
            PatchResult.UpdateNeeded => OutOfDate,
            PatchResult.NotInService => Offline,
            PatchResult.TooOld => TooOld,
            _ => Other,
        },
        ZyrLoginException { HasOldFiles: true } => OldFiles,
        ZyrLoginException { Unreadable: true } => BadAnswer,
        _ when noNetwork => NoInternet,
        ZyrLoginException { Unreachable: true } => Unreachable,
        _ => NetworkFailure.IsBehind(failure) ? Unreachable : Other,
    };

    /// <summary>The same for a step of the character lobby, or null for a refusal that needs no message.</summary>
    public static string? Lobby(Exception? failure, bool noNetwork, Func<string, string?>? text = null) =>
        failure is ZyrLoginException { Refused: true } refused
            ? LobbyProtocol.ErrorText(refused.ErrorCode, text)
            : Plain(failure, noNetwork);

    /// <summary>What a refusal by the gateway says; empty without a result.</summary>
    public static string Gateway(LoginResult? result, Func<string, string?>? text = null)
    {
        return result switch
        {
            null => "",
            { Success: true } => "OK",
            _ => (LoginRefusal)result.ErrorCode switch
            {
                LoginRefusal.WrongPassword => LobbyText.Format(
                    Say("UIIT_STT_GLOBAL_PASSWORD_INPUT_ERROR", "Password entry has failed %d out of %d times."),
                    result.FailedAttempts, result.MaxAttempts),
                LoginRefusal.Blocked => LoginBlock.Message(result, text),
                LoginRefusal.AlreadyConnected => Say("UIO_MSG_ERROR_OVERLAP", "This user is already connected."),
                LoginRefusal.FailedC5 => Say(ConnectKey, ConnectText) + "(C5)",
                LoginRefusal.ServerFull => Say(FullKey, FullText),
                LoginRefusal.FailedC7 => Say(ConnectKey, ConnectText) + "(C7)",
                LoginRefusal.FailedC8 => Say(ConnectKey, ConnectText) + "(C8)",
                LoginRefusal.AddressLimit => Say(AddressLimitKey, "Connection refused."),
                LoginRefusal.Billing => Say("UIIO_CLIENT_START_CONTENT_FAIL_BILLING_RELATED", "Connection refused."),
                LoginRefusal.AdultsOnly => Say("UIIO_SMERR_ADULT_ONLY_SERVER", "Connection refused."),
                LoginRefusal.IpLimit => Say(IpLimitKey, IpLimitText),
                LoginRefusal.TeensOnly => Say("UITT_TEENSERVER_ERRMGS_ADULT", "Connection refused."),
                _ => $"Login failed (code {result.ErrorCode})",
            },
        };

        string Say(string key, string english) => LobbyText.Lookup(text, key, english);
    }

    /// <summary>What a refusal of the game files' version says where they are updated.</summary>
    public static string Version(PatchResult result, uint clientVersion, Func<string, string?>? text) => result.ErrorCode switch
    {
        PatchResult.UpdateNeeded => LobbyText.Lookup(text, "UIO_MSG_ERROR_VERSION", "Wrong Version. You need the most recent update."),
        PatchResult.NotInService => LobbyText.Lookup(text, "UIO_MSG_ERROR_NOT_SERVICE_TIME",
            "Servers are offline . Please visit our homepage to check when they are back."),
        PatchResult.TooOld => $"The game files (version {clientVersion}) are too old for the server: the whole game must be installed again.",
        _ => LobbyText.Lookup(text, ConnectKey, ConnectText) + "(C4)",
    };

    /// <summary>What a wrong image code says.</summary>
    public static string WrongImageCode(uint failed, uint most, Func<string, string?>? text) => LobbyText.Format(
        LobbyText.Lookup(text, "UIIT_STT_GLOBAL_AUTHENTICATION_INPUT_ERROR", "Image code entry has failed %d out of %d times."), failed, most);

    /// <summary>What a refusal by the agent server says; null for an unknown code.</summary>
    public static string? Agent(int code, Func<string, string?>? text)
    {
        return (AgentRefusal)code switch
        {
            AgentRefusal.FailedC9 => Say(ConnectKey, ConnectText) + "(C9)",
            AgentRefusal.AlreadyConnected or AgentRefusal.FailedC10 => Say(ConnectKey, ConnectText) + "(C10)",
            AgentRefusal.ServerFull => Say(FullKey, FullText),
            AgentRefusal.IpLimit => Say(AddressLimitKey, "Cannot connect to the server because access to the current IP has exceeded its limit."),
            AgentRefusal.Billing => Say("UIIO_CLIENT_START_CONTENT_FAIL_BILLING_FAILED", "Connection refused."),
            _ => null,
        };

        string Say(string key, string english) => LobbyText.Lookup(text, key, english);
    }
}

/// <summary>Why the gateway refuses a login. Texts: <see cref="LoginErrors.Gateway"/>.</summary>
public enum LoginRefusal : byte
{
    WrongPassword = 1, Blocked, AlreadyConnected, FailedC5, ServerFull, FailedC7, FailedC8, AddressLimit, Billing, AdultsOnly, IpLimit, TeensOnly,
}

/// <summary>Why the agent server refuses a login. Texts: <see cref="LoginErrors.Agent"/>.</summary>
public enum AgentRefusal { FailedC9 = 1, AlreadyConnected, FailedC10, ServerFull, IpLimit, Billing }

/// <summary>The line that a player sees when the connection to the server drops.</summary>
public static class DisconnectText
{
    /// <summary>Key of the line among the game's texts.</summary>
    public const string NetOffKey = "UIIT_MSG_MSGBOX_NETOFF";

    public const string NetOff = "You have been disconnected from the server.";

    public static string ForPlayer(string? gameText) => string.IsNullOrWhiteSpace(gameText) ? NetOff : gameText.Trim();
}
