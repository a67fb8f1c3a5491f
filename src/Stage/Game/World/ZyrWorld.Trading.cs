using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The target and its menu, stalls and exchange.
public sealed partial class ZyrWorld
{
    void SetTarget(ZyrEntity? entity)
    {
    }

    void SelectByGameId(uint uid, string source)
    {
    }

    /// <summary>Whose talk or store is open.</summary>
    uint NpcWindowShows => 0;
    uint GameIdByName(string? name) => 0;

    void WhisperTarget()
    {
    }

    void TradeFromMenu()
    {
    }

    void TradeWithTarget()
    {
    }

    void FriendTarget()
    {
    }

    void InviteFromMenu()
    {
    }

    void TraceTarget()
    {
    }

    void StallButton()
    {
    }

    void OpenMyStall(bool? avatarAnswer = null)
    {
    }
    string StallBooth(ZyrEntity? seller, uint decoration) => "";

    void OnStallBought(byte slot)
    {
    }

    void EndStall()
    {
    }

    /// <summary>A window is kept open while the interface is hidden.</summary>
    bool KeptByF12 => false;

    void StartExchange(uint partner)
    {
    }

    void EndExchange()
    {
    }

    void OnQuestion(ServerQuestion question)
    {
    }

    void OnPartyMemberTapped(PartyMember member)
    {
    }

    void OnPartyChanged()
    {
    }
}
