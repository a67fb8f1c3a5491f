namespace ZyrMobile.Net;

public sealed class GuildMember
{
    public uint Id { get; set; }
    public string Name { get; set; } = "";

    /// <summary>The character's kind.</summary>
    public uint RefObjId { get; set; }
}
