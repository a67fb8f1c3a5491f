using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

[Collection("engine")]
public sealed class TextureTests : IDisposable
{
    readonly ModelStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void TexturesAreSharedReadAheadAndRemembered()
    {
        Assert.Null(ZyrTextureCache.Get(@"prim\none.ddj", "Data"));
        var before = ZyrTextureCache.NativeMadeBytes;
        Parallel.For(0, 3, _ => ZyrTextureCache.DecodeAhead([Names.Spheres.Gray], "Data", ClientFiles.Files));
        Assert.True(ZyrTextureCache.NativeMadeBytes > before);
        var gray = ZyrTextureCache.Get(Names.Spheres.Gray, "Data");
        Assert.NotNull(gray);
        Assert.Same(gray, ZyrTextureCache.Get("/" + Names.Spheres.Gray.Replace('\\', '/').ToUpperInvariant(), "data"));
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void CoarserDetailReplacesThePictureInPlace()
    {
        var shown = ZyrTextureCache.Get(Names.Spheres.Gray, "Data")!.Texture;
        var (width, levels) = (shown.Width, shown.Levels);
        ZyrTextureCache.SetTextureDetail(0);
        Assert.Equal((width / 2, levels - 1), (shown.Width, shown.Levels));
        ZyrTextureCache.SetTextureDetail(1);
        Assert.Equal((width, levels), (shown.Width, shown.Levels));
        Assert.True(shown.Lives());
    }

    [Fact]
    public void ThePoolLendsEachBufferToOneAtATime()
    {
        var pool = new NativeBytePool(300, 200);
        var first = pool.Rent(100);
        pool.Return(first);
        pool.Return(first);
        var again = pool.Rent(100);
        Assert.Same(first, again);
        Assert.NotSame(again, pool.Rent(100));
        Assert.Equal((200, 200), (pool.Outstanding, pool.MadeBytes));
        Assert.Equal(100, again.Span.Length);

        // The oldest go when room is needed; what is too long never stays.
        foreach (var buffer in new[] { pool.Rent(150), pool.Rent(160), pool.Rent(250) })
            pool.Return(buffer);
        Assert.Equal(160, pool.KeptBytes);
        Assert.Throws<ArgumentOutOfRangeException>(() => pool.Rent(0));
        pool.Clear();
        Assert.Equal((0, 200), (pool.KeptBytes, pool.Outstanding));
    }
}
