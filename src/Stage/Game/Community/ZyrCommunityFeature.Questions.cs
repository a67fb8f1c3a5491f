using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player is asked before something happens.
public sealed partial class ZyrCommunityFeature
{
    const int InvitationBox = 35;

    /// <summary>Who waits for the player's answer: a later question takes the place of an earlier one.</summary>
    FriendRequest? asking;

    public void AskAddFriend() => AskName("UIIT_MSG_FRIEND_IDINPUT", "Type character name that you want to add.", CommunityProtocol.ReceiverLimit, name =>
    {
        if (!IsMe(name))
            AddFriend(name);
    });

    public void AskDeleteFriend(Friend friend) => Ask("UIIT_MSG_FRIEND_IDDELET", "Will you delete [%s] in the friends list?", friend.Name,
        () => World.Send(CommunityProtocol.Delete(friend.Id)));

    public void AskDeleteLetter(Letter letter) => Ask("UIIT_MSG_LETTER_LETTERDELETE", "Will you delete the note?", "", () =>
    {
        // The server counts places, so one at a time.
        if (deletion.IsPending || Community.PlaceOf(letter) is not (>= 0 and var place))
            return;
        deletion.Asked();
        World.Send(CommunityProtocol.DeleteLetter((byte)place));
    });

    /// <summary>Asks whom to block.</summary>
    /// <param name="whispers">By the server, which keeps their whispers back; otherwise all their lines are hidden here.</param>
    public void AskAddBlock(bool whispers) => AskName("UIIT_STT_BLOCKMAN_ENTRY_WND", "Enter the character name you wish to block.", CommunityProtocol.BlockNameLimit, name =>
    {
        if (whispers)
            World.Send(CommunityProtocol.BlockWhisper(true, name));
        else
            BlockChat(name);
    });

    public void AskRemoveBlock(bool whispers, string name) => Ask("UIIT_STT_BLOCKMAN_DELETE_WND", "Delete [%s] from the block list?", name, () =>
    {
        if (whispers)
            World.Send(CommunityProtocol.BlockWhisper(false, name));
        else
            UnblockChat(name);
    });

    void OnAsked(Packet packet)
    {
        if (!CommunityProtocol.TryReadRequest(packet, out var request))
            return;
        if (wantsNoFriends?.Invoke() == true)
        {
            World.Send(CommunityProtocol.Answer(request, accept: false));
            return;
        }
        (asking, askedAt) = (request, Clock.Real);
        var text = $"'{request.Name}' {Text("UIIT_MSG_FRIEND_REQUEST_01", "proposed to make friends with you.")}\n{Text("UIIT_MSG_FRIEND_REQUEST_02", "Will you accept it?")}";
        World.AskLatest(InvitationBox, text, yes =>
        {
            if (asking != request)
                return;
            asking = null;
            World.Send(CommunityProtocol.Answer(request, yes));
        });
    }

    void AskName(string key, string fallback, int limit, Action<string> named) => World.AskText(Text(key, fallback), "", limit, numeric: false, answer =>
    {
        if (answer?.Trim() is { Length: > 0 } name)
            named(name);
    });

    void Ask(string key, string fallback, string name, Action yes) => World.Ask(Text(key, fallback, name), answer =>
    {
        if (answer)
            yes();
    });
}
