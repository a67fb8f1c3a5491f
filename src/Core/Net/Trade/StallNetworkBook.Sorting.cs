namespace ZyrMobile.Net;

// In which order the stall network shows what it found.
public sealed partial class StallNetworkBook
{
    const int ByNumber = 1, ByName = 2, ByCount = 3, ByLevel = 4, ByPrice = 5;

    /// <summary>The rows to draw. The same key again turns their order round.</summary>
    /// <param name="key">1 number, 2 name, 3 count, 4 level, 5 price; others keep the server's order.</param>
    public List<StallNetworkRecord> Shown(int key, Func<StallNetworkRecord, string?>? nameOf)
    {
        if (pages.Count > 0)
            drawn = Page;
        if (key is < ByNumber or > ByPrice)
            return [.. Current];
        // Equal ones keep the server's order either way.
        var (sign, isAgain) = key == LastSort ? (-1, true) : (1, false);
        LastSort = isAgain ? 0 : key;
        return [.. Current.Order(Comparer<StallNetworkRecord>.Create((a, b) => sign * Compare(a, b, key, nameOf)))];
    }

    public static int Compare(StallNetworkRecord a, StallNetworkRecord b, int key, Func<StallNetworkRecord, string?>? nameOf) => key switch
    {
        ByNumber => a.Number.CompareTo(b.Number),
        ByName => nameOf == null ? 0 : string.CompareOrdinal(nameOf(a) ?? "", nameOf(b) ?? ""),
        ByCount => a.Count.CompareTo(b.Count),
        ByLevel => a.Level.CompareTo(b.Level),
        _ => a.Price.CompareTo(b.Price),
    };
}
