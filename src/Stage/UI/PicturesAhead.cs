using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Interface pictures that workers decode before anyone asks for them. Whoever asks too early waits for the one that is
/// being decoded, or decodes it himself. Main thread only.
/// </summary>
static class PicturesAhead
{
    /// <summary>Workers stop once so much waits to be asked for.</summary>
    const long MostBytes = 64L << 20;

    // So that those who load the game data have cores, too.
    static readonly int workers = Math.Clamp(System.Environment.ProcessorCount / 2, 1, 4);

    static readonly Dictionary<string, Lazy<DecodedUiPicture?>> waiting = new(StringComparer.OrdinalIgnoreCase);
    static Round? current;

    static PicturesAhead() => Gpu.Stopping += End;

    /// <summary>Decodes pictures in the order in which they will be wanted.</summary>
    /// <param name="names">Those of the textures that are made of them.</param>
    public static void Begin(IEnumerable<string> names)
    {
        End();
        foreach (var name in names)
            if (!ZyrUiTextures.Has(name))
                waiting[name] = new(() => ZyrUiTextures.DecodeFile(name));
        if (waiting.Count == 0)
            return;
        var round = current = new([.. waiting.Values]);
        for (var i = 0; i < workers; i++)
            _ = ZyrLoads.Run("interface pictures", round.Work);
    }

    /// <summary>The picture's pixels, which are the caller's now; null when it is missing or broken.</summary>
    public static DecodedUiPicture? Take(string name)
    {
        if (!waiting.Remove(name, out var ahead))
            return ZyrUiTextures.DecodeFile(name);
        var pixels = ahead.Value;
        current?.Took(pixels);
        return pixels;
    }

    /// <summary>Drops what nobody asked for.</summary>
    public static void End()
    {
        if (current is { } round)
            round.Ended = true;
        current = null;
        foreach (var picture in waiting.Values)
            if (picture.IsValueCreated)
                picture.Value?.Release();
        waiting.Clear();
    }

    sealed class Round(Lazy<DecodedUiPicture?>[] pictures)
    {
        public volatile bool Ended;
        int next;
        long held;

        public void Work()
        {
            while (!Ended && Interlocked.Read(ref held) < MostBytes && Interlocked.Increment(ref next) - 1 is var i && i < pictures.Length)
                if (!pictures[i].IsValueCreated)
                    Interlocked.Add(ref held, pictures[i].Value?.Length ?? 0);
        }

        public void Took(DecodedUiPicture? pixels) => Interlocked.Add(ref held, -(pixels?.Length ?? 0));
    }
}
