namespace ZyrMobile.IO;

/// <summary>Keeps a few reusable objects, the largest it is given. Safe for any thread.</summary>
public sealed class BoundedPool<T> where T : class
{
    readonly Func<T, long> size;
    readonly List<T> free = [];
    readonly Lock gate = new();

    public BoundedPool(int maxKept, Func<T, long> size)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(maxKept);
        ArgumentNullException.ThrowIfNull(size);
        MaxKept = maxKept;
        this.size = size;
    }

    public int MaxKept { get; }

    public int Count
    {
        get
        {
            lock (gate)
                return free.Count;
        }
    }

    /// <summary>The smallest kept object that fits, or null.</summary>
    public T? Take(Func<T, bool> fits)
    {
        ArgumentNullException.ThrowIfNull(fits);
        lock (gate)
        {
            var best = Smallest(fits);
            if (best < 0)
                return null;
            var item = free[best];
            free.RemoveAt(best);
            return item;
        }
    }

    public void Give(T? item)
    {
        if (item is null || MaxKept == 0)
            return;
        lock (gate)
        {
            if (free.Exists(kept => ReferenceEquals(kept, item)))
                return;
            if (free.Count < MaxKept)
                free.Add(item);
            else if (Smallest(static _ => true) is var least && size(free[least]) < size(item))
                free[least] = item;
        }
    }

    public long Sum(Func<T, long> measure)
    {
        ArgumentNullException.ThrowIfNull(measure);
        lock (gate)
            return free.Sum(measure);
    }

    int Smallest(Func<T, bool> fits)
    {
        var best = -1;
        var bestSize = long.MaxValue;
        for (var i = 0; i < free.Count; i++)
            if (size(free[i]) is var each && each < bestSize && fits(free[i]))
                (best, bestSize) = (i, each);
        return best;
    }
}
