using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player is told when the server refuses something among friends and letters.</summary>
public static class CommunityRefusal
{
    /// <summary>As the server's messages are numbered.</summary>
    public const int FriendMessages = 19, LetterMessages = 20;

    /// <param name="texts">Gives the game's texts by their keys.</param>
    public static string Text(int group, ushort code, Func<string, string?>? texts)
    {
        var fallback = $"{(group == FriendMessages ? "Friend request refused" : "Note refused")} (code 0x{code:X4})";
        return Key(group, code) is { } key && LobbyText.Clean(HudRules.T(texts, key, "")).Trim() is { Length: > 0 } text ? text : fallback;
    }

    static string? Key(int group, ushort code) => (group, code) switch
    {
        (FriendMessages, 0x6408) => "UIIT_MSG_FRIENDERR_FULLLIST",
        (FriendMessages, 0x6409) => "UIIT_MSG_FRIENDERR_ALREADYFRIEND",
        (FriendMessages, 0x640A) => "UIIT_MSG_FRIEND_SYSCANCEL",
        (FriendMessages, 0x640B) => "UIIT_MSG_FRIENDERR_REFUSAL",
        (FriendMessages, 0x640D) => "UIIT_MSG_FRIENDERR_UNKNOWNUSER",
        (FriendMessages, 0x640E) => "UIIT_MSG_FRIEND_SYSPROGRESS",
        (FriendMessages, 0x640F) => "UIIT_MSG_FRIENDERR_TARGETLISTFULL",
        (LetterMessages, 0x640D) => "UIIT_MSG_MLEAVEERR_USERNOTEXIST",
        (LetterMessages, 0x6414) => "UIIT_MSG_LETTERERR_FULLLETTERBOX",
        (LetterMessages, 0x6415 or 0x6416) => "UIIT_MSG_LETTERERR_SENDERR",
        _ => null,
    };
}
