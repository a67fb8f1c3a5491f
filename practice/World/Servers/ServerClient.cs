using System.Net.Sockets;
using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>One connected client, seen from the server.</summary>
/// <param name="requestLag">How long the next request is on its way; none without it.</param>
/// <param name="lag">The same of the next answer.</param>
/// <param name="repeats">Whether the next answer comes twice.</param>
/// <param name="isWatched">Whether somebody wants to know what he has been told.</param>
public sealed class ServerClient(Socket socket, Func<TimeSpan>? requestLag = null, Func<TimeSpan>? lag = null, Func<bool>? repeats = null, Func<bool>? isWatched = null) : IDisposable
{
    /// <summary>From here on opcodes are those of answers.</summary>
    const ushort Answers = 0xB000;

    const int SendTimeoutMs = 5000;

    // What servers expect enciphered, whatever a client thinks: identity, what the gateway is asked and the world login, and the use of things.
    static readonly ushort[] enciphered = [0x2001, 0x6100, 0x6101, 0x6102, 0x6103, 0x6107, 0x704C];

    readonly NetworkStream stream = Open(socket);
    readonly Security security = new(enciphered);
    readonly Lock writing = new();
    readonly byte[] buffer = new byte[8192];
    readonly OneWay toServer = new(requestLag), toClient = new(lag);
    long exchanged;

    /// <summary>Whose account this is, once it has named itself.</summary>
    public PracticeAccount? Account { get; set; }

    /// <summary>The character that is in the world.</summary>
    public PracticeCharacter? Character
    {
        get;
        set => (field, HasArrived) = (value, false);
    }

    /// <summary>He has been in the world since then, and heard its news.</summary>
    internal bool HasArrived { get; set; }

    /// <summary>Whom and what he has around him; null while he isn't in the world.</summary>
    internal HashSet<Inhabitant>? Sees { get; set; }

    /// <summary>Whom or what he has selected last.</summary>
    internal Inhabitant? Selected { get; set; }

    /// <summary>Stands for what he is on his way to do.</summary>
    internal object? Doing { get; set; }

    /// <summary>Stands for the scroll that he reads, whatever else he does meanwhile.</summary>
    internal object? Reads { get; set; }

    /// <summary>Whom he fights with his weapon, between skills.</summary>
    internal Inhabitant? Strikes { get; set; }

    /// <summary>Stands for the leave that is being counted down.</summary>
    internal object? Leaving { get; set; }

    /// <summary>How many packets it got, and how many of its own are answered or on their way.</summary>
    public long Exchanged => Volatile.Read(ref exchanged);

    /// <summary>When the last bytes came from him.</summary>
    internal double HeardAt { get; private set; } = ServerTime.Seconds;

    /// <summary>Has packets answered once their way is over.</summary>
    internal void Hear(IReadOnlyList<Packet> packets, Action answer)
    {
        toServer.Send(answer);
        Interlocked.Add(ref exchanged, packets.Count);
    }

    /// <summary>What he had in his bag when the last packet was sent that has reached him: so much his game can know. Null while nobody watches.</summary>
    public IReadOnlyDictionary<byte, Goods>? Told { get; private set; }

    /// <summary>An answer since then was a refusal.</summary>
    internal bool HasRefused { get; set; }

    /// <summary>Sends a packet; for a client that has gone this does nothing.</summary>
    public void Send(Packet packet)
    {
        const byte refused = 2;

        HasRefused |= packet.Opcode >= Answers && packet.GetBytes() is [refused, ..];
        var bag = isWatched?.Invoke() == true ? Character?.Belongings.Seen : null;
        toClient.Send(() =>
        {
            Interlocked.Increment(ref exchanged);
            security.Send(packet);
            if (packet.Opcode >= Answers && repeats?.Invoke() == true)
                security.Send(packet);
            Flush();
            Told = bag;
        });
    }

    public void Send(ushort opcode, params ReadOnlySpan<byte> payload)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(payload);
        Send(packet);
    }

    /// <summary>Writes bytes as they are, behind all that was sent: for damaged frames.</summary>
    public void SendRaw(byte[] bytes) => toClient.Send(() =>
    {
        lock (writing)
            Write(bytes);
    });

    /// <summary>Drops the connection behind all that was sent.</summary>
    public void HangUp() => toClient.Send(Dispose);

    /// <summary>Drops the connection as if the line had been cut.</summary>
    public void Dispose()
    {
        stream.Dispose();
        security.Dispose();
    }

    internal void Greet(bool enciphers) => toClient.Send(() =>
    {
        security.GenerateSecurity(blowfish: enciphers, securityBytes: true, handshake: true);
        Flush();
    });

    /// <summary>The packets of the next read; null once the client has gone.</summary>
    internal async Task<List<Packet>?> ReceiveAsync()
    {
        var count = await stream.ReadAsync(buffer);
        if (count == 0)
            return null;
        HeardAt = ServerTime.Seconds;
        security.Recv(buffer.AsSpan(0, count));
        var packets = new List<Packet>();
        security.TransferIncoming(packets);
        toClient.Send(Flush); // the handshake answers by itself
        return packets;
    }

    void Flush()
    {
        lock (writing)
            foreach (var (frame, _) in security.TransferOutgoing() ?? [])
                Write(frame);
    }

    void Write(ReadOnlySpan<byte> bytes)
    {
        try
        {
            stream.Write(bytes);
        }
        catch (IOException failure) when (failure.InnerException is SocketException { SocketErrorCode: SocketError.TimedOut })
        {
            Dispose();
        }
        catch (Exception gone) when (gone is IOException or ObjectDisposedException)
        {
            // Whoever has gone is still heard to the end.
        }
    }

    static NetworkStream Open(Socket socket)
    {
        socket.NoDelay = true;
        return new(socket, ownsSocket: true) { WriteTimeout = SendTimeoutMs };
    }
}
