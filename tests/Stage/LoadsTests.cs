/*
 * Checks that ZyrLoads runs a house queued behind a crowd of clothes before the crowd is through.
 */
namespace ZyrMobile.Tests.Stage;

public sealed class LoadsTests
{
    [Fact]
    public async Task HousesDontWaitForTheClothesOfAWholeCrowd()
    {
        using var begins = new ManualResetEventSlim();
        using var stands = new ManualResetEventSlim();
        var (crowd, dressed, isLate) = (40 * Environment.ProcessorCount, 0, false);
        var clothes = Enumerable.Range(0, crowd).Select(_ => ZyrLoads.Run("clothes", () =>
        {
            begins.Wait();
            // The second half of the crowd comes after the house, however busy the computer is.
            if (Interlocked.Increment(ref dressed) <= crowd / 2 || stands.Wait(TimeSpan.FromSeconds(10)))
                return;
            // Reached only when ten seconds pass without the house; setting the event then frees
            // the other waiting clothes, so the test fails soon instead of waiting for them in
            // turn.
            isLate = true;
            stands.Set();
        }, isOfCrowd: true)).ToArray();
        var house = ZyrLoads.Run("house", stands.Set);
        begins.Set();
        await Task.WhenAll([house, .. clothes]);
        Assert.False(isLate);
        Assert.Equal(crowd, dressed);
    }
}
