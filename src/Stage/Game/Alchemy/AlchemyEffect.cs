using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>Plays sheets of pictures over a window. Workers read them while the player still looks for his items.</summary>
sealed class AlchemyEffect : IDisposable
{
    const int MaxSide = 2048;

    readonly Dictionary<string, Texture> sheets = [];
    readonly UiRect host;
    readonly Picture picture;
    readonly float scale;
    readonly int size, columns, rows;
    string? sheet;
    bool disposed;

    /// <param name="size">The side of a picture in desktop pixels.</param>
    /// <param name="sheets">Their paths, and which are light on black.</param>
    public AlchemyEffect(UiRect host, float scale, int size, int columns, int rows, params ReadOnlySpan<(string Path, bool IsOnBlack)> sheets)
    {
        (this.host, this.scale, this.size, this.columns, this.rows) = (host, scale, size, columns, rows);
        picture = PcLayoutBuilder.Place(host, "Effect", 0, 0, size, size, scale).Owner.Add<Picture>(static made => (made.TakesTouches, made.IsEnabled) = (false, false));
        foreach (var (path, isOnBlack) in sheets)
            _ = Load(path, isOnBlack);
    }

    /// <summary>Shows one picture of a sheet over the middle of a control, or none.</summary>
    public void Show(string? sheet, int frame, UiRect? over)
    {
        if (sheet == null || over == null || !sheets.TryGetValue(sheet, out var texture))
        {
            (this.sheet, picture.IsEnabled) = (null, false);
            return;
        }
        if (sheet != this.sheet)
        {
            (this.sheet, picture.Texture, picture.IsEnabled) = (sheet, texture, true);
            picture.Owner.Index = int.MaxValue;
            var middle = host.ToLocal(over.ToScreen(over.Area.Center));
            picture.Rect.LocalPosition = new(middle + new Vector2(-size / 2f, size / 2f) * scale, 0);
        }
        picture.Part = PcSlotAnimation.Cell(Math.Clamp(frame, 0, columns * rows - 1), columns, rows);
    }

    public void Dispose()
    {
        disposed = true;
        foreach (var texture in sheets.Values)
            texture.Destroy();
        sheets.Clear();
    }

    async Task Load(string path, bool isOnBlack)
    {
        try
        {
            var (width, height, pixels) = await ZyrLoads.Run("alchemy effect", () => Decode(path, isOnBlack));
            if (pixels != null && !disposed)
                sheets[path] = Texture.From(path, width, height, pixels);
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
