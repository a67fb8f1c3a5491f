namespace ZyrMobile.Net;

/// <summary>The titles that the player owns, and the one that he wears, as the server told.</summary>
public sealed class VuveTitleBook
{
    readonly List<VuveTitleProtocol.Title> titles = [];

    public IReadOnlyList<VuveTitleProtocol.Title> Titles => titles;

    /// <summary>Of level 0 for none.</summary>
    public VuveTitleProtocol.Title Current { get; private set; }

    /// <summary>Titles are bought without a question.</summary>
    public bool BuyNoConfirm { get; set; }

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public void SetList(IEnumerable<VuveTitleProtocol.Title> all, bool noConfirm)
    {
        titles.Clear();
        titles.AddRange(all.Take(VuveTitleProtocol.MaxTitles));
        BuyNoConfirm = noConfirm;
        Version++;
    }

    public void SetCurrent(VuveTitleProtocol.Title title)
    {
        Current = title;
        Version++;
    }

    /// <summary>Adds a title, or gives one that is there its new colour.</summary>
    public void Set(VuveTitleProtocol.Title title)
    {
        if (title.IsNone)
            return;
        var known = titles.FindIndex(title.SameAs);
        if (known >= 0)
            titles[known] = title;
        else if (titles.Count < VuveTitleProtocol.MaxTitles)
            titles.Add(title);
        else
            return;
        Version++;
    }

    public void Delete(VuveTitleProtocol.Title title)
    {
        if (titles.FindIndex(title.SameAs) is >= 0 and var known)
            titles.RemoveAt(known);
        Version++;
    }

    public void Clear()
    {
        titles.Clear();
        (Current, BuyNoConfirm) = (default, false);
        Version++;
    }
}
