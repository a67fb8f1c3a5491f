using ZyrMobile.Net;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's party.</summary>
public sealed class ZyrPartyFeature : WorldFeature
{
    /// <summary>Members came, went or changed.</summary>
    public event Action? Changed;

    public Net.Party Party { get; } = new();
    public bool MayInvite => false;
    public bool IAmLeader => false;
    public Action<PartyMember>? SelectMember { get; set; }
    public Action<string>? Whisper { get; set; }

    /// <summary>A line among the system messages about parties.</summary>
    public Action<string>? SystemLine { get; set; }

    /// <summary>Title, text, yes, no, answer.</summary>
    public Action<string?, string, string?, string?, Action<bool>>? AskQuestion { get; set; }
    public ZyrInviteBox? InviteBox { get; set; }

    public bool Invite(ZyrEntity? who) => false;

    public void PartyChanged() => Changed?.Invoke();

    /// <summary>Asks whoever is selected.</summary>
    public void InviteTarget() { }

    /// <summary>The member at a place of the small board; null for none.</summary>
    public PartyMember? QuickMember(int index) => null;

    /// <summary>Closes the uppermost of the party's windows; false when none was open.</summary>
    public bool EscClose() => false;
}
