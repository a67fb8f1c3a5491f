namespace ZyrMobile.Formats;

/// <summary>A decoded picture: four bytes a pixel (red, green, blue, alpha), rows from the top.</summary>
public sealed partial class RgbaImage
{
    const int MaxShrink = 4096;

    public int Width { get; set; }
    public int Height { get; set; }
    public byte[]? Rgba { get; set; }

    internal bool HasPixels => Width > 0 && Height > 0 && Rgba is { } pixels && pixels.LongLength >= (long)Width * Height * 4;

    internal static RgbaImage Make(int width, int height, Func<int, byte[]>? allocate)
    {
        if ((long)width * height * 4 > Array.MaxLength)
            throw new FormatException($"picture {width}×{height} is too big to decode");
        var bytes = width * height * 4;
        var pixels = allocate?.Invoke(bytes) ?? GC.AllocateUninitializedArray<byte>(bytes);
        return pixels.Length >= bytes
            ? new() { Width = width, Height = height, Rgba = pixels }
            : throw new ArgumentException($"{pixels.Length} bytes for a picture of {bytes}", nameof(allocate));
    }

    /// <summary>The greatest power of two by which a picture can shrink with both sides staying that long.</summary>
    public static int ShrinkFactor(int width, int height, int minSide)
    {
        var factor = 1;
        if (width < 1 || height < 1 || minSide < 1)
            return factor;
        while (factor < MaxShrink && Math.Min(width, height) / (factor * 2) >= minSide)
            factor *= 2;
        return factor;
    }

    /// <summary>The shrunk picture, or this one when it can't shrink.</summary>
    public RgbaImage ShrunkTo(int minSide)
    {
        var factor = ShrinkFactor(Width, Height, minSide);
        if (factor == 1)
            return this;
        var small = Make(Width / factor, Height / factor, null);
        ShrinkInto(this, small.Rgba, factor, false);
        return small;
    }

    /// <summary>
    /// Writes the picture shrunk by a power of two. Each pixel is the mean of the four in the middle of its block, which
    /// is as good as the whole block for icons and maps and reads far less.
    /// </summary>
    public static void ShrinkInto(RgbaImage image, Span<byte> target, int factor, bool bottomUp)
    {
        var source = image.Pixels();
        if (factor < 1 || (factor & factor - 1) != 0)
            throw new ArgumentOutOfRangeException(nameof(factor), $"{factor} is no power of two");
        if (factor == 1)
        {
            image.CopyInto(target, bottomUp);
            return;
        }
        int width = image.Width / factor, height = image.Height / factor, middle = factor / 2 - 1;
        CheckTarget(target.Length, width, height);
        for (var y = 0; y < height; y++)
        {
            var upper = source.Slice((y * factor + middle) * image.Width * 4, image.Width * 4);
            var lower = source.Slice((y * factor + middle + 1) * image.Width * 4, image.Width * 4);
            var row = target.Slice((bottomUp ? height - 1 - y : y) * width * 4, width * 4);
            for (int i = 0, at = middle * 4; i < row.Length; i += 4, at += factor * 4)
                for (var c = 0; c < 4; c++)
                    row[i + c] = (byte)((upper[at + c] + upper[at + 4 + c] + lower[at + c] + lower[at + 4 + c] + 2) / 4);
        }
    }

    /// <summary>Writes rows as columns, the last row first.</summary>
    public static void TransposedBottomUpInto(RgbaImage image, Span<byte> target)
    {
        var source = image.Pixels();
        int width = image.Height, height = image.Width;
        CheckTarget(target.Length, width, height);
        for (var y = 0; y < height; y++)
        {
            var row = target.Slice((height - 1 - y) * width * 4, width * 4);
            for (var x = 0; x < width; x++)
                source.Slice((x * image.Width + y) * 4, 4).CopyTo(row[(x * 4)..]);
        }
    }

    internal void CopyInto(Span<byte> target, bool bottomUp)
    {
        var source = Pixels();
        CheckTarget(target.Length, Width, Height);
        if (!bottomUp)
            source.CopyTo(target);
        else
            for (int y = 0, stride = Width * 4; y < Height; y++)
                source.Slice(y * stride, stride).CopyTo(target[((Height - 1 - y) * stride)..]);
    }

    /// <summary>Puts the last row first.</summary>
    internal static void TurnOver(Span<byte> rgba, (int Width, int Height) size)
    {
        var stride = size.Width * 4;
        var kept = new byte[stride];
        for (int upper = 0, lower = (size.Height - 1) * stride; upper < lower; upper += stride, lower -= stride)
        {
            rgba.Slice(upper, stride).CopyTo(kept);
            rgba.Slice(lower, stride).CopyTo(rgba[upper..]);
            kept.CopyTo(rgba[lower..]);
        }
    }

    internal static void CheckTarget(int length, int width, int height)
    {
        var needed = (long)width * height * 4;
        if (length < needed)
            throw new ArgumentException($"destination is {length} bytes, needs {needed}");
    }

    ReadOnlySpan<byte> Pixels() => Rgba is { } pixels
        ? pixels.AsSpan(0, checked(Width * Height * 4))
        : throw new InvalidOperationException("RgbaImage without its pixels");
}
