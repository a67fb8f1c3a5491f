namespace ZyrMobile.IO;

public sealed partial class GameInstaller
{
    /// <summary>Written by whatever thread works, read by the screen each frame.</summary>
    public sealed class Status
    {
        int filesDone;

        public Stage Stage { get => (Stage)Volatile.Read(ref stage); internal set => Volatile.Write(ref stage, (int)value); }
        int stage;

        /// <summary>Number of the zip at hand, from 1, and of zips.</summary>
        public int Part { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public int Parts { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        /// <summary>Bytes of all zips, and those on disk.</summary>
        public long TotalBytes { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public long TotalDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        /// <summary>The same of the zip at hand.</summary>
        public long PartBytes { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public long PartDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        /// <summary>Files unpacked and checked.</summary>
        public int FilesDone { get => Volatile.Read(ref filesDone); internal set => Volatile.Write(ref filesDone, value); }
        public int FilesTotal { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public string? Error { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
        /// <summary>It failed because the network or the server can't be reached.</summary>
        public bool Offline { get => Volatile.Read(ref field); private set => Volatile.Write(ref field, value); }
        public Stage FailedAt { get; private set; }

        internal void Begin(Stage at) => (Error, Offline, Stage) = (null, false, at);
        internal void SetDone(long before, long part) => (PartDone, TotalDone) = (part, before + part);
        internal void FileDone() => Interlocked.Increment(ref filesDone);

        internal void Fail(Exception failure) =>
            (FailedAt, Error, Offline, Stage) = (Stage, failure.Message, LooseFiles.MeansOffline(failure), Stage.Failed);
    }
}
