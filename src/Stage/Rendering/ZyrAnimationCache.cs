using System.Collections.Concurrent;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Animation clips by their path in the Data archive, each read once and shared by all models. Any thread.</summary>
public static class ZyrAnimationCache
{
    // Null: missing or broken.
    static readonly ConcurrentDictionary<string, BanAnimation?> Cache = new(StringComparer.OrdinalIgnoreCase);

    static ZyrAnimationCache() => ClientFiles.Reloaded += Cache.Clear;

    /// <param name="files">Given by workers that read ahead: what they can't read is left to the main thread, which reports it.</param>
    public static BanAnimation? Get(string path, GameFileSystem? files = null)
    {
        path = ClientFiles.Normalize(path);
        if (Cache.TryGetValue(path, out var known))
            return known;
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.ClipFiles);
        BanAnimation? clip = null;
        try
        {
            ThreadReadBuffer.TryParse(files ?? ClientFiles.Files, "Data", path, Ban.Parse, out clip);
        }
        catch (Exception failure)
        {
            if (files != null)
                return null;
            Log.Warning($"Unreadable animation {path}: {failure.Message}");
        }
        return Cache[path] = clip;
    }
}
