using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The target and its menu, stalls and exchange.
public sealed partial class ZyrWorld
{
    ZyrEntity? target;

    void SetTarget(ZyrEntity? entity)
    {
        var changed = entity != target;
        target = entity;
        ZyrNameplates.SelectedUid = entity?.UniqueId ?? 0;
        hud?.ShowTarget(entity);
        if (changed)
            services.RaiseTargetChanged(entity);
    }

    /// <summary>Asks the server, whose answer makes him the target.</summary>
    void Select(ZyrEntity entity)
    {
        if (agent == null)
            SetTarget(entity);
        else
            Send(CombatProtocol.Select(entity.UniqueId));
    }

    void SelectByGameId(uint uid, string source)
    {
        if (Find(uid) is { } entity && uid != NpcWindowShows)
            Select(entity);
    }

    /// <summary>Whose talk is open.</summary>
    uint NpcWindowShows => services.NpcWindow is { TalkShown: true, Npc: { } npc } && npc.Lives() ? npc.UniqueId : 0;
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

    void OnPartyChanged() => hud?.SetPartyLeader(partyFeature?.IAmLeader == true);
}
