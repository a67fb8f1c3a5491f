namespace ZyrMobile.Net;

/// <summary>The player's guild.</summary>
public sealed class Guild
{
    /// <summary>0 without a guild.</summary>
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public byte Level { get; set; }
    public bool Exists => Id != 0;
}
