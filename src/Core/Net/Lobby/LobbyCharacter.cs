namespace ZyrMobile.Net;

/// <summary>A character as the selection shows it.</summary>
public sealed class LobbyCharacter
{
    public uint RefObjId { get; set; }
    public string Name { get; set; } = "";

    /// <summary>Height step in the low four bits, volume step in the high ones.</summary>
    public byte Scale { get; set; }
    public byte Level { get; set; }

    /// <summary>Experience within the level.</summary>
    public ulong Exp { get; set; }
    public ushort Strength { get; set; }
    public ushort Intellect { get; set; }
    public ushort StatPoints { get; set; }
    public uint Hp { get; set; }
    public uint Mp { get; set; }
    public bool IsDeleting { get; set; }

    /// <summary>Minutes until deletion when the list was sent.</summary>
    public uint DeleteMinutes { get; set; }
    public byte GuildMemberClass { get; set; }

    /// <summary>The guild's name, sent only when it must change.</summary>
    public string? GuildRenameName { get; set; }
    public byte AcademyMemberClass { get; set; }
    public List<LobbyItem> Equipment { get; } = [];
    public List<LobbyItem> Avatars { get; } = [];

    /// <summary>The server sent the two fields below.</summary>
    public bool HasInfoStyle { get; set; }
    public uint RemainSkillPoints { get; set; }
    public ushort RegionId { get; set; }
}

/// <param name="Plus">The item's reinforcement level.</param>
public readonly record struct LobbyItem(uint RefItemId, byte Plus);
