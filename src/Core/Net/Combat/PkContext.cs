namespace ZyrMobile.Net;

/// <summary>The player's own side in the rules about fighting players.</summary>
public sealed class PkContext
{
    /// <summary>How a guild can stand to mine in a fortress war here; the first when one of them is no guild, the last without a war.</summary>
    public const int WithoutGuild = 200, BothDefend = 201, OnlyTheyDefend = 202, SameSide = 203, EnemySide = 204, NoFortressWar = 205;

    public PkCharacter Me { get; } = new() { IsPlayer = true };
    public byte Level { get; set; } = 1;
    /// <summary>The player with whom I fight, "" for nobody.</summary>
    public string Engaged { get; set; } = "";
    public float EngagedSecondsLeft { get; set; }
    /// <summary>Guilds that are at war with any other.</summary>
    public HashSet<uint> WarGuildIds { get; } = [];
    /// <summary>Those of my guild. The world lends the book that its feature keeps.</summary>
    public GuildWarBook Wars { get; set; } = new(static () => 0);
    public bool FortressWarHere { get; set; }
    public Func<uint, int>? FortressRelation { get; set; }

    /// <summary>How a guild stands to mine in the fortress war.</summary>
    public int Relation(uint guildId) => FortressRelation?.Invoke(guildId) ?? NoFortressWar;
}
