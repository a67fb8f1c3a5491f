using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using ZyrMobile.Client;

namespace ZyrMobile.Net;

/// <summary>
/// Measures how quickly the regions answer, in milliseconds: how long a connect to a gateway takes or, where the service
/// has a port for it, how long until the server's first packet begins to arrive.
/// </summary>
public static class RegionProbe
{
    public static readonly TimeSpan DefaultTimeout = TimeSpan.FromSeconds(2), HelloTimeout = TimeSpan.FromSeconds(1.5);

    /// <summary>Seconds between the beginnings of two measurements.</summary>
    public const double Every = 10;

    /// <summary>Addresses tried for a region, whatever its number of gateways.</summary>
    public const int MaxAddresses = 4;

    /// <summary>Exchanges of which the best one counts.</summary>
    public const int Rounds = 3;

    /// <summary>With this the packet begins that a game server sends first.</summary>
    public const ushort HelloOpcode = KestravaSecurityApi.Security.SetupOpcode;

    const int HeaderBytes = 4, OpcodeAt = 2;

    /// <summary>One measurement a region, all taken at once.</summary>
    /// <param name="pingPort">0 to measure connects to the gateways' own ports.</param>
    public static Task<int?[]> ProbeAllAsync(
        IReadOnlyList<Division?>? regions, ushort defaultPort, TimeSpan timeout, CancellationToken cancel, ushort pingPort) =>
        Task.WhenAll((regions ?? []).Take(ServerRegions.MaxRegions)
            .Select(region => Task.Run(() => ProbeAsync(region, defaultPort, timeout, cancel, pingPort), cancel)));

    /// <summary>The first address that answers counts; null when none does in time.</summary>
    public static async Task<int?> ProbeAsync(
        Division? region, ushort defaultPort, TimeSpan timeout, CancellationToken cancel, ushort pingPort)
    {
        var port = pingPort != 0 ? pingPort : ServerRegions.PortOf(region, defaultPort);
        if (region is null || port == 0)
            return null;
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        limit.CancelAfter(pingPort != 0 ? timeout + Rounds * HelloTimeout : timeout);

        var tried = 0;
        foreach (var host in region.Gateways.Where(host => !string.IsNullOrWhiteSpace(host)))
        {
            foreach (var address in await ResolveAsync(host, limit.Token).ConfigureAwait(false))
            {
                if (limit.IsCancellationRequested || tried++ == MaxAddresses)
                {
                    cancel.ThrowIfCancellationRequested();
                    return null;
                }
                var ms = pingPort != 0
                    ? await BestAsync(() => HelloAsync(address, port, limit.Token), limit.Token).ConfigureAwait(false)
                    : await ConnectAsync(address, port, limit.Token).ConfigureAwait(false);
                if (ms is not null)
                    return ms;
            }
        }
        cancel.ThrowIfCancellationRequested();
        return null;
    }

    /// <summary>The time until a server began to speak as game servers do.</summary>
    public static async Task<int?> HelloAsync(IPAddress address, ushort port, CancellationToken cancel)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        limit.CancelAfter(HelloTimeout);
        return await MeasureAsync(address, port, async socket =>
        {
            var header = new byte[HeaderBytes];
            await using var stream = new NetworkStream(socket);
            await stream.ReadExactlyAsync(header, limit.Token).ConfigureAwait(false);
            return BinaryPrimitives.ReadUInt16LittleEndian(header.AsSpan(OpcodeAt)) == HelloOpcode;
        }, limit.Token).ConfigureAwait(false);
    }

    public static Task<int?> ConnectAsync(IPAddress address, ushort port, CancellationToken cancel) =>
        MeasureAsync(address, port, _ => Task.FromResult(true), cancel);

    /// <summary>IPv4 first; other families are left out.</summary>
    public static IEnumerable<IPAddress> Ordered(IPAddress?[]? addresses)
    {
        var known = (addresses ?? []).OfType<IPAddress>().ToArray();
        return known.Where(address => address.AddressFamily == AddressFamily.InterNetwork)
            .Concat(known.Where(address => address.AddressFamily == AddressFamily.InterNetworkV6));
    }

    static async Task<IEnumerable<IPAddress>> ResolveAsync(string host, CancellationToken cancel)
    {
        try
        {
            return Ordered(await Nat64.ResolveAsync(host, cancel).ConfigureAwait(false));
        }
        catch (Exception failure) when (failure is SocketException or ArgumentException or OperationCanceledException)
        {
            return [];
        }
    }

    /// <summary>The least of the rounds; a server that misses the first one gets no other.</summary>
    internal static async Task<int?> BestAsync(Func<Task<int?>> measure, CancellationToken cancel)
    {
        var best = await measure().ConfigureAwait(false);
        for (var round = 1; round < Rounds && best is not null && !cancel.IsCancellationRequested; round++)
        {
            if (await measure().ConfigureAwait(false) is { } ms)
                best = Math.Min(best.Value, ms);
        }
        return best;
    }

    static async Task<int?> MeasureAsync(IPAddress address, ushort port, Func<Socket, Task<bool>> answers, CancellationToken cancel)
    {
        try
        {
            using var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            var start = Stopwatch.GetTimestamp();
            await socket.ConnectAsync(address, port, cancel).ConfigureAwait(false);
            return await answers(socket).ConfigureAwait(false)
                ? (int)Math.Clamp(Stopwatch.GetElapsedTime(start).TotalMilliseconds, 1, int.MaxValue)
                : null;
        }
        catch (Exception failure) when (failure is SocketException or IOException or OperationCanceledException)
        {
            return null;
        }
    }
}
