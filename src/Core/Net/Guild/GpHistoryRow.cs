namespace ZyrMobile.Net;

/// <summary>One use of guild points.</summary>
public sealed class GpHistoryRow
{
    /// <summary>Unix seconds.</summary>
    public uint Time { get; set; }
    public string Name { get; set; } = "";
    public uint Gp { get; set; }

    /// <summary>What for: see <see cref="GuildKeeperProtocol.GpUseKey"/>.</summary>
    public byte Use { get; set; }
}
