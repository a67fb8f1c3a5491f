using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>Plays sheets of pictures over a window. Sheets that glow are stored on black, which is taken for nothing.</summary>
/// <param name="size">The side of a picture in desktop pixels.</param>
/// <param name="isOnBlack">Whether a sheet, named by its path, is stored so.</param>
sealed class AlchemyEffect(UiRect host, float scale, int size, int columns, int rows, Func<string, bool> isOnBlack) : IDisposable
{
    const int MaxSide = 2048;

    readonly Dictionary<string, Texture?> sheets = new(StringComparer.OrdinalIgnoreCase);
    readonly Picture picture = PcLayoutBuilder.Place(host, "Effect", 0, 0, size, size, scale).Owner.Add<Picture>(static made => (made.TakesTouches, made.IsEnabled) = (false, false));

    string? sheet;

    /// <summary>Shows one picture of a sheet over the middle of a control, or none.</summary>
    public void Show(string? sheet, int frame, UiRect? over)
    {
        if (sheet == null || over == null)
        {
            (this.sheet, picture.IsEnabled) = (null, false);
            return;
        }
        if (sheet != this.sheet)
        {
            (this.sheet, picture.Texture) = (sheet, SheetOf(sheet));
            picture.IsEnabled = picture.Texture != null;
            picture.Owner.Index = int.MaxValue;
            var middle = host.ToLocal(over.ToScreen(over.Area.Center));
            picture.Rect.LocalPosition = new(middle + new Vector2(-size / 2f, size / 2f) * scale, 0);
        }
        picture.Part = PcSlotAnimation.Cell(Math.Clamp(frame, 0, columns * rows - 1), columns, rows);
    }

    public void Dispose()
    {
        foreach (var texture in sheets.Values)
            texture?.Destroy();
        sheets.Clear();
    }

    Texture? SheetOf(string path)
    {
        if (!sheets.TryGetValue(path, out var texture))
            sheets[path] = texture = Load(path);
        return texture;
    }

    Texture? Load(string path)
    {
        try
        {
            if (ClientFiles.ReadMedia(path) is not { } file || Ddj.Decode(file) is not { Rgba: { } pixels, Width: <= MaxSide, Height: <= MaxSide } image)
                return null;
            if (isOnBlack(path))
                TakeBlackAway(pixels);
            var (stride, upwards) = (image.Width * 4, new byte[image.Width * image.Height * 4]);
            for (var y = 0; y < image.Height; y++)
                pixels.AsSpan(y * stride, stride).CopyTo(upwards.AsSpan((image.Height - 1 - y) * stride));
            return Texture.From(path, image.Width, image.Height, upwards);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] alchemy effect {path}: {failure.Message}");
            return null;
        }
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
