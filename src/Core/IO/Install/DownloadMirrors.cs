using System.Runtime.ExceptionServices;

namespace ZyrMobile.IO;

/// <summary>
/// The base links under which the game files are offered. Players start at a random one; the one that worked
/// stays in use.
/// </summary>
public sealed class DownloadMirrors
{
    public const int MaxMirrors = 4;
    public const int MaxUrlLength = 300;

    readonly string[] bases;
    int current;

    /// <exception cref="ArgumentException">No link is usable.</exception>
    public DownloadMirrors(IEnumerable<string?> baseUrls, Random? random = null)
    {
        bases = [.. baseUrls.Select(Normalize).OfType<string>().Distinct(StringComparer.Ordinal).Take(MaxMirrors)];
        if (bases.Length == 0)
            throw new ArgumentException("no usable download link", nameof(baseUrls));
        current = bases.Length > 1 ? (random ?? new()).Next(bases.Length) : 0;
    }

    public DownloadMirrors(string baseUrl) => bases = [baseUrl];

    public int Count => bases.Length;
    public string Current => bases[current];
    public IReadOnlyList<string> All => bases;

    /// <summary>One link that a person chose, http or not.</summary>
    public static DownloadMirrors Single(string? baseUrl) => string.IsNullOrWhiteSpace(baseUrl)
        ? throw new ArgumentNullException(nameof(baseUrl))
        : new(baseUrl.Trim().TrimEnd('/') + "/");

    /// <summary>The link with exactly one slash at its end, or null when it is no plain https base link.</summary>
    public static string? Normalize(string? url) =>
        HttpsLink.Parse(url, MaxUrlLength) != null && url!.IndexOfAny(['?', '#']) < 0 ? url.Trim().TrimEnd('/') + "/" : null;

    /// <summary>Makes a link of the list the current one.</summary>
    public void Use(string baseUrl)
    {
        if (Array.IndexOf(bases, baseUrl) is var at and >= 0)
            current = at;
    }

    /// <summary>Makes the one after the current link the current one.</summary>
    public void Next() => current = (current + 1) % bases.Length;

    /// <summary>Asks the mirrors in turn, each at most once, until one serves.</summary>
    public async Task<T> Run<T>(string what, Func<string, Task<T>> request, CancellationToken cancel = default, Action<string>? log = null)
    {
        ArgumentNullException.ThrowIfNull(request);
        for (var tried = 1; ; tried++)
        {
            var link = Current;
            try
            {
                return await request(link);
            }
            catch (Exception failure) when (MayGoOn(failure, cancel) && tried < bases.Length)
            {
                Next();
                log?.Invoke($"{what}: {link} failed ({Told(failure)}), trying {Current}");
            }
        }
    }

    public Task Run(string what, Func<string, Task> request, CancellationToken cancel = default, Action<string>? log = null)
    {
        ArgumentNullException.ThrowIfNull(request);
        return Run(what, async link =>
        {
            await request(link);
            return true;
        }, cancel, log);
    }

    /// <summary>
    /// Stays with one mirror and leaves it only for one that offers the very same thing.
    /// </summary>
    /// <returns>The link that served.</returns>
    public async Task<string> RunPinned(
        string what, string? pinned, Func<string, Task> request, Func<string, Task<bool>> same,
        CancellationToken cancel = default, Action<string>? log = null)
    {
        ArgumentNullException.ThrowIfNull(request);
        ArgumentNullException.ThrowIfNull(same);
        if (pinned == null || Array.IndexOf(bases, pinned) < 0)
            pinned = Current;

        ExceptionDispatchInfo first;
        try
        {
            await request(pinned);
            Use(pinned);
            return pinned;
        }
        catch (Exception failure) when (MayGoOn(failure, cancel) && bases.Length > 1)
        {
            first = ExceptionDispatchInfo.Capture(failure);
            log?.Invoke($"{what}: {pinned} failed ({Told(failure)})");
        }

        foreach (var link in bases)
        {
            if (link == pinned)
                continue;
            try
            {
                if (!await same(link))
                {
                    log?.Invoke($"{what}: {link} holds another version of it, not used");
                    continue;
                }
            }
            catch (Exception failure) when (MayGoOn(failure, cancel))
            {
                log?.Invoke($"{what}: the manifest of {link} could not be read ({Told(failure)}), not used");
                continue;
            }
            log?.Invoke($"{what}: trying {link} (the same file there)");
            try
            {
                await request(link);
                Use(link);
                return link;
            }
            catch (Exception failure) when (MayGoOn(failure, cancel))
            {
                log?.Invoke($"{what}: {link} failed ({Told(failure)})");
            }
        }
        first.Throw();
        return pinned;
    }

    public override string ToString() => $"{string.Join(", ", bases)} (now {Current})";

    static bool MayGoOn(Exception failure, CancellationToken cancel) =>
        failure is not OperationCanceledException && !cancel.IsCancellationRequested;

    static string Told(Exception failure) => $"{failure.GetType().Name}: {failure.Message}";
}
