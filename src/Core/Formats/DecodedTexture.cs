namespace ZyrMobile.Formats;

/// <summary>A texture ready for upload: a <see cref="DxtImage"/> or a <see cref="DecodedRgba"/>.</summary>
public abstract class DecodedTexture
{
    public int MipCount { get; set; }
    /// <summary>The alpha is a mask: pixels are there or not.</summary>
    public bool IsCutout { get; set; }
}

/// <summary>A picture that goes to the graphics card as it is, in blocks of 4 × 4 pixels.</summary>
public sealed class DxtImage : DecodedTexture
{
    public int Width { get; set; }
    public int Height { get; set; }
    /// <summary>1, 3 or 5; 3 becomes 5 by <see cref="Dds.Dxt3ToDxt5(DxtImage)"/>.</summary>
    public int Kind { get; set; }
    public byte[]? Data { get; set; }
    public int DataOffset { get; set; }
    /// <summary>Blocks of all levels, back to back.</summary>
    public int DataLength { get; set; }
}

/// <summary>Plain pixels of all levels, the largest first; see <see cref="MipChain"/>.</summary>
public sealed class DecodedRgba : DecodedTexture
{
    public RgbaImage Image { get; set; } = new();
}
