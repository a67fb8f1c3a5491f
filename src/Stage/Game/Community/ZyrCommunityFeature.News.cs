using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player is told when friends come and go, and when a letter has arrived.
public sealed partial class ZyrCommunityFeature
{
    PcItemBox? accepted;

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
        (CommunityNoticeKind.FriendState, 0) => ("UIIT_MSG_FRIEND_CONNECT", "Friend [%s] has logged on."),
        (CommunityNoticeKind.FriendState, 1) => ("UIIT_MSG_FRIEND_DISCONNECT", "Friend [%s] has logged off."),
        _ => null,
    };

    void ShowAccepted(string name)
    {
        if (World.HudRoot == null || accepted is { IsOpen: true })
            return;
        accepted ??= new(World.Windows()!);
        accepted.Show(FriendAcceptedBox.Box, Text(FriendAcceptedBox.TitleKey, FriendAcceptedBox.TitleFallback), FriendAcceptedBox.Width, FriendAcceptedBox.Height,
            FriendAcceptedBox.FromCentreX, FriendAcceptedBox.FromCentreY,
            [
                Line(Text(FriendAcceptedBox.NamesKey, FriendAcceptedBox.NamesFallback, name, World.Me?.Name),
                    FriendAcceptedBox.NamesX, FriendAcceptedBox.NamesY, FriendAcceptedBox.NamesWidth, FriendAcceptedBox.NamesHeight, HudKit.Argb(FriendAcceptedBox.NamesArgb)),
                Line(Text(FriendAcceptedBox.TextKey, FriendAcceptedBox.TextFallback),
                    FriendAcceptedBox.TextX, FriendAcceptedBox.TextY, FriendAcceptedBox.TextWidth, FriendAcceptedBox.TextHeight, Vector4.One),
            ], FriendAcceptedBox.Buttons, null, null);
    }

    static BoxLine Line(string text, int x, int y, int width, int height, Vector4 color) =>
        new(text, x, y, width, height, (int)Alignment.UpperCenter, color);
}
