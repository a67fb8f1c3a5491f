namespace ZyrMobile.Formats;

/// <summary>Where control files place the texts of their controls: a byte for each direction, 0 to 2.</summary>
public static class NifAlign
{
    const int Horizontal = 8, Vertical = 16;
    const uint End = 2, Middle = 1;

    /// <summary>The same flags with the middle in place of numbers that mean nothing.</summary>
    public static uint Known(uint flags) => Known(Known(flags, Horizontal), Vertical);

    static uint Known(uint flags, int shift) => (flags >> shift & 255) > End ? flags & ~(255u << shift) | Middle << shift : flags;
}
