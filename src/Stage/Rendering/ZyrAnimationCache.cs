using System.Collections.Concurrent;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Animation clips by their path in the Data archive, each read once and shared by all models. Those that nobody has
/// asked for in a while go with the last model that has them. Any thread.
/// </summary>
public static class ZyrAnimationCache
{
    /// <summary>Seconds without anybody asking. Models keep what they have shown; whoever first shows it after so long must read it again.</summary>
    public const double KeptFor = 300;

    // Null: missing or broken.
    static readonly ConcurrentDictionary<string, Shared?> Cache = new(StringComparer.OrdinalIgnoreCase);

    static ZyrAnimationCache() => ClientFiles.ForgetMissing(Cache);

    /// <param name="files">Given by workers that read ahead: what they can't read is left to the main thread, which reports it.</param>
    public static BanAnimation? Get(string path, GameFileSystem? files = null)
    {
        path = ClientFiles.Normalize(path);
        if (Cache.TryGetValue(path, out var known))
        {
            if (known == null)
                return null;
            if (known.Take() is { } shared)
                return shared;
        }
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
        Cache[path] = clip == null ? null : new(clip);
        return clip;
    }

    /// <summary>Lets go of what nobody has asked for lately.</summary>
    internal static void Sweep()
    {
        foreach (var entry in Cache)
            if (entry.Value?.LetGo() == true)
                Cache.TryRemove(entry);
    }

    sealed class Shared(BanAnimation clip)
    {
        readonly WeakReference<BanAnimation> living = new(clip);
        volatile BanAnimation? kept = clip;
        double asked = Clock.UnscaledTime;

        public BanAnimation? Take()
        {
            asked = Clock.UnscaledTime;
            if (kept is { } clip)
                return clip;
            return living.TryGetTarget(out clip) ? kept = clip : null;
        }

        /// <returns>Nobody has it any more.</returns>
        public bool LetGo()
        {
            if (Clock.UnscaledTime - asked < KeptFor)
                return false;
            kept = null;
            return !living.TryGetTarget(out _);
        }
    }
}
