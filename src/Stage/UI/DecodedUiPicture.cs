using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.UI;

/// <summary>A decoded picture of the interface, on its way to a texture. Any thread makes it.</summary>
/// <param name="Rgba">Rows from the bottom; borrowed, and given back with <see cref="Release"/>.</param>
/// <param name="MadeBytes">Bytes of the buffers that had to be made for it.</param>
sealed record DecodedUiPicture(int Width, int Height, byte[] Rgba, ClearEdges Clear, long MadeBytes)
{
    public int Length => Width * Height * 4;

    public static DecodedUiPicture Of(RgbaImage image)
    {
        var pixels = ZyrTextureCache.Pixels.Rent(image.Width * image.Height * 4, out var made);
        RgbaImage.ShrinkInto(image, pixels, 1, bottomUp: true);
        return new(image.Width, image.Height, pixels, ClearEdges.None, made ? pixels.Length : 0);
    }

    public void Release() => ZyrTextureCache.Pixels.Return(Rgba);
}
