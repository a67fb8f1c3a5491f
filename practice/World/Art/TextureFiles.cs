using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Writes textures as the game's archives hold them.</summary>
public static class TextureFiles
{
    /// <summary>For models and ground: packed blocks with all smaller levels.</summary>
    public static byte[] Packed(RgbaImage image)
    {
        var kind = LeastAlpha(image) == 255 ? DdsFormat.Dxt1 : DdsFormat.Dxt5;
        var header = new DdsHeader(image.Width, image.Height, 1, kind);
        var dds = new byte[DdsHeader.Bytes + header.LevelBytes(0)];
        header.Write(dds);
        DxtEncoder.Encode(kind, image.Rgba, image.Width, image.Height, dds.AsSpan(DdsHeader.Bytes));
        var whole = new byte[D3dxTexture.Bytes(dds)];
        D3dxTexture.Make(dds, whole);
        return Ddj.Wrap(whole);
    }

    /// <summary>For the interface: every pixel as it was drawn, one level.</summary>
    public static byte[] Plain(RgbaImage image)
    {
        var dds = new byte[DdsHeader.Bytes + image.Width * image.Height * 4];
        DdsHeader.Bgra(image.Width, image.Height, 1).Write(dds);
        DdsPixels.SwapRedAndBlue(image.Rgba.AsSpan(0, dds.Length - DdsHeader.Bytes), dds.AsSpan(DdsHeader.Bytes));
        return Ddj.Wrap(dds);
    }

    /// <summary>For the interface, small on disk.</summary>
    public static byte[] AsPng(RgbaImage image) => Ddj.Wrap(Png.Encode(image));

    static int LeastAlpha(RgbaImage image)
    {
        var least = 255;
        for (var i = 3; i < image.Rgba!.Length; i += 4)
            least = Math.Min(least, image.Rgba[i]);
        return least;
    }
}
