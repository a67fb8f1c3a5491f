using System.Collections.Concurrent;
using System.Diagnostics;
using KestravaSecurityApi;
using ZyrMobile.Client;

namespace ZyrMobile.Net;

/// <summary>
/// One login, from the gateway to the world: it owns the gateway connection, then the agent connection. Its steps are
/// started on the main thread, may be disposed of at any moment and fail with a <see cref="ZyrLoginException"/>, a
/// <see cref="TimeoutException"/> or the connection's own failure.
/// </summary>
public sealed partial class ZyrLogin(ClientInfo info) : IDisposable
{
    /// <summary>The longest lists of servers and of farms.</summary>
    public const int MaxShards = 64;
    public const int MaxImageCodeRounds = ImageCode.MostRounds;
    public const int MaxPushes = 32;

    /// <summary>Packets moved in one go.</summary>
    public const int MaxPumpedPackets = 64, MaxDrainedPackets = 4096;
    public const int MaxLoggedBytes = 256;

    public static readonly TimeSpan NoDeadline = System.Threading.Timeout.InfiniteTimeSpan;

    // One gateway step at a time.
    readonly SemaphoreSlim gatewayLock = new(1, 1);
    readonly CancellationTokenSource life = new();
    readonly ConcurrentQueue<LobbyPush> pushes = new();

    volatile ZyrConnection? gateway, connecting, agent;
    volatile bool disposed;

    // The agent's packets belong to a running step, or to the world.
    volatile bool agentHeld;
    int lobbyBusy, passcodeBusy;

    public ClientInfo Info { get; } = info;

    /// <summary>For each answer of a server; negative for none.</summary>
    public TimeSpan Timeout { get; set; } = NoDeadline;
    public TimeSpan PasscodeTimeout { get; set; } = TimeSpan.FromSeconds(ZyrConnection.AnswerSeconds);

    /// <summary>The division to connect to; outside the list, all of them in order.</summary>
    public int Region { get; set; } = -1;

    /// <summary>Gives the six bytes of the network adapter's address.</summary>
    public Func<byte[]?>? DeviceMac { get; set; }

    public string? GatewayHost { get; private set; }
    public bool GatewayRelay { get; private set; }
    public ShardListResult? Shards { get; private set; }
    public CharacterListResult? Characters { get; private set; }
    public ZyrConnection? Agent => agent;

    public bool GatewayConnected => gateway is { IsConnected: true };
    public bool PasscodeGatewayOpen => GatewayConnected;

    /// <summary>The player can log in at once.</summary>
    public bool GatewayReady => gatewayAccepted && gatewayListed && GatewayConnected;
    public string? GatewayRemoteAddress => gateway?.RemoteAddress;

    /// <summary>UTC ticks; 0 when never.</summary>
    public long GatewayLastHeardTicks => (gateway ?? connecting)?.LastHeardTicks ?? 0;
    public bool LobbyBusy => Volatile.Read(ref lobbyBusy) != 0;
    public bool IsDisposed => disposed;

    public void Dispose()
    {
        if (Interlocked.Exchange(ref disposed, true))
            return;
        life.Cancel();
        connecting?.Dispose();
        gateway?.Dispose();
        agent?.Dispose();
    }

    /// <summary>Takes over a connection that is already authenticated.</summary>
    public void UseAgent(ZyrConnection connection)
    {
        if (connection != agent)
            agent?.Dispose();
        connection.Skipped = KeepPush;
        agent = connection;
        agentHeld = false;
    }

    public void UseCharacters(CharacterListResult characters) => Characters = characters;

    /// <summary>Keeps the list of an earlier login until the gateway sends one.</summary>
    public void UseShards(ShardListResult? shards)
    {
        if (shards is not null && !IsTooLong(shards))
            Shards = shards;
    }

    void ThrowIfDisposed() => ObjectDisposedException.ThrowIf(disposed, this);

    /// <summary>Connects and waits for the server to name itself; a failure leaves no connection behind.</summary>
    async Task OpenAsync(ZyrConnection connection)
    {
        connecting = connection;
        try
        {
            ThrowIfDisposed();
            await connection.ConnectAsync(life.Token);
            await Receive(connection, ZyrConnection.OpcodeIdentity);
            ThrowIfDisposed();
        }
        catch
        {
            connection.Dispose();
            throw;
        }
        finally
        {
            Interlocked.CompareExchange(ref connecting, null, connection);
        }
    }

    static void Send(ZyrConnection connection, Packet packet)
    {
        if (!connection.Send(packet))
            throw new ZyrLoginException("Connection closed");
    }

    Task<Packet> Receive(ZyrConnection connection, ushort opcode) => new Wait(Timeout, null).Next(connection, opcode);

    /// <summary>One deadline over all packets of a step.</summary>
    readonly struct Wait(TimeSpan timeout, string? what)
    {
        readonly long start = Stopwatch.GetTimestamp();

        /// <summary>The next packet, or the next of an opcode, past which others are skipped.</summary>
        public async Task<Packet> Next(ZyrConnection connection, ushort? opcode = null)
        {
            var left = timeout < TimeSpan.Zero ? NoDeadline : timeout - Stopwatch.GetElapsedTime(start);
            if (left <= TimeSpan.Zero && left != NoDeadline)
                throw new TimeoutException(what ?? (opcode is null ? "No reply" : $"Timed out waiting for 0x{opcode:X4}"));
            try
            {
                return await (opcode is { } wanted ? connection.ReceiveAsync(wanted, left) : connection.ReceiveAsync(left));
            }
            catch (TimeoutException late) when (what is not null)
            {
                throw new TimeoutException(what, late);
            }
        }
    }
}
