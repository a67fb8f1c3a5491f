namespace ZyrMobile.Net;

/// <summary>Records of the market, page by page. Pages count from 0; one that doesn't exist is empty.</summary>
public sealed class ConsignmentPages
{
    readonly List<List<ConsignmentRecord>> pages = [];

    public int Count => pages.Count;

    public IReadOnlyList<ConsignmentRecord> this[int page] => Has(page) ? pages[page] : [];

    public void Resize(int count)
    {
        count = Math.Clamp(count, 0, byte.MaxValue);
        while (pages.Count < count)
            pages.Add([]);
        pages.RemoveRange(count, pages.Count - count);
    }

    public void Clear() => pages.Clear();

    public bool Add(int page, ConsignmentRecord? record)
    {
        if (record == null || !Has(page))
            return false;
        pages[page].Add(record);
        return true;
    }

    /// <param name="number">Its place over all pages, from 1. Past the last page it isn't kept.</param>
    public void Insert(ConsignmentRecord? record, int number)
    {
        if (record == null || number < 1)
            return;
        record.Number = number;
        Add((number - 1) / ConsignmentRules.RowsPerPage, record);
    }

    /// <summary>Lets later records move up to where others went.</summary>
    public void CloseUp()
    {
        if (pages.Count == 0)
            return;
        ConsignmentRecord[] all = [.. In(pages.Count)];
        foreach (var page in pages)
            page.Clear();
        for (var i = 0; i < all.Length; i++)
        {
            all[i].Number = i + 1;
            pages[Math.Min(i / ConsignmentRules.RowsPerPage, pages.Count - 1)].Add(all[i]);
        }
    }

    public bool Remove(int page, ConsignmentRecord? record) => record != null && Has(page) && pages[page].Remove(record);

    public void RemoveAt(int page, int index)
    {
        if (Has(page) && index >= 0 && index < pages[page].Count)
            pages[page].RemoveAt(index);
    }

    /// <summary>Records of the first pages.</summary>
    public int CountIn(int pageCount)
    {
        var count = 0;
        for (var page = 0; page < pageCount && page < pages.Count; page++)
            count += pages[page].Count;
        return count;
    }

    public IEnumerable<ConsignmentRecord> In(int pageCount) => pages.Take(pageCount).SelectMany(static page => page);

    /// <param name="page">−1, like the index, when no page has it.</param>
    public bool Find(uint id, int pageCount, out int page, out int index)
    {
        for (page = 0; page < pageCount && page < pages.Count; page++)
            if ((index = pages[page].FindIndex(record => record.Id == id)) >= 0)
                return true;
        (page, index) = (-1, -1);
        return false;
    }

    bool Has(int page) => page >= 0 && page < pages.Count;
}
