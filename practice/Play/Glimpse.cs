namespace ZyrMobile.Practice.Play;

/// <summary>What a part of the screen showed at one moment: red, green, blue, alpha bytes, bottom row first.</summary>
public sealed class Glimpse(int width, int height, byte[] pixels)
{
    /// <summary>Colour steps of 255 that two pixels may differ by and still look alike.</summary>
    const int Alike = 24;

    /// <summary>The share of pixels that look different, 0 to 1; all of them where the size has changed.</summary>
    public float ChangeFrom(Glimpse earlier)
    {
        if (!IsAsLargeAs(earlier))
            return 1;
        var changed = 0;
        for (var at = 0; at < pixels.Length; at += 4)
            if (Difference(pixels, earlier.Pixels, at) > Alike)
                changed++;
        return changed * 4f / pixels.Length;
    }

    /// <summary>The share of a lying gauge that is filled, 0 to 1, seen beside itself full and empty.</summary>
    /// <exception cref="InvalidOperationException">Full and empty look the same.</exception>
    public float FilledBetween(Glimpse empty, Glimpse full)
    {
        if (!IsAsLargeAs(empty) || !IsAsLargeAs(full))
            throw new InvalidOperationException("the gauge has changed its size");
        int filled = 0, told = 0;
        for (var x = 0; x < width; x++)
        {
            int toEmpty = 0, toFull = 0, apart = 0;
            for (var y = 0; y < height; y++)
            {
                var at = (y * width + x) * 4;
                toEmpty += Difference(pixels, empty.Pixels, at);
                toFull += Difference(pixels, full.Pixels, at);
                apart += Difference(empty.Pixels, full.Pixels, at);
            }
            // The gauge's ends and frame don't tell.
            if (apart <= Alike * height / 4)
                continue;
            told++;
            if (toFull < toEmpty)
                filled++;
        }
        return told > width / 2 ? (float)filled / told : throw new InvalidOperationException("it looks the same full and empty");
    }

    byte[] Pixels => pixels;

    bool IsAsLargeAs(Glimpse other) => other.Pixels.Length == pixels.Length && other.Width == width;

    int Width => width;

    static int Difference(byte[] one, byte[] other, int at) =>
        Math.Max(Math.Abs(one[at] - other[at]), Math.Max(Math.Abs(one[at + 1] - other[at + 1]), Math.Abs(one[at + 2] - other[at + 2])));
}
