namespace ZyrMobile.IO;

/// <summary>
/// Fetches files and texts by link. Lost connections and stalls fail as <see cref="NetworkUnavailableException"/>,
/// refusals of the server do not.
/// </summary>
public interface IRangeDownloader
{
    /// <summary>Fills a local file; a partial one is resumed.</summary>
    /// <param name="received">Told how many bytes the file holds so far, on any thread.</param>
    Task DownloadAsync(string url, string file, long expectedSize, Action<long>? received, CancellationToken cancel);

    Task<string> GetTextAsync(string url, CancellationToken cancel);
}
