using System.Diagnostics;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Tells how far the running frame is and how long frames take, so that building models fills what a frame leaves free.
/// Milliseconds; not a number while nothing was measured.
/// </summary>
public static class ZyrFrameClock
{
    // 0: none yet.
    static long start, buildEnd, updatesEnd, drawnAt;

    public static double ElapsedMs => start == 0 ? double.NaN : Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    public static double RecentFrameMs { get; private set; } = double.NaN;

    /// <summary>From the end of the model building to the end of the frame's work.</summary>
    public static double RestMs { get; private set; } = double.NaN;

    public static void Create()
    {
        var clock = new SceneObject("ZyrFrameClock");
        clock.Add<FrameStart>();
        clock.Add<FrameEnd>();
    }

    /// <summary>Called once a frame by the world, after it has built models.</summary>
    public static void BuildStepDone() => buildEnd = Stopwatch.GetTimestamp();

    static void FrameStarted()
    {
        var now = Stopwatch.GetTimestamp();
        if (start != 0)
        {
            RecentFrameMs = ModelBuildBudget.Smooth(RecentFrameMs, Ms(start, now));
            var end = Math.Max(updatesEnd, drawnAt);
            if (start < buildEnd && buildEnd < end)
                RestMs = ModelBuildBudget.Smooth(RestMs, Ms(buildEnd, end));
        }
        start = now;
    }

    static double Ms(long from, long to) => Stopwatch.GetElapsedTime(from, to).TotalMilliseconds;

    [UpdateOrder(update: UpdateOrderAttribute.First)]
    sealed class FrameStart : Component
    {
        protected override void Made() => EngineHost.Current.Rendered += Drawn;
        protected override void Destroyed()
        {
            if (EngineHost.Current is { } host)
                host.Rendered -= Drawn;
        }

        protected override void Update() => FrameStarted();

        // The time away was no frame.
        protected override void PauseChanged(bool paused) => (start, RecentFrameMs) = (0, double.NaN);

        static void Drawn() => drawnAt = Stopwatch.GetTimestamp();
    }

    [UpdateOrder(late: UpdateOrderAttribute.Last)]
    sealed class FrameEnd : Component
    {
        protected override void LateUpdate() => updatesEnd = Stopwatch.GetTimestamp();
    }
}
