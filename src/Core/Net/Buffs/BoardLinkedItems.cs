namespace ZyrMobile.Net;

/// <summary>Uses of other items that the player's bundles hold.</summary>
public sealed class BoardLinkedItems
{
    public const int MaxRecords = 64;

    readonly SortedList<uint, Record> records = [];

    /// <param name="Item">The bundle.</param>
    /// <param name="Count">Uses left.</param>
    public readonly record struct Record(uint Item, uint LinkedItem, byte Count);

    public int Count => records.Count;

    /// <summary>By the ids of the linked items.</summary>
    public IList<Record> All => records.Values;

    /// <summary>False when it is there already or there is no room.</summary>
    public bool Add(uint item, uint linked, byte count) => records.Count < MaxRecords && records.TryAdd(linked, new(item, linked, count));

    public bool Remove(uint linked) => records.Remove(linked);

    public bool Use(uint linked) => Refill(linked, (byte)Math.Max(0, CountOf(linked) - 1));

    public bool Refill(uint linked, byte count)
    {
        if (!records.TryGetValue(linked, out var record))
            return false;
        records[linked] = record with { Count = count };
        return true;
    }

    /// <summary>The uses left, -1 for an item that isn't there.</summary>
    public int CountOf(uint linked) => records.TryGetValue(linked, out var record) ? record.Count : -1;

    public int RecordsOf(uint item)
    {
        var count = 0;
        foreach (var record in records.Values)
            if (record.Item == item)
                count++;
        return count;
    }

    /// <summary>What a bundle holds at a place.</summary>
    public bool RecordOf(uint item, int index, out Record record)
    {
        record = default;
        if (index < 0)
            return false;
        foreach (var each in records.Values)
            if (each.Item == item && index-- == 0)
            {
                record = each;
                return true;
            }
        return false;
    }

    public void Clear() => records.Clear();
}
