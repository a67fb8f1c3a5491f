namespace ZyrMobile.Net;

/// <summary>Something happened among the player's friends and letters.</summary>
/// <param name="State">Of a friend: 0 while he plays.</param>
public readonly record struct CommunityNotice(CommunityNoticeKind Kind, Friend? Friend = null, uint FriendId = 0, byte State = 0, Letter? Letter = null);

public enum CommunityNoticeKind : byte { FriendAdded = 2, FriendDeleted = 3, FriendState = 4, Letter = 8, LetterUnknown = 9 }
