using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>An image code as received: a JPEG file, a decoded bitmap, or neither when it could not be read.</summary>
public sealed class ImageCodeChallenge(byte[] raw, string format)
{
    public byte[] Raw { get; } = raw;

    /// <summary>"jpeg", "zlib-1bit", or "unknown" and the reason.</summary>
    public string Format { get; } = format;
    public byte[]? Jpeg { get; init; }
    public RgbaImage? Bitmap { get; init; }
}
