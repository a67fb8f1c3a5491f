namespace ZyrMobile.IO;

/// <summary>What each mirror offers, read at most once a run, to tell whether two offer the same file.</summary>
public sealed class MirrorManifests(Func<string, Task<GameManifest>> read)
{
    readonly Func<string, Task<GameManifest>> read = read ?? throw new ArgumentNullException(nameof(read));
    readonly Dictionary<string, Task<Index>> seen = new(StringComparer.Ordinal);

    /// <summary>Takes over a manifest that was read already.</summary>
    public void Put(string? baseUrl, GameManifest? manifest)
    {
        if (baseUrl != null && manifest != null)
            seen[baseUrl] = Task.FromResult(new Index(manifest));
    }

    public async Task<bool> SameZip(string baseUrl, GameManifest.Zip zip) =>
        (await Of(baseUrl)).Zips.TryGetValue(zip.ZipName, out var there) && there.Size == zip.Size && there.Sha256 == zip.Sha256;

    public async Task<bool> SameFile(string baseUrl, GameManifest.Entry file) =>
        (await Of(baseUrl)).Files.TryGetValue(file.Key, out var there) && there.Size == file.Size && there.Sha256 == file.Sha256;

    Task<Index> Of(string baseUrl)
    {
        // A read that failed is tried again when the mirror is asked about next.
        if (!seen.TryGetValue(baseUrl, out var known) || known.IsFaulted || known.IsCanceled)
            seen[baseUrl] = known = Read(baseUrl);
        return known;
    }

    async Task<Index> Read(string baseUrl) => new(await read(baseUrl));

    sealed class Index
    {
        public Index(GameManifest manifest)
        {
            foreach (var zip in manifest.Zips)
                Zips[zip.ZipName] = zip;
            Files.EnsureCapacity(manifest.Files.Count);
            foreach (var file in manifest.Files)
                Files[file.Key] = file;
        }

        public Dictionary<string, GameManifest.Zip> Zips { get; } = new(StringComparer.Ordinal);
        public Dictionary<string, GameManifest.Entry> Files { get; } = new(StringComparer.Ordinal);
    }
}
