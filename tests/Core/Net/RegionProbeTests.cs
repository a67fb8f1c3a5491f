/*
 * Checks how RegionProbe measures the time to game regions, against a listener on the loopback
 * address. The constructor starts the listener on a free port and Dispose closes it, so each test
 * has its own. Where the content of an answer matters, ServeAsync runs in the background and hands
 * each connection to a callback.
 */
using System.Net;
using System.Net.Sockets;
using ZyrMobile.Client;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Times short exchanges: no other test may take the processor meanwhile.</summary>
[Collection("timing")]
public sealed class RegionProbeTests : IDisposable
{
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(2);

    readonly TcpListener server = new(IPAddress.Loopback, 0);
    /// <summary>
    /// Counts accepted connections; ServeAsync passes it on as the round, so a callback can answer
    /// each one differently.
    /// </summary>
    int connects;

    public RegionProbeTests() => server.Start();

    ushort Port => (ushort)((IPEndPoint)server.LocalEndpoint).Port;

    public void Dispose() => server.Dispose();

    [Fact]
    public async Task TheFirstGatewayThatAnswersCounts()
    {
        // The blank and the malformed gateway are passed over, and the third answers. Nothing
        // accepts connections here: a started listener completes them by itself.
        Division good = new() { Gateways = [" ", "no host", "127.0.0.1"] };
        Division silent = new() { Gateways = ["127.0.0.1"], Port = UnusedPort() };
        // Ten regions go in. The last silent one must fall to the limit, or the check for values
        // after index 0 would fail.
        var regions = Enumerable.Repeat(good, 8).Prepend(silent).Append(silent).ToArray();

        var latencies = await RegionProbe.ProbeAllAsync(regions, Port, Limit, default, pingPort: 0);

        Assert.Equal(ServerRegions.MaxRegions, latencies.Length);
        Assert.Null(latencies[0]);
        // Loopback can take less than a millisecond, yet a measured time is at least 1.
        Assert.All(latencies[1..], ms => Assert.InRange(ms!.Value, 1, 2000));
        Assert.Null(await RegionProbe.ProbeAsync(good, 0, Limit, default, 0));
        // Cancelling by the caller throws, unlike a silent server, which gives null.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => RegionProbe.ProbeAsync(good, Port, Limit, new(canceled: true), 0));
    }

    [Theory]
    [InlineData(new[] { 600, 20, 700, 1 }, 20, 3)]
    [InlineData(new[] { 600, 0, 30 }, 30, 3)]
    [InlineData(new[] { 0, 20 }, null, 1)]
    public async Task AHelloIsTheBestOfThree(int[] answers, int? best, int rounds) // 0 for no answer
    {
        var taken = 0;
        Assert.Equal(best, await RegionProbe.BestAsync(() => Task.FromResult(answers[taken++] is > 0 and var ms ? (int?)ms : null), default));
        Assert.Equal(rounds, taken);
    }

    [Fact]
    public async Task AGameServersFirstPacketIsAHello()
    {
        _ = ServeAsync(async (client, _) => await client.GetStream().WriteAsync(new byte[] { 1, 0, 0x00, 0x50, 9 }));
        // The gateway port is 0, so the answer can only come from the ping port.
        Assert.NotNull(await RegionProbe.ProbeAsync(new() { Gateways = ["127.0.0.1"] }, 0, Limit, default, Port));
    }

    [Fact]
    public async Task OtherServersAreNoAnswer()
    {
        _ = ServeAsync(async (client, round) =>
        {
            // Round 0 gets foreign text; round 1 is closed without a byte.
            if (round == 0)
                await client.GetStream().WriteAsync("HTTP/1.1 400"u8.ToArray());
        });
        Assert.Null(await RegionProbe.HelloAsync(IPAddress.Loopback, Port, default));
        Assert.Null(await RegionProbe.HelloAsync(IPAddress.Loopback, Port, default));
    }

    async Task ServeAsync(Func<TcpClient, int, Task> answer)
    {
        // Ends only when Dispose closes the listener and the pending accept fails.
        while (true)
        {
            using var client = await server.AcceptTcpClientAsync();
            await answer(client, connects++);
        }
    }

    static ushort UnusedPort()
    {
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        // The port is read before the listener is disposed on return; after that nobody listens
        // there.
        return (ushort)((IPEndPoint)other.LocalEndpoint).Port;
    }
}

/// <summary>
/// The name must match the Collection attribute of the tests it keeps from running in parallel.
/// </summary>
[CollectionDefinition("timing", DisableParallelization = true)]
public sealed class TimingTests;
