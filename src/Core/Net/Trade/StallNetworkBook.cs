namespace ZyrMobile.Net;

/// <summary>The pages that a search in the stall network has found so far. A window that opens begins a new book.</summary>
public sealed partial class StallNetworkBook
{
    public enum Click { Nothing = 0, Draw = 1, Ask = 2 }

    readonly List<List<StallNetworkRecord>> pages = [];
    readonly List<byte> asked = [];
    int drawn = -1;

    public int Page { get; private set; }
    public byte Total { get; private set; }

    /// <summary>The server has yet to answer.</summary>
    public bool Waiting { get; private set; }
    public uint Group { get; private set; }
    public int LastSort { get; private set; }

    public int PageCount => pages.Count;
    public IReadOnlyList<StallNetworkRecord> Current => Rows(Page);
    public bool HasDrawn => Has(drawn);
    public IReadOnlyList<StallNetworkRecord> Drawn => Rows(drawn);

    public IReadOnlyList<StallNetworkRecord> Rows(int page) => Has(page) ? pages[page] : [];

    public void Restart()
    {
        pages.Clear();
        asked.Clear();
        (drawn, Page) = (-1, 0);
    }

    /// <summary>The server refused or says nothing any more: the pages can be turned again, and the last one be asked for anew.</summary>
    public void GiveUp()
    {
        if (Waiting)
            asked.Remove((byte)Page);
        Waiting = false;
    }

    /// <returns>The group to send: another page is always of the search that runs.</returns>
    public uint Ask(byte mode, uint typeGroup)
    {
        if (mode != StallNetworkProtocol.ModePage)
            Group = typeGroup;
        Waiting = true;
        asked.Add((byte)Page);
        return Group;
    }

    public void Answer(IReadOnlyList<StallNetworkRecord?> rows, byte pageCount)
    {
        if (pageCount == 0)
            return;
        while (pages.Count < pageCount)
            pages.Add([]);
        pages.RemoveRange(pageCount, pages.Count - pageCount);
        Total = pageCount;
        Waiting = false;
        if (!Has(Page))
            return;
        pages[Page].Clear();
        for (var i = 0; i < rows.Count; i++)
            if (rows[i] is { } row)
            {
                row.Number = Page * StallNetworkRules.RowsPerPage + i + 1;
                pages[Page].Add(row);
            }
    }

    /// <param name="relay">The page buttons move on to their next group.</param>
    public Click ClickPage(int page, out bool relay)
    {
        relay = false;
        if (Waiting || page is < 0 or > byte.MaxValue || page == Page)
            return Click.Nothing;
        Page = page;
        relay = StallNetworkRules.RelayAfterClick(page, Total);
        return Rows(page).Count > 0 || asked.Contains((byte)page) ? Click.Draw : Click.Ask;
    }

    // The player may have turned the page while an answer was under way.
    public bool Remove(StallNetworkRecord? record) => record != null && pages.Exists(page => page.Remove(record));
    public StallNetworkRecord? FindSame(StallNetworkRecord? kept) => kept == null ? null : Drawn.Concat(pages.SelectMany(static page => page)).FirstOrDefault(kept.SameAs);

    bool Has(int page) => page >= 0 && page < pages.Count;
}
