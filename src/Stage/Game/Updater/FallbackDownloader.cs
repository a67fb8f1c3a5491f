using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>
/// Downloads the way the system is set up. Where that fails on the connection although there is a network, it tries
/// without the system's proxy, and stays with that for its lifetime once it worked.
/// </summary>
public sealed class FallbackDownloader(Action<string>? log = null) : IRangeDownloader
{
    const int LookupMs = 5000;

    readonly IRangeDownloader usual = new HttpRangeDownloader(), direct = new HttpRangeDownloader(useProxy: false);
    bool useDirect;

    public Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel) =>
        Run(url, async way =>
        {
            await way.DownloadAsync(url, file, expectedSize, received, cancel);
            return true;
        });

    public Task<string> GetTextAsync(string url, CancellationToken cancel) => Run(url, way => way.GetTextAsync(url, cancel));

    async Task<T> Run<T>(string url, Func<IRangeDownloader, Task<T>> request)
    {
        if (useDirect)
            return await request(direct);
        if (Device.Reachability == Reachability.None)
            throw new NetworkUnavailableException("there is no network connection");
        try
        {
            return await request(usual);
        }
        catch (NetworkUnavailableException failure) when (Device.Reachability != Reachability.None)
        {
            log?.Invoke($"no connection: {failure.Message}; the name lookup: {await Lookup(url)}; trying without a proxy");
            var result = await request(direct);
            useDirect = true;
            log?.Invoke("the way without a proxy worked and downloads for the rest of this run");
            return result;
        }
    }

    static async Task<string> Lookup(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var link))
            return "bad url";
        try
        {
            using var limit = new CancellationTokenSource(LookupMs);
            var addresses = await Nat64.ResolveAsync(link.Host, limit.Token);
            return $"{link.Host} -> {(addresses.Length == 0 ? "nothing" : string.Join(", ", addresses.AsEnumerable()))}";
        }
        catch (OperationCanceledException)
        {
            return $"{link.Host} took over {LookupMs / 1000} s";
        }
        catch (Exception failure)
        {
            var cause = failure.GetBaseException();
            return $"{link.Host} failed: {cause.GetType().Name} {cause.Message}";
        }
    }
}
