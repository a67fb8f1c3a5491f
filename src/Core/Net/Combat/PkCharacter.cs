namespace ZyrMobile.Net;

/// <summary>A player or pet in sight, as the rules about fighting players see it.</summary>
public sealed class PkCharacter
{
    public const byte NoTeam = 255;

    /// <summary>False for a pet.</summary>
    public bool IsPlayer { get; set; }
    public string Name { get; set; } = "";
    /// <summary>1 trader, 2 thief, 3 hunter, 4 none; a pet has its owner's.</summary>
    public byte JobState { get; set; } = 4;
    /// <summary>1 offender, 2 murderer.</summary>
    public byte PvpState { get; set; }
    /// <summary>1 to 254 are teams, 0 and 255 none.</summary>
    public byte Cape { get; set; }
    /// <summary>Team in a flag war.</summary>
    public byte Team { get; set; } = NoTeam;
    public string? GuildName { get; set; }
    public uint GuildId { get; set; }
    /// <summary>Post in a fortress war.</summary>
    public byte SiegePost { get; set; }
    public byte MarkFlags { get; set; }
    /// <summary>Set by whoever asks, just before.</summary>
    public bool InMyParty { get; set; }

    /// <summary>A pet's fourth type level.</summary>
    public int CosType { get; set; }
    public uint OwnerUid { get; set; }
    public string OwnerName { get; set; } = "";
    /// <summary>Set by whoever asks, just before; as is <see cref="Rider"/>.</summary>
    public PkCharacter? Owner { get; set; }
    public PkCharacter? Rider { get; set; }
}
