using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Pictures that are read and decoded on workers and show when they are ready. The last ones that were asked for are kept.
/// Main thread only.
/// </summary>
/// <param name="keep">How many.</param>
/// <param name="decode">Makes a picture by its name, on a worker; the interface's own pictures when not given.</param>
public sealed class LatePictures(int keep, Func<string, RgbaImage?>? decode = null) : IDisposable
{
    readonly Dictionary<string, LinkedListNode<Picture>> pictures = new(StringComparer.OrdinalIgnoreCase);
    readonly LinkedList<Picture> latest = [];

    /// <summary>How many are kept: at least as many as show at a time.</summary>
    public int Keep { get; set; } = keep;

    /// <summary>Changes whenever one is ready.</summary>
    public int Arrived { get; private set; }
    public int Waiting { get; private set; }

    /// <summary>Null until it is there, and for one that is missing.</summary>
    public Texture? Get(string path)
    {
        if (pictures.TryGetValue(path, out var known))
        {
            if (latest.First != known)
            {
                latest.Remove(known);
                latest.AddFirst(known);
            }
            return known.Value.Texture;
        }
        var picture = new Picture(path);
        pictures[path] = latest.AddFirst(picture);
        while (latest.Count > Keep)
            Forget(latest.Last!);
        _ = Read(picture);
        return null;
    }

    public void Clear()
    {
        while (latest.Last is { } last)
            Forget(last);
    }

    public void Dispose() => Clear();

    async Task Read(Picture picture)
    {
        Waiting++;
        var made = await ZyrLoads.Run("interface picture", () => picture.Forgotten ? null
            : decode == null ? ZyrUiTextures.DecodeFile(picture.Path)
            : decode(picture.Path) is { Width: > 0, Height: > 0 } image ? DecodedUiPicture.Of(image) : null);
        Waiting--;
        if (picture.Forgotten)
            made?.Release();
        else if (ZyrUiTextures.Make(picture.Path, made, GpuFilter.Bilinear) is { } texture)
        {
            picture.Texture = texture;
            Arrived++;
        }
    }

    void Forget(LinkedListNode<Picture> node)
    {
        latest.Remove(node);
        pictures.Remove(node.Value.Path);
        node.Value.Forgotten = true;
        node.Value.Texture?.Destroy();
    }

    sealed class Picture(string path)
    {
        public string Path => path;
        public Texture? Texture { get; set; }
        public volatile bool Forgotten;
    }
}
