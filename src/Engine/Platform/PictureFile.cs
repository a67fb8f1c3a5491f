using SkiaSharp;

namespace ZyrMobile.Engine.Platform;

/// <summary>Keeps drawn pictures as PNG files.</summary>
static class PictureFile
{
    /// <param name="pixels">Red, green, blue, alpha bytes, bottom row first.</param>
    public static void Save(string path, int width, int height, ReadOnlySpan<byte> pixels, SKAlphaType alpha)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, alpha);
        var row = width * 4;
        var target = bitmap.GetPixelSpan();
        for (var y = 0; y < height; y++)
            pixels.Slice(y * row, row).CopyTo(target[((height - 1 - y) * row)..]);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var file = File.Create(path);
        bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}
