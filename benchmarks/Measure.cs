using System.Diagnostics;
using System.Runtime;

namespace ZyrMobile.Bench;

/// <summary>Times work and prints it beside a peer that did the same in the same run.</summary>
static class Measure
{
    /// <summary>The best of several rounds, in milliseconds.</summary>
    public static double Ms(Action work, int rounds = 15)
    {
        Warm(work);
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++)
            best = Math.Min(best, Once(work));
        return best;
    }

    public static void Compare(string what, Action ours, Action peer, int rounds = 15)
    {
        Warm(() =>
        {
            ours();
            peer();
        });
        var (mine, theirs) = (double.MaxValue, double.MaxValue);
        // In turns, so that a busy machine slows both.
        for (var i = 0; i < rounds; i++)
            (mine, theirs) = (Math.Min(mine, Once(ours)), Math.Min(theirs, Once(peer)));
        Console.WriteLine(FormattableString.Invariant($"{what}: ours {mine:0.###} ms, peer {theirs:0.###} ms, ratio {mine / theirs:0.00}"));
    }

    /// <summary>Works until the optimised code is in place: until the compiler has found nothing to do for a while.</summary>
    public static void Warm(Action work)
    {
        const int quiet = 500, longest = 5000; // ms
        var warm = Stopwatch.StartNew();
        var (compiled, at) = (0L, 0L);
        while (warm.ElapsedMilliseconds - at < quiet && warm.ElapsedMilliseconds < longest)
        {
            work();
            if (JitInfo.GetCompiledMethodCount() is var now && now != compiled)
                (compiled, at) = (now, warm.ElapsedMilliseconds);
        }
    }

    static double Once(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
