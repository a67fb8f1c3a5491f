using System.Runtime.InteropServices;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Bytes outside the managed heap; they hold what their last user left.</summary>
public sealed unsafe class NativeBytes
{
    byte* start;

    internal NativeBytes(int length)
    {
        Length = length;
        start = (byte*)NativeMemory.Alloc((nuint)length);
    }

    public int Length { get; }
    internal bool IsLent { get; set; }

    public Span<byte> Span => IsLent ? new(start, Length) : throw new FormatException("texture buffer already given back");

    internal void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}

/// <summary>
/// Lends memory for pixels on their way to the device, so that it neither fills the managed heap nor is made anew for
/// each texture. Textures of one kind have the same size: only exact lengths are used again. Safe for any thread.
/// </summary>
public sealed class NativeBytePool
{
    readonly Lock gate = new();
    readonly List<NativeBytes> kept = []; // oldest first
    long keptBytes, outstanding, madeBytes;

    public NativeBytePool(long maxKeptBytes, int maxBufferLength)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(maxKeptBytes);
        ArgumentOutOfRangeException.ThrowIfNegative(maxBufferLength);
        (MaxKeptBytes, MaxBufferLength) = (maxKeptBytes, maxBufferLength);
    }

    public long MaxKeptBytes { get; }
    public int MaxBufferLength { get; }

    /// <summary>Bytes lent out now.</summary>
    public long Outstanding => Locked(in outstanding);
    public long KeptBytes => Locked(in keptBytes);
    /// <summary>Bytes that were made so far, whether they still exist or not.</summary>
    public long MadeBytes => Locked(in madeBytes);

    public NativeBytes Rent(int length)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(length, 1);
        lock (gate)
        {
            var at = kept.FindLastIndex(buffer => buffer.Length == length);
            if (at >= 0)
            {
                var again = kept[at];
                kept.RemoveAt(at);
                keptBytes -= length;
                return Lend(again);
            }
        }
        // Making memory may take its time; others need not wait for it.
        var made = new NativeBytes(length);
        lock (gate)
        {
            madeBytes += length;
            return Lend(made);
        }
    }

    /// <summary>Takes a buffer back. One that isn't lent out is left alone.</summary>
    public void Return(NativeBytes? buffer)
    {
        if (buffer == null)
            return;
        lock (gate)
        {
            if (!buffer.IsLent)
                return;
            buffer.IsLent = false;
            outstanding -= buffer.Length;
            if (buffer.Length > MaxBufferLength || buffer.Length > MaxKeptBytes)
            {
                buffer.Free();
                return;
            }
            var oldest = 0;
            for (; keptBytes + buffer.Length > MaxKeptBytes; oldest++)
            {
                keptBytes -= kept[oldest].Length;
                kept[oldest].Free();
            }
            kept.RemoveRange(0, oldest);
            kept.Add(buffer);
            keptBytes += buffer.Length;
        }
    }

    /// <summary>Frees all that is kept; what is lent out stays valid.</summary>
    public void Clear()
    {
        lock (gate)
        {
            foreach (var buffer in kept)
                buffer.Free();
            kept.Clear();
            keptBytes = 0;
        }
    }

    NativeBytes Lend(NativeBytes buffer)
    {
        buffer.IsLent = true;
        outstanding += buffer.Length;
        return buffer;
    }

    long Locked(ref readonly long value)
    {
        lock (gate)
            return value;
    }
}
