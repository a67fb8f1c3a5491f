namespace ZyrMobile.Net;

/// <summary>Something happened among the player's friends and letters.</summary>
/// <param name="State">Of a friend: 0 while he plays.</param>
public readonly record struct CommunityNotice(CommunityNoticeKind Kind, Friend? Friend = null, uint FriendId = 0, byte State = 0, Letter? Letter = null)
{
    /// <summary>What the player reads when a friend comes or goes, with his name: a key, and the text for games without it.</summary>
    public (string Key, string Fallback)? FriendText => (Kind, State) switch
    {
        (CommunityNoticeKind.FriendState, 0) => ("UIIT_MSG_FRIEND_CONNECT", "Friend [%s] has logged on."),
        (CommunityNoticeKind.FriendState, 1) => ("UIIT_MSG_FRIEND_DISCONNECT", "Friend [%s] has logged off."),
        _ => null,
    };
}

public enum CommunityNoticeKind : byte { FriendAdded = 2, FriendDeleted = 3, FriendState = 4, Letter = 8, LetterUnknown = 9 }
