using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player is told when somebody joins, leaves or leads the party.
public sealed partial class ZyrPartyFeature
{
    void OnUpdate(Packet packet)
    {
        var update = PartyProtocol.ReadUpdate(packet);
        var isMe = PartyProtocol.IsMe(Party, update.MemberId, Party.Find(update.MemberId), context.MyName);
        var name = PartyProtocol.Apply(update, Party, context.MyName)?.Name;
        switch (update.Kind)
        {
            case PartyChange.Changed:
                // Whoever walks is only followed.
                if (update.Mask != PartyFields.Position)
                    stale |= Stale.Members;
                return;
            case PartyChange.Dismissed:
                Tell("UIIT_MSG_PARTY_BROKEN", "The party is dismissed.");
                break;
            case PartyChange.Joined:
                Tell("UIIT_MSG_PARTY_JOIN", "[%s]joined the party.", name);
                break;
            case PartyChange.Left when LeaveKey(update.Reason) is { } key:
                Tell(key, key, name);
                break;
            case PartyChange.NewLeader:
                Tell("UIIT_MSG_PARTY_HOST_ROLE_DELEGATED", "The leader position of  the pary is entrusted to [%s].", name);
                break;
        }
        KeepMyEntry(update.Kind, isMe, name);
        stale = Stale.Everything;
    }

    static string? LeaveKey(PartyLeave reason) => reason switch
    {
        PartyLeave.Logout => "UIIT_MSG_PARTY_LOGOUT",
        PartyLeave.Left => "UIIT_MSG_PARTY_SECEDE",
        PartyLeave.Banished => "UIIT_MSG_PARTY_BOOTED",
        _ => null,
    };
}
