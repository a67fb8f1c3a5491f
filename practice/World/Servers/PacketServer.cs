using System.Net;
using System.Net.Sockets;
using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// A server on the loopback address that answers packets by opcode. Features add their answers with
/// <see cref="On"/>; all of them run one at a time, so they share their state without locks of their own.
/// </summary>
public sealed class PacketServer : IDisposable
{
    const ushort Identity = 0x2001;

    readonly Dictionary<ushort, Action<ServerClient, Packet>> answers = [];
    readonly List<ServerClient> clients = [];
    readonly string name;
    readonly Lock world;
    readonly Func<ServerClient, Packet, bool>? intercept;
    TcpListener listener;
    bool disposed;

    /// <param name="world">Held while packets are answered; servers that share their state share this too.</param>
    /// <param name="intercept">Sees every packet first; true keeps it from being answered.</param>
    public PacketServer(string name, Lock? world = null, Func<ServerClient, Packet, bool>? intercept = null)
    {
        this.name = name;
        this.world = world ?? new();
        this.intercept = intercept;
        On(Identity, (client, _) =>
        {
            var answer = new Packet(Identity);
            answer.WriteAscii(name);
            answer.WriteUInt8(0);
            client.Send(answer);
        });
        listener = Listen(0);
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>Asked for each answer: how long it is on its way. What was sent before comes first all the same.</summary>
    public Func<TimeSpan>? Lag { get; set; }

    /// <summary>The same of requests.</summary>
    public Func<TimeSpan>? RequestLag { get; set; }

    /// <summary>Asked for each answer: whether it comes twice.</summary>
    public Func<bool>? Repeats { get; set; }

    /// <summary>Asked for each connection: whether it has a cipher. Without one, frames are still numbered and summed.</summary>
    public Func<bool>? Enciphers { get; set; }

    /// <summary>Sees each request before it is answered; what it gives is done after that.</summary>
    internal Func<ServerClient, Packet, Action?>? Watched { get; set; }

    /// <summary>An answer or something planned has failed, which is this server's own fault.</summary>
    public event Action<Exception>? Failed;

    public static string Host => IPAddress.Loopback.ToString();
    public int Port { get; }

    /// <summary>The clients that are connected by now.</summary>
    public IReadOnlyList<ServerClient> Clients
    {
        get
        {
            lock (world)
                return [.. clients];
        }
    }

    /// <summary>Answers packets of the opcode from now on.</summary>
    public void On(ushort opcode, Action<ServerClient, Packet> answer)
    {
        lock (world)
            answers[opcode] = answer;
    }

    /// <summary>The same for requests that only somebody with a character may make. In the lobby, the number may mean something else.</summary>
    public void OnPlayer(ushort opcode, Action<ServerClient, PracticeCharacter, Packet> answer)
    {
        lock (world)
        {
            var inLobby = answers.GetValueOrDefault(opcode);
            answers[opcode] = (client, request) =>
            {
                if (client.Character is { } who)
                    answer(client, who, request);
                else
                    inLobby?.Invoke(client, request);
            };
        }
    }

    /// <summary>Does something again and again, between two answers, as long as the server runs.</summary>
    public void Every(TimeSpan pause, Action act) => ServerTime.After(pause, () =>
    {
        lock (world)
        {
            if (disposed)
                return;
            Try(act);
        }
        Every(pause, act);
    });

    /// <summary>Does something for a client later, between two answers, if it is still there.</summary>
    public void After(TimeSpan delay, ServerClient client, Action act) => ServerTime.After(delay, () =>
    {
        lock (world)
            if (clients.Contains(client))
                Try(act);
    });

    /// <summary>Does something later, whoever is there then.</summary>
    public void After(TimeSpan delay, Action act) => ServerTime.After(delay, () =>
    {
        lock (world)
            if (!disposed)
                Try(act);
    });

    void Try(Action act)
    {
        try
        {
            act();
        }
        catch (Exception failure)
        {
            Console.Error.WriteLine($"{name} failed: {failure}");
            Failed?.Invoke(failure);
        }
    }

    /// <summary>Hangs up on everyone.</summary>
    public void DropAll()
    {
        foreach (var client in Clients)
            client.Dispose();
    }

    /// <summary>As if the server had gone from the net; it takes no connections until it is back.</summary>
    public void GoAway()
    {
        listener.Dispose();
        DropAll();
    }

    public void ComeBack() => listener = Listen(Port);

    public void Dispose()
    {
        lock (world)
            disposed = true;
        GoAway();
    }

    TcpListener Listen(int port)
    {
        var next = new TcpListener(IPAddress.Loopback, port);
        next.Start();
        _ = Task.Run(() => AcceptAsync(next));
        return next;
    }

    async Task AcceptAsync(TcpListener listener)
    {
        try
        {
            while (true)
            {
                var client = new ServerClient(await listener.AcceptSocketAsync(), RequestLag, Lag, Repeats, () => Watched != null);
                lock (world)
                {
                    if (disposed)
                        client.Dispose();
                    else
                        clients.Add(client);
                }
                _ = ServeAsync(client);
            }
        }
        catch (Exception stopped) when (stopped is SocketException or ObjectDisposedException)
        {
            // Disposed.
        }
    }

    async Task ServeAsync(ServerClient client)
    {
        try
        {
            client.Greet(Enciphers?.Invoke() != false);
            while (await client.ReceiveAsync() is { } packets)
                client.Hear(packets, () => Answer(client, packets));
        }
        catch (Exception left) when (left is ObjectDisposedException or IOException { InnerException: SocketException })
        {
            // One of both ends has hung up.
        }
        catch (Exception failure)
        {
            Fail(client, failure);
        }
        finally
        {
            // Whoever has gone is heard to the end.
            client.Hear([], () => Drop(client));
        }
    }

    void Answer(ServerClient client, List<Packet> packets)
    {
        try
        {
            lock (world)
                foreach (var packet in packets)
                {
                    var answered = Watched?.Invoke(client, packet);
                    if (intercept?.Invoke(client, packet) != true && answers.TryGetValue(packet.Opcode, out var answer))
                        answer(client, packet);
                    answered?.Invoke();
                }
        }
        catch (Exception failure)
        {
            Fail(client, failure);
        }
    }

    void Fail(ServerClient client, Exception failure)
    {
        Console.Error.WriteLine($"{name} dropped a client: {failure}");
        Failed?.Invoke(failure);
        Drop(client);
    }

    /// <summary>Hangs up on a client.</summary>
    public void Drop(ServerClient client)
    {
        lock (world)
            clients.Remove(client);
        client.Dispose();
    }
}
