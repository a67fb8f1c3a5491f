namespace ZyrMobile.Net;

/// <summary>Sorts a page of the market by a column. The same column again turns the order round.</summary>
public static class ConsignmentSort
{
    /// <summary>Sort keys, from 1 in the order of the columns.</summary>
    public const int ByNumber = 1, ByCount = 4, ByPrice = 5;

    /// <summary>Controls of the column heads.</summary>
    public static readonly IReadOnlyList<int> HeaderIds = [40, 41, 43, 44, 45];

    /// <param name="last">The key of the last sort; 0 for none.</param>
    public static List<ConsignmentRecord> Sort(IReadOnlyList<ConsignmentRecord>? page, int key, ref int last, Func<ConsignmentRecord, int, ulong> value)
    {
        var sorted = (page ?? []).OrderBy(record => value(record, key)).ToList();
        if (key == last)
            sorted.Reverse();
        last = key == last ? 0 : key;
        return sorted;
    }

    public static ulong ListKey(ConsignmentRecord record, int key) => key == ByCount ? record.Count : BalanceKey(record, key);

    public static ulong BalanceKey(ConsignmentRecord record, int key) => key switch
    {
        ByNumber => (ulong)record.Number,
        ByPrice => record.Price,
        _ => 0,
    };
}
