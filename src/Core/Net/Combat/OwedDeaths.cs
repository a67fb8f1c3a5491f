namespace ZyrMobile.Net;

/// <summary>Whom a hit has killed that nobody has seen yet. Until then he stands, whatever the server says of his health.</summary>
public sealed class OwedDeaths
{
    readonly Dictionary<uint, int> hits = [];

    public bool PendingDeathOf(uint uid) => hits.ContainsKey(uid);

    public void Clear() => hits.Clear();

    internal void Add(uint uid) => hits[uid] = hits.GetValueOrDefault(uid) + 1;

    internal void Remove(uint uid)
    {
        if (!hits.TryGetValue(uid, out var count))
            return;
        if (count > 1)
            hits[uid] = count - 1;
        else
            hits.Remove(uid);
    }
}
