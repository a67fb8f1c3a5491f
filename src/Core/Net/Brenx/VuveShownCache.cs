namespace ZyrMobile.Net;

/// <summary>
/// Titles and icons that the server told of characters, who may come into sight later, and marks of whole kinds of monsters.
/// </summary>
public sealed class VuveShownCache
{
    /// <summary>How long somebody out of sight is remembered.</summary>
    public const double KeepSeconds = 600;

    readonly Dictionary<uint, Entry> characters = [];
    readonly Dictionary<uint, uint> marks = [];
    readonly List<uint> gone = [];

    public sealed class Entry
    {
        /// <summary>Null when the server told none; of level 0 when it told that there is none.</summary>
        public VuveTitleProtocol.Title? Title { get; internal set; }
        public (uint First, uint Second)? Icons { get; internal set; }
        internal double Seen { get; set; }
    }

    public int Count => characters.Count;
    public int MarkCount => marks.Count;

    public Entry? Get(uint id) => characters.GetValueOrDefault(id);

    /// <returns>Null when there are too many.</returns>
    public Entry? SetTitle(uint id, VuveTitleProtocol.Title title, double now)
    {
        var entry = For(id, now);
        entry?.Title = title;
        return entry;
    }

    /// <returns>As <see cref="SetTitle"/>.</returns>
    public Entry? SetIcons(uint id, uint first, uint second, double now)
    {
        var entry = For(id, now);
        entry?.Icons = (first, second);
        return entry;
    }

    /// <summary>Forgets who was out of sight for too long.</summary>
    public void Sweep(double now, Func<uint, bool> inView)
    {
        foreach (var (id, entry) in characters)
            if (inView(id))
                entry.Seen = now;
            else if (now - entry.Seen > KeepSeconds)
                gone.Add(id);
        foreach (var id in gone)
            characters.Remove(id);
        gone.Clear();
    }

    /// <returns>Whether a mark differs now.</returns>
    public bool SetMarks(IReadOnlyList<(uint RefObjId, uint Icon)> told)
    {
        var changed = false;
        foreach (var (kind, icon) in told)
            if (icon == 0)
                changed |= marks.Remove(kind);
            else if (marks.TryGetValue(kind, out var before) ? before != icon : marks.Count < VuveTitleProtocol.MaxMarks)
            {
                marks[kind] = icon;
                changed = true;
            }
        return changed;
    }

    /// <summary>The icon over all monsters of a kind, 0 for none.</summary>
    public uint Mark(uint refObjId) => marks.GetValueOrDefault(refObjId);

    public void ClearCharacters() => characters.Clear();

    Entry? For(uint id, double now)
    {
        if (!characters.TryGetValue(id, out var entry))
        {
            if (characters.Count >= VuveTitleProtocol.MaxShown)
                return null;
            characters[id] = entry = new();
        }
        entry.Seen = now;
        return entry;
    }
}
