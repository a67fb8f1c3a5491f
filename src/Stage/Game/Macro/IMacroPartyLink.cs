namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the bot asks of the party. Its feature sets itself as <see cref="ZyrMacroFeature.PartyLink"/> while it is there.</summary>
public interface IMacroPartyLink
{
    Party? Party { get; }
    bool IAmLeader { get; }

    /// <summary>Of my own entry on the board of parties; 0 for none.</summary>
    uint MatchingId { get; }

    /// <summary>Accepts who asks to join.</summary>
    bool ConfirmJoinRequest();
}
