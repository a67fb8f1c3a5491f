/*
 * Checks the buffers that file reads use again: one that grows for a loader, one kept per thread,
 * and two pools with a limit. The tests compare sizes and array identities call by call, so the
 * order of calls matters, as each builds on what the ones before left behind.
 */
namespace ZyrMobile.Tests.Core.Files;

public sealed class ReadBufferTests : IDisposable
{
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    /// <summary>
    /// Each file is named after its length. Without lengths the same folder is opened and nothing
    /// is added.
    /// </summary>
    GameFileSystem Files(params int[] lengths)
    {
        foreach (var length in lengths)
            root.Write($"Data/{length}", new byte[length]);
        return GameFileSystem.Open(root.Path);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(LoadReadBuffer.Step, 1)]
    [InlineData(LoadReadBuffer.Step + 1, 2)]
    public void ALoadersBufferGrowsInSteps(int length, int steps)
    {
        var buffer = new LoadReadBuffer();
        Assert.Equal(length, buffer.Read(Files(length), "Data", $"{length}"));
        // Capacity is rounded up to whole steps, so a single byte beyond Step costs a second one.
        Assert.Equal(steps * LoadReadBuffer.Step, buffer.Capacity);
        Assert.True(buffer.Read(Files(), "Data", "none") < 0);
    }

    [Fact]
    public void AThreadKeepsItsBufferButLendsItOnce()
    {
        var files = Files(5000, 2_000_000, 10);
        // A new thread starts without a kept buffer, so the sizes don't depend on earlier work.
        var thread = new Thread(() =>
        {
            Assert.True(ThreadReadBuffer.TryParse(files, "Data", "5000", static (bytes, length) => (bytes, length), out var first));
            Assert.Equal((5000, 8192, 8192), (first.length, first.bytes.Length, ThreadReadBuffer.KeptBytes));
            // The large array serves this one call; the thread goes on keeping its 8192 bytes.
            Assert.True(ThreadReadBuffer.TryParse(files, "Data", "2000000", static (bytes, _) => bytes.Length, out var big));
            Assert.Equal((2_000_000, 8192), (big, ThreadReadBuffer.KeptBytes));
            // The inner call runs while the outer one holds the thread's buffer, so it must get
            // another array.
            Assert.True(ThreadReadBuffer.TryParse(files, "Data", "10", (outer, _) =>
                ThreadReadBuffer.TryParse(files, "Data", "10", (inner, _) => inner != outer, out var apart) && apart, out var nested));
            Assert.True(nested);
            // The parser's exception comes through, and the buffer must be back afterwards: the
            // next call gets the very array of the first.
            Assert.Throws<InvalidDataException>(() => ThreadReadBuffer.TryParse<int>(files, "Data", "10", (_, _) => throw new InvalidDataException(), out _));
            Assert.True(ThreadReadBuffer.TryParse(files, "Data", "10", (bytes, _) => bytes == first.bytes, out var reused) && reused);
            Assert.False(ThreadReadBuffer.TryParse(files, "Data", "none", static (_, _) => 1, out _));
        });
        Exception? failure = null;
        var guarded = new Thread(() => failure = Record.Exception(() =>
        {
            thread.Start();
            thread.Join();
        }));
        guarded.Start();
        guarded.Join();
        Assert.Null(failure);
    }

    [Fact]
    public void APoolForgetsTheOldestAndHandsOutTheNewest()
    {
        var pool = new ByteArrayPool(100, 90);
        byte[] old = new byte[60], a = new byte[50], b = new byte[50];
        Assert.True(pool.Return(old));
        // 60 + 50 exceeds the 100 bytes allowed, so the oldest array goes and 50 stay. Adding b
        // fills the pool exactly, and 91 is over the limit of 90 for one array.
        Assert.True(pool.Return(a));
        Assert.False(pool.Return(a));
        Assert.Equal(50, pool.KeptBytes);
        Assert.True(pool.Return(b));
        Assert.False(pool.Return(new byte[91]));
        Assert.Same(b, pool.Rent(50, out var made));
        Assert.False(made);
        Assert.Same(a, pool.RentExact(50));
        // Both kept arrays are handed out by now, so the pool has to make a new one.
        Assert.Equal(50, pool.Rent(50, out made).Length);
        Assert.True(made);
        Assert.Equal((0, 50), (pool.KeptBytes, pool.MadeBytes));
    }

    [Fact]
    public void APoolOfObjectsKeepsTheLargest()
    {
        var pool = new BoundedPool<string>(3, static text => text.Length);
        // The lengths 5, 2, 7, 4 and 1 come in: 4 pushes out 2, and 1 isn't kept, which leaves 5 +
        // 7 + 4 = 16.
        foreach (var text in new[] { "55555", "22", "7777777", "4444", "1" })
            pool.Give(text);
        Assert.Equal((3, 16), (pool.Count, pool.Sum(static text => text.Length)));
        Assert.Equal("55555", pool.Take(static text => text.Length >= 5));
        Assert.Null(pool.Take(static text => text.Length > 7));
    }
}
