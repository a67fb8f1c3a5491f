using System.Diagnostics;

namespace ZyrMobile.Stage;

public static partial class ZyrFrameProbe
{
    static readonly BuildStats sinceStart = new(ProbeNames.Builds);

    // The step that time is charged to, and since when; -1 outside of models.
    static int charged = -1;
    static long chargedSince;

    /// <summary>Around the building of a whole model.</summary>
    /// <param name="queued">It waited for its turn; otherwise it was built as soon as it appeared.</param>
    public static BuildScope ModelBuild(bool queued) => On && MainThread.IsHere ? new(Build.Other, isModel: true, queued) : default;

    /// <summary>Around a step of it; elsewhere it does nothing.</summary>
    public static BuildScope BuildPart(Build part) => On && charged >= 0 && MainThread.IsHere ? new(part, isModel: false, queued: false) : default;

    /// <summary>One frame has built models that waited.</summary>
    /// <param name="left">Models that are ready and wait on.</param>
    /// <param name="floor">The budget was as small as it gets.</param>
    public static void ModelQueue(double budgetMs, double spentMs, int built, int left, int pending, bool floor, bool cap)
    {
        if (!On)
            return;
        window.Builds.Queue(budgetMs, spentMs, built, left, pending, floor, cap);
        sinceStart.Queue(budgetMs, spentMs, built, left, pending, floor, cap);
    }

    /// <summary>How models were built since the start or the last reset, for a debugger.</summary>
    public static string DebugModelBuilds(bool reset)
    {
        var text = sinceStart.Describe();
        if (reset)
            sinceStart.Clear();
        return text;
    }

    /// <summary>Ends the running step's share and goes on with another one.</summary>
    static void ChargeNext(int next)
    {
        var now = Stopwatch.GetTimestamp();
        if (charged >= 0)
        {
            var ms = Stopwatch.GetElapsedTime(chargedSince, now).TotalMilliseconds;
            window.Builds.Charge(charged, ms);
            sinceStart.Charge(charged, ms);
        }
        (charged, chargedSince) = (next, now);
    }

    public readonly struct BuildScope : IDisposable
    {
        readonly long start;
        readonly int previous;
        readonly bool isModel, queued;

        internal BuildScope(Build part, bool isModel, bool queued)
        {
            (previous, this.isModel, this.queued) = (charged, isModel, queued);
            ChargeNext((int)part);
            start = chargedSince;
            window.Builds.Call((int)part);
            sinceStart.Call((int)part);
        }

        public void Dispose()
        {
            if (start == 0)
                return;
            ChargeNext(previous);
            if (!isModel)
                return;
            window.Builds.Model(queued, Ms(start));
            sinceStart.Model(queued, Ms(start));
        }
    }

}
