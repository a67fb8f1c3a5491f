namespace ZyrMobile.Net;

/// <summary>What the game knows of parties that look for members: the page received last, my own entry, and whom it asks by itself.</summary>
public sealed class PartyMatchState
{
    readonly List<uint> candidates = new(PartyMatchRules.AutoMaxCandidates);
    int next;

    public PartyMatchEntry? Mine { get; set => (field, MyNumber) = (value, value?.Number ?? 0); }

    /// <summary>My entry's number, 0 without one. While a page is awaited, it is still that of before.</summary>
    public uint MyNumber { get; private set; }

    /// <summary>The page without my entry.</summary>
    public List<PartyMatchEntry> Others { get; } = [];
    public byte Page { get; private set; }
    public byte PageCount { get; private set; }
    public bool HasPage { get; private set; }

    /// <summary>My entry goes because the party is full.</summary>
    public bool DeletedBecauseFull { get; set; }

    /// <summary>Parties are being asked one after the other.</summary>
    public bool AutoActive { get; private set; }

    /// <summary>A page was asked for: it will say whether I still have an entry.</summary>
    public void Asked()
    {
        var number = MyNumber;
        Mine = null;
        MyNumber = number;
    }

    /// <param name="owner">Who leads my entry.</param>
    public void Take(PartyMatchPage? page, string? owner)
    {
        if (page == null)
            return;
        (Page, PageCount, HasPage) = (page.Page, page.PageCount, true);
        Mine = PartyMatchRules.SplitMine(page, owner, Others) ?? Mine;
    }

    public PartyMatchEntry? Find(uint number) => Mine?.Number == number ? Mine : Others.Find(entry => entry.Number == number);

    public bool Remove(uint number) => Others.RemoveAll(entry => entry.Number == number) > 0;

    public bool StartAuto(IReadOnlyList<uint>? numbers)
    {
        StopAuto();
        candidates.AddRange((numbers ?? []).Take(PartyMatchRules.AutoMaxCandidates));
        return AutoActive = candidates.Count > 0;
    }

    public void StopAuto()
    {
        (AutoActive, next) = (false, 0);
        candidates.Clear();
    }

    /// <summary>The next entry to ask; 0, and an end to it, when none is left.</summary>
    public uint NextAuto()
    {
        if (AutoActive && next < candidates.Count)
            return candidates[next++];
        StopAuto();
        return 0;
    }
}
