namespace ZyrMobile.Net;

/// <summary>What the uses of fortress items ask about the player and the war.</summary>
/// <param name="FortressHere">The fortress in whose world he is, 0 for none.</param>
/// <param name="WarHere">The war for it runs.</param>
/// <param name="Occupier">The guild that holds it.</param>
/// <param name="Post">His post in the war, one bit; null without a guild.</param>
public readonly record struct FortressFacts(bool HasGuild, uint FortressHere, bool WarHere, bool MyGuildDefends, string? Occupier, string? MyGuild, int? Post)
{
    /// <summary>Refusals, as the server numbers them.</summary>
    public const ushort NoAuthority = 0x18E0, NotInFortress = 0x18E1, WarNotRunning = 0x18E2, OnlyAttacker = 0x18E3, OnlyDefender = 0x18E4, NotOccupier = 0x18E5,
        WarRunning = 0x18EE, TooFar = 0x18D8, NoPlace = 0x18D9;

    public bool HoldsFortress => string.Equals(Occupier ?? "", MyGuild ?? "", StringComparison.Ordinal);

    /// <param name="posts">The posts that may use an item, a bit each.</param>
    public bool HasAuthority(int posts) => Post is 1 or 2 or 4 or 8 or 16 or 32 && (Post & posts) != 0;
}
