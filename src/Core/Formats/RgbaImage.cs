namespace ZyrMobile.Formats;

/// <summary>A decoded picture: four bytes a pixel (red, green, blue, alpha), rows from the top.</summary>
public sealed partial class RgbaImage
{
    public int Width { get; set; }
    public int Height { get; set; }
    public byte[]? Rgba { get; set; }
}
