namespace ZyrMobile.Tests.Stage;

public sealed class LoadsTests
{
    [Fact]
    public async Task HousesDontWaitForTheClothesOfAWholeCrowd()
    {
        var (crowd, dressed) = (40 * Environment.ProcessorCount, 0);
        var clothes = Enumerable.Range(0, crowd).Select(_ => ZyrLoads.Run("clothes", () =>
        {
            Thread.Sleep(2);
            Interlocked.Increment(ref dressed);
        }, isOfCrowd: true)).ToArray();
        var dressedBefore = await ZyrLoads.Run("house", () => Volatile.Read(ref dressed));
        Assert.InRange(dressedBefore, 0, crowd / 4);
        await Task.WhenAll(clothes);
        Assert.Equal(crowd, dressed);
    }
}
