using System.Net;
using System.Net.Sockets;
using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ConnectionTests
{
    const ushort Echo = 0x7777, Burst = 0x7778;

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    [Fact]
    public async Task PacketsGoBothWaysAndTheSessionEndsOnce()
    {
        using var server = EchoServer("AgentServer");
        var connection = new ZyrConnection(PacketServer.Host, server.Port);
        await connection.ConnectAsync();
        var identity = await connection.ReceiveAsync(ZyrConnection.OpcodeIdentity, Patience);
        Assert.Equal(("AgentServer", "AgentServer", "127.0.0.1"), (identity.ReadAscii(), connection.PeerIdentity, connection.RemoteAddress));
        Assert.True(ZyrConnection.OpenAgentSessions > 0);

        var skipped = new List<ushort>();
        connection.Skipped = packet => { skipped.Add(packet.Opcode); throw new InvalidOperationException(); };
        Assert.True(connection.Send(new(Echo, true, false, [1, 2])));
        Assert.True(connection.Send(new(Echo, false, true, new byte[100_000])));
        Assert.True(connection.Send(Count(Burst, 1000)));
        Assert.Equal([1, 2], (await connection.ReceiveAsync(Echo, Patience)).GetBytes());
        Assert.Equal(100_000, (await connection.ReceiveAsync(Echo, Patience)).RemainingRead());
        await connection.ReceiveAsync(Burst + 1, Patience);
        Assert.Equal(1000, skipped.Count);

        var waiting = connection.ReceiveAsync(Patience);
        connection.Dispose();
        connection.Dispose();
        var ended = await Assert.ThrowsAsync<ZyrConnectionException>(() => waiting);
        Assert.Equal($"Connection to 127.0.0.1:{server.Port} closed by this app", ended.Message);
        Assert.False(connection.IsConnected || connection.Send(new(Echo)));
        Assert.Null(connection.Error);
        await Until(() => server.Clients.Count == 0);
    }

    [Fact]
    public async Task WhatArrivedBeforeTheServerLeftCanStillBeTaken()
    {
        using var server = EchoServer("Gateway");
        using var connection = await Open(server);
        connection.Send(Count(Burst, 50));
        await Until(() => connection.QueuedCount == 51);
        server.Clients.Single().Dispose();
        await Until(() => !connection.IsConnected);

        Assert.Equal(ZyrConnection.ReasonServerClosed, connection.CloseReason);
        Assert.Equal($"Connection closed by 127.0.0.1:{server.Port}", connection.Closed()!.Message);
        for (var i = 0; i < 51; i++)
            await connection.ReceiveAsync(Patience);
        Assert.False(connection.TryReceive(out _));
        await Assert.ThrowsAsync<ZyrConnectionException>(() => connection.ReceiveAsync(Patience));
    }

    [Fact]
    public async Task WhatWasSentBeforeTheEndStillLeaves()
    {
        const int parts = 200;
        using var server = EchoServer("AgentServer");
        var (arrived, last) = (0, -1);
        server.On(0x7000, (_, packet) => (arrived, last) = (arrived + 1, packet.ReadInt32()));
        var connection = await Open(server);
        for (var i = 0; i < parts; i++)
            connection.Send(Count(0x7000, i));
        connection.Dispose();
        await Until(() => server.Clients.Count == 0);
        Assert.Equal((parts, parts - 1), (arrived, last));
    }

    [Fact]
    public async Task DamagedBytesEndTheSessionWithTheirReason()
    {
        using var server = EchoServer("Gateway");
        using var connection = await Open(server);
        server.Clients.Single().SendRaw([1, 0, 0x0D, 0x60, 0, 0, 0]);
        await Until(() => !connection.IsConnected);

        var report = new StringWriter();
        connection.WriteCloseReport(report);
        Assert.StartsWith($"session with Gateway at 127.0.0.1:{server.Port} ended: InvalidDataException: [SecurityAPI::Recv] A malformed 0x600D", report.ToString());
        Assert.Contains(" OUT 0x9000", report.ToString());
        Assert.StartsWith("Connection lost: [SecurityAPI::Recv] A malformed", connection.Closed()!.Message);
        Assert.DoesNotContain('\n', connection.CloseSummary!);
    }

    [Fact]
    public async Task AGameThatStopsReadingLosesTheSessionNotTheMemory()
    {
        using var server = EchoServer("Gateway");
        using var connection = await Open(server);
        connection.QueueLimit = 10;
        connection.Send(Count(Burst, 50));
        await Until(() => !connection.IsConnected);
        Assert.Equal("More than 10 packets are waiting: the game stopped reading them", connection.Error!.Message);
        Assert.Equal(10, connection.QueuedCount);
    }

    [Fact]
    public async Task ASilentServerIsPingedAndThenGivenUp()
    {
        using var server = EchoServer("Gateway");
        var pings = 0;
        server.On(ZyrConnection.OpcodePing, (_, _) => pings++);
        using var connection = new ZyrConnection(PacketServer.Host, server.Port, TimeSpan.FromSeconds(1.5), TimeSpan.FromSeconds(0.5));
        await connection.ConnectAsync();
        await connection.ReceiveAsync(ZyrConnection.OpcodeIdentity, Patience);
        await Until(() => pings > 0);

        connection.Send(new(0x1111)); // nobody answers that
        connection.ExpectReply();
        await Until(() => !connection.IsConnected);
        Assert.Equal("the server stopped answering (nothing received for 1.5 s after a request)", connection.CloseReason);
        Assert.Equal("The server stopped answering (nothing received for 1.5 s)", connection.Error!.Message);
    }

    [Fact]
    public async Task WaitsEndInTime()
    {
        using var server = EchoServer("Gateway");
        using var connection = await Open(server);
        var late = await Assert.ThrowsAsync<TimeoutException>(() => connection.ReceiveAsync(TimeSpan.FromMilliseconds(20)));
        Assert.Equal($"No packet from 127.0.0.1:{server.Port} within 0.02s", late.Message);
        Assert.True(connection.IsConnected);
    }

    [Fact]
    public async Task FailedConnectsTellWhy()
    {
        using var taken = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        taken.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        var port = ((IPEndPoint)taken.LocalEndPoint!).Port;
        var refused = await Assert.ThrowsAsync<SocketException>(() => new ZyrConnection("127.0.0.1", port).ConnectAsync());
        Assert.Equal(SocketError.ConnectionRefused, refused.SocketErrorCode);

        // A full queue of connections that nobody accepts: further ones hang.
        taken.Listen(0);
        var filling = Enumerable.Range(0, 4).Select(_ => new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp)).ToList();
        foreach (var socket in filling)
            _ = socket.ConnectAsync(taken.LocalEndPoint);
        await Task.Delay(100);

        var slow = await Assert.ThrowsAsync<ZyrConnectionException>(() => new ZyrConnection("127.0.0.1", port).ConnectAsync(TimeSpan.FromSeconds(0.2)));
        Assert.Equal($"Could not reach 127.0.0.1:{port} within 0.2 s", slow.Message);

        using var cancel = new CancellationTokenSource(100);
        var cancelled = await Assert.ThrowsAnyAsync<OperationCanceledException>(() => new ZyrConnection("127.0.0.1", port).ConnectAsync(cancel.Token));
        Assert.Equal(cancel.Token, cancelled.CancellationToken);

        var closedMeanwhile = new ZyrConnection("127.0.0.1", port);
        var connecting = closedMeanwhile.ConnectAsync();
        closedMeanwhile.Dispose();
        await Assert.ThrowsAsync<ZyrConnectionException>(() => connecting);
        filling.ForEach(socket => socket.Dispose());
    }

    [Fact]
    public void ErrorsAreDescribedWithWhatLiesBehindThem()
    {
        var chain = new Exception("1", new Exception("2", new Exception("3", new Exception("4", new Exception("5")))));
        Assert.Equal("Exception: 1 <- Exception: 2 <- Exception: 3 <- Exception: 4", ZyrConnection.Describe(chain));
        Assert.Null(ZyrConnection.Describe(null));
    }

    static PacketServer EchoServer(string name)
    {
        var server = new PacketServer(name);
        server.On(Echo, (client, packet) => client.Send(packet));
        server.On(Burst, (client, packet) =>
        {
            for (var left = packet.ReadInt32(); left > 0; left--)
                client.Send(Burst);
            client.Send(Burst + 1);
        });
        return server;
    }

    static async Task<ZyrConnection> Open(PacketServer server)
    {
        var connection = new ZyrConnection(PacketServer.Host, server.Port);
        await connection.ConnectAsync();
        await connection.ReceiveAsync(ZyrConnection.OpcodeIdentity, Patience);
        return connection;
    }

    static Packet Count(ushort opcode, int count)
    {
        var packet = new Packet(opcode);
        packet.WriteInt32(count);
        return packet;
    }

    static async Task Until(Func<bool> condition)
    {
        var end = DateTime.UtcNow + Patience;
        while (!condition())
        {
            Assert.True(DateTime.UtcNow < end, "It never happened");
            await Task.Delay(5);
        }
    }
}
