namespace ZyrMobile.Net;

/// <summary>Which NPCs offer their shop to whom.</summary>
public static class StoreOfferRules
{
    // What an NPC offers.
    public const byte StoreMode = 1, StorageMode = 3, GuildMode = 15;

    public static bool Offered(IReadOnlyCollection<byte>? modes, bool inGuild, bool academyGuardian)
    {
        if (modes?.Contains(StoreMode) != true)
            return false;
        return modes.Contains(GuildMode) ? inGuild : !modes.Contains(StorageMode) || academyGuardian;
    }
}
