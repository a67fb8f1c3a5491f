using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Engine;

/// <summary>
/// What is awaited on the main thread resumes there, between frames. Failures of flows that nobody
/// awaits are logged.
/// </summary>
public sealed class MainThread : SynchronizationContext
{
    /// <summary>What the log says of a failure that nobody awaited. It shows when memory is tidied, maybe much later.</summary>
    public const string FlowFailed = "A background flow failed";

    readonly ConcurrentQueue<(SendOrPostCallback Step, object? State)> waiting = new();
    readonly List<(SendOrPostCallback Step, object? State)> now = [];
    readonly Thread thread = Thread.CurrentThread;

    static MainThread? current;

    MainThread() => TaskScheduler.UnobservedTaskException += (_, failed) =>
    {
        Log.Error(FlowFailed, failed.Exception.GetBaseException());
        failed.SetObserved();
    };

    public static bool IsHere => current?.thread == Thread.CurrentThread;

    /// <summary>Makes the calling thread the main one.</summary>
    public static MainThread Take()
    {
        if (current?.thread != Thread.CurrentThread)
            current = new();
        SetSynchronizationContext(current);
        return current!;
    }

    /// <summary>Awaits the next frame.</summary>
    public static YieldAwaitable NextFrame() => Task.Yield();

    /// <summary>Runs a step on the main thread, in one of the next frames.</summary>
    public static void Run(Action step) =>
        (current ?? throw new InvalidOperationException("No main thread yet")).Post(static s => ((Action)s!)(), step);

    public override void Post(SendOrPostCallback step, object? state) => waiting.Enqueue((step, state));

    public override void Send(SendOrPostCallback step, object? state)
    {
        if (IsHere)
        {
            step(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Exception? failure = null;
        Post(_ =>
        {
            try { step(state); }
            catch (Exception e) { failure = e; }
            finally { done.Set(); }
        }, null);
        done.Wait();
        if (failure != null)
            throw new InvalidOperationException("A step on the main thread failed", failure);
    }

    /// <summary>Resumes what waited; what waits again meanwhile resumes in the next frame.</summary>
    public void Resume()
    {
        while (waiting.TryDequeue(out var step))
            now.Add(step);
        for (var i = 0; i < now.Count; i++)
            try
            {
                now[i].Step(now[i].State);
            }
            catch (Exception failure)
            {
                Log.Error("An awaited step failed", failure);
            }
        now.Clear();
    }
}
