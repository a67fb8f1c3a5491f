namespace ZyrMobile.Net;

/// <summary>What the player has sold and whose gold he can fetch.</summary>
public sealed class ConsignmentBalance
{
    int lastSort;

    public ConsignmentPages Pages { get; } = new();
    public int Page { get; set; }

    /// <summary>Pages in use.</summary>
    public int PageCount { get; set; } = 1;
    public int LastSort { get => lastSort; set => lastSort = value; }

    /// <summary>Records on the pages in use.</summary>
    public int Settled => Pages.CountIn(PageCount);

    /// <summary>Sales that wait behind the pages in use move up, so that their gold can be fetched next.</summary>
    public void Remove(uint id)
    {
        while (Pages.Find(id, Pages.Count, out var page, out var index))
            Pages.RemoveAt(page, index);
        Pages.CloseUp();
    }

    /// <summary>The shown page.</summary>
    /// <param name="sortKey">See <see cref="ConsignmentSort"/>; 0 keeps the order.</param>
    public List<ConsignmentRecord> Draw(int sortKey)
    {
        var page = Pages[Page];
        var shown = sortKey == 0 ? page : ConsignmentSort.Sort(page, sortKey, ref lastSort, ConsignmentSort.BalanceKey);
        return [.. shown.Take(ConsignmentRules.RowsPerPage)];
    }

    /// <summary>What a settlement names.</summary>
    public List<uint> Ids() => [.. Pages.In(PageCount).Select(static record => record.Id)];

    /// <returns>False before anything is known.</returns>
    public bool Totals(out ulong payment, out ulong commission, out ulong deposit, out long settlement)
    {
        (payment, commission, deposit) = (0, 0, 0);
        foreach (var record in Pages.In(PageCount))
            (payment, commission, deposit) = (payment + record.Price, commission + record.Commission, deposit + record.Deposit);
        settlement = ConsignmentRules.Settlement(payment, commission, deposit);
        return Pages.Count > 0;
    }
}
