using System.Diagnostics;

namespace ZyrMobile.Stage;

/// <summary>Runs loading work on worker threads, each load under a name that profilers see.</summary>
public static class ZyrLoads
{
    public const string LoadPrefix = "Zyr.Load ";

    static readonly ActivitySource Source = new("ZyrMobile.Loads");

    public static Task Run(string name, Action work)
    {
        ArgumentNullException.ThrowIfNull(work);
        return Task.Run(() =>
        {
            using var marked = Source.StartActivity(LoadPrefix + name);
            work();
        });
    }

    public static Task<T> Run<T>(string name, Func<T> work)
    {
        ArgumentNullException.ThrowIfNull(work);
        return Task.Run(() =>
        {
            using var marked = Source.StartActivity(LoadPrefix + name);
            return work();
        });
    }
}
