using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Net.Sockets;
using System.Text;
using System.Threading.Channels;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// One session with a game server. Three loops read, write and keep it alive; received packets wait in a queue until
/// the game takes them. A session closes once: what happened first is the reason that everybody is told, and packets
/// that arrived before can still be taken. Any thread may call any member.
/// </summary>
public sealed partial class ZyrConnection : IDisposable
{
    public const ushort OpcodeIdentity = 0x2001, OpcodePing = 0x2002;
    public const string AgentServerName = "AgentServer";
    public const string ReasonServerClosed = "the server closed the connection";
    public const string ReasonClosedHere = "the connection was closed by this app";
    public const int MaxReasonChars = 4096;
    public const int MaxQueuedPackets = 100_000;

    /// <summary>After so much silence from this side the server gets a sign of life.</summary>
    public const double PingSeconds = 5;

    /// <summary>For one answer of a server, from the gateway to the characters.</summary>
    public const double AnswerSeconds = 15;

    /// <summary>How long the end of a session waits for what is on its way out.</summary>
    public const double FarewellSeconds = 3;

    const int ReadBufferSize = 8192, ReadAheadCheckMs = 10;
    const long MaxQueuedBytes = 1 << 28;

    static readonly TimeSpan TickInterval = TimeSpan.FromSeconds(1);
    static int openAgentSessions;

    static readonly (DateTime Utc, long Stamp) start = (DateTime.UtcNow, Stopwatch.GetTimestamp());

    readonly Security security = new();
    readonly ReplyWatchdog watchdog;
    readonly Channel<Packet> incoming = Channel.CreateUnbounded<Packet>();
    readonly SemaphoreSlim writerWake = new(0);
    readonly CancellationTokenSource closing = new();
    readonly Lock gate = new(); // held where the session may end at the same moment

    volatile Ending? ending;
    volatile NetworkStream? stream;
    bool countedAgent;
    int queueLimit = MaxQueuedPackets;
    long queuedBytes;
    long lastRequest, connectedAt; // on Now
    long lastSend; // a time stamp: signs of life go on when the computer's clock is put back
    volatile bool identified, leaving;
    Task writing = Task.CompletedTask;

    public ZyrConnection(string host, int port) : this(host, port, ReplyWatchdog.DefaultTimeout, TimeSpan.FromSeconds(PingSeconds))
    {
    }

    /// <param name="pingInterval">The silence from this side after which a keep-alive is sent.</param>
    internal ZyrConnection(string host, int port, TimeSpan replyTimeout, TimeSpan pingInterval)
    {
        Host = host;
        Port = port;
        PingInterval = pingInterval;
        watchdog = new(replyTimeout);
    }

    /// <summary>UTC ticks by which silence is measured; setting the computer's clock doesn't move them.</summary>
    public static long Now => (start.Utc + Stopwatch.GetElapsedTime(start.Stamp)).Ticks;

    /// <summary>How many sessions with an agent server are open in this process.</summary>
    public static int OpenAgentSessions => Volatile.Read(ref openAgentSessions);

    public string Host { get; }
    public int Port { get; }
    public string? RemoteAddress { get; private set; }

    /// <summary>The name with which the server introduced itself.</summary>
    public string? PeerIdentity { get; private set; }

    public PacketTrace Trace { get; } = new();

    /// <summary>Gets the packets that a wait for another opcode passes over.</summary>
    public Action<Packet>? Skipped { get; set; }

    /// <summary>The failure that ended the session, if it was one.</summary>
    public Exception? Error => ending?.Error;

    public string? CloseReason => ending?.Reason;

    /// <summary>The first line of the reason.</summary>
    public string? CloseSummary => CloseReason?.Split('\n', 2)[0];

    public bool IsConnected => ending is null && stream is { Socket.Connected: true };

    /// <summary>How many packets may wait before the session ends, so that a game which stopped reading cannot fill the memory.</summary>
    public int QueueLimit
    {
        get => Volatile.Read(ref queueLimit);
        set
        {
            ArgumentOutOfRangeException.ThrowIfLessThan(value, 1);
            Volatile.Write(ref queueLimit, value);
        }
    }

    /// <summary>While more bytes wait, the server waits, too. Only for files, which may come faster than the disk takes them.</summary>
    public long ReadAhead { get; init; } = long.MaxValue;

    public int QueuedCount => incoming.Reader.Count;

    /// <summary>Packets still wait to leave.</summary>
    public bool HasUnsent => security.HasPacketToSend;

    /// <summary>When anything was last heard from the server, on <see cref="Now"/>.</summary>
    public long LastHeardTicks => Math.Max(watchdog.LastReceive, Interlocked.Read(ref connectedAt));

    TimeSpan PingInterval { get; }

    /// <summary>Queues a packet; false when the session has ended or cannot send it, which ends it.</summary>
    public bool Send(Packet packet)
    {
        if (ending is not null || leaving)
            return false;
        if (packet.Opcode != OpcodePing)
            Interlocked.Exchange(ref lastRequest, Now);
        try
        {
            security.Send(packet);
        }
        catch (ArgumentException refused)
        {
            Fail(refused);
            return false;
        }
        WakeWriter();
        return true;
    }

    /// <summary>The last request wants an answer: if the server now falls silent for long, the session ends.</summary>
    public void ExpectReply() => watchdog.Arm(Interlocked.Read(ref lastRequest));

    public bool TryReceive([NotNullWhen(true)] out Packet? packet)
    {
        if (!incoming.Reader.TryRead(out packet))
            return false;
        Interlocked.Add(ref queuedBytes, -packet.Length);
        return true;
    }

    /// <summary>Waits for the next packet.</summary>
    public async Task<Packet> ReceiveAsync(TimeSpan timeout)
    {
        using var limit = new CancellationTokenSource(timeout);
        try
        {
            while (await incoming.Reader.WaitToReadAsync(limit.Token).ConfigureAwait(false))
                if (TryReceive(out var packet))
                    return packet;
        }
        catch (OperationCanceledException)
        {
            if (TryReceive(out var packet))
                return packet;
        }
        throw Closed() ?? new TimeoutException($"No packet from {Host}:{Port} within {Seconds(timeout)}s");
    }

    /// <summary>Waits for a packet of the opcode, without end for an infinite time; others go to <see cref="Skipped"/>.</summary>
    public async Task<Packet> ReceiveAsync(ushort opcode, TimeSpan timeout)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            var left = timeout == Timeout.InfiniteTimeSpan ? timeout : timeout - Stopwatch.GetElapsedTime(start);
            if (left <= TimeSpan.Zero && left != Timeout.InfiniteTimeSpan)
                throw new TimeoutException($"Timed out waiting for 0x{opcode:X4}");
            var packet = await ReceiveAsync(left).ConfigureAwait(false);
            if (packet.Opcode == opcode)
                return packet;
            Skip(packet);
        }
    }

    public void Skip(Packet packet)
    {
        try
        {
            Skipped?.Invoke(packet);
        }
        catch (Exception)
        {
            // Whoever waits for another packet is not to fail for it.
        }
    }

    /// <summary>Tells why the session has ended; null while it is open.</summary>
    public Exception? Closed() => ending switch
    {
        null => null,
        { Error: { } error } => new ZyrConnectionException($"Connection lost: {error.Message}", error),
        { Reason: ReasonClosedHere } => new ZyrConnectionException($"Connection to {Host}:{Port} closed by this app"),
        _ => new ZyrConnectionException($"Connection closed by {Host}:{Port}"),
    };

    /// <summary>An error and what lies behind it, for logs; with the stack unless the network is to blame.</summary>
    [return: NotNullIfNotNull(nameof(error))]
    public static string? Describe(Exception? error)
    {
        if (error is null)
            return null;
        var text = new StringBuilder($"{error.GetType().Name}: {error.Message}");
        var inner = error.InnerException;
        for (var i = 0; i < 3 && inner is not null; i++, inner = inner.InnerException)
            text.Append($" <- {inner.GetType().Name}: {inner.Message}");
        if (error is not (SocketException or ObjectDisposedException or IOException { InnerException: SocketException } and not EndOfStreamException) && !string.IsNullOrEmpty(error.StackTrace))
            text.Append('\n').Append(error.StackTrace);
        return text.ToString();
    }

    public void WriteCloseReport(TextWriter writer)
    {
        ArgumentNullException.ThrowIfNull(writer);
        var reason = CloseReason ?? (IsConnected ? "(still open)" : "(no reason recorded)");
        writer.WriteLine($"session with {PeerIdentity ?? "?"} at {Host}:{Port} ended: {reason}");
        Trace.WriteTo(writer);
    }

    /// <summary>Ends the session from this side, once what was sent before has left.</summary>
    public void Dispose()
    {
        leaving = true;
        WakeWriter();
        writing.Wait(TimeSpan.FromSeconds(FarewellSeconds));
        Close(ReasonClosedHere);
        security.Dispose();
    }

    void Fail(Exception error) => Close(Describe(error), error);

    // Only the first call counts: the loops that it stops fail too, and say nothing new.
    void Close(string reason, Exception? error = null)
    {
        lock (gate)
        {
            if (ending is not null)
                return;
            ending = new(reason.Length > MaxReasonChars ? reason[..MaxReasonChars] : reason, error);
            if (countedAgent)
                Interlocked.Decrement(ref openAgentSessions);
        }
        closing.Cancel();
        stream?.Dispose();
        incoming.Writer.TryComplete();
    }

    async Task ReadLoop(NetworkStream from)
    {
        var buffer = new byte[ReadBufferSize];
        var packets = new List<Packet>();
        try
        {
            int count;
            while ((count = await from.ReadAsync(buffer, closing.Token).ConfigureAwait(false)) > 0)
            {
                watchdog.Received(Now);
                security.Recv(buffer.AsSpan(0, count));
                security.TransferIncoming(packets);
                foreach (var packet in packets)
                    Take(packet);
                packets.Clear();
                if (security.HasPacketToSend) // the handshake answers by itself
                    WakeWriter();
                while (Interlocked.Read(ref queuedBytes) > ReadAhead)
                    await Task.Delay(ReadAheadCheckMs, closing.Token).ConfigureAwait(false);
            }
            Close(ReasonServerClosed);
        }
        catch (Exception failure)
        {
            Fail(failure);
        }
    }

    void Take(Packet packet)
    {
        Trace.Record(PacketTrace.Direction.In, packet, packet.Encrypted);
        if (packet.Opcode == OpcodeIdentity && !identified)
            Identify(packet);
        if (QueuedCount >= QueueLimit)
            throw new ZyrConnectionException($"More than {QueueLimit} packets are waiting: the game stopped reading them");
        if (Interlocked.Add(ref queuedBytes, packet.Length) > MaxQueuedBytes)
            throw new ZyrConnectionException($"More than {MaxQueuedBytes} bytes are waiting: the game stopped reading them");
        incoming.Writer.TryWrite(packet);
    }

    void Identify(Packet packet)
    {
        PeerIdentity = packet.ReadAscii();
        packet.SeekRead(0, SeekOrigin.Begin);
        identified = true;
        lock (gate)
            if (PeerIdentity == AgentServerName && ending is null)
            {
                countedAgent = true;
                Interlocked.Increment(ref openAgentSessions);
            }
    }

    async Task WriteLoop(NetworkStream to)
    {
        try
        {
            while (!leaving || security.HasPacketToSend)
            {
                await writerWake.WaitAsync(closing.Token).ConfigureAwait(false);
                if (security.TransferOutgoing() is not { } frames)
                    continue;
                foreach (var (frame, packet) in frames)
                {
                    Trace.Record(PacketTrace.Direction.Out, packet, Security.IsEnciphered(frame));
                    await to.WriteAsync(frame, closing.Token).ConfigureAwait(false);
                }
                Interlocked.Exchange(ref lastSend, Stopwatch.GetTimestamp());
            }
        }
        catch (Exception failure)
        {
            Fail(failure);
        }
    }

    // One wake-up is enough for all that is queued by then.
    void WakeWriter()
    {
        if (writerWake.CurrentCount == 0)
            writerWake.Release();
    }

    async Task PingLoop()
    {
        try
        {
            while (true)
            {
                await Task.Delay(TickInterval, closing.Token).ConfigureAwait(false);
                if (watchdog.Expired(Now))
                {
                    var silence = $"(nothing received for {Seconds(watchdog.Timeout)} s";
                    Close($"the server stopped answering {silence} after a request)",
                        new ZyrConnectionException($"The server stopped answering {silence})"));
                }
                else if (identified && Stopwatch.GetElapsedTime(Interlocked.Read(ref lastSend)) >= PingInterval)
                    Send(new(OpcodePing));
            }
        }
        catch (OperationCanceledException)
        {
            // The session has ended.
        }
    }

    static string Seconds(TimeSpan time) => time.TotalSeconds.ToString(CultureInfo.InvariantCulture);

    sealed record Ending(string Reason, Exception? Error);
}
