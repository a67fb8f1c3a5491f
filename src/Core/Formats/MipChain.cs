namespace ZyrMobile.Formats;

/// <summary>How the levels of a picture lie back to back, four bytes a pixel, the largest first.</summary>
public static class MipChain
{
    /// <summary>Levels down to 1 × 1.</summary>
    public static int FullLevels(int width, int height)
    {
        if (width < 1 || height < 1)
            throw new ArgumentOutOfRangeException(nameof(width), $"no levels for {width}×{height}");
        return 32 - int.LeadingZeroCount(Math.Max(width, height));
    }

    public static long Bytes(int width, int height, int levels)
    {
        long sum = 0;
        for (var level = 0; level < levels; level++)
            sum += (long)Side(width, level) * Side(height, level) * 4;
        return sum;
    }

    public static int Offset(int width, int height, int level, out int levelWidth, out int levelHeight)
    {
        (levelWidth, levelHeight) = (Side(width, level), Side(height, level));
        return checked((int)Bytes(width, height, level));
    }

    internal static int Side(int side, int level) => Math.Max(1, side >> level);
}
