namespace ZyrMobile.Net;

/// <summary>One member of the player's guild.</summary>
public sealed class GuildMember
{
    public uint Id { get; set; }
    public string Name { get; set; } = "";

    /// <summary>Rank: <see cref="GuildProtocol.ClassMaster"/> and the ones beside it.</summary>
    public byte Class { get; set; }
    public byte Level { get; set; }

    /// <summary>Guild points that he gave.</summary>
    public uint Contribution { get; set; }

    /// <summary>Bits such as <see cref="GuildProtocol.RightJoin"/>.</summary>
    public uint Permissions { get; set; }

    /// <summary>Points in guild wars.</summary>
    public uint Record48 { get; set; }

    /// <summary>Kills in guild wars.</summary>
    public uint Record52 { get; set; }

    /// <summary>Deaths in guild wars.</summary>
    public uint Record56 { get; set; }

    /// <summary>His title in the guild.</summary>
    public string GrantName { get; set; } = "";
    public uint RefObjId { get; set; }

    /// <summary>Post in a fortress, such as <see cref="GuildProtocol.PositionCommander"/>.</summary>
    public byte SiegePosition { get; set; }
    public bool Online { get; set; }

    /// <summary>That he is online was told already.</summary>
    public bool Announced { get; set; }

    public bool IsMaster => Class == GuildProtocol.ClassMaster;
}
