namespace ZyrMobile.Stage.Game;

// My party and academy.
public sealed partial class WorldServices
{
    public required Func<bool>? InPartySource { get; set; }
    public required Func<string, bool>? PartyMemberSource { get; set; }
    public Func<uint, bool>? PartyHasJidSource { get; set; }
    public required Func<IReadOnlyList<string>?>? PartyNamesSource { get; set; }
    public required Func<string, int>? PartyLevelSource { get; set; }
    public Func<bool>? PartySharesItemsSource { get; set; }
    public Func<bool>? MayInviteSource { get; set; }
    public Func<uint, bool>? InviteSink { get; set; }

    public bool InParty => InPartySource?.Invoke() == true;

    /// <param name="name">In its exact letters.</param>
    public bool IsPartyMember(string? name) => !string.IsNullOrEmpty(name) && PartyMemberSource?.Invoke(name) == true;

    /// <summary>By account, as drops name their owners.</summary>
    public bool IsPartyMemberJid(uint accountJid) => PartyHasJidSource?.Invoke(accountJid) == true;

    /// <summary>In the party's order, with mine; null without a party.</summary>
    public IReadOnlyList<string>? PartyNames => PartyNamesSource?.Invoke();

    /// <param name="name">In any letter case.</param>
    public int PartyMemberLevel(string? name) => string.IsNullOrEmpty(name) ? 0 : PartyLevelSource?.Invoke(name) ?? 0;
    public bool PartySharesItems => PartySharesItemsSource?.Invoke() == true;
    public bool MayInvite => MayInviteSource?.Invoke() == true;

    /// <returns>True when the invitation went out.</returns>
    public bool InviteToParty(uint uid) => InviteSink?.Invoke(uid) == true;
    public Academy Academy => Models.Academy;
}
