/*
 * Opens a gateway connection, sends the version and, once it is accepted, goes on to the server
 * list. ConnectGatewayAsync takes gatewayLock around ConnectGatewayLocked, which LoginAtGateway
 * calls directly because it already holds that lock. OpenGateway sets gateway, GatewayHost and
 * GatewayRelay, on which later steps rely.
 */
namespace ZyrMobile.Net;

// The gateway: connecting and the version check.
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

    async Task<ShardListResult> ConnectGatewayLocked()
    {
        ThrowIfDisposed();
        gateway?.Dispose();
        gateway = null;
        gatewayAccepted = gatewayListed = false;
        ForgetNotices();

        var open = await OpenGateway();
        // Disposal can come during the await above, so the new connection is closed here before
        // the check throws.
        if (disposed)
            open.Dispose();
        ThrowIfDisposed();

        open.Send(GatewayProtocol.Patch(Info.Locale, Info.Version));
        open.ExpectReply();
        var answer = GatewayProtocol.ReadPatch(await Receive(open, GatewayProtocol.PatchResponse));
        // Runs before the refusal is stored and thrown, as both hand on this answer with its
        // download host.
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
        // A Region outside the list, such as -1, or 3 where there are 3 divisions, means that all
        // are tried.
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
                    // A failed host only moves the search on; cancellation or disposal is not
                    // caught and ends it.
                    last = failure;
                    continue;
                }
                // Reached only with an open connection, so a failed host never becomes the
                // gateway.
                connection.Skipped = packet => OnGatewayPacket(connection, packet);
                gateway = connection;
                GatewayHost = host;
                GatewayRelay = division.Relay;
                return connection;
            }
        }
        // Unreachable lets ReloginRules.OfFailure answer NoAnswer, which may be retried; an empty
        // list leaves it unset.
        throw last is null
            ? new ZyrLoginException("DIVISIONINFO.TXT lists no gateway")
            : new ZyrLoginException("No gateway answered: " + last.Message) { Unreachable = true };
    }
}
