namespace ZyrMobile.Net;

/// <summary>The player's own side in the rules about fighting players.</summary>
public sealed class PkContext
{
    /// <summary>How a guild can stand to mine in a fortress war here; the last means that there is none.</summary>
    public const int BothDefend = 201, OnlyTheyDefend = 202, SameSide = 203, EnemySide = 204, NoFortressWar = 205;

    public PkCharacter Me { get; } = new() { IsPlayer = true };
    public byte Level { get; set; } = 1;
    /// <summary>The player with whom I fight, "" for nobody.</summary>
    public string Engaged { get; set; } = "";
    public float EngagedSecondsLeft { get; set; }
    /// <summary>Guilds that are at war with any other.</summary>
    public HashSet<uint> WarGuildIds { get; } = [];
    public GuildWarList Wars { get; } = new();
    public bool FortressWarHere { get; set; }
    public Func<uint, int>? FortressRelation { get; set; }

    /// <summary>A war of my guild ends; it is still in the list.</summary>
    public Action? WarEnding { get; set; }

    /// <summary>How a guild stands to mine in the fortress war.</summary>
    public int Relation(uint guildId) => FortressRelation?.Invoke(guildId) ?? NoFortressWar;
}
