namespace ZyrMobile.Net;

// How full a server is, as the list of servers tells it.
public static partial class LobbyProtocol
{
    /// <summary>
    /// Up to which percentage of its room a server counts as quiet, and as not yet full, where the game's texts don't say.
    /// </summary>
    public const float EasyPercent = 35, CrowdedPercent = 97;

    public const byte OrdinaryService = 5;

    public static string ShardStatusKey(Shard? shard, double easyLimit, double crowdedLimit, out uint argb) =>
        ShardStatusKey(shard, easyLimit, crowdedLimit, OrdinaryService, out argb);

    /// <param name="easyLimit">This and the next are fractions of the server's capacity.</param>
    public static string ShardStatusKey(Shard? shard, double easyLimit, double crowdedLimit, int serviceMode, out uint argb)
    {
        var load = shard is { Capacity: > 0 } ? (double)shard.Online / shard.Capacity : 1;
        (var key, argb) = shard switch
        {
            not { IsOperating: true } => ("UIO_STT_SERVER_TEST", ClosedArgb),
            _ when load < easyLimit => ("UIO_STT_EXCELLENT", QuietArgb),
            _ when load < crowdedLimit => ("UIO_STT_CROWDEDNESS", CrowdedArgb),
            _ when serviceMode != 0 => ("UIO_STT_SERVER_FULL", FullArgb),
            _ when load < 1 => ("UIO_STT_SERVER_FULL", NearlyFullArgb),
            _ => ("UIO_STT_SERVER_MAX_FULL", FullArgb),
        };
        return key;
    }

    public static uint ShardNameArgb(Shard? shard) => shard is { Tagged: true } ? TaggedNameArgb : NameArgb;
}
