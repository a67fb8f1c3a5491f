using System.Runtime.CompilerServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// The pictures of the interface, each read once and kept for the whole run. Main thread only.
/// </summary>
public static class ZyrUiTextures
{
    /// <summary>Screen pixels of a desktop pixel from which on pictures are drawn with hard edges.</summary>
    public const float MinPointMagnification = 1.5f;

    const string Folder = @"interface\", OwnFolder = "ZyrUpdater/";
    const int MaxMinSide = 4096, MaxTrimmed = 256;

    static readonly Dictionary<string, Texture?> textures = new(StringComparer.OrdinalIgnoreCase); // null: missing or broken
    static readonly Dictionary<(Texture, Margins), Sprite> sprites = [];
    static readonly ConditionalWeakTable<Texture, ClearEdges> clearEdges = [];
    static int trimmed;

    // The game must show itself before it has its files: these pictures come with the program, too.
    static readonly HashSet<string> carried = new(
    [
        .. from state in (string[])["", "_focus", "_press", "_disable"] select If("ifcommon", $"com_button{state}.ddj"),
        .. from part in (string[])["left_up", "right_up", "left_down", "right_down", "mid_up", "mid_down", "left_side", "right_side"]
           select If("frame", $"frameg_wnd_{part}.ddj"),
        If("loading", "loading_form.ddj"), If("loading", "gauge_loading.ddj"), If("loading", "loading_default.ddj"),
    ], StringComparer.OrdinalIgnoreCase);

    static Func<string, byte[]?> read = ClientFiles.ReadMedia;
    static GpuFilter filter = GpuFilter.Bilinear;

    static ZyrUiTextures() => ClientFiles.Reloaded += ForgetMissing;

    /// <summary>Pictures decoded so far.</summary>
    public static int Decoded { get; private set; }

    /// <summary>Bytes of the buffers that had to be made for them.</summary>
    public static long DecodedBytes { get; private set; }

    /// <summary>The picture that needed the largest new buffer since the last reset, with its size.</summary>
    public static string? Biggest { get; private set; }
    public static long BiggestBytes { get; private set; }

    public static void ResetBiggest() => (Biggest, BiggestBytes) = (null, 0);

    /// <summary>Takes pictures from elsewhere than the game's own files.</summary>
    /// <param name="readMedia">Gives the bytes of a file of the Media archive, or null.</param>
    public static void ReadFrom(Func<string, byte[]?> readMedia)
    {
        read = readMedia;
        ForgetMissing();
    }

    /// <summary>The path of a picture in one of the interface's folders.</summary>
    public static string If(string folder, string file) => $@"{Folder}{folder}\{file}";

    /// <summary>The picture of that path, or null; it belongs to everyone.</summary>
    public static Texture? Get(string? mediaPath)
    {
        if (string.IsNullOrEmpty(mediaPath))
            return null;
        if (!textures.TryGetValue(mediaPath, out var texture) || texture is { Gone: true })
            textures[mediaPath] = texture = Load(mediaPath, mediaPath, 0, filter, isTransposed: false);
        return texture;
    }

    /// <param name="border">Pixels at the sides that keep their size when it is drawn sliced.</param>
    public static Sprite? Sprite(string? mediaPath, Margins border = default)
    {
        if (Get(mediaPath) is not { } texture)
            return null;
        if (!sprites.TryGetValue((texture, border), out var sprite))
            sprites[(texture, border)] = sprite = new(texture, border);
        return sprite;
    }

    /// <summary>The picture with its rows as columns, to make a missing top edge out of a side.</summary>
    public static Texture? Transposed(string? mediaPath)
    {
        if (string.IsNullOrEmpty(mediaPath))
            return null;
        var key = mediaPath + "#T";
        if (!textures.TryGetValue(key, out var texture) || texture is { Gone: true })
            textures[key] = texture = Load(mediaPath, key, 0, filter, isTransposed: true);
        return texture;
    }

    /// <summary>How much of a picture's edges shows nothing.</summary>
    internal static ClearEdges ClearEdgesOf(Texture texture) => clearEdges.TryGetValue(texture, out var clear) ? clear : ClearEdges.None;

    /// <summary>The picture without so much of its edges; null when there are too many such copies.</summary>
    internal static Texture? Trimmed(Texture whole, ClearEdges edges)
    {
        var key = $"{whole.Name}#drawn{edges.Bottom},{edges.Top},{edges.Right},{edges.Left}";
        if (textures.TryGetValue(key, out var texture) && texture is not { Gone: true })
            return texture;
        if (texture == null && trimmed == MaxTrimmed)
            return null;
        trimmed += texture == null ? 1 : 0;
        return textures[key] = Decode(whole.Name) is { } image && (image.Width, image.Height) == (whole.Width, whole.Height)
            ? Texture.From(key, image.Width - edges.Left - edges.Right, image.Height - edges.Top - edges.Bottom, edges.Inner(image), filter: filter)
            : null;
    }

    /// <summary>A picture of the caller's own, who destroys it.</summary>
    /// <param name="minSide">Shrinks it as long as both sides stay that long; below 1 not at all.</param>
    public static Texture? Load(string mediaPath, int minSide = 0) =>
        Load(mediaPath, mediaPath, Math.Min(minSide, MaxMinSide), GpuFilter.Bilinear, isTransposed: false);

    /// <summary>The pixels of a picture, to measure it; null when it is missing or broken.</summary>
    internal static RgbaImage? Decode(string mediaPath)
    {
        try
        {
            return read(mediaPath) is { } file ? Ddj.Decode(file) : null;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] UI picture {mediaPath}: {failure.Message}");
            return null;
        }
    }

    /// <summary>Draws all pictures with hard or soft edges, by how much they are enlarged.</summary>
    public static void UseMagnification(float screenPixelsPerPcPixel)
    {
        var wanted = screenPixelsPerPcPixel >= MinPointMagnification ? GpuFilter.Point : GpuFilter.Bilinear;
        if (wanted == filter)
            return;
        filter = wanted;
        foreach (var texture in textures.Values)
            if (texture.Lives())
                texture.Filter = filter;
    }

    static Texture? Load(string mediaPath, string name, int minSide, GpuFilter filter, bool isTransposed)
    {
        try
        {
            if ((read(mediaPath) ?? (isTransposed ? null : ReadOwn(mediaPath))) is not { } file)
                return null;
            Ddj.ReadSize(file, file.Length, out var width, out var height);
            var factor = RgbaImage.ShrinkFactor(width, height, minSide);
            if (isTransposed || factor > 1)
                return LoadChanged(file, name, factor, filter, isTransposed);
            var buffer = ZyrTextureCache.Pixels.Rent(checked(width * height * 4), out var made);
            try
            {
                Ddj.DecodeInto(file, file.Length, buffer, bottomUp: true);
                var texture = Make(name, width, height, buffer, filter, made ? buffer.Length : 0);
                if (ClearEdges.Measure(buffer, width, height) is var clear && clear != ClearEdges.None)
                    clearEdges.Add(texture, clear);
                return texture;
            }
            finally
            {
                ZyrTextureCache.Pixels.Return(buffer);
            }
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] UI texture {name}: {failure.Message}");
            return null;
        }
    }

    static Texture LoadChanged(byte[] file, string name, int factor, GpuFilter filter, bool isTransposed)
    {
        long newBytes = 0;
        byte[]? source = null, target = null;
        try
        {
            var image = Ddj.Decode(file, file.Length, length => source = Rent(length));
            var (width, height) = isTransposed ? (image.Height, image.Width) : (image.Width / factor, image.Height / factor);
            target = Rent(width * height * 4);
            if (isTransposed)
                RgbaImage.TransposedBottomUpInto(image, target);
            else
                RgbaImage.ShrinkInto(image, target, factor, bottomUp: true);
            return Make(name, width, height, target, filter, newBytes);
        }
        finally
        {
            ZyrTextureCache.Pixels.Return(source);
            ZyrTextureCache.Pixels.Return(target);
        }

        byte[] Rent(int length)
        {
            var buffer = ZyrTextureCache.Pixels.Rent(length, out var made);
            newBytes += made ? length : 0;
            return buffer;
        }
    }

    static Texture Make(string name, int width, int height, byte[] rgba, GpuFilter filter, long newBytes)
    {
        var texture = Texture.From(name, width, height, rgba.AsSpan(0, width * height * 4), filter: filter);
        Decoded++;
        DecodedBytes += newBytes;
        if (newBytes > BiggestBytes)
            (Biggest, BiggestBytes) = ($"{name} {width}x{height}", newBytes);
        return texture;
    }

    static void ForgetMissing()
    {
        foreach (var (path, texture) in textures)
            if (texture == null)
                textures.Remove(path);
    }

    static byte[]? ReadOwn(string mediaPath)
    {
        if (!carried.Contains(mediaPath))
            return null;
        var name = OwnFolder + mediaPath[(mediaPath.LastIndexOf('\\') + 1)..];
        return Resources.Find(name) == null ? null : Resources.Read(name);
    }
}
