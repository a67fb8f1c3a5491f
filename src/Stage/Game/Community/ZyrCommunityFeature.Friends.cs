using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrCommunityFeature
{
    /// <summary>When the player invited somebody who hasn't answered, and when he was asked last; real seconds.</summary>
    double? invitedAt, askedAt;

    PcItemBox? accepted;

    public void AddFriend(string name)
    {
        if (name.Length > 0 && World.Ask(CommunityProtocol.Invite(name)))
            invitedAt = Clock.Real;
    }

    void ListenToFriends()
    {
        On(CommunityProtocol.FriendList, packet =>
        {
            if (CommunityProtocol.TryReadFriendList(packet, out var all))
                Community.SetFriends(all);
            else
                Log.Warning("[ZyrMobile] broken friend list 0x3305");
        });
        On(CommunityProtocol.FriendInvite, OnAsked);
        On(CommunityProtocol.FriendInviteResponse, OnInvitationAnswered);
        On(CommunityProtocol.FriendDeleteResponse, packet =>
        {
            if (CommunityProtocol.TryReadResult(packet, out var error) && error != 0)
                Refuse(CommunityRefusal.FriendMessages, error);
        });
        On(CommunityProtocol.Notice, OnNotice);
    }

    void OnInvitationAnswered(Packet packet)
    {
        if (!CommunityProtocol.TryReadInviteResult(packet, out var result))
            return;
        if (Clock.Real - invitedAt > CommunityProtocol.InviteSeconds)
            invitedAt = null;
        var hasLapsed = result is { Ok: false, Error: CommunityProtocol.ErrorRefused, Reason: CommunityProtocol.ReasonLapsed };
        // The older of two invitations lapses first.
        if (hasLapsed && asking != null && !(invitedAt < askedAt))
        {
            asking = null;
            World.MessageBox?.CloseNumbered(InvitationBox);
            return;
        }
        var wasMine = invitedAt != null;
        invitedAt = null;
        if (result.Ok)
            return;
        if (result.Error != CommunityProtocol.ErrorRefused)
            Refuse(CommunityRefusal.FriendMessages, result.Error);
        else if (result.Reason == CommunityProtocol.ReasonRefused)
            Warn("UIIT_MSG_FRIENDERR_REFUSAL", "The other player has refused your proposal to make friends.");
        else if (hasLapsed && wasMine)
            Warn("UIIT_MSG_FRIEND_SYSCANCEL", "The friend registration canceled because the other player didn't respond.");
    }

    /// <summary>Somebody has become a friend.</summary>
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

    bool IsMe(string name) => name.Equals(World.Me?.Name, StringComparison.OrdinalIgnoreCase);
}
