using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>A picture for the mouse pointer.</summary>
public sealed unsafe class MouseCursor : IDisposable
{
    /// <summary>Displays with small pixels get the same picture at twice its size.</summary>
    const int Fine = 2;

    // Named by the order within a number, which little-endian memory turns round.
    const SDL_PixelFormat BytesRgba = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888;

    /// <param name="rgba">Rows from the top, four bytes a pixel.</param>
    /// <param name="spotX">The pixel that points, from the top left.</param>
    /// <exception cref="ArgumentException">The system takes no such cursor.</exception>
    public MouseCursor(ReadOnlySpan<byte> rgba, int width, int height, int spotX, int spotY)
    {
        if (width <= 0 || height <= 0 || rgba.Length < width * height * 4)
            throw new ArgumentException($"A cursor of {width} x {height} pixels needs {width * height * 4} bytes, not {rgba.Length}");
        var fine = Enlarged(rgba, width, height);
        fixed (byte* plain = rgba, large = fine)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, BytesRgba, (nint)plain, width * 4);
            var second = SDL_CreateSurfaceFrom(width * Fine, height * Fine, BytesRgba, (nint)large, width * Fine * 4);
            SDL_AddSurfaceAlternateImage(surface, second);
            Handle = SDL_CreateColorCursor(surface, Math.Clamp(spotX, 0, width - 1), Math.Clamp(spotY, 0, height - 1));
            SDL_DestroySurface(second);
            SDL_DestroySurface(surface);
        }
        if (Handle == null)
            throw new ArgumentException($"No cursor of {width} x {height} pixels: {SDL_GetError()}");
    }

    internal SDL_Cursor* Handle { get; private set; }

    public void Dispose()
    {
        if (Handle != null)
            SDL_DestroyCursor(Handle);
        Handle = null;
    }

    static byte[] Enlarged(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var large = new byte[rgba.Length * Fine * Fine];
        for (var y = 0; y < height * Fine; y++)
            for (var x = 0; x < width * Fine; x++)
                rgba.Slice((y / Fine * width + x / Fine) * 4, 4).CopyTo(large.AsSpan((y * width * Fine + x) * 4));
        return large;
    }
}
