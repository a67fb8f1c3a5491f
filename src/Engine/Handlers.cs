namespace ZyrMobile.Engine;

/// <summary>Runs what others registered: a failure is theirs, and whoever calls them goes on.</summary>
public static class Handlers
{
    public static void Run(Action? handlers, string what)
    {
        try
        {
            handlers?.Invoke();
        }
        catch (Exception failure)
        {
            Failed(what, failure);
        }
    }

    public static void Run<T>(Action<T>? handlers, T value, string what)
    {
        try
        {
            handlers?.Invoke(value);
        }
        catch (Exception failure)
        {
            Failed(what, failure);
        }
    }

    /// <summary>Runs all of them, each for itself.</summary>
    public static void Tell(Action? handlers, string what)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            Run(handler, what);
    }

    public static void Tell<T>(Action<T>? handlers, T value, string what)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            Run(handler, value, what);
    }

    /// <returns>What the function gave, or the fallback when it failed or there is none.</returns>
    public static TResult Ask<TResult>(Func<TResult>? function, TResult fallback, string what) =>
        function == null ? fallback : Ask(static function => function(), function, fallback, what);

    /// <returns>As above.</returns>
    public static TResult Ask<T, TResult>(Func<T, TResult>? function, T value, TResult fallback, string what)
    {
        try
        {
            return function == null ? fallback : function(value);
        }
        catch (Exception failure)
        {
            Failed(what, failure);
            return fallback;
        }
    }

    static void Failed(string what, Exception failure) => Log.Error($"A failure {what}", failure);
}
