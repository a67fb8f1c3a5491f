namespace ZyrMobile.Practice.Play;

/// <summary>
/// What a part of the screen showed: red, green, blue, alpha bytes, bottom row first. One that was kept up for a while knows
/// between which colours each pixel went to and fro, so that what blinks by itself is no change.
/// </summary>
public sealed class Glimpse(int width, int height, byte[] pixels)
{
    /// <summary>Colour steps of 255 that two pixels may differ by and still look alike.</summary>
    const int Alike = 24;

    /// <summary>Of a gauge at least this share looks different full and empty; less is only the number on it.</summary>
    const float LeastTold = 0.3f;

    readonly byte[] least = pixels, most = (byte[])pixels.Clone();

    /// <summary>Goes on looking: this picture belongs to it, too.</summary>
    public void Add(Glimpse later)
    {
        if (!IsAsLargeAs(later))
            throw new InvalidOperationException("it changes its size by itself");
        for (var at = 0; at < least.Length; at++)
            (least[at], most[at]) = (Math.Min(least[at], later.least[at]), Math.Max(most[at], later.most[at]));
    }

    /// <summary>The share of pixels that look different, 0 to 1; all of them where the size has changed.</summary>
    public float ChangeFrom(Glimpse earlier)
    {
        if (!IsAsLargeAs(earlier))
            return 1;
        var changed = 0;
        for (var at = 0; at < least.Length; at += 4)
            if (Difference(this, earlier, at) > Alike)
                changed++;
        return changed * 4f / least.Length;
    }

    /// <summary>How full a gauge of any form is, 0 to 1, seen beside itself full and empty.</summary>
    /// <exception cref="InvalidOperationException">Full and empty look the same.</exception>
    public float ShareBetween(Glimpse empty, Glimpse full)
    {
        if (!IsAsLargeAs(empty) || !IsAsLargeAs(full))
            throw new InvalidOperationException("it has changed its size");
        int filled = 0, free = 0;
        for (var at = 0; at < least.Length; at += 4)
        {
            // Its frame looks the same at all times, and a number on it like neither.
            if (Difference(empty, full, at) <= Alike)
                continue;
            var (toEmpty, toFull) = (Difference(this, empty, at), Difference(this, full, at));
            if (toFull <= Alike && toFull < toEmpty)
                filled++;
            else if (toEmpty <= Alike && toEmpty < toFull)
                free++;
        }
        return (filled + free) * 4 > least.Length * LeastTold ? (float)filled / (filled + free) : throw new InvalidOperationException("it looks the same full and empty");
    }

    int Width => width;
    int Height => height;

    bool IsAsLargeAs(Glimpse other) => other.Width == width && other.Height == height;

    static int Difference(Glimpse one, Glimpse other, int at) => Math.Max(Apart(one, other, at), Math.Max(Apart(one, other, at + 1), Apart(one, other, at + 2)));

    static int Apart(Glimpse one, Glimpse other, int at) => Math.Max(0, Math.Max(one.least[at] - other.most[at], other.least[at] - one.most[at]));
}
