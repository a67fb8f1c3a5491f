namespace ZyrMobile.Net;

/// <summary>What the player searches in the market, and the pages that came so far.</summary>
public sealed class ConsignmentSearch
{
    /// <summary>From one search to the next.</summary>
    public const double WaitSeconds = 10;

    public enum Click { Nothing = 0, Show = 1, Ask = 2, Empty = 3 }

    readonly List<int> asked = [];

    public ConsignmentPages Pages { get; } = new();
    public int Page { get; private set; }
    public int PageCount { get; private set; }

    /// <summary>The server has yet to answer.</summary>
    public bool Waiting { get; private set; }
    public uint Group { get; private set; }
    public int LastSort { get; set; }
    public ConsignmentRecord? Picked { get; set; }

    /// <summary>The window opens.</summary>
    public void Open() => Restart();

    public void Restart()
    {
        Pages.Clear();
        asked.Clear();
        (Picked, Page, PageCount) = (null, 0, 0);
    }

    /// <summary>The server refused or says nothing any more: the pages can be turned again, and the last one be asked for anew.</summary>
    public void GiveUp()
    {
        if (Waiting)
            asked.Remove(Page);
        Waiting = false;
    }

    /// <returns>The group to send: another page is always of the search that runs.</returns>
    public uint Ask(byte mode, uint typeGroup)
    {
        if (mode != ConsignmentProtocol.SearchPage)
            Group = typeGroup;
        Waiting = true;
        asked.Add(Page);
        return Group;
    }

    public bool Found(IReadOnlyList<ConsignmentRecord>? rows, byte pageCount)
    {
        if (pageCount == 0)
            return false;
        Pages.Resize(pageCount);
        PageCount = pageCount;
        // The answer to a search before this one may have come first.
        while (Pages[Page].Count > 0)
            Pages.RemoveAt(Page, 0);
        for (var i = 0; i < rows?.Count; i++)
        {
            rows[i].Number = Page * ConsignmentRules.RowsPerPage + i + 1;
            Pages.Add(Page, rows[i]);
        }
        Waiting = false;
        return true;
    }

    public Click ClickPage(int page)
    {
        if (Waiting || page == Page)
            return Click.Nothing;
        Page = page;
        if (page >= 0 && page < PageCount)
            return Pages[page].Count == 0 && !asked.Contains(page) ? Click.Ask : Click.Show;
        Picked = null;
        return Click.Empty;
    }
}
