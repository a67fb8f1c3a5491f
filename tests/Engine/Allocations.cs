namespace ZyrMobile.Tests.Engine;

static class Allocations
{
    /// <summary>Bytes that a hundred rounds allocate after all they need has been met once.</summary>
    /// <param name="rounds">Does as many as it is told.</param>
    public static long InSteadyRounds(Action<int> rounds)
    {
        rounds(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        rounds(100);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
