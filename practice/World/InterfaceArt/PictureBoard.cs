/*
 * Holds an opaque canvas and blends pictures onto it, later ones over earlier ones. The
 * constructor lays the ground, and Picture wraps the very array that Put writes to, so it shows
 * each change at once and needs no closing step.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>A board on which finished pictures are laid out as the interface would show them.</summary>
public sealed class PictureBoard
{
    readonly byte[] rgba;

    public PictureBoard(int width, int height, uint ground)
    {
        rgba = new byte[width * height * 4];
        Picture = new() { Width = width, Height = height, Rgba = rgba };
        for (var i = 0; i < rgba.Length; i += 4)
            (rgba[i], rgba[i + 1], rgba[i + 2], rgba[i + 3]) = ((byte)(ground >> 16), (byte)(ground >> 8), (byte)ground, 255);
    }

    public RgbaImage Picture { get; }

    public void Put(RgbaImage picture, int x, int y) => Put(picture, x, y, picture.Width, picture.Height);

    /// <summary>Stretches the picture over a place.</summary>
    public void Put(RgbaImage picture, int left, int top, int width, int height)
    {
        // Skips what lies beyond the top and left edges: with left = -5, x begins at 5.
        for (var y = Math.Max(0, -top); y < height && top + y < Picture.Height; y++)
            for (var x = Math.Max(0, -left); x < width && left + x < Picture.Width; x++)
            {
                // Takes the nearest pixel, rounded down: 2 pixels stretched over 4 are read as 0,
                // 0, 1, 1.
                int across = x * picture.Width / width, down = y * picture.Height / height;
                var from = picture.Rgba.AsSpan((down * picture.Width + across) * 4, 4);
                var to = rgba.AsSpan(((top + y) * Picture.Width + left + x) * 4, 4);
                // Blends the colours and leaves the board's alpha at 255: 200 at alpha 128 over
                // 100 gives 38300 / 255 = 150.
                for (var i = 0; i < 3; i++)
                    to[i] = (byte)((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
            }
    }
}
