using System.Net;
using System.Net.Sockets;
using System.Text;
using ZyrMobile.Net;

namespace ZyrMobile.IO;

/// <summary>Downloads over plain HTTP with byte ranges. Each call stands for itself.</summary>
/// <param name="useProxy">Go through the proxy that the system is set up for.</param>
public sealed class HttpRangeDownloader(bool useProxy = true) : IRangeDownloader
{
    /// <summary>A download of which nothing came for so long is given up.</summary>
    public const int StallSeconds = 30;
    public const int TextMaxSeconds = 900;
    public const int MaxTextBytes = 64 << 20;

    const int ChunkSize = 65_536;

    /// <summary>How long one address of a server may take before the next is tried beside it.</summary>
    static readonly TimeSpan HeadStart = TimeSpan.FromMilliseconds(250);

    /// <summary>How long the other addresses of a server may take once one has refused.</summary>
    static readonly TimeSpan AfterRefusal = TimeSpan.FromSeconds(10);

    /// <summary>The longest wait for the next byte.</summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(StallSeconds);
    /// <summary>The longest time for a whole text, however steadily it drips.</summary>
    public TimeSpan LongestText { get; init; } = TimeSpan.FromSeconds(TextMaxSeconds);

    // Where the line is faster than the disk, nothing has to be waited for: all is written by the thread that began.
    // That must not be the one that draws.
    public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel) =>
        Task.Run(() => Download(url, file, expectedSize, received, cancel), cancel);

    public Task<string> GetTextAsync(string url, CancellationToken cancel) => Task.Run(() => GetText(url, cancel), cancel);

    async Task Download(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel)
    {
        var start = LooseFiles.LengthOf(file);
        using var client = NewClient(text: false);
        using var stall = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        var answer = await Ask(start);
        if (answer.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable)
        {
            answer.Dispose();
            answer = await Ask(0);
        }
        using var response = answer;
        Accept(url, response);
        if (response.StatusCode == HttpStatusCode.PartialContent)
        {
            // Not appended: were the beginning taken away meanwhile, the rest alone would pass for one.
            await Receive(file, FileMode.Open, start);
            return;
        }

        // From its first byte: it may be no more than a page that says something else. That is never kept as the file's
        // beginning, and what came before stays until more is there.
        if (response.Content.Headers.ContentLength is { } length)
            AcceptLength(length);
        var fresh = start == 0 ? file : file + ".new";
        try
        {
            await Receive(fresh, FileMode.Create, 0);
            // Without a length only its proper end tells; a line that broke does not come here.
            if (response.Headers.TransferEncodingChunked == true)
                AcceptLength(LooseFiles.LengthOf(fresh));
        }
        catch (ServerAnswerException)
        {
            LooseFiles.TryDelete(fresh);
            throw;
        }
        finally
        {
            if (fresh != file)
            {
                if (LooseFiles.LengthOf(fresh) is var got && (got > start || got == expectedSize))
                    LooseFiles.Put(fresh, file);
                else
                    LooseFiles.TryDelete(fresh);
            }
        }

        void AcceptLength(long length)
        {
            if (length != expectedSize)
                throw new ServerAnswerException($"{url}: {length} bytes, the manifest says {expectedSize}");
        }

        async Task<HttpResponseMessage> Ask(long from)
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, url);
            if (from > 0)
                request.Headers.Range = new(from, null);
            stall.CancelAfter(Silence);
            return await Online(url, client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stall.Token), cancel);
        }

        async Task Receive(string path, FileMode mode, long done)
        {
            await using var body = await Online(url, response.Content.ReadAsStreamAsync(stall.Token), cancel);
            await using var target = LooseFiles.WhenFree(() => new FileStream(path, mode, FileAccess.Write, FileShare.Read, ChunkSize));
            target.Position = done;
            var chunk = new byte[ChunkSize];
            while (true)
            {
                var count = await Online(url, body.ReadAsync(chunk, stall.Token).AsTask(), cancel);
                if (count == 0)
                    return;
                // A failure to write is the disk's, not the network's.
                target.Write(chunk, 0, count);
                done += count;
                received?.Invoke(done);
                stall.CancelAfter(Silence);
                if (done > expectedSize)
                    throw new ServerAnswerException($"{url}: more than the {expectedSize} bytes the manifest says");
            }
        }
    }

    async Task<string> GetText(string url, CancellationToken cancel)
    {
        using var client = NewClient(text: true);
        using var whole = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        whole.CancelAfter(LongestText);
        using var stall = CancellationTokenSource.CreateLinkedTokenSource(whole.Token);
        stall.CancelAfter(Silence);

        // No cache on the way has seen this link yet.
        var fresh = $"{url}{(url.Contains('?') ? '&' : '?')}t={DateTime.UtcNow.Ticks}";
        using var request = new HttpRequestMessage(HttpMethod.Get, fresh);
        using var response = await Online(url, client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stall.Token), cancel, whole.Token);
        Accept(url, response);
        await using var body = await Online(url, response.Content.ReadAsStreamAsync(stall.Token), cancel, whole.Token);
        var text = new MemoryStream();
        var chunk = new byte[ChunkSize];
        while (true)
        {
            stall.CancelAfter(Silence);
            var count = await Online(url, body.ReadAsync(chunk, stall.Token).AsTask(), cancel, whole.Token);
            if (count == 0)
                break;
            text.Write(chunk, 0, count);
            if (text.Length > MaxTextBytes)
                throw new ServerAnswerException($"{url}: more than {MaxTextBytes} bytes");
        }
        text.Position = 0;
        return new StreamReader(text, Encoding.UTF8).ReadToEnd();
    }

    HttpClient NewClient(bool text)
    {
        var client = new HttpClient(new SocketsHttpHandler
        {
            AllowAutoRedirect = true,
            UseProxy = useProxy,
            AutomaticDecompression = text ? DecompressionMethods.GZip | DecompressionMethods.Deflate : DecompressionMethods.None,
            ConnectCallback = static async (to, cancel) =>
                await Connect(RegionProbe.Ordered(await Nat64.ResolveAsync(to.DnsEndPoint.Host, cancel)), to.DnsEndPoint.Port, cancel),
        })
        { Timeout = Timeout.InfiniteTimeSpan };
        client.DefaultRequestHeaders.ConnectionClose = true;
        return client;
    }

    /// <summary>
    /// The first address that answers stays. One after the other, an address that leads nowhere would take all the time
    /// that a request has.
    /// </summary>
    internal static async Task<Stream> Connect(IEnumerable<IPAddress> addresses, int port, CancellationToken cancel)
    {
        using var over = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        var first = new TaskCompletionSource<Socket>(TaskCreationOptions.RunContinuationsAsynchronously);
        var tries = new List<Task>();
        Exception? failure = null;
        foreach (var address in addresses)
        {
            tries.Add(Try(address));
            await Task.WhenAny(first.Task, tries[^1], Task.Delay(HeadStart, over.Token));
            if (first.Task.IsCompleted)
                break;
        }
        await Task.WhenAny(first.Task, Task.WhenAll(tries));
        over.Cancel();
        // From here on, whoever still gets through closes his socket himself.
        if (!first.TrySetCanceled(cancel))
            return new NetworkStream(await first.Task, ownsSocket: true);
        cancel.ThrowIfCancellationRequested();
        throw failure ?? new SocketException((int)SocketError.HostNotFound);

        async Task Try(IPAddress address)
        {
            Socket? socket = null;
            try
            {
                socket = new(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
                await socket.ConnectAsync(address, port, over.Token);
                if (first.TrySetResult(socket))
                    return;
            }
            catch (Exception refused)
            {
                failure ??= refused;
                // Whoever is silent while another address of the same server refuses hardly answers later.
                if (refused is SocketException { SocketErrorCode: SocketError.ConnectionRefused } && !over.IsCancellationRequested)
                    over.CancelAfter(AfterRefusal);
            }
            socket?.Dispose();
        }
    }

    static void Accept(string url, HttpResponseMessage response)
    {
        if (!response.IsSuccessStatusCode)
            throw new ServerAnswerException($"{url}: HTTP {(int)response.StatusCode}")
            {
                IsBusy = response.StatusCode is HttpStatusCode.TooManyRequests or HttpStatusCode.ServiceUnavailable,
            };
    }

    /// <summary>Awaits a step of the transfer; whatever breaks there is the connection's fault, unless the caller gave up.</summary>
    /// <param name="late">Set when the whole transfer took too long.</param>
    async Task<T> Online<T>(string url, Task<T> step, CancellationToken cancel, CancellationToken late = default)
    {
        try
        {
            return await step;
        }
        catch (InvalidDataException failure)
        {
            throw new ServerAnswerException($"{url} is marked as packed (Content-Encoding), but can't be unpacked: {failure.Message}");
        }
        catch (Exception failure) when (!cancel.IsCancellationRequested && failure is (HttpRequestException or IOException or OperationCanceledException))
        {
            var cause = failure.GetBaseException();
            var reason = late.IsCancellationRequested ? $"not done in {LongestText.TotalSeconds} s"
                : failure is OperationCanceledException ? $"no data for {Silence.TotalSeconds} s"
                : $"{cause.GetType().Name}: {cause.Message}";
            throw new NetworkUnavailableException($"{url}: {reason}", failure);
        }
    }

    /// <summary>The server answered, but not with what was asked.</summary>
    public sealed class ServerAnswerException(string message) : IOException(message)
    {
        /// <summary>It may serve the same a little later.</summary>
        public bool IsBusy { get; init; }
    }
}
