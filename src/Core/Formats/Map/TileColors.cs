using System.Collections.Concurrent;

namespace ZyrMobile.Formats;

/// <summary>
/// The average colour of each terrain texture, as far land shows it. Safe for any thread: two that ask
/// for the same new tile both read it.
/// </summary>
public sealed class TileColors(Func<int, byte[]?> read)
{
    /// <summary>Tiles remembered, unreadable ones included: a broken tile list must not read for ever.</summary>
    public const int Capacity = 4096;

    readonly Func<int, byte[]?> read = read ?? throw new ArgumentNullException(nameof(read));
    readonly ConcurrentDictionary<int, uint> colors = [];
    readonly ConcurrentDictionary<int, bool> failed = [];

    public int Count => colors.Count;

    /// <param name="color">0xAARRGGBB.</param>
    public bool TryGet(int tileId, out uint color)
    {
        if (colors.TryGetValue(tileId, out color))
            return true;
        if (failed.ContainsKey(tileId) || colors.Count + failed.Count >= Capacity)
            return false;
        if (TryRead(tileId) is { } bytes && TryAverage(bytes, out color))
        {
            colors[tileId] = color;
            return true;
        }
        failed[tileId] = true;
        color = 0;
        return false;
    }

    public static bool TryAverage(byte[] bytes, out uint color)
    {
        color = 0;
        RgbaImage picture;
        try
        {
            picture = Ddj.Decode(bytes);
        }
        catch (Exception e) when (e is FormatException or NotSupportedException or ArgumentException or IndexOutOfRangeException)
        {
            return false;
        }
        if (!picture.HasPixels)
            return false;

        long r = 0, g = 0, b = 0, count = (long)picture.Width * picture.Height;
        var pixels = picture.Rgba.AsSpan(0, (int)count * 4);
        for (var i = 0; i < pixels.Length; i += 4)
        {
            r += pixels[i];
            g += pixels[i + 1];
            b += pixels[i + 2];
        }
        color = 0xFF000000 | (uint)(r / count) << 16 | (uint)(g / count) << 8 | (uint)(b / count);
        return true;
    }

    // Whatever keeps a texture from being read, the land stays: it is drawn grey.
    byte[]? TryRead(int tileId)
    {
        try
        {
            return read(tileId);
        }
        catch (Exception)
        {
            return null;
        }
    }
}
