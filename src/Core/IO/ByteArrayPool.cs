namespace ZyrMobile.IO;

/// <summary>
/// Keeps byte arrays of exact lengths for reuse, up to a total size: the newest is handed out first,
/// the oldest forgotten first. Reused arrays hold what their last user left. Safe for any thread.
/// </summary>
public sealed class ByteArrayPool
{
    readonly Lock gate = new();
    // All kept arrays, oldest first; and the same nodes by array length.
    readonly LinkedList<byte[]> order = new();
    readonly Dictionary<int, List<LinkedListNode<byte[]>>> byLength = [];
    long keptBytes, madeBytes;

    public ByteArrayPool(long maxKeptBytes, int maxArrayLength)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(maxKeptBytes);
        ArgumentOutOfRangeException.ThrowIfNegative(maxArrayLength);
        MaxKeptBytes = maxKeptBytes;
        MaxArrayLength = maxArrayLength;
        RentExact = Rent;
    }

    public long MaxKeptBytes { get; }
    public int MaxArrayLength { get; }
    /// <summary><see cref="Rent(int)"/> for readers that take a way to allocate.</summary>
    public Func<int, byte[]> RentExact { get; }

    public long KeptBytes
    {
        get
        {
            lock (gate)
                return keptBytes;
        }
    }

    /// <summary>Bytes that rentals had to allocate so far.</summary>
    public long MadeBytes
    {
        get
        {
            lock (gate)
                return madeBytes;
        }
    }

    public byte[] Rent(int length) => Rent(length, out _);

    public byte[] Rent(int length, out bool made)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        made = false;
        if (length == 0)
            return [];
        lock (gate)
        {
            if (byLength.TryGetValue(length, out var same))
                return Forget(same, same.Count - 1);
            madeBytes += length;
        }
        made = true;
        return new byte[length];
    }

    /// <summary>Offers an array; false when the pool doesn't keep it.</summary>
    public bool Return(byte[]? array)
    {
        if (array is null or [] || array.Length > MaxArrayLength)
            return false;
        lock (gate)
        {
            if (array.Length > MaxKeptBytes)
                return false;
            if (byLength.TryGetValue(array.Length, out var same) && same.Exists(node => node.Value == array))
                return false;
            while (keptBytes + array.Length > MaxKeptBytes)
                Forget(byLength[order.First!.Value.Length], 0);
            // Making room may have dropped the last one of this length.
            if (!byLength.TryGetValue(array.Length, out same))
                byLength[array.Length] = same = [];
            same.Add(order.AddLast(array));
            keptBytes += array.Length;
            return true;
        }
    }

    public void Clear()
    {
        lock (gate)
        {
            order.Clear();
            byLength.Clear();
            keptBytes = 0;
        }
    }

    byte[] Forget(List<LinkedListNode<byte[]>> same, int index)
    {
        var node = same[index];
        same.RemoveAt(index);
        order.Remove(node);
        if (same.Count == 0)
            byLength.Remove(node.Value.Length);
        keptBytes -= node.Value.Length;
        return node.Value;
    }
}
