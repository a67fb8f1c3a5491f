namespace ZyrMobile.Net;

public static partial class GuildProtocol
{
    /// <summary>What a guild pays to rise, by the level it has.</summary>
    public static readonly IReadOnlyList<uint> GpByLevel = [50, 5400, 50400, 135000, 378000, 0];
    public static readonly IReadOnlyList<ulong> GoldByLevel = [0, 3000000, 9000000, 15000000, 21000000, 0];

    public static uint GpForNextLevel(int level) => level is > 0 and <= MaxLevel ? GpByLevel[level] : 0;
    public static ulong GoldForNextLevel(int level) => level is > 0 and <= MaxLevel ? GoldByLevel[level] : 0;
}
