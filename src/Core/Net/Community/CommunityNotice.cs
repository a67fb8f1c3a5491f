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

/// <summary>The server changed who may not whisper to the player, or refused to.</summary>
/// <param name="Result">0 when it did.</param>
public readonly record struct BlockResult(byte Operation, byte Result, string Name)
{
    /// <summary>What the player is told: a key, and the text for games without it. Null for nothing.</summary>
    public (string Key, string Fallback)? Text => (Result, Operation) switch
    {
        (0, CommunityProtocol.BlockAdd) => ("UIIT_MSG_CHAT_WHISPER_BLOCK", "Whispers of [%s] are blocked."),
        (0, CommunityProtocol.BlockRemove) => ("UIIT_MSG_CHAT_WHISPER_ADMISSION", "[%s] may whisper again."),
        (1, _) => ("UIIT_MSG_COSPETERR_PETNAME_SUMENESS", "Name already exists."),
        (2, _) => ("UIIT_MSG_ALIAS_ACTION_ERR_NOTALLOW", "That is not possible with an alias."),
        (3, _) => ("UIIT_STT_BLOCKMAN_DELETE_LISTFULL", "Cannot register any more users to block list."),
        _ => null,
    };
}
