namespace ZyrMobile.Net;

/// <summary>Which rankings the server offers, and the page of the one that the player reads.</summary>
/// <param name="tables">Asked when they are needed first.</param>
public sealed class RankingBook(Func<RankingTables> tables)
{
    readonly List<RankInfo> offered = [];

    /// <summary>Counts changes.</summary>
    public int Version { get; private set; }

    /// <summary>Changes whenever the server offers others.</summary>
    public int OfferVersion { get; private set; }

    /// <summary>That the player can choose from.</summary>
    public IReadOnlyList<RankInfo> Offered => offered;

    /// <summary>Null until the player chooses, if the server didn't.</summary>
    public RankInfo? Shown { get; private set; }

    /// <summary>Its place among those offered, 0 without one.</summary>
    public int ShownIndex => Shown == null ? 0 : offered.IndexOf(Shown);

    /// <summary>From 0 on, and how many there are.</summary>
    public int Page { get; private set; }
    public int Pages { get; private set; } = 1;

    public IReadOnlyList<RankRow> Rows { get; private set; } = [];

    /// <summary>The player's own place.</summary>
    public RankRow? Own { get; private set; }

    /// <param name="shown">The one to begin with; the first when the game doesn't know it.</param>
    /// <returns>Those that the game doesn't know.</returns>
    public List<uint> SetRanks(IReadOnlyList<uint> ids, uint shown)
    {
        var unknown = new List<uint>();
        offered.Clear();
        foreach (var id in ids)
            if (tables().Get(id) is not { } info)
                unknown.Add(id);
            else if (!info.Hidden)
                offered.Add(info);
        OfferVersion++;
        // A hidden one can't be shown: then the player chooses.
        Show(tables().Get(shown) is { } first ? offered.Find(info => info == first) : offered.Count > 0 ? offered[0] : null);
        return unknown;
    }

    /// <summary>Another ranking's page leaves the list empty.</summary>
    public void SetPage(RankPage page)
    {
        Clear();
        if (Shown == null || page.RankId != (uint)Shown.Id)
            return;
        (Pages, Page) = (page.Pages, Math.Clamp(page.Page, 0, page.Pages - 1));
        (Rows, Own) = (page.Rows, page.Own);
    }

    /// <returns>Whether the page has to be asked for.</returns>
    public bool Choose(int index)
    {
        if ((uint)index >= offered.Count)
            return false;
        if (offered[index] != Shown)
            Show(offered[index]);
        else
            Clear();
        return true;
    }

    /// <param name="by">1 for the next page, -1 for the one before.</param>
    /// <returns>As <see cref="Choose"/>.</returns>
    public bool Turn(int by)
    {
        if (Shown == null || (uint)(Page + by) >= Pages)
            return false;
        Page += by;
        Version++;
        return true;
    }

    void Show(RankInfo? info)
    {
        (Shown, Page, Pages) = (info, 0, 1);
        Clear();
    }

    void Clear()
    {
        (Rows, Own) = ([], null);
        Version++;
    }
}
