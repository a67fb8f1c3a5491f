using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>Sheets of pictures that play over a window. Workers read them while the player still looks for his items.</summary>
sealed class EffectSheets : IDisposable
{
    const int MaxSide = 2048;

    readonly Dictionary<string, Texture> textures = [];
    bool disposed;

    /// <param name="sheets">Their paths, and which are light on black.</param>
    public EffectSheets(params ReadOnlySpan<(string Path, bool IsOnBlack)> sheets)
    {
        foreach (var (path, isOnBlack) in sheets)
            _ = Load(path, isOnBlack);
    }

    /// <summary>Null for one that is missing or not read yet.</summary>
    public Texture? Get(string path) => textures.GetValueOrDefault(path);

    public void Dispose()
    {
        disposed = true;
        foreach (var texture in textures.Values)
            texture.Destroy();
        textures.Clear();
    }

    async Task Load(string path, bool isOnBlack)
    {
        try
        {
            var (width, height, pixels) = await ZyrLoads.Run("effect sheet", () => Decode(path, isOnBlack));
            if (pixels != null && !disposed)
                textures[path] = Texture.From(path, width, height, pixels);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] alchemy effect {path}: {failure.Message}");
        }
    }

    static (int Width, int Height, byte[]? Pixels) Decode(string path, bool isOnBlack)
    {
        if (ClientFiles.ReadMedia(path) is not { } file)
            return default;
        Ddj.ReadSize(file, file.Length, out var width, out var height);
        if (width > MaxSide || height > MaxSide)
            return default;
        var pixels = new byte[width * height * 4];
        Ddj.DecodeInto(file, file.Length, pixels, bottomUp: true);
        if (isOnBlack)
            TakeBlackAway(pixels);
        return (width, height, pixels);
    }

    /// <summary>The brightest colour becomes the opacity, and the colours as bright as can be.</summary>
    internal static void TakeBlackAway(Span<byte> rgba)
    {
        for (var at = 0; at + 3 < rgba.Length; at += 4)
        {
            var pixel = rgba.Slice(at, 4);
            int red = pixel[0] * pixel[3] / 255, green = pixel[1] * pixel[3] / 255, blue = pixel[2] * pixel[3] / 255;
            var alpha = Math.Max(red, Math.Max(green, blue));
            if (alpha == 0)
            {
                pixel.Clear();
                continue;
            }
            (pixel[0], pixel[1], pixel[2], pixel[3]) = ((byte)(red * 255 / alpha), (byte)(green * 255 / alpha), (byte)(blue * 255 / alpha), (byte)alpha);
        }
    }
}
