using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

public sealed unsafe partial class Window
{
    const int IconSize = 128;

    /// <summary>Systems that take the icon from the program's own file ignore this one.</summary>
    void SetIcon(byte[] png)
    {
        using var whole = SKBitmap.Decode(png);
        using var picture = whole?.Resize(new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul), new SKSamplingOptions(SKCubicResampler.Mitchell));
        if (picture == null)
            return;
        var surface = SDL_CreateSurfaceFrom(IconSize, IconSize, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, picture.GetPixels(), picture.RowBytes);
        SDL_SetWindowIcon(handle, surface);
        SDL_DestroySurface(surface);
    }
}
