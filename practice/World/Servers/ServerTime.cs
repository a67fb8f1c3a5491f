using System.Diagnostics;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The time that the practice servers live in: the computer's own, until somebody steps it. Then it goes on with each
/// step only, and what was planned happens within the step, on the thread that steps.
/// </summary>
public static class ServerTime
{
    static readonly Lock gate = new();
    static readonly PriorityQueue<Action, (double At, long Number)> plans = new();
    static double stepped = double.NaN;
    static DateTime date;
    static double dateAt;
    static long lastPlan, steps;

    /// <summary>Seconds of a clock that never jumps.</summary>
    public static double Seconds => double.IsNaN(stepped) ? Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency : stepped;

    public static DateTime UtcNow => double.IsNaN(stepped) ? DateTime.UtcNow : date.AddSeconds(stepped - dateAt);

    /// <summary>Counts moments, in stepped time the same way in each run.</summary>
    public static long Moment => IsStepped ? steps : (long)(Seconds * 20);

    static bool IsStepped => !double.IsNaN(stepped);

    /// <summary>From now on time stands still between steps.</summary>
    public static void BeginSteps()
    {
        lock (gate)
            (date, dateAt, stepped) = (UtcNow, Seconds, Seconds);
    }

    public static void Step(double seconds)
    {
        stepped += seconds;
        steps++;
        while (Due() is { } act)
            act();
    }

    /// <summary>Does something later.</summary>
    public static void After(TimeSpan delay, Action act)
    {
        lock (gate)
            if (IsStepped)
            {
                plans.Enqueue(act, (stepped + delay.TotalSeconds, ++lastPlan));
                return;
            }
        // On a worker: a test that makes a server would never end otherwise.
        Task.Run(async () =>
        {
            await Task.Delay(delay);
            act();
        });
    }

    static Action? Due()
    {
        lock (gate)
            return plans.TryPeek(out _, out var plan) && plan.At <= stepped ? plans.Dequeue() : null;
    }
}
