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

    // So that those who read the land have cores, too.
    static readonly int workers = Math.Clamp(System.Environment.ProcessorCount / 2, 1, 4);

    static readonly Dictionary<string, Lazy<DecodedUiPicture?>> waiting = new(StringComparer.OrdinalIgnoreCase);
    static Round? current;

    static PicturesAhead() => Gpu.Stopping += static () => End();

    /// <summary>Gets the name of each picture that is asked for, in their order.</summary>
    public static List<string>? Asked { get; set; }

    /// <summary>Decodes pictures in the order in which they will be wanted.</summary>
    /// <param name="names">Those of the textures that are made of them.</param>
    public static void Begin(IEnumerable<string> names)
    {
        End();
        foreach (var name in names)
            if (!ZyrUiTextures.Has(name) && !HudSprites.Has(name))
                waiting[name] = new(() => Decode(name));
        if (waiting.Count == 0)
            return;
        var round = current = new([.. waiting.Values]);
        for (var i = 0; i < workers; i++)
            _ = ZyrLoads.Run("interface pictures", round.Work);
    }

    /// <summary>The picture's pixels, which are the caller's now; null when it is missing or broken.</summary>
    public static DecodedUiPicture? Take(string name)
    {
        Asked?.Add(name);
        if (!waiting.Remove(name, out var ahead))
            return Decode(name);
        var pixels = ahead.Value;
        current?.Took(pixels);
        return pixels;
    }

    /// <summary>Drops what nobody asked for.</summary>
    /// <returns>The names of those pictures.</returns>
    public static IReadOnlyCollection<string> End()
    {
        if (current is { } round)
            round.Ended = true;
        current = null;
        string[] left = [.. waiting.Keys];
        foreach (var picture in waiting.Values)
            if (picture.IsValueCreated)
                picture.Value?.Release();
        waiting.Clear();
        return left;
    }

    static DecodedUiPicture? Decode(string name) =>
        name.StartsWith(HudSprites.Prefix, StringComparison.Ordinal) ? HudSprites.Decode(name) : ZyrUiTextures.DecodeNamed(name);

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
