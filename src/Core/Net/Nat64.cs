using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace ZyrMobile.Net;

/// <summary>
/// Finds addresses of hosts, and reaches IPv4 servers from networks that only have IPv6 and translate:
/// the network's answer for a well-known IPv4 host (RFC 7050) shows where an address is embedded (RFC 6052).
/// </summary>
public static class Nat64
{
    const string DiscoveryName = "ipv4only.arpa";
    const int MaxSynthesized = 4;

    static readonly int[] PrefixLengths = [96, 64, 56, 48, 40, 32];

    /// <summary>For so long from its beginning on, a slow lookup serves whoever asks for the same host.</summary>
    static readonly TimeSpan SlowKept = TimeSpan.FromSeconds(30);
    static readonly TimeSpan Quick = TimeSpan.FromSeconds(1);

    static readonly ConcurrentDictionary<string, Lookup> lookups = new();

    /// <summary>
    /// A literal address is returned as it is, without a lookup. Where a lookup takes longer than whoever asks can wait,
    /// his next try finds its answer.
    /// </summary>
    public static async Task<IPAddress[]> ResolveAsync(string host, CancellationToken cancel)
    {
        if (IPAddress.TryParse(host, out var literal))
            return [literal];
        if (string.IsNullOrWhiteSpace(host)) // the platform would answer with this machine's own addresses
            throw new SocketException((int)SocketError.HostNotFound);
        if (!lookups.TryGetValue(host, out var lookup) || lookup.Answer.IsFaulted || Stopwatch.GetElapsedTime(lookup.Began) > SlowKept)
            lookups[host] = lookup = Begin(host, lookup);
        // Whoever asks every few seconds must not lose the host each time that its answer is renewed.
        if (lookup.Earlier is { } earlier)
        {
            if (Quick - Stopwatch.GetElapsedTime(lookup.Began) is var left && left > TimeSpan.Zero)
                await Task.WhenAny(lookup.Answer, Task.Delay(left, cancel)).ConfigureAwait(false);
            if (!lookup.Answer.IsCompleted)
                return earlier;
        }
        var found = await lookup.Answer.WaitAsync(cancel).ConfigureAwait(false);
        // What comes quickly is asked anew each time: another network may tell another address.
        if (Stopwatch.GetElapsedTime(lookup.Began) < Quick)
            lookups.TryRemove(new(host, lookup));
        return found;
    }

    static Lookup Begin(string host, Lookup? last)
    {
        var answer = Dns.GetHostAddressesAsync(host, CancellationToken.None);
        // Whoever gave up no longer hears how it ends; should it fail, that concerns nobody any more.
        _ = answer.ContinueWith(static late => late.Exception, CancellationToken.None,
            TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return new(answer, Stopwatch.GetTimestamp(), last is { Answer.IsCompletedSuccessfully: true } ? last.Answer.Result : last?.Earlier);
    }

    /// <summary>IPv6 addresses under which this network may reach an IPv4 one; never fails.</summary>
    public static async Task<IPAddress[]> SynthesizeAsync(IPAddress address, CancellationToken cancel)
    {
        if (address.AddressFamily != AddressFamily.InterNetwork)
            return [];
        try
        {
            return Synthesize(await ResolveAsync(DiscoveryName, cancel).ConfigureAwait(false), address);
        }
        catch (Exception failure) when (failure is SocketException or OperationCanceledException)
        {
            return [];
        }
    }

    /// <summary>Embeds an IPv4 address in the way that the network's answers for the well-known host show.</summary>
    public static IPAddress[] Synthesize(IEnumerable<IPAddress> answers, IPAddress address)
    {
        var embedded = address.GetAddressBytes();
        return [.. answers
            .Where(answer => answer.AddressFamily == AddressFamily.InterNetworkV6)
            .Select(answer => answer.GetAddressBytes())
            .Select(answer => (Answer: answer, Length: PrefixLengths.FirstOrDefault(length => HoldsWellKnown(answer, length))))
            .Where(found => found.Length != 0)
            .Select(found => Embed(found.Answer, found.Length, embedded))
            .Distinct()
            .Take(MaxSynthesized)];
    }

    // The well-known host has 192.0.0.170 and 192.0.0.171.
    static bool HoldsWellKnown(byte[] answer, int prefixLength) =>
        (prefixLength == 96 || answer[8] == 0) &&
        answer[Position(prefixLength, 0)] == 192 && answer[Position(prefixLength, 1)] == 0 &&
        answer[Position(prefixLength, 2)] == 0 && answer[Position(prefixLength, 3)] is 170 or 171;

    static IPAddress Embed(byte[] answer, int prefixLength, byte[] address)
    {
        var bytes = new byte[16];
        answer.AsSpan(0, prefixLength / 8).CopyTo(bytes);
        for (var i = 0; i < address.Length; i++)
            bytes[Position(prefixLength, i)] = address[i];
        return new(bytes);
    }

    // Behind the prefix; byte 8 stays zero in all but the longest form.
    static int Position(int prefixLength, int i)
    {
        var at = prefixLength / 8 + i;
        return prefixLength != 96 && at >= 8 ? at + 1 : at;
    }

    /// <param name="Earlier">What the slow one before it has told; null without one.</param>
    sealed record Lookup(Task<IPAddress[]> Answer, long Began, IPAddress[]? Earlier);
}
