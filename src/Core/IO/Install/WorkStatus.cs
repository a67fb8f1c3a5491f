using System.Runtime.CompilerServices;

namespace ZyrMobile.IO;

/// <summary>How an install, update or repair goes on. Written by whatever thread works, read by the screen each frame.</summary>
public abstract class WorkStatus
{
    /// <summary>Another program changes the game folder; this one goes on after it.</summary>
    public bool Waits { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
}

/// <inheritdoc/>
public abstract class WorkStatus<TStage> : WorkStatus where TStage : unmanaged, Enum
{
    int stage, filesDone;

    public TStage Stage
    {
        get
        {
            var now = Volatile.Read(ref stage);
            return Unsafe.As<int, TStage>(ref now);
        }
        internal set => Volatile.Write(ref stage, Unsafe.As<TStage, int>(ref value));
    }

    public int FilesDone { get => Volatile.Read(ref filesDone); internal set => Volatile.Write(ref filesDone, value); }
    public int FilesTotal { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
    public string? Error { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
    /// <summary>It failed because the network or the server can't be reached.</summary>
    public bool Offline { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
    public TStage FailedAt { get; private set; }

    internal void Begin(TStage at) => (Error, Offline, Stage) = (null, false, at);
    internal void FileDone() => Interlocked.Increment(ref filesDone);

    // The stage is told last: who sees it sees the rest.
    internal void Fail(Exception failure, TStage failed) =>
        (FailedAt, Error, Offline, Stage) = (Stage, failure.Message, LooseFiles.MeansOffline(failure), failed);
}
