namespace ZyrMobile.Net;

/// <summary>A guild of the player's union.</summary>
public sealed class UnionGuild
{
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public string MasterName { get; set; } = "";
}
