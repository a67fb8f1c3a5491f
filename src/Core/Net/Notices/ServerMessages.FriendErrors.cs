using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Why the server refuses something among friends and letters.
public static partial class ServerMessages
{
    static readonly Dictionary<ushort, Entry> FriendTexts = new()
    {
        [0x6408] = new(W, "UIIT_MSG_FRIENDERR_FULLLIST"),
        [0x6409] = new(W, "UIIT_MSG_FRIENDERR_ALREADYFRIEND"),
        [0x640A] = new(W, "UIIT_MSG_FRIEND_SYSCANCEL"),
        [0x640B] = new(W, "UIIT_MSG_FRIENDERR_REFUSAL"),
        [0x640D] = new(W, "UIIT_MSG_FRIENDERR_UNKNOWNUSER"),
        [0x640E] = new(W, "UIIT_MSG_FRIEND_SYSPROGRESS"),
        [0x640F] = new(W, "UIIT_MSG_FRIENDERR_TARGETLISTFULL"),
    };

    static readonly Dictionary<ushort, Entry> LetterTexts = new()
    {
        [0x640D] = new(W, "UIIT_MSG_MLEAVEERR_USERNOTEXIST"),
        [0x6410] = new(W, "UIIT_MSG_LETTERERR_SENDERR"),
        [0x6414] = new(W, "UIIT_MSG_LETTERERR_FULLLETTERBOX"),
        [0x6415] = new(N, ""),
        [0x6416] = new(N, ""),
    };
}

/// <summary>What the player is told when the server refuses something among friends and letters.</summary>
public static class CommunityRefusal
{
    /// <summary>As the server's messages are numbered.</summary>
    public const int FriendMessages = ServerMessages.Friend, LetterMessages = ServerMessages.Letter;

    /// <param name="texts">Gives the game's texts by their keys.</param>
    public static string Text(int group, ushort code, Func<string, string?>? texts)
    {
        var fallback = $"{(group == FriendMessages ? "Friend request refused" : "Note refused")} (code 0x{code:X4})";
        return Key(group, code) is { } key && LobbyText.Clean(HudRules.T(texts, key, "")).Trim() is { Length: > 0 } text ? text : fallback;
    }

    static string? Key(int group, ushort code) => (group, code) switch
    {
        (LetterMessages, 0x6410) => null,
        (LetterMessages, 0x6415 or 0x6416) => "UIIT_MSG_LETTERERR_SENDERR",
        _ => ServerMessages.Key(group, code),
    };
}
