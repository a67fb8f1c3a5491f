namespace ZyrMobile.Data;

/// <summary>
/// Keeps the effects of all items on the ground within a limit. Items that find no room wait in the order in
/// which they came.
/// </summary>
/// <param name="countOf">How many effects an item would start; 0 when it wants none any more.</param>
/// <param name="start">Starts all of them.</param>
public sealed class DropEffectQueue<T>(Func<T, int> countOf, Action<T> start) where T : class
{
    public const int MaxLive = 96;

    readonly Queue<T> waiting = new();
    readonly HashSet<T> queued = [];

    /// <summary>Effects that run.</summary>
    public int Live { get; private set; }

    /// <summary>Starts an item's effects, now or once there is room.</summary>
    public void Want(T item)
    {
        if (!queued.Add(item))
            return;
        waiting.Enqueue(item);
        Next();
    }

    /// <summary>Effects of some item ended.</summary>
    public void Ended(int count)
    {
        Live = Math.Max(0, Live - count);
        Next();
    }

    /// <summary>Effects that start at once, such as those of falling gold, count too.</summary>
    public void Started(int count) => Live += count;

    void Next()
    {
        while (waiting.TryPeek(out var item))
        {
            var count = countOf(item);
            // One with too many for the limit runs alone, or nobody behind it would ever have his turn.
            if (Live > 0 && Live + count > MaxLive && count > 0)
                return;
            waiting.Dequeue();
            queued.Remove(item);
            if (count == 0)
                continue;
            Live += count;
            start(item);
        }
    }
}
