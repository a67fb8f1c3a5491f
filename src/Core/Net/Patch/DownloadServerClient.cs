using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Fetches changed game files from the download server that the gateway names.</summary>
public sealed class DownloadServerClient : IPatchServer
{
    const long ReadAhead = 16 << 20;

    static readonly TimeSpan IdentityTimeout = TimeSpan.FromSeconds(ZyrConnection.AnswerSeconds);

    /// <summary>The longest wait for the next packet while a file arrives.</summary>
    public TimeSpan Silence { get; set; } = TimeSpan.FromSeconds(HttpRangeDownloader.StallSeconds);
    public TimeSpan ConnectTimeout { get; set; } = TimeSpan.FromSeconds(ZyrConnection.ConnectSeconds);

    public async Task<IPatchConnection> ConnectAsync(string host, ushort port, CancellationToken cancel)
    {
        var connection = new ZyrConnection(host, port) { ReadAhead = ReadAhead };
        try
        {
            await connection.ConnectAsync(ConnectTimeout, cancel).ConfigureAwait(false);
            await connection.ReceiveAsync(ZyrConnection.OpcodeIdentity, IdentityTimeout).ConfigureAwait(false);
            return connection.PeerIdentity == PatchProtocol.DownloadServerName
                ? new Session(connection, Silence)
                : throw new IOException($"the server at {host}:{port} is \"{connection.PeerIdentity}\", not a DownloadServer");
        }
        catch (Exception failure)
        {
            connection.Dispose();
            if (IsConnection(failure))
                throw new NetworkUnavailableException($"could not reach the download server {host}:{port}: {failure.Message}", failure);
            throw;
        }
    }

    /// <summary>Whether a failure means that the link or the network is gone.</summary>
    public static bool IsConnection(Exception? failure) => NetworkFailure.IsLink(failure);

    sealed class Session(ZyrConnection connection, TimeSpan silence) : IPatchConnection
    {
        public async Task FetchAsync(uint id, uint size, Stream output, Action<long>? received, CancellationToken cancel)
        {
            ArgumentOutOfRangeException.ThrowIfZero(size);
            if (!connection.Send(PatchProtocol.RequestFile(id, 0)))
                throw new NetworkUnavailableException("the download server closed the connection");

            // Closing ends any wait for a packet.
            await using var giveUp = cancel.Register(connection.Dispose).ConfigureAwait(false);
            var got = 0L;
            while (true)
            {
                var packet = await Next(id, size, got, cancel).ConfigureAwait(false);
                if (packet.Opcode == PatchProtocol.FileData)
                {
                    var piece = packet.GetBytes();
                    var count = (int)Math.Min(piece.Length, size - got);
                    if (count == 0)
                        continue; // what comes beyond the file is dropped
                    output.Write(piece, 0, count);
                    got += count;
                    received?.Invoke(got);
                }
                else if (packet.Opcode == PatchProtocol.FileResult)
                {
                    if (!PatchProtocol.ReadFileResult(packet))
                        throw new PatchRefusedException($"the download server refused file {id}");
                    output.Flush();
                    if (got < size)
                        throw new IOException($"the download server ended file {id} at {got} of {size} bytes");
                    return;
                }
            }
        }

        public void Dispose() => connection.Dispose();

        async Task<Packet> Next(uint id, uint size, long got, CancellationToken cancel)
        {
            try
            {
                var packet = await connection.ReceiveAsync(silence).ConfigureAwait(false);
                cancel.ThrowIfCancellationRequested();
                return packet;
            }
            catch (Exception failure) when (IsConnection(failure))
            {
                cancel.ThrowIfCancellationRequested();
                throw new NetworkUnavailableException(
                    $"the download server stopped ({got} of {size} bytes of file {id}): {failure.Message}", failure);
            }
        }
    }
}
