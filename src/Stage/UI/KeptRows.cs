namespace ZyrMobile.Stage.UI;

/// <summary>
/// The rows of a list, each of which stays as long as its thing exists: a press on it still counts, and what the player
/// reads doesn't jump, while others come and go. Name all things in their order between <see cref="Begin"/> and <see cref="End"/>.
/// </summary>
/// <param name="content">What holds the rows, such as the content of a <see cref="ScrollView"/>; it gets as high as they are.</param>
/// <param name="rowHeight">In units.</param>
/// <param name="make">Makes an empty row in the content.</param>
/// <param name="rectOf">The rectangle of a row, which hangs at the content's top.</param>
public sealed class KeptRows<TKey, TRow>(UiRect content, float rowHeight, Func<UiRect, TRow> make, Func<TRow, UiRect> rectOf)
    where TKey : notnull where TRow : class
{
    readonly Dictionary<TKey, Entry> rows = [];
    readonly List<TKey> gone = [];
    int pass, count;

    public int Count => rows.Count;

    public TRow? this[TKey key] => rows.TryGetValue(key, out var entry) ? entry.Row : null;

    public void Begin()
    {
        pass++;
        count = 0;
    }

    /// <summary>The row of the next thing, for the caller to fill. A thing that is named twice has one row.</summary>
    public TRow Next(TKey key)
    {
        if (!rows.TryGetValue(key, out var entry) || rectOf(entry.Row).Owner.Gone)
            rows[key] = entry = new(make(content));
        if (entry.Pass == pass)
            return entry.Row;
        entry.Pass = pass;
        var rect = rectOf(entry.Row);
        var at = rect.AnchoredPosition with { Y = -MathF.Round(count++ * rowHeight) };
        if (rect.AnchoredPosition != at)
            rect.AnchoredPosition = at;
        return entry.Row;
    }

    /// <summary>Removes the rows of all things that were not named.</summary>
    public void End()
    {
        foreach (var (key, entry) in rows)
            if (entry.Pass != pass)
                gone.Add(key);
        foreach (var key in gone)
        {
            rectOf(rows[key].Row).Owner.Destroy();
            rows.Remove(key);
        }
        gone.Clear();
        var size = content.SizeDelta with { Y = MathF.Round(count * rowHeight) };
        if (content.SizeDelta != size)
            content.SizeDelta = size;
    }

    sealed class Entry(TRow row)
    {
        public TRow Row => row;
        public int Pass { get; set; }
    }
}
