namespace ZyrMobile.IO;

public sealed partial class GameInstaller
{
    public sealed class Status : WorkStatus<Stage>
    {
        /// <summary>Number of the zip at hand, from 1, and of zips.</summary>
        public int Part { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public int Parts { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        /// <summary>Bytes of all zips, and those on disk.</summary>
        public long TotalBytes { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public long TotalDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        /// <summary>The same of the zip at hand.</summary>
        public long PartBytes { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }
        public long PartDone { get => Volatile.Read(ref field); internal set => Volatile.Write(ref field, value); }

        internal void SetDone(long before, long part) => (PartDone, TotalDone) = (part, before + part);
    }
}
