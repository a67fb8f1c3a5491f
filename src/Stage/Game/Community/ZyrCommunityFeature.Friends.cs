using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrCommunityFeature
{
    const int InvitationBox = 35;

    PcItemBox? accepted;

    /// <summary>When the player invited somebody who hasn't answered; real seconds.</summary>
    double invitedAt = double.NegativeInfinity;

    /// <summary>Who waits for the player's answer: a later question takes the place of an earlier one.</summary>
    FriendRequest? asking;

    public void AddFriend(string name)
    {
        if (name.Length == 0)
            return;
        invitedAt = Clock.Real;
        World.Send(CommunityProtocol.Invite(name));
    }

    public void AskAddFriend() => AskName("UIIT_MSG_FRIEND_IDINPUT", "Type character name that you want to add.", CommunityProtocol.ReceiverLimit, name =>
    {
        if (!IsMe(name))
            AddFriend(name);
    });

    public void AskDeleteFriend(Friend friend) => Ask("UIIT_MSG_FRIEND_IDDELET", "Will you delete [%s] in the friends list?", friend.Name,
        () => World.Send(CommunityProtocol.Delete(friend.Id)));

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

    void OnAsked(Packet packet)
    {
        if (!CommunityProtocol.TryReadRequest(packet, out var request))
            return;
        if (wantsNoFriends?.Invoke() == true)
        {
            World.Send(CommunityProtocol.Answer(request, accept: false));
            return;
        }
        asking = request;
        var text = $"'{request.Name}' {Text("UIIT_MSG_FRIEND_REQUEST_01", "proposed to make friends with you.")}\n{Text("UIIT_MSG_FRIEND_REQUEST_02", "Will you accept it?")}";
        World.AskLatest(InvitationBox, text, yes =>
        {
            if (asking != request)
                return;
            asking = null;
            World.Send(CommunityProtocol.Answer(request, yes));
        });
    }

    void OnInvitationAnswered(Packet packet)
    {
        if (!CommunityProtocol.TryReadInviteResult(packet, out var result))
            return;
        // While nobody waits for the player's answer, it can't be about another invitation, however late it comes.
        var wasMine = Clock.Real - invitedAt <= (asking == null ? double.MaxValue : CommunityProtocol.InviteSeconds);
        invitedAt = double.NegativeInfinity;
        if (result.Ok)
            return;
        if (result.Error != CommunityProtocol.ErrorRefused)
            Refuse(CommunityRefusal.FriendMessages, result.Error);
        else if (result.Reason == CommunityProtocol.ReasonRefused)
            Warn("UIIT_MSG_FRIENDERR_REFUSAL", "The other player has refused your proposal to make friends.");
        else if (result.Reason == CommunityProtocol.ReasonLapsed && wasMine)
            Warn("UIIT_MSG_FRIEND_SYSCANCEL", "The friend registration canceled because the other player didn't respond.");
        else if (result.Reason == CommunityProtocol.ReasonLapsed)
        {
            asking = null;
            World.MessageBox?.CloseNumbered(InvitationBox);
        }
    }

    void OnNotice(Packet packet)
    {
        if (!CommunityProtocol.TryReadNotice(packet, out var notice))
            return;
        Community.Apply(notice, out var friend);
        if (friend != null && !IsMe(friend.Name) && notice.FriendText is var (key, fallback))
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
