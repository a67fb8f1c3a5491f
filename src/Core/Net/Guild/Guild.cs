namespace ZyrMobile.Net;

/// <summary>The player's guild.</summary>
public sealed class Guild
{
    /// <summary>0 without a guild.</summary>
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public byte Level { get; set; }
    public bool Exists => Id != 0;

    public List<GuildMember> Members { get; } = [];
    public List<UnionGuild> Union { get; } = [];

    public GuildMember? Find(uint memberId) => Members.Find(member => member.Id == memberId);
    public UnionGuild? FindUnionGuild(uint guildId) => Union.Find(guild => guild.Id == guildId);
}
