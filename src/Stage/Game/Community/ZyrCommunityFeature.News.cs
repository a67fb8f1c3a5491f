using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player is told when friends come and go, and when a letter has arrived.
public sealed partial class ZyrCommunityFeature
{
    void OnNotice(Packet packet)
    {
        if (!CommunityProtocol.TryReadNotice(packet, out var notice))
            return;
        Community.Apply(notice, out var friend);
        if (friend != null && !IsMe(friend.Name) && FriendText(notice) is var (key, fallback))
            Tell(key, fallback, friend.Name);
        switch (notice.Kind)
        {
            case CommunityNoticeKind.FriendAdded:
                ShowAccepted(notice.Friend!.Name);
                break;
            case CommunityNoticeKind.Letter:
                ShowLetterAlarm();
                break;
            case CommunityNoticeKind.LetterUnknown:
                Warn(NewLetterKey, NewLetter);
                break;
        }
    }

    /// <summary>What the player reads when a friend comes or goes, with his name: a key, and the text for games without it.</summary>
    static (string Key, string Fallback)? FriendText(CommunityNotice notice) => (notice.Kind, notice.State) switch
    {
        (CommunityNoticeKind.FriendState, 0) => ("UIIT_MSG_FRIEND_CONNECT", "Friend [%s]has logged on."),
        (CommunityNoticeKind.FriendState, 1) => ("UIIT_MSG_FRIEND_DISCONNECT", "Friend [%s]has logged off."),
        _ => null,
    };
}
