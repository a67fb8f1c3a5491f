using System.Collections.Concurrent;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class TextureTests
{
    [Fact]
    public void PicturesAreReadOnceAndMissingOnesAgainWithNewFiles()
    {
        var files = new Dictionary<string, byte[]> { ["a.ddj"] = KitStage.Picture(8, 4), ["broken.ddj"] = [1, 2, 3] };
        using var stage = new KitStage();
        var reads = 0;
        byte[]? Read(string path) => ++reads > 0 ? files.GetValueOrDefault(path.ToLowerInvariant()) : null;
        ZyrUiTextures.ReadFrom(Read);

        var texture = ZyrUiTextures.Get("a.ddj");
        Assert.Same(texture, ZyrUiTextures.Get("A.DDJ"));
        Assert.Equal((8, 4), (texture!.Width, texture.Height));
        Assert.Equal((4, 8), (ZyrUiTextures.Transposed("a.ddj")!.Width, ZyrUiTextures.Transposed("a.ddj")!.Height));
        Assert.Same(ZyrUiTextures.Sprite("a.ddj"), ZyrUiTextures.Sprite("a.ddj"));
        Assert.NotSame(ZyrUiTextures.Sprite("a.ddj"), ZyrUiTextures.Sprite("a.ddj", new Margins(1)));
        reads = 0;
        Assert.Null(ZyrUiTextures.Get("b.ddj"));
        Assert.Null(ZyrUiTextures.Get("b.ddj") ?? ZyrUiTextures.Get("broken.ddj") ?? ZyrUiTextures.Get("broken.ddj"));
        Assert.Equal(2, reads);

        files["b.ddj"] = KitStage.Picture(512, 256);
        ZyrUiTextures.ReadFrom(Read);
        Assert.Equal(512, ZyrUiTextures.Get("b.ddj")!.Width);
        var small = ZyrUiTextures.Load("b.ddj", 64);
        Assert.Equal((128, 64), (small!.Width, small.Height));
        small.Destroy();

        ZyrUiTextures.UseMagnification(2);
        Assert.Equal(GpuFilter.Point, texture.Filter);
        ZyrUiTextures.UseMagnification(1.49f);
        Assert.Equal(GpuFilter.Bilinear, texture.Filter);
    }

    [Fact]
    public void PicturesAheadAreReadOnce()
    {
        using var stage = new KitStage();
        var reads = new ConcurrentDictionary<string, int>();
        ZyrUiTextures.ReadFrom(path =>
        {
            reads.AddOrUpdate(path, 1, static (_, count) => count + 1);
            return path == "missing.ddj" ? null : KitStage.Picture(path[0] - 'a' + 5, 4);
        });
        PicturesAhead.Begin(["a.ddj", "b.ddj", "missing.ddj"]);
        Assert.True(SpinWait.SpinUntil(() => reads.Count == 3, TimeSpan.FromSeconds(20)));
        Assert.Equal([7, null, 5], new[] { "c.ddj", "missing.ddj", "a.ddj" }.Select(static name => ZyrUiTextures.Get(name)?.Width));
        Assert.Equal(["a.ddj", "b.ddj", "c.ddj", "missing.ddj"], reads.Keys.Order());
        Assert.All(reads.Values, static count => Assert.Equal(1, count));
    }

    [Fact]
    public void FramesMakeMissingEdgesAndRepeatTheirPieces()
    {
        var pictures = new Dictionary<string, byte[]>
        {
            ["f_left_up.ddj"] = KitStage.Picture(10, 10), ["f_left_side.ddj"] = KitStage.Picture(4, 30), ["t.ddj"] = KitStage.Picture(64, 64),
        };
        using var stage = new KitStage(pictures: pictures);
        var frame = stage.Place("frame", 0, 0, 110, 100);
        PcLayoutBuilder.Frame8(frame, "f_", 1);
        var top = frame.Owner.Find("f_left_side.ddj#T")!.Get<Picture>()!;
        Assert.Equal((new Area(0, 0, 100 / 30f, 1), 4f), (top.Part, top.Rect.Size.Y));
        var side = frame.Owner.Find("f_left_side.ddj")!.Get<Picture>()!;
        Assert.Equal(new(0, 1 - 3, 1, 3), side.Part);
        frame.Size = new(110, 160);
        stage.Frames();
        Assert.Equal(new(0, 1 - 5, 1, 5), side.Part);

        var tiled = stage.Place("tiled", 0, 0, 128, 32);
        PcLayoutBuilder.Tile(tiled, "t.ddj", 0.5f);
        Assert.Equal(new(0, 0, 4, 1), tiled.Owner.Get<Picture>()!.Part);
    }

    [Fact]
    public void NeighbouringPicturesMeetWithoutSeams()
    {
        // On this screen a pixel of a picture covers two and a half.
        (int Left, int Width)[] pieces = [(0, 16), (16, 12), (28, 12)];
        using var stage = new KitStage(pictures: pieces.Prepend((0, 40)).ToDictionary(static piece => $"{piece}", static piece => KitStage.Noise(piece.Item1, piece.Item2)), size: 2);
        for (var column = 0; column < 20; column++)
        {
            PcLayoutBuilder.AddPicture(stage.Canvas, "whole", "(0, 40)", column * 44, 0, 0, 0, 1.25f);
            foreach (var piece in pieces)
                PcLayoutBuilder.AddPicture(stage.Canvas, "piece", $"{piece}", column * 44 + piece.Left, 60, 0, 0, 1.25f);
        }
        var picture = stage.Look();
        Assert.Equal(2560, picture.Width);
        Assert.NotEqual(0, picture.Rgba![4 * 50]);
        for (var y = 0; y < 100; y++)
            Assert.True(Row(y).SequenceEqual(Row(y + 150)), $"row {y}");

        ReadOnlySpan<byte> Row(int y) => picture.Rgba.AsSpan(y * picture.Width * 4, picture.Width * 4);
    }
}
