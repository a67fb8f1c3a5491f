namespace ZyrMobile.Net;

/// <summary>A party that looks for members.</summary>
public sealed class PartyMatchEntry
{
    public const byte PurposeHunting = 0, PurposeQuest = 1, PurposeTrader = 2, PurposeThief = 3;

    public uint Number { get; set; }
    public uint Reserved { get; set; }

    /// <summary>The leader's: 0 Chinese, 1 European.</summary>
    public byte Race { get; set; }
    public byte Members { get; set; }
    public byte Purpose { get; set; }
    public byte Settings { get; set; }
    public byte MinLevel { get; set; }
    public byte MaxLevel { get; set; }
    public string Leader { get; set; } = "";
    public string Title { get; set; } = "";

    public int MaxMembers => Party.MemberLimit(Settings);
    public bool IsJobPurpose => Purpose is PurposeTrader or PurposeThief;
}

/// <param name="Entries">In the server's order.</param>
public sealed record PartyMatchPage(byte PageCount, byte Page, IReadOnlyList<PartyMatchEntry> Entries);

/// <summary>Somebody wants to join my party.</summary>
/// <param name="Flag">4: his guild may be shown.</param>
public sealed record PartyJoinRequest(uint RequestId, uint JoinerId, uint Unknown, uint Mastery1, uint Mastery2, byte Flag, PartyMember Member)
{
    const byte WithGuild = 4;

    public bool ShowsGuild => Flag == WithGuild;
}
