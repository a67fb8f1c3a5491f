using System.Net;
using System.Net.Sockets;
using System.Text;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// A download mirror on the loopback address: hands out the files of a folder over HTTP, with byte ranges, and can
/// misbehave on purpose.
/// </summary>
public sealed class MirrorServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly string folder;

    public MirrorServer(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        listener.Start();
        _ = Accept();
    }

    public string Url => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";

    /// <summary>Paths that were asked for, with their ranges.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>Hangs up after so many bytes of a file.</summary>
    public long CutAfter { get; set; } = long.MaxValue;
    /// <summary>The only file that it hangs up on; null for all.</summary>
    public string? CutPath { get; set; }
    /// <summary>Waits between two pieces.</summary>
    public TimeSpan Pause { get; set; }
    public int PieceSize { get; set; } = 65_536;
    public bool IgnoresRanges { get; set; }
    /// <summary>Sends files in chunks, without saying how long they are.</summary>
    public bool HidesLength { get; set; }
    /// <summary>A file that it does not have.</summary>
    public string? Missing { get; set; }
    /// <summary>Answers everything with this status instead.</summary>
    public int Refusal { get; set; }
    /// <summary>May change the first bytes of a file on their way.</summary>
    public Func<string, bool>? Damages { get; set; }

    public void Dispose() => listener.Dispose();

    async Task Accept()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync());
        }
        catch (Exception closed) when (closed is SocketException or ObjectDisposedException)
        {
        }
    }

    async Task Serve(TcpClient client)
    {
        using (client)
            try
            {
                await Answer(client.GetStream());
            }
            catch (IOException)
            {
                // The client went away.
            }
    }

    async Task Answer(NetworkStream stream)
    {
        var reader = new StreamReader(stream, Encoding.Latin1, leaveOpen: true);
        var request = (await reader.ReadLineAsync())?.Split(' ');
        var from = 0L;
        while (await reader.ReadLineAsync() is { Length: > 0 } line)
            if (line.StartsWith("Range: bytes=", StringComparison.OrdinalIgnoreCase))
                from = long.Parse(line["Range: bytes=".Length..].TrimEnd('-'));
        if (request is not ["GET", var link, ..])
            return;
        var path = Uri.UnescapeDataString(link.Split('?')[0]).TrimStart('/');
        lock (Asked)
            Asked.Add(from > 0 ? $"{path} {from}-" : path);

        var file = new FileInfo(Path.GetFullPath(Path.Combine(folder, path)));
        if (IgnoresRanges)
            from = 0;
        var status = Refusal != 0 ? Refusal : !file.Exists || path == Missing || !file.FullName.StartsWith(folder) ? 404 : from > 0 && from >= file.Length ? 416 : from > 0 ? 206 : 200;
        var length = status is 200 or 206 ? file.Length - from : 0;
        var isChunked = HidesLength && length > 0;
        await Say($"HTTP/1.1 {status} -\r\n{(isChunked ? "Transfer-Encoding: chunked" : $"Content-Length: {length}")}\r\nConnection: close\r\n\r\n");
        if (length == 0)
            return;

        await using var source = new FileStream(file.FullName, FileMode.Open, FileAccess.Read, FileShare.ReadWrite, bufferSize: 0);
        source.Position = from;
        var piece = new byte[PieceSize];
        var damage = from == 0 && Damages?.Invoke(path) == true;
        for (long sent = 0, end; sent < length && sent < (end = End());)
        {
            var count = await source.ReadAsync(piece.AsMemory(0, (int)Math.Min(piece.Length, end - sent)));
            if (damage && sent == 0)
                piece[0] ^= 0xFF;
            if (isChunked)
                await Say($"{count:x}\r\n");
            await stream.WriteAsync(piece.AsMemory(0, count));
            if (isChunked)
                await Say(sent + count == length ? "\r\n0\r\n\r\n" : "\r\n");
            sent += count;
            if (Pause > TimeSpan.Zero)
                await Task.Delay(Pause);
        }

        ValueTask Say(string text) => stream.WriteAsync(Encoding.Latin1.GetBytes(text));
        long End() => CutPath == null || CutPath == path ? CutAfter : long.MaxValue;
    }
}
