using System.Diagnostics;

namespace ZyrMobile.Stage;

/// <summary>
/// Runs loading work on worker threads, each load under a name that profilers see. Only as many run at a time as there are
/// cores, so none may wait for one that might not have begun.
/// </summary>
public static class ZyrLoads
{
    public const string LoadPrefix = "Zyr.Load ";

    /// <summary>Threads that no load takes: packets and timers wait for the same ones.</summary>
    const int Spare = 8;

    static readonly int cores = Environment.ProcessorCount;
    static readonly ActivitySource Source = new("ZyrMobile.Loads");
    static readonly TaskFactory Workers = On(new(TaskScheduler.Default, cores));
    // They join the others' queue a few at a time.
    static readonly TaskFactory CrowdWorkers = On(new(Workers.Scheduler!, cores, maxItemsPerTask: 1));

    static ZyrLoads() => ThreadPool.SetMinThreads(cores + Spare, cores);

    /// <param name="isOfCrowd">Hundreds like it may come at once: land and houses don't wait behind them all.</param>
    public static Task Run(string name, Action work, bool isOfCrowd = false)
    {
        ArgumentNullException.ThrowIfNull(work);
        return (isOfCrowd ? CrowdWorkers : Workers).StartNew(() =>
        {
            using var marked = Source.StartActivity(LoadPrefix + name);
            work();
        });
    }

    public static Task<T> Run<T>(string name, Func<T> work)
    {
        ArgumentNullException.ThrowIfNull(work);
        return Workers.StartNew(() =>
        {
            using var marked = Source.StartActivity(LoadPrefix + name);
            return work();
        });
    }

    static TaskFactory On(ConcurrentExclusiveSchedulerPair threads) => new(CancellationToken.None,
        TaskCreationOptions.DenyChildAttach | TaskCreationOptions.HideScheduler, TaskContinuationOptions.None, threads.ConcurrentScheduler);
}
