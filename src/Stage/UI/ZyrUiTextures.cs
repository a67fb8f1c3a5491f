using System.Runtime.CompilerServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// The pictures of the interface, each read once and kept until the game files change. Main thread only.
/// </summary>
public static class ZyrUiTextures
{
    /// <summary>Screen pixels of a desktop pixel from which on pictures are drawn with hard edges.</summary>
    public const float MinPointMagnification = 1.5f;

    const string Folder = @"interface\", OwnFolder = "ZyrUpdater/";
    // What the names of changed copies end with.
    const string TransposedMark = "#T", TrimmedMark = "#drawn";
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

    // Null for the game's own files.
    static Func<string, byte[]?>? readElsewhere;
    static GpuFilter filter = GpuFilter.Bilinear;

    static ZyrUiTextures() => ClientFiles.Reloaded += static () =>
    {
        // Nothing is destroyed: the screen that has changed the files still shows some.
        textures.Clear();
        sprites.Clear();
        trimmed = 0;
    };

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
        readElsewhere = readMedia == ClientFiles.ReadMedia ? null : readMedia;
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
            textures[mediaPath] = texture = Make(mediaPath, PicturesAhead.Take(mediaPath), filter);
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
        var key = mediaPath + TransposedMark;
        if (!textures.TryGetValue(key, out var texture) || texture is { Gone: true })
            textures[key] = texture = Make(key, Decode(mediaPath, key, 0, isTransposed: true), filter);
        return texture;
    }

    /// <summary>How much of a picture's edges shows nothing.</summary>
    internal static ClearEdges ClearEdgesOf(Texture texture) => clearEdges.TryGetValue(texture, out var clear) ? clear : ClearEdges.None;

    /// <summary>The picture without so much of its edges; null when there are too many such copies.</summary>
    internal static Texture? Trimmed(Texture whole, ClearEdges edges)
    {
        var key = $"{whole.Name}{TrimmedMark}{edges.Bottom},{edges.Top},{edges.Right},{edges.Left}";
        if (textures.TryGetValue(key, out var texture) && texture is not { Gone: true })
            return texture;
        if (texture == null && trimmed == MaxTrimmed)
            return null;
        trimmed += texture == null ? 1 : 0;
        return textures[key] = Make(key, Decode(whole.Name) is { } image ? edges.Inner(image) : null, filter);
    }

    /// <summary>A picture of the caller's own, who destroys it.</summary>
    /// <param name="minSide">Shrinks it as long as both sides stay that long; below 1 not at all.</param>
    public static Texture? Load(string mediaPath, int minSide = 0) =>
        Make(mediaPath, Decode(mediaPath, mediaPath, Math.Min(minSide, MaxMinSide), isTransposed: false), GpuFilter.Bilinear);

    /// <summary>The same, decoded by a worker.</summary>
    public static async Task<Texture?> LoadLater(string mediaPath) =>
        Make(mediaPath, await ZyrLoads.Run("interface picture", () => Decode(mediaPath, mediaPath, 0, isTransposed: false)), GpuFilter.Bilinear);

    /// <summary>Whether the texture of that name was asked for already.</summary>
    internal static bool Has(string name) => textures.TryGetValue(name, out var texture) && texture is not { Gone: true };

    /// <summary>The pixels of a picture, to measure it; null when it is missing or broken.</summary>
    internal static RgbaImage? Decode(string mediaPath, string what = "UI picture")
    {
        try
        {
            if (readElsewhere != null)
                return readElsewhere(mediaPath) is { } file ? Ddj.Decode(file) : null;
            return ClientFiles.DecodeMedia(mediaPath, static (bytes, length) => Ddj.Decode(bytes, length), out var image) ? image : null;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {what} {mediaPath}: {failure.Message}");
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

    /// <summary>The pixels of a shared texture; any thread.</summary>
    internal static DecodedUiPicture? DecodeFile(string mediaPath) => Decode(mediaPath, mediaPath, 0, isTransposed: false);

    static DecodedUiPicture? Decode(string mediaPath, string name, int minSide, bool isTransposed)
    {
        try
        {
            if (readElsewhere == null && ClientFiles.DecodeMedia(mediaPath, Decode, out var pixels))
                return pixels;
            return (readElsewhere?.Invoke(mediaPath) ?? (isTransposed ? null : ReadOwn(mediaPath))) is { } file ? Decode(file, file.Length) : null;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] UI texture {name}: {failure.Message}");
            return null;
        }

        DecodedUiPicture Decode(byte[] file, int length)
        {
            Ddj.ReadSize(file, length, out var width, out var height);
            var factor = RgbaImage.ShrinkFactor(width, height, minSide);
            return isTransposed || factor > 1 ? DecodeChanged(file, length, factor, isTransposed) : DecodeWhole(file, length);
        }
    }

    /// <summary>The pixels of a file as it is; any thread.</summary>
    internal static DecodedUiPicture DecodeWhole(byte[] file, int length)
    {
        Ddj.ReadSize(file, length, out var width, out var height);
        var buffer = ZyrTextureCache.Pixels.Rent(checked(width * height * 4), out var made);
        try
        {
            Ddj.DecodeInto(file, length, buffer, bottomUp: true);
            return new(width, height, buffer, ClearEdges.Measure(buffer, width, height), made ? buffer.Length : 0);
        }
        catch
        {
            ZyrTextureCache.Pixels.Return(buffer);
            throw;
        }
    }

    static DecodedUiPicture DecodeChanged(byte[] file, int length, int factor, bool isTransposed)
    {
        long newBytes = 0;
        byte[]? source = null, target = null;
        try
        {
            var image = Ddj.Decode(file, length, bytes => source = Rent(bytes));
            var (width, height) = isTransposed ? (image.Height, image.Width) : (image.Width / factor, image.Height / factor);
            target = Rent(width * height * 4);
            if (isTransposed)
                RgbaImage.TransposedBottomUpInto(image, target);
            else
                RgbaImage.ShrinkInto(image, target, factor, bottomUp: true);
            return new(width, height, target, ClearEdges.None, newBytes);
        }
        catch
        {
            ZyrTextureCache.Pixels.Return(target);
            throw;
        }
        finally
        {
            ZyrTextureCache.Pixels.Return(source);
        }

        byte[] Rent(int length)
        {
            var buffer = ZyrTextureCache.Pixels.Rent(length, out var made);
            newBytes += made ? length : 0;
            return buffer;
        }
    }

    internal static Texture? Make(string name, DecodedUiPicture? pixels, GpuFilter filter)
    {
        if (pixels == null)
            return null;
        try
        {
            var texture = Texture.From(name, pixels.Width, pixels.Height, pixels.Rgba.AsSpan(0, pixels.Length), filter: filter);
            if (pixels.Clear != ClearEdges.None)
                clearEdges.Add(texture, pixels.Clear);
            Decoded++;
            DecodedBytes += pixels.MadeBytes;
            if (pixels.MadeBytes > BiggestBytes)
                (Biggest, BiggestBytes) = ($"{name} {pixels.Width}x{pixels.Height}", pixels.MadeBytes);
            return texture;
        }
        catch (ArgumentException failure) // larger than the device takes
        {
            Log.Warning($"[ZyrMobile] UI texture {name}: {failure.Message}");
            return null;
        }
        finally
        {
            pixels.Release();
        }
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
