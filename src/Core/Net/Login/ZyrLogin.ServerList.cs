/*
 * Fetches the gateway's server list and picks a default from it. RefreshShardsAsync takes
 * gatewayLock without waiting and lets ListShardsLocked send the request, check the answer and
 * store it in Shards, which DefaultShard reads. The connection, timeout and login failures it
 * catches end as null, and Shards then keeps its former value.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The servers that the gateway lists, and the one for whoever has chosen none.
public sealed partial class ZyrLogin
{
    /// <summary>The first operating server, else the first.</summary>
    public Shard? DefaultShard() => Shards?.Shards.Find(shard => shard.IsOperating) ?? Shards?.Shards.FirstOrDefault();

    /// <summary>The server list anew, or null when the gateway is busy or gone.</summary>
    public async Task<ShardListResult?> RefreshShardsAsync()
    {
        // This return stands before the try, so the finally releases only a lock that was really
        // taken.
        if (!GatewayConnected || !gatewayLock.Wait(0))
            return null;
        try
        {
            if (gateway is { IsConnected: true } open)
                return await ListShardsLocked(open);
        }
        catch (Exception failure) when (failure is ZyrConnectionException or TimeoutException or ZyrLoginException or ObjectDisposedException)
        {
        }
        finally
        {
            gatewayLock.Release();
        }
        return null;
    }

    /// <summary>
    /// The caller must hold gatewayLock, or two steps could take each other's answers.
    /// </summary>
    async Task<ShardListResult> ListShardsLocked(ZyrConnection open)
    {
        AskSettings(open);
        open.Send(GatewayProtocol.ShardList());
        open.ExpectReply();
        var shards = ReadShards(await Receive(open, GatewayProtocol.ShardListResponse));
        // Checked before the store, so a list of 65 servers or farms fails without replacing the
        // one in Shards.
        if (IsTooLong(shards))
            throw new ZyrLoginException($"The server list is too long ({shards.Shards.Count} servers)");
        Shards = shards;
        gatewayListed = true;
        return shards;
    }

    static ShardListResult ReadShards(Packet packet)
    {
        try
        {
            return GatewayProtocol.ReadShardList(packet);
        }
        catch (EndOfStreamException failure)
        {
            throw new ZyrLoginException($"The server list could not be read ({failure.Message})");
        }
    }

    static bool IsTooLong(ShardListResult shards) => shards.Shards.Count > MaxShards || shards.Farms.Count > MaxShards;
}
