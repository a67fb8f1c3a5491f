namespace ZyrMobile.Net;

/// <summary>Who may buy from an NPC.</summary>
public static class StoreOfferRules
{
    /// <param name="modes">What the server says the NPC offers.</param>
    /// <returns>A guild's store serves its members, one with a storage the guardians of academies, all others everybody.</returns>
    public static bool Offered(IReadOnlyList<byte>? modes, bool inGuild, bool academyGuardian) =>
        modes != null && modes.Contains(NpcProtocol.ActionShop)
        && (modes.Contains(NpcProtocol.ActionGuildStorage) ? inGuild : !modes.Contains(NpcProtocol.ActionStorage) || academyGuardian);
}
