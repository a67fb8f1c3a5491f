using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The gateway: connecting, the version check and the server list.
public sealed partial class ZyrLogin
{
    volatile bool gatewayAccepted, gatewayListed;

    /// <summary>The code with which the gateway refused the version, else 0.</summary>
    public byte PatchError { get; private set; }
    public PatchResult? Refusal { get; private set; }

    /// <summary>Opens the first gateway that answers, has the version accepted and fetches the server list.</summary>
    public async Task<ShardListResult> ConnectGatewayAsync()
    {
        await gatewayLock.WaitAsync();
        try
        {
            return await ConnectGatewayLocked();
        }
        finally
        {
            gatewayLock.Release();
        }
    }

    /// <summary>The server list anew, or null when the gateway is busy or gone.</summary>
    public async Task<ShardListResult?> RefreshShardsAsync()
    {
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

    /// <summary>The first operating server, else the first.</summary>
    public Shard? DefaultShard() => Shards?.Shards.Find(shard => shard.IsOperating) ?? Shards?.Shards.FirstOrDefault();

    async Task<ShardListResult> ConnectGatewayLocked()
    {
        ThrowIfDisposed();
        gateway?.Dispose();
        gateway = null;
        gatewayAccepted = gatewayListed = false;
        ForgetNotices();

        var open = await OpenGateway();
        if (disposed)
            open.Dispose();
        ThrowIfDisposed();

        open.Send(GatewayProtocol.Patch(Info.Locale, Info.Version));
        open.ExpectReply();
        var answer = GatewayProtocol.ReadPatch(await Receive(open, GatewayProtocol.PatchResponse));
        if (answer.Update is { } update)
            update.Host = ServerRegions.RouteHost(GatewayRelay, GatewayHost, update.Host)!;
        PatchError = answer.ErrorCode;
        Refusal = answer.Success ? null : answer;
        if (!answer.Success)
            throw new ZyrPatchException(answer, Info.Version);
        gatewayAccepted = true;
        return await ListShardsLocked(open);
    }

    /// <summary>Tries the hosts of the chosen division, or of all, in order.</summary>
    async Task<ZyrConnection> OpenGateway()
    {
        Exception? last = null;
        var divisions = Region >= 0 && Region < Info.Divisions.Count ? [Info.Divisions[Region]] : Info.Divisions;
        foreach (var division in divisions)
        {
            var port = ServerRegions.PortOf(division, Info.GatewayPort);
            foreach (var host in division.Gateways.Where(host => !string.IsNullOrWhiteSpace(host)))
            {
                ThrowIfDisposed();
                var connection = new ZyrConnection(host, port);
                try
                {
                    await OpenAsync(connection);
                }
                catch (Exception failure) when (failure is not OperationCanceledException && !disposed)
                {
                    last = failure;
                    continue;
                }
                connection.Skipped = packet => OnGatewayPacket(connection, packet);
                gateway = connection;
                GatewayHost = host;
                GatewayRelay = division.Relay;
                return connection;
            }
        }
        throw last is null
            ? new ZyrLoginException("DIVISIONINFO.TXT lists no gateway")
            : new ZyrLoginException("No gateway answered: " + last.Message) { Unreachable = true };
    }

    async Task<ShardListResult> ListShardsLocked(ZyrConnection open)
    {
        AskSettings(open);
        open.Send(GatewayProtocol.ShardList());
        open.ExpectReply();
        var shards = ReadShards(await Receive(open, GatewayProtocol.ShardListResponse));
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
