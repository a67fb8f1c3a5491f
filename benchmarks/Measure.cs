using System.Diagnostics;

namespace ZyrMobile.Bench;

/// <summary>Times work and prints it beside a peer that did the same in the same run.</summary>
static class Measure
{
    /// <summary>The best of several rounds, in milliseconds.</summary>
    public static double Ms(Action work, int rounds = 15)
    {
        // Warm until the optimised code is in place.
        var warm = Stopwatch.StartNew();
        while (warm.ElapsedMilliseconds < 300)
            work();
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }

    public static void Compare(string what, Action ours, Action peer, int rounds = 15)
    {
        var (mine, theirs) = (Ms(ours, rounds), Ms(peer, rounds));
        Console.WriteLine(FormattableString.Invariant($"{what}: ours {mine:0.###} ms, peer {theirs:0.###} ms, ratio {mine / theirs:0.00}"));
    }
}
