using ZyrMobile.Data;

namespace ZyrMobile.Net;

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

    // These two letter codes have a text nowhere else.
    static string? Key(int group, ushort code) =>
        (group, code) is (LetterMessages, 0x6415 or 0x6416) ? "UIIT_MSG_LETTERERR_SENDERR" : ServerMessages.Key(group, code);
}
