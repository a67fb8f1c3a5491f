using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace ZyrMobile.Net;

// Opening a session: IPv4 addresses before IPv6, and translated ones last.
public sealed partial class ZyrConnection
{
    /// <summary>Until a try to connect is given up, over all addresses of its host.</summary>
    public const double ConnectSeconds = 10;

    const int MaxConnectAddresses = 8;

    /// <summary>What Linux calls TCP_USER_TIMEOUT: for how many ms the other side may leave unconfirmed what was sent.</summary>
    const int TcpLevel = 6, UnconfirmedOption = 18;

    static readonly TimeSpan DefaultConnectTimeout = TimeSpan.FromSeconds(ConnectSeconds);

    public Task ConnectAsync(CancellationToken cancel = default) => ConnectAsync(DefaultConnectTimeout, cancel);

    /// <summary>Connects and starts the loops; once per object.</summary>
    public async Task ConnectAsync(TimeSpan timeout, CancellationToken cancel = default)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel, closing.Token);
        limit.CancelAfter(timeout);
        NetworkStream connected;
        try
        {
            connected = await ConnectAnyAsync(limit.Token).ConfigureAwait(false);
        }
        catch (Exception failure) when (limit.IsCancellationRequested)
        {
            cancel.ThrowIfCancellationRequested();
            throw Closed() ?? new ZyrConnectionException($"Could not reach {Host}:{Port} within {Seconds(timeout)} s", failure);
        }

        Interlocked.Exchange(ref connectedAt, Now);
        Interlocked.Exchange(ref lastSend, Stopwatch.GetTimestamp());
        RemoteAddress = AddressOf(connected.Socket);
        lock (gate)
            if (ending is null)
                stream = connected;
        if (Closed() is { } closed)
        {
            connected.Dispose();
            throw closed;
        }

        _ = Task.Run(() => ReadLoop(connected), CancellationToken.None);
        writing = Task.Run(() => WriteLoop(connected), CancellationToken.None);
        _ = Task.Run(PingLoop, CancellationToken.None);
    }

    async Task<NetworkStream> ConnectAnyAsync(CancellationToken limit)
    {
        var found = await Nat64.ResolveAsync(Host, limit).ConfigureAwait(false);
        var v4 = found.Where(address => address.AddressFamily == AddressFamily.InterNetwork).ToArray();
        var v6 = found.Where(address => address.AddressFamily == AddressFamily.InterNetworkV6).ToArray();
        if (v4.Length + v6.Length == 0)
            throw new SocketException((int)SocketError.HostNotFound);

        var tried = new HashSet<IPAddress>();
        SocketException? last = null;
        foreach (var address in v4.Concat(v6))
            if (await Try(address).ConfigureAwait(false) is { } direct)
                return direct;
        foreach (var address in v4)
            foreach (var translated in await Nat64.SynthesizeAsync(address, limit).ConfigureAwait(false))
                if (await Try(translated).ConfigureAwait(false) is { } through)
                    return through;
        limit.ThrowIfCancellationRequested();
        throw last ?? new SocketException((int)SocketError.HostUnreachable);

        async Task<NetworkStream?> Try(IPAddress address)
        {
            if (tried.Count == MaxConnectAddresses || !tried.Add(address))
                return null;
            try
            {
                return await ConnectToAsync(address, limit).ConfigureAwait(false);
            }
            catch (SocketException failure) when (!limit.IsCancellationRequested)
            {
                last = failure;
                return null;
            }
        }
    }

    async Task<NetworkStream> ConnectToAsync(IPAddress address, CancellationToken limit)
    {
        var attempt = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            // Before the connect: some systems refuse options once the peer has gone again.
            attempt.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            // Else somebody who only stands there would learn of a dead line after a quarter of an hour. The system sends anew
            // ever more rarely, the last time after at least half of this: a shorter gap must not end the session.
            if (OperatingSystem.IsLinux())
                attempt.SetRawSocketOption(TcpLevel, UnconfirmedOption, BitConverter.GetBytes(2 * (int)ReplyWatchdog.DefaultTimeout.TotalMilliseconds));
            await attempt.ConnectAsync(new IPEndPoint(address, Port), limit).ConfigureAwait(false);
            return new(attempt, ownsSocket: true);
        }
        catch
        {
            attempt.Dispose();
            throw;
        }
    }

    // The peer may have gone already; that will show when the session reads.
    static string? AddressOf(Socket connected)
    {
        try
        {
            return (connected.RemoteEndPoint as IPEndPoint)?.Address.ToString();
        }
        catch (SocketException)
        {
            return null;
        }
    }
}
