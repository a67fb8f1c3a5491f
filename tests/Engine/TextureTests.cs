using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using static ZyrMobile.Tests.Engine.DrawnPicture;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class TextureTests : IDisposable
{
    readonly DrawnPicture picture = new();

    public void Dispose() => picture.Dispose();

    [Theory]
    // One pixel of each format, then a block of one colour: 5, 6 and 5 bits of red, green and blue.
    [InlineData(GpuPixels.Rgba8, new byte[] { 10, 20, 30, 255 }, 10, 20, 30)]
    [InlineData(GpuPixels.Alpha8, new byte[] { 128 }, 128, 128, 128)]
    [InlineData(GpuPixels.Rg8, new byte[] { 10, 20 }, 10, 20, 0)]
    [InlineData(GpuPixels.SignedRg8, new byte[] { 127, 64 }, 255, 129, 0)]
    [InlineData(GpuPixels.Dxt1, new byte[] { 0, 0xF8, 0, 0, 0, 0, 0, 0 }, 255, 0, 0)]
    [InlineData(GpuPixels.Dxt5, new byte[] { 255, 255, 0, 0, 0, 0, 0, 0, 0xE0, 0x07, 0, 0, 0, 0, 0, 0 }, 0, 255, 0)]
    public void FormatsAreReadAsTheyAreMeant(GpuPixels pixels, byte[] data, int r, int g, int b)
    {
        var side = pixels is GpuPixels.Dxt1 or GpuPixels.Dxt5 ? 4 : 1;
        var material = new Material("Unlit");
        material.Set("_BaseMap", Texture.From("one", side, side, data, pixels));
        material.Set("_SrcBlend", 5);
        Show(Square(), material);
        Near((r, g, b), picture.Pixel());
    }

    [Fact]
    public void LevelsWrapsAndPatchesFollowTheCaller()
    {
        var texture = new Texture("levels", 8, 8, levels: 0, filter: GpuFilter.Trilinear);
        Assert.Equal(4, texture.Levels);
        for (var level = 0; level < 4; level++)
        {
            var pixels = new byte[(8 >> level) * (8 >> level) * 4];
            pixels.AsSpan().Fill((byte)(50 * (level + 1)));
            texture.Upload(level, pixels);
        }
        var material = new Material("Unlit");
        material.Set("_BaseMap", texture);
        var mesh = Square();
        Show(mesh, material);
        // Eight texels on four pixels: the second level.
        Near((100, 100, 100), picture.Pixel(1, 1));

        var four = Texture.From("four", 2, 1, [255, 0, 0, 255, 0, 0, 255, 255], filter: GpuFilter.Point);
        material.Set("_BaseMap", four);
        mesh.SetUvs(0, [1, 0, 1, 0, 2, 0, 2, 0]);
        Near((0, 0, 255), picture.Pixel(0));
        four.SetWrap(GpuWrap.Repeat, GpuWrap.Repeat);
        Near((255, 0, 0), picture.Pixel(0));
        four.Patch(0, 0, 1, 1, [9, 9, 9, 9, 0, 255, 0, 255], rowLength: 1);
        Near((9, 9, 9), picture.Pixel(0));

        Assert.Throws<ArgumentOutOfRangeException>(() => four.Patch(1, 0, 2, 1, new byte[8]));
        Assert.Throws<ArgumentException>(() => four.Upload(0, new byte[7]));
        Assert.Throws<ArgumentException>(() => new Texture("none", 0, 4));
        // A destroyed texture counts as missing.
        four.Destroy();
        Near((255, 255, 255), picture.Pixel(0));
    }
}
